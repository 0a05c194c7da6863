/*
 * Plays the named timelines of a layout by taking the properties of its nodes from keyframe to
 * keyframe. keep() collects the nodes with their records and resolves the frames to be shown;
 * attach() then lists the calls and sounds of each timeline and may start one, so every keep() has
 * to come before it. run() hands a TimelineRun to the action list. Each step moves the tracks
 * first and then calls what is due; at the end the follower starts before the listener is told.
 */
#include "engine/layout/Timelines.h"

#include "engine/layout/LayoutReader.h"
#include "engine/node/Action.h"
#include "engine/node/NineSlice.h"
#include "engine/node/Sprite.h"

#include <array>
#include <limits>

namespace engine {

// Null until setSoundHook() gives a function; callDue() passes over sounds while it is.
static void (*playSound)(const std::string& file) = nullptr;

namespace {

    using Type = LayoutValue::Type;
    using Pose = std::array<float, 3>; // as many numbers as the longest animated value has

    // How a property moves. One without `present` steps from key to key.
    struct Animated {
        std::string_view name;
        Type type;
        // Null for the frame, which is not made of numbers; jump() then uses showFrame().
        void (*apply)(Node& node, const Pose& pose);
        Pose (*present)(const Node& node);
    };

    // Limits first and adds a half afterwards, so that the cast rounds: 99.6 gives 100, and 300
    // gives 255.5, which is cut to 255 and cannot overflow the byte.
    uint8_t toByte(float value)
    {
        return static_cast<uint8_t>(std::clamp(value, 0.0f, 255.0f) + 0.5f);
    }

    void setOpacity(Node& node, const Pose& pose)
    {
        if (auto* tinted = as<Tinted>(&node))
            tinted->setOpacity(toByte(pose[0]));
    }

    // A node without a tint counts as opaque.
    Pose opacityOf(const Node& node)
    {
        const auto* tinted = as<const Tinted>(&node);
        return {tinted ? tinted->getOpacity() : 255.0f};
    }

    void setColour(Node& node, const Pose& pose)
    {
        if (auto* tinted = as<Tinted>(&node))
            tinted->setColor({toByte(pose[0]), toByte(pose[1]), toByte(pose[2])});
    }

    Pose colourOf(const Node& node)
    {
        const auto* tinted = as<const Tinted>(&node);
        const Colour colour = tinted ? tinted->getColor() : WHITE;
        return {float(colour.r), float(colour.g), float(colour.b)};
    }

    const Animated ANIMATED[] = {
        {"place", Type::place, [](Node& node, const Pose& pose) { node.setPosition(pose[0], pose[1]); },
            [](const Node& node) -> Pose {
                return {node.x(), node.y()};
            }},
        {"scale", Type::numbers, [](Node& node, const Pose& pose) { node.setScale(pose[0], pose[1]); },
            [](const Node& node) -> Pose {
                return {node.scaleX(), node.scaleY()};
            }},
        {"rotation", Type::numbers, [](Node& node, const Pose& pose) { node.setRotation(pose[0]); },
            [](const Node& node) -> Pose { return {node.rotation()}; }},
        {"size", Type::place,
            [](Node& node, const Pose& pose) {
                node.setContentSize({pose[0], pose[1]});
            },
            [](const Node& node) -> Pose {
                return {node.contentSize().width, node.contentSize().height};
            }},
        {"opacity", Type::integer, setOpacity, opacityOf}, {"colour", Type::colour, setColour, colourOf},
        {"visible", Type::boolean, [](Node& node, const Pose& pose) { node.setVisible(pose[0] != 0); }, nullptr},
        {"frame", Type::frame, nullptr, nullptr}, // shown as it is
    };

    // A track has to match both the name and the type of an entry; the type is read from its first
    // key. Tracks without keys are refused here, so move() can count on at least one.
    const Animated* findAnimated(const LayoutTrack& track)
    {
        if (track.keys.empty())
            return nullptr;
        for (const Animated& animated : ANIMATED) {
            if (animated.name == track.property && animated.type == track.keys.front().value.type)
                return &animated;
        }
        return nullptr;
    }

