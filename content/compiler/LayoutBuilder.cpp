/*
 * Turns an expanded source into the engine's node tree and timelines, and lists the names and
 * files that the layout relies on for later checks. build reads the timelines, then descends from
 * the root through buildNode, where readNode chooses a kind rule and fills in properties and
 * tracks. Values pass through add or resolved, which note the files used and swap source names for
 * packed ones. m_layout and m_containers gather the results of one build. A thrown SourceError
 * ends the reading of a node's own fields, while faults given straight to m_problems let it go on.
 */
#include "content/compiler/LayoutBuilder.h"

#include "content/compiler/Expander.h"
#include "content/compiler/LayoutKinds.h"
#include "engine/ui/Control.h"

#include <algorithm>

namespace content {

using engine::LayoutKey;
using engine::LayoutNode;
using engine::LayoutTimeline;
using engine::LayoutTrack;
using engine::LayoutUnit;
using engine::LayoutValue;
using Type = engine::LayoutValue::Type;

namespace {
    // Fields of every node that are no properties, and those that only a root has.
    constexpr std::string_view STRUCTURE[] = {"class", "member", "custom", "keys", "nodes", "layout"};
    constexpr std::string_view ROOT_ONLY[] = {"timelines", "series"};
    constexpr std::string_view STATES[] = {"normal", "highlighted", "disabled", "selected"};
    constexpr char BITMAP_FONT[] = "font/BF_UIMenu_S.fnt";
    // Slack for comparing a key's time with the timeline's length, as both are floats: with a
    // length of 0.4 a key at 0.40005 passes, one at 0.41 brings a warning.
    constexpr float ROUNDING = 0.0001f;

    // Null when the node lacks the property; the first one counts if a name occurs twice. Adding
    // properties can make the pointer invalid.
    const LayoutValue* findProperty(const LayoutNode& node, std::string_view name)
    {
        const auto found = std::ranges::find(node.properties, name, &engine::LayoutProperty::name);
        return found == node.properties.end() ? nullptr : &found->value;
    }

    // The time that stands as a field's name.
    float timeOf(const Source::Field& field)
    {
        // The field's name becomes a source of its own so that number can read it as an
        // expression. It takes over the names known to the value, so a time may use the number of
        // a repeat.
        Source time = textSource(field.name, field.value.place);
        time.names = field.value.names;
        const double value = number(time);
        if (value < 0)
            throw SourceError(field.value.place, "a time is 0 or later");
        return static_cast<float>(value);
    }

    // "out" or [out, 2]
    void readEase(const Source& source, LayoutKey& key)
    {
        // A lone text sets the easing and leaves key.rate as it was; [out, 2] sets the rate to 2
        // as well.
        key.easing = readEasing(source.items.empty() ? source : source.items[0]);
        if (source.items.size() > 1)
            key.rate = smallNumber(source.items[1]);
    }

