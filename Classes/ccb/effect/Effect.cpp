/*
 * Plays an effect made of pictures, layouts and particles under one node that removes itself at
 * the end. The parts are built from the list for the type, and the longest one sets when actionEnd
 * runs. actionEnd tells the delegate and then takes the node out of its parent.
 */
#include "ccb/effect/Effect.h"

#include "ccb/effect/EffectTypes.h"
#include "engine/action/Actions.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/ParticleSystem.h"
#include "save/StoredPlayer.h"

using namespace engine;

// Below any real length, so the maximum over the parts passes it over; it remains if there are no
// parts or only endless ones.
static constexpr float NO_END = -1;

namespace {

struct Part {
    Node* node; // null when its file is missing
    float seconds;
};

Part makePart(const EffectStatus& status)
{
    if (status.kind == EffectStatus::PICTURE)
        return {Sprite::create(status.file), 0};
    if (status.kind == EffectStatus::LAYOUT) {
        Node* const layout = LayoutReader::readOrEmpty(status.file);
        return {layout, status.delay + Timelines::of(layout)->runningDuration()};
    }
    ParticleSystem* const particles = ParticleSystem::create(status.file);
    if (!particles)
        return {nullptr, 0};
    particles->setRemoveWhenFinished(true);
    // A delay of 0.5, a duration of 1 and a life of 2 make 3.5 seconds, so the last particles can
    // fade before the end.
    return {particles, particles->duration() < 0 ? NO_END : status.delay + particles->duration() + particles->life()};
}

}

Effect* Effect::create()
{
    return engine::create<Effect>();
}

Effect* Effect::setEffectNode(Node* parent, int z, int tag, int type, Point place)
{
    const float seconds = initWithType(type, parent, z, tag, place);
    // Without an end the effect stays until someone else removes it.
    if (seconds >= 0)
        run(sequence({delay(seconds), call(this, &Effect::actionEnd)}));
    return this;
}

Effect* Effect::setPazToTrgNode(Node* parent, int z, int tag, Point from, Point to)
{
    // The length of the parts is ignored, because this effect ends when it arrives.
    initWithType(0, parent, z, tag, from);
    setScale(0.7f);
    const float seconds = saveStore().getSaveOptionData()->comboEffectOn ? 0.2f : 0.15f;
    run(sequence({easeBackOut(moveTo(seconds, to)), call(this, &Effect::actionEnd)}));
    return this;
}

float Effect::initWithType(int type, Node* parent, int z, int tag, Point place, Point second, Point third)
{
    m_type = type;
    setPosition(place);
    float seconds = NO_END;
    for (const EffectStatus& status : effectParts(type))
        seconds = std::max(seconds, addPart(status, second, third));
    parent->addChild(this, z, tag);
    return seconds;
}

float Effect::addPart(const EffectStatus& status, Point second, Point third)
{
    const Part part = makePart(status);
    if (!part.node)
        return part.seconds;
    if (status.placement != EffectStatus::OWN_PLACE)
        part.node->setPosition(status.placement == EffectStatus::SECOND_POINT ? second : third);
    // The wait runs on the effect itself, as the part isn't in the tree yet.
    if (status.delay > 0)
        run(sequence({delay(status.delay), call(Selector<Node*, Object*>(this, &Effect::attach), part.node)}));
    else
        addChild(part.node);
    return part.seconds;
}

void Effect::attach(Node*, Object* part)
{
    addChild(as<Node>(part));
}

void Effect::actionEnd()
{
    // Told before the removal, since exit() clears the delegate.
    if (m_delegate)
        m_delegate->notificationEffectEnd(this);
    removeFromParent();
}

void Effect::exit()
{
    Node::exit();
    m_delegate = nullptr;
}