    Pose poseOf(const LayoutValue& value, Size parent)
    {
        switch (value.type) {
        case Type::place: {
            const Point place = resolvePlace(value, parent);
            return {place.x, place.y};
        }
        case Type::colour:
            return {float(value.colour.r), float(value.colour.g), float(value.colour.b)};
        case Type::numbers:
            // A single number serves for both: 2 becomes 2, 2, an even scale. Rotation reads just
            // the first.
            return {value.number(0), value.number(1, value.number(0))};
        default:
            return {float(value.integer)};
        }
    }

    // The part is not limited to 0 to 1, so an easing that overshoots carries the value past its
    // key; toByte() limits colours and opacity.
    Pose between(const Pose& from, const Pose& to, float part)
    {
        Pose pose;
        for (size_t i = 0; i < pose.size(); ++i)
            pose[i] = from[i] + (to[i] - from[i]) * part;
        return pose;
    }

    void showFrame(Node& node, SpriteFrame* frame)
    {
        if (auto* sprite = as<Sprite>(&node))
            sprite->setFrame(frame);
        else if (auto* slice = as<NineSlice>(&node))
            slice->setFrame(frame);
    }

}

// A timeline that plays. It goes on as its follower, so that a chain loses no time; a timeline that somebody starts has
// a run of its own.
class TimelineRun : public Action {
public:
    TimelineRun(Timelines& timelines, const Timelines::Sequence& sequence, float tween)
        : m_timelines(timelines),
          m_tween(std::max(tween, 0.0f))
    {
        // Time 0 is the first moment of the timeline itself, so a tween begins below it. A
        // negative tween counts as none.
        start(sequence, -m_tween);
    }

    const std::string& name() const { return m_sequence->timeline->name; }
    float step(float seconds) override;
    void stop() override
    {
        Action::stop();
        forget();
    }

private:
    struct Moving {
        Node* node; // kept by the timelines, or their root
        const LayoutTrack* track;
        const Animated* property;
        Size parent;
        Pose from; // where the tween begins
        // The key reached last, -1 before any. Once it is the last index, move() leaves the node
        // alone.
        int key = -1;
    };

    void start(const Timelines::Sequence& sequence, double time);
    void move(Moving& moving, float time);
    void jump(const Moving& moving, const LayoutValue& value);
    void glide(const Moving& moving, int key, float time);
    void callDue(float time);
    float end(float left);
    void forget();