    // Percent is needed in both directions: 100% by 100% covers the parent, 100% by 50% does not.
    bool coversParent(const LayoutValue& size)
    {
        return std::ranges::all_of(size.units, [](LayoutUnit unit) { return unit == LayoutUnit::percent; })
               && std::ranges::all_of(size.numbers, [](float percent) { return percent >= 100; });
    }
}

// "scene/CCBSceneShop" becomes "interface/scene/CCBSceneShop.ccbi", while a name that starts with
// "idle/" just gets the ending.
std::string layoutPath(const std::string& name)
{
    // The cards' idle animations come with the cards' pictures.
    return (name.starts_with("idle/") ? "" : "interface/") + name + ".ccbi";
}

std::vector<Layout> LayoutBuilder::build(const std::string& name, const Source& source)
{
    // Clearing the state lets one builder build several layouts in turn, but not one inside
    // another.
    m_layout = Layout();
    m_layout.name = name;
    m_layout.place = source.place;
    m_containers.clear();
    // Timelines come before the nodes because readTracks looks them up by name. A SourceError from
    // a timeline leaves build, whereas those from readNode are caught in buildNode.
    if (const Source* timelines = source.find("timelines")) {
        for (const Source::Field& field : timelines->fields)
            m_layout.file.timelines.push_back(readTimeline(field));
    }
    m_layout.file.root = buildNode(source, true);

    std::vector<Layout> all;
    // The layout asked for is the first element; the containers of its scroll views follow.
    all.push_back(std::move(m_layout));
    std::ranges::move(m_containers, std::back_inserter(all));
    return all;
}

// SceneIdle: 0.1, or SceneIn: {length: 0.4, next: SceneIdle, start: true, call: {0.1: "ring:"}, sound: {0: se/bell}}
LayoutTimeline LayoutBuilder::readTimeline(const Source::Field& field)
{
    LayoutTimeline timeline{.name = field.name};
    if (field.value.isText())
        timeline.duration = smallNumber(field.value);
    for (const Source::Field& part : field.value.fields) {
        if (part.name == "length") {
            timeline.duration = smallNumber(part.value);
        } else if (part.name == "next") {
            timeline.follower = part.value.text;
        } else if (part.name == "start") {
            timeline.startsByItself = readValue(Form::boolean, part.value).boolean();
        } else if (part.name == "sound") {
            timeline.sounds = readTimelineKeys(part.value);
        } else if (part.name == "call") {
            timeline.callbacks = readTimelineKeys(part.value);
            // The root's class must bind these callbacks, so their names are noted as questions
            // for LayoutChecker.
            for (const Source::Field& key : part.value.fields)
                m_layout.questions.push_back({Layout::Asks::callback, key.value.text, key.value.place});
        } else {
            m_problems.error(part.value.place, "a timeline has no '" + part.name + "'");
        }
    }
    return timeline;
}

std::vector<LayoutTimeline::Key> LayoutBuilder::readTimelineKeys(const Source& source) const
{
    std::vector<LayoutTimeline::Key> keys;
    // Keys keep the order of the source; rising times are not demanded here, as they are in
    // readTrack.
    for (const Source::Field& key : source.fields)
        keys.push_back({timeOf(key), key.value.text});
    return keys;
}

// A node that is wrong keeps its children, so that their faults are named too.
LayoutNode LayoutBuilder::buildNode(const Source& source, bool isRoot)
{
    LayoutNode node;
    try {
        // The node is filled in place, so what was read before an error stays in it.
        readNode(source, isRoot, node);
    } catch (const SourceError& error) {
        m_problems.error(error);
    }
    if (const Source* children = source.find("nodes")) {
        for (const Source& child : children->items)
            node.children.push_back(buildNode(child, false));
    }
    return node;
}

void LayoutBuilder::readNode(const Source& source, bool isRoot, LayoutNode& node)
{
    // The kind comes first, since its rule decides which fields are valid. When chooseKind throws,
    // the fields go unchecked and nothing else of this node is read but its children.
    const KindRule& rule = chooseKind(source, isRoot);
    const Source *className = source.find("class"), *layout = source.find("layout"), *member = source.find("member");
    const Source* own = source.find(rule.field); // what stands under the kind's name
    node.kind = rule.kind;
    if (className)
        node.className = className->text;
    if (member && !member->text.empty()) { // An include may leave it open.
        node.member = member->text;
        // Without a class the kind stands in for it. If the node is another layout, the checker
        // uses the class of that layout's root instead.
        m_layout.questions.push_back({Layout::Asks::member, member->text, member->place,
            className ? className->text : rule.kind, layout ? layout->text : ""});
    }
    checkFields(source, rule, isRoot);
    if (layout)
        add(node, "layout", {.type = Type::layout, .file = layout->text}, layout->place);
    if (own)
        readKind(rule, *own, node);
    readCommon(source, isRoot, node);
    if (node.kind == "ScrollView") // After the size, on which its container's place depends.
        readContainer(own ? *own : source, node);
    if (const Source* custom = source.find("custom"))
        readCustom(*custom, node);
    if (const Source* keys = source.find("keys"))
        readTracks(*keys, node);
    // Needs the size property, so it has to come after readCommon.
    noteTouchable(node, source.place);
}

// A class brings the kind it is registered with, and a kind written beside it must agree. With
// neither, the node is a plain Node, which is also the case for one that names a layout.
const KindRule& LayoutBuilder::chooseKind(const Source& source, bool isRoot) const
{
    const KindRule* written = kindWritten(source);
    const Source *className = source.find("class"), *layout = source.find("layout");
    if (layout && (className || written))
        throw SourceError(layout->place, "a layout brings its own class");
    if (!className)
        return written ? *written : kindNamed("Node");

    const std::string name = "'" + className->text + "'";
    const Contract::Class* known = m_contract.find(className->text);
    if (!known)
        throw SourceError(className->place, "the class " + name + " is not registered");
    if (written && known->kind != written->kind)
        throw SourceError(className->place, name + " is registered as " + known->kind + ", not as " + written->kind);
    // The checker holds members and timelines against a layout's root class, so a class that has
    // them cannot stand on an inner node.
    if (!isRoot && !(known->members.empty() && known->timelines.empty()))
        throw SourceError(className->place, name + " binds members, so it needs a layout of its own");
    return kindNamed(known->kind);
}

// Unknown fields are noted, not thrown, so that a single run names them all and the node is still
// read. "timelines" and "series" pass on a root alone. Fields under the kind's name are held
// against the rule's properties and its `more` list.
void LayoutBuilder::checkFields(const Source& source, const KindRule& rule, bool isRoot)
{
    for (const Source::Field& field : source.fields) {
        const bool isKnown = field.name == rule.field || findRule(commonProperties(), field.name)
                             || isOneOf(STRUCTURE, field.name) || (isRoot && isOneOf(ROOT_ONLY, field.name));
        if (!isKnown)
            m_problems.error(field.value.place, std::string(rule.kind) + " has no '" + field.name + "'");
    }
    const Source* own = source.find(rule.field);
    if (!own)
        return;
    for (const Source::Field& field : own->fields) {
        if (!findRule(rule.properties, field.name) && !isOneOf(rule.more, field.name))
            m_problems.error(field.value.place, std::string(rule.kind) + " has no '" + field.name + "'");
    }
}

void LayoutBuilder::readKind(const KindRule& rule, const Source& source, LayoutNode& node)
{
    // The default font goes in ahead of the properties below, so that it too is there before the
    // title.
    if (!source.find("font")) {
        if (node.kind == "TextLabel" || node.kind == "Button")
            add(node, "font", {.type = Type::font, .numbers = {TEXT_SIZE}, .file = TEXT_FONT}, source.place);
        else if (node.kind == "BitmapLabel")
            add(node, "font", {.type = Type::font, .numbers = {0}, .file = BITMAP_FONT}, source.place);
    }
    // Short form: a text in place of a map is the value of the rule's first property, so that
    // place in the table has a meaning.
    if (source.isText() && !rule.properties.empty()) {
        const PropertyRule& first = rule.properties.front();
        add(node, first.name, readValue(first.form, source), source.place);
    }
    // In the order of the table: a font must be there before the title that it shows.
    for (const PropertyRule& property : rule.properties) {
        const Source* value = source.find(property.field);
        if (!value)
            continue;
        // A map means states just for properties marked perState; otherwise readValue gets it
        // whole. With states, {normal: a, disabled: b} gives one property under the plain name and
        // one ending in ".disabled".
        if (!property.perState || !value->isMap()) {
            add(node, property.name, readValue(property.form, *value), value->place);
            continue;
        }
        for (const Source::Field& state : value->fields) {
            if (!isOneOf(STATES, state.name))
                throw SourceError(state.value.place, "there is no state '" + state.name + "'");
            const std::string suffix = state.name == "normal" ? "" : "." + state.name;
            add(node, property.name + suffix, readValue(property.form, state.value), state.value.place);
        }
    }
    if (const Source* press = source.find("press"))
        readSelector(*press, source.find("events"), node);
}

void LayoutBuilder::readCommon(const Source& source, bool isRoot, LayoutNode& node)
{
    for (const PropertyRule& property : commonProperties()) {
        if (const Source* value = source.find(property.field))
            add(node, property.name, readValue(property.form, *value), value->place);
    }
    // A root without a size fills its parent. The three kinds named here are left without one, and
    // a size that was read already is kept, which is why this follows the loop.
    const bool bringsSize = node.kind == "Sprite" || node.kind == "TextLabel" || node.kind == "BitmapLabel";
    if (isRoot && !bringsSize && !findProperty(node, "size")) {
        add(node, "size",
            {.type = Type::place, .numbers = {100, 100}, .units = {LayoutUnit::percent, LayoutUnit::percent}},
            source.place);
    }
}

// Numbers are numbers unless they stand in quotes.
void LayoutBuilder::readCustom(const Source& custom, LayoutNode& node)
{
    for (const Source::Field& field : custom.fields) {
        const std::string& text = field.value.text;
        // The test goes by characters: 12 becomes a number, "12" in quotes a text, and 2 * i a
        // text as well, because of its blanks and letters.
        const bool isNumber =
            !field.value.quoted && !text.empty() && text.find_first_not_of("0123456789.-") == std::string::npos;
        if (isNumber)
            add(node, field.name, {.type = Type::customNumber, .numbers = {smallNumber(field.value)}},
                field.value.place);
        else
            add(node, field.name, {.type = Type::customText, .text = text}, field.value.place);
        m_layout.customProperties.push_back({field.name, node.className, field.value.place});
    }
}

void LayoutBuilder::readSelector(const Source& press, const Source* events, LayoutNode& node)
{
    const bool isItem = node.kind == "ImageItem";
    // The events used when the source names none: a changed value for a slider, a touch lifted
    // inside for other kinds.
    const int usual = node.kind == "Slider" ? engine::VALUE_CHANGED : engine::TOUCH_UP_INSIDE;
    m_layout.questions.push_back({isItem ? Layout::Asks::menu : Layout::Asks::control, press.text, press.place});
    add(node, "press", {.type = Type::selector, .integer = events ? readEvents(*events) : usual, .text = press.text},
        press.place);
}

// Another layout by name, or one written in place.
void LayoutBuilder::readContainer(const Source& scroll, LayoutNode& node)
{
    const Source* content = scroll.find("content");
    if (!content)
        throw SourceError(scroll.place, "a scroll view needs its 'content'");
    std::string name = content->text;
    if (content->isMap()) {
        // A member gives a name such as "scene/CCBSceneShop-m_list"; without one a number does.
        // Nested containers are counted too: if the first container holds another, m_containers
        // has two entries and the next unnamed one ends in "-3".
        name = m_layout.name + "-" + (node.member.empty() ? std::to_string(m_containers.size() + 1) : node.member);
        // build clears its builder's state, which is still in use here, so the content gets a
        // builder of its own. Its source is read as a root: it may have timelines, and its nodes
        // see those and not the outer ones.
        LayoutBuilder inner(m_contract, m_sheetOf, m_problems);
        std::ranges::move(inner.build(name, *content), std::back_inserter(m_containers));
    }
    add(node, "container", {.type = Type::layout, .file = name}, content->place);
}

// What the check of touches wants to know.
void LayoutBuilder::noteTouchable(const LayoutNode& node, const Place& place)
{
    // A menu item without a size does not count as covering the screen, and a button is noted as
    // not covering it whatever its size.
    const LayoutValue* size = findProperty(node, "size");
    if (node.kind == "ImageItem")
        m_layout.touchables.push_back({place, size && coversParent(*size)});
    else if (node.kind == "Button")
        m_layout.touchables.push_back({place, false});
}

void LayoutBuilder::readTracks(const Source& keys, LayoutNode& node)
{
    const std::vector<LayoutTimeline>& timelines = m_layout.file.timelines;
    for (const Source::Field& field : keys.fields) {
        // An unknown timeline throws, so the tracks of the fields after it are not read either.
        const auto timeline = std::ranges::find(timelines, field.name, &LayoutTimeline::name);
        if (timeline == timelines.end())
            throw SourceError(field.value.place, "there is no timeline '" + field.name + "'");
        for (const Source::Field& property : field.value.fields)
            node.tracks.push_back(readTrack(*timeline, property));
    }
}

// place: {0: [0, 0], 0.4: {to: [30, 0], ease: in}, ease: [out, 2]}: the `ease` beside the times counts for every key
// without its own.
LayoutTrack LayoutBuilder::readTrack(const LayoutTimeline& timeline, const Source::Field& field)
{
    const PropertyRule* rule = findRule(movingProperties(), field.name);
    if (!rule)
        throw SourceError(field.value.place, "a timeline cannot move '" + field.name + "'");
    LayoutTrack track{timeline.name, rule->name, {}};
    LayoutKey usual;
    if (const Source* ease = field.value.find("ease"))
        readEase(*ease, usual);

    for (const Source::Field& entry : field.value.fields) {
        if (entry.name == "ease")
            continue;
        // Starts from the shared ease, which the key's own then overrides. In the example above
        // the key at 0 gets out with rate 2; the key at 0.4 gets in and, giving no rate itself,
        // keeps the 2.
        LayoutKey key = usual;
        key.time = timeOf(entry);
        if (const Source* ease = entry.value.find("ease"))
            readEase(*ease, key);
        // Braces are for a key with an ease of its own, whose value then stands under "to";
        // otherwise the entry is the value.
        const Source* value = entry.value.isMap() ? entry.value.find("to") : &entry.value;
        if (!value)
            throw SourceError(entry.value.place, "a key in braces needs its 'to'");
        key.value = resolved(readValue(rule->form, *value), value->place);
        // Keys are not sorted, so their order in the source counts, and an equal time is refused
        // too: 0, 0.4, 0.4 throws.
        if (!track.keys.empty() && key.time <= track.keys.back().time)
            throw SourceError(entry.value.place, "the times of a track must rise");
        if (key.time > timeline.duration + ROUNDING)
            m_problems.warning(entry.value.place, "this key lies beyond the end of '" + timeline.name + "'");
        track.keys.push_back(std::move(key));
    }
    return track;
}

void LayoutBuilder::add(LayoutNode& node, const std::string& name, LayoutValue value, const Place& place)
{
    if (name == "file")
        m_layout.particles.push_back({value.text, place});
    // An alpha other than 255 also becomes a property of its own, ahead of the colour: alpha 128
    // gives an opacity of 128.
    if (name == "colour" && value.colour.a != 255)
        node.properties.push_back({"opacity", {.type = Type::integer, .integer = value.colour.a}});
    node.properties.push_back({name, resolved(std::move(value), place)});
}

// Names of sources become those of packed files, and are noted.
LayoutValue LayoutBuilder::resolved(LayoutValue value, const Place& place)
{
    if (value.type == Type::frame) {
        // The sheet goes into text while file keeps the picture's name; the text is empty if no
        // sheet holds the picture.
        value.text = m_sheetOf(value.file);
        m_layout.pictures.push_back({value.file, place});
    } else if (value.type == Type::font) {
        m_layout.fonts.push_back({value.file, place});
    } else if (value.type == Type::layout) {
        // Noted before the path replaces the name, because the checker looks layouts up by their
        // source names.
        m_layout.layouts.push_back({value.file, place});
        value.file = layoutPath(value.file);
    }
    return value;
}

}