    Timelines& m_timelines; // of the node
    const Timelines::Sequence* m_sequence = nullptr;
    std::vector<Moving> m_moving;
    // Index of the first due entry that has not been called.
    size_t m_called = 0;
    float m_tween;
    double m_time = 0; // below 0 while it glides to the first keyframes
};

// Serves the first start and each follower. A follower gets the time by which the one before
// overran, so its first poses already include it; its calls and sounds wait for the next step.
void TimelineRun::start(const Timelines::Sequence& sequence, double time)
{
    m_sequence = &sequence;
    m_time = time;
    m_called = 0;
    m_moving.clear();
    for (const Timelines::Kept& kept : m_timelines.m_kept) {
        Node* node = kept.node ? kept.node.get() : m_timelines.m_root;
        for (const LayoutTrack& track : kept.record->tracks) {
            const Animated* property = track.timeline == sequence.timeline->name ? findAnimated(track) : nullptr;
            if (!property)
                continue;
            // Places are resolved against this size, read once for the whole run. The root uses
            // the size that was given to the layout.
            const Size parent = kept.node && node->parent() ? node->parent()->contentSize() : m_timelines.m_parentSize;
            m_moving.push_back({node, &track, property, parent, property->present ? property->present(*node) : Pose{}});
        }
    }
    // Nothing moves until all present poses are read, so no tween begins from what another track
    // has just set.
    for (Moving& moving : m_moving)
        move(moving, static_cast<float>(m_time));
}

// The keys have to be in order of time. The search goes on from the key reached last, since time
// only grows within a run. With keys at 0, 0.5 and 1, time 0.7 finds key 1. The first key also
// holds before its own time.
void TimelineRun::move(Moving& moving, float time)
{
    const std::vector<LayoutKey>& keys = moving.track->keys;
    const int last = static_cast<int>(keys.size()) - 1;
    if (moving.key == last)
        return; // It stands, and may be moved by others.

    int key = std::max(moving.key, 0);
    // Of two keys with the same time the later one is taken. The next key then lies strictly after
    // the time, so glide() cannot divide by 0.
    while (key < last && keys[key + 1].time <= time)
        ++key;
    // In a tween the key of a gliding property stays -1; otherwise a track with one key would
    // count as finished at once and stand still. A stepping property jumps as the tween begins and
    // notes its key, so it is applied once.
    if (moving.property->present)
        glide(moving, key, time);
    else if (key != moving.key)
        jump(moving, keys[key].value);
    // A tween ends with the first key.
    if (time >= 0 || !moving.property->present)
        moving.key = key;
}

void TimelineRun::jump(const Moving& moving, const LayoutValue& value)
{
    // keep() stored each frame under the address of its value, so the lookup needs the very value
    // in the layout file, not a copy.
    if (moving.property->apply)
        moving.property->apply(*moving.node, poseOf(value, moving.parent));
    else
        showFrame(*moving.node, m_timelines.m_frames.at(&value));
}

void TimelineRun::glide(const Moving& moving, int key, float time)
{
    const std::vector<LayoutKey>& keys = moving.track->keys;
    const LayoutKey& begin = keys[key];
    Pose pose = poseOf(begin.value, moving.parent);
    if (key + 1 < static_cast<int>(keys.size()) && time > begin.time) {
        const LayoutKey& end = keys[key + 1];
        // Between keys at 0.5 and 1, time 0.7 is 0.4 of the way. The easing belongs to the earlier
        // key.
        const float part = (time - begin.time) / (end.time - begin.time);
        pose = between(pose, poseOf(end.value, moving.parent), ease(begin.easing, part, begin.rate));
    }
    // With a tween of 0.5, time -0.5 gives part 0 and time -0.1 gives 0.8. Only a tween above 0
    // leads to times below 0, so the divisor is not 0.
    if (time < 0)
        pose = between(moving.from, pose, 1 + time / m_tween);
    moving.property->apply(*moving.node, pose);
}

float TimelineRun::step(float seconds)
{
    m_time += seconds;
    const double left = m_time - m_sequence->timeline->duration;
    // From the end on the greatest float replaces the time. It brings every track to its last key
    // and makes every entry due, even one set later than the duration.
    const float time = left < 0 ? static_cast<float>(m_time) : std::numeric_limits<float>::max();
    for (Moving& moving : m_moving)
        move(moving, time);
    callDue(time);
    // A callback may have stopped this run, which then must neither start a follower nor report an
    // end.
    if (!node())
        return 0;
    return left < 0 ? RUNNING : end(static_cast<float>(left));
}

// What is called may stop this run, or start another, which does the same.
void TimelineRun::callDue(float time)
{
    const std::vector<Timelines::Due>& due = m_sequence->due;
    while (node() && m_called < due.size() && due[m_called].time <= time) {
        // Counted before the call, so that no entry is called twice. With entries at 0.2, 0.2 and
        // 0.9, time 0.3 calls two and leaves m_called at 2.
        const Timelines::Due& next = due[m_called++];
        next.call(node());
        if (next.sound && playSound)
            playSound(*next.sound);
    }
}

float TimelineRun::end(float left)
{
    // Belongs to the layout file, so it stays valid when start() replaces m_sequence.
    const LayoutTimeline& ended = *m_sequence->timeline;
    m_timelines.m_lastCompleted = ended.name;

    // A timeline may follow itself and so repeat: with a duration of 1, a step to 1.02 starts it
    // again at 0.02. An unknown follower is logged and the run ends.
    const Timelines::Sequence* follower = ended.follower.empty() ? nullptr : m_timelines.findOrLog(ended.follower);
    if (follower)
        start(*follower, left);
    else
        forget();
    if (TimelineListener* const listener = m_timelines.m_listener) {
        // Keeps a listener that is an Object alive until its call returns, even if it is let go
        // meanwhile.
        const Ref<Object> hold(as<Object>(listener));
        listener->completedAnimationSequenceNamed(ended.name);
    }
    return follower ? RUNNING : left;
}

void TimelineRun::forget()
{
    // An old run that stops late must not clear a newer one.
    if (m_timelines.m_run == this)
        m_timelines.m_run = nullptr;
}

Timelines::Timelines(std::shared_ptr<const LayoutFile> file, Size parentSize)
    : m_file(std::move(file)),
      m_parentSize(parentSize)
{}

void Timelines::keep(Node* node, const LayoutNode& record)
{
    m_kept.push_back({node, &record});
    for (const LayoutTrack& track : record.tracks) {
        for (const LayoutKey& key : track.keys) {
            // Resolved ahead, so that steps only look frames up and m_frames keeps them alive.
            if (key.value.type == Type::frame)
                m_frames[&key.value] = resolveFrame(key.value);
        }
    }
}

void Timelines::attach(Node* root)
{
    m_root = root;
    root->setUserObject(this);

    // When the root resolves no selectors, each callback is logged as lacking and left out.
    auto* resolver = as<SelectorResolver>(root);
    const LayoutTimeline* starting = nullptr;
    for (const LayoutTimeline& timeline : m_file->timelines) {
        Sequence& sequence = m_sequences.emplace_back(Sequence{&timeline, {}});
        for (const LayoutTimeline::Key& key : timeline.callbacks) {
            const Selector<Node*> call = resolver ? resolver->onResolveCCBCCCallFuncSelector(root, key.name) : nullptr;
            if (call)
                sequence.due.push_back({key.time, call, nullptr});
            else
                logLack(*m_file, "callback", key.name);
        }
        for (const LayoutTimeline::Key& key : timeline.sounds)
            sequence.due.push_back({key.time, nullptr, &key.name});
        // callDue() relies on this order. Being stable, the sort puts calls before sounds of the
        // same time and otherwise keeps the order of the file.
        std::stable_sort(
            sequence.due.begin(), sequence.due.end(), [](const Due& a, const Due& b) { return a.time < b.time; });
        if (timeline.startsByItself && !starting)
            starting = &timeline;
    }
    // Waits until all sequences are there: a run points into m_sequences, whose elements may move
    // while it grows.
    if (starting)
        run(starting->name);
}

Timelines* Timelines::of(const Node* root)
{
    return root ? as<Timelines>(root->userObject()) : nullptr;
}

void Timelines::run(std::string_view name, float tween)
{
    const Sequence* sequence = findOrLog(name);
    if (!sequence)
        return;
    // The old run has to stop before the new one is made, whose constructor already applies the
    // first poses.
    stop();
    m_run = create<TimelineRun>(*this, *sequence, tween);
    ActionList::shared().run(m_root, m_run, ActionList::Phase::timelines);
}

void Timelines::stop()
{
    // m_run is not cleared here; the run does it in forget() as it stops.
    if (m_run)
        ActionList::shared().stop(m_root, m_run);
}

bool Timelines::has(std::string_view name) const
{
    return find(name) != nullptr;
}

float Timelines::duration(std::string_view name) const
{
    const Sequence* sequence = find(name);
    return sequence ? sequence->timeline->duration : 0;
}

const std::string& Timelines::running() const
{
    static const std::string NONE;
    return m_run ? m_run->name() : NONE;
}

float Timelines::runningDuration() const
{
    return duration(running());
}

void Timelines::setSoundHook(void (*play)(const std::string& file))
{
    playSound = play;
}

const Timelines::Sequence* Timelines::find(std::string_view name) const
{
    for (const Sequence& sequence : m_sequences) {
        if (sequence.timeline->name == name)
            return &sequence;
    }
    return nullptr;
}

const Timelines::Sequence* Timelines::findOrLog(std::string_view name) const
{
    const Sequence* sequence = find(name);
    if (!sequence)
        logLack(*m_file, "timeline", name);
    return sequence;
}

// Begins at the parent, so the root of a nested layout gets the record that the outer layout has
// of it. When the nearest timelines do not know the node, those further up are asked. For null the
// loop does not run, so the null entries of roots cannot match.
const LayoutNode* Timelines::recordOf(const Node* node)
{
    for (const Node* parent = node ? node->parent() : nullptr; parent; parent = parent->parent()) {
        const Timelines* timelines = of(parent);
        if (!timelines)
            continue;
        for (const Kept& kept : timelines->m_kept) {
            if (kept.node == node)
                return kept.record;
        }
    }
    return nullptr;
}

}
