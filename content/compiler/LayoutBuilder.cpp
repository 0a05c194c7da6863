#include "content/compiler/LayoutBuilder.h"

#include "content/compiler/Expander.h"
#include "content/compiler/Values.h"

#include <algorithm>
#include <span>

namespace content {

using engine::LayoutNode;
using engine::LayoutUnit;
using engine::LayoutValue;
using Type = engine::LayoutValue::Type;

// A field of a source and the property that it becomes.
struct PropertyRule {
    std::string_view field;
    const char* name;
    Form form;
    bool perState = false; // may hold a map such as {normal: …, disabled: …}
};

// A kind of node: the field that names it in sources, and what that field may hold. A plain value there stands for the
// first property.
struct KindRule {
    std::string_view field;
    const char* kind;
    std::vector<PropertyRule> properties;
    std::vector<std::string_view> more = {}; // fields that are no plain properties
};

namespace {
    const KindRule KINDS[] = {
        {"", "Node", {}},
        {"layer", "Layer",
            {{"touch", "touch", Form::boolean}, {"oneTouch", "oneTouch", Form::boolean},
                {"keypad", "keypad", Form::boolean}, {"priority", "priority", Form::integer}}},
        {"colourLayer", "ColourLayer",
            {{"colour", "colour", Form::colour}, {"touch", "touch", Form::boolean},
                {"oneTouch", "oneTouch", Form::boolean}, {"priority", "priority", Form::integer}}},
        {"sprite", "Sprite",
            {{"picture", "frame", Form::picture}, {"flipX", "flipX", Form::boolean}, {"flipY", "flipY", Form::boolean},
                {"blend", "blend", Form::blend}}},
        {"nineSlice", "NineSlice", {{"picture", "frame", Form::picture}, {"insets", "insets", Form::insets}}},
        {"text", "TextLabel",
            {{"text", "text", Form::text}, {"font", "font", Form::font}, {"box", "box", Form::box},
                {"align", "align", Form::align}, {"verticalAlign", "verticalAlign", Form::vertical}}},
        {"bitmapText", "BitmapLabel",
            {{"text", "text", Form::text}, {"font", "font", Form::font}, {"box", "box", Form::box},
                {"align", "align", Form::align}}},
        {"button", "Button",
            {{"picture", "frame", Form::picture, true}, {"insets", "insets", Form::insets},
                {"font", "font", Form::font}, {"text", "title", Form::text, true},
                {"textColour", "titleColour", Form::colour, true}, {"priority", "priority", Form::integer},
                {"enabled", "enabled", Form::boolean}, {"touch", "touch", Form::boolean},
                {"zoom", "zoom", Form::boolean}},
            {"press", "events"}},
        {"slider", "Slider",
            {{"track", "frame", Form::picture}, {"progress", "frame.progress", Form::picture},
                {"knob", "frame.knob", Form::picture}, {"range", "range", Form::range},
                {"priority", "priority", Form::integer}, {"enabled", "enabled", Form::boolean},
                {"touch", "touch", Form::boolean}},
            {"press", "events"}},
        {"menu", "Menu", {{"touch", "touch", Form::boolean}, {"enabled", "enabled", Form::boolean}}},
        {"item", "ImageItem", {{"picture", "frame", Form::picture, true}, {"enabled", "enabled", Form::boolean}},
            {"press"}},
        {"scroll", "ScrollView",
            {{"size", "size", Form::size}, {"direction", "direction", Form::direction}, {"clip", "clip", Form::boolean},
                {"bounce", "bounce", Form::boolean}, {"touch", "touch", Form::boolean},
                {"priority", "priority", Form::integer}},
            {"content"}},
        {"particles", "ParticleSystem", {{"file", "file", Form::file}}},
    };

    const PropertyRule COMMON[] = {
        {"size", "size", Form::size},
        {"anchor", "anchor", Form::pair},
        {"at", "place", Form::place},
        {"scale", "scale", Form::pair},
        {"rotation", "rotation", Form::number},
        {"visible", "visible", Form::boolean},
        {"z", "z", Form::integer},
        {"tag", "tag", Form::integer},
        {"colour", "colour", Form::colour},
        {"opacity", "opacity", Form::integer},
        {"cascadeColour", "cascadeColour", Form::boolean},
        {"cascadeOpacity", "cascadeOpacity", Form::boolean},
    };

    // What timelines can move.
    const PropertyRule TRACKS[] = {
        {"place", "place", Form::place},
        {"scale", "scale", Form::pair},
        {"rotation", "rotation", Form::number},
        {"visible", "visible", Form::boolean},
        {"opacity", "opacity", Form::integer},
        {"colour", "colour", Form::colour},
        {"size", "size", Form::size},
        {"picture", "frame", Form::picture},
    };

    constexpr std::string_view STRUCTURE[] = {"class", "member", "custom", "keys", "nodes", "layout"};
    constexpr std::string_view STATES[] = {"normal", "highlighted", "disabled", "selected"};
    constexpr char BITMAP_FONT[] = "font/BF_UIMenu_S.fnt";

    const PropertyRule* findRule(std::span<const PropertyRule> rules, std::string_view field)
    {
        const auto found = std::ranges::find(rules, field, &PropertyRule::field);
        return found == rules.end() ? nullptr : &*found;
    }

    const KindRule& kindNamed(std::string_view kind)
    {
        const auto found = std::ranges::find(KINDS, kind, &KindRule::kind);
        return found == std::end(KINDS) ? KINDS[0] : *found;
    }

    const KindRule* kindWritten(const Source& source)
    {
        for (const KindRule& rule : KINDS) {
            if (!rule.field.empty() && source.find(rule.field))
                return &rule;
        }
        return nullptr;
    }

    const LayoutValue* findProperty(const LayoutNode& node, std::string_view name)
    {
        for (const engine::LayoutProperty& property : node.properties) {
            if (property.name == name)
                return &property.value;
        }
        return nullptr;
    }

    // The time that stands as a field's name.
    float timeOf(const Source::Field& field)
    {
        Source time = field.value;
        time.kind = Source::Kind::text;
        time.text = field.name;
        const double value = number(time);
        if (value < 0)
            throw SourceError(field.value.place, "a time is 0 or later");
        return static_cast<float>(value);
    }

    void readEase(const Source& source, engine::LayoutKey& key)
    {
        key.easing = readEasing(source.isList() && !source.items.empty() ? source.items[0] : source);
        if (source.items.size() > 1)
            key.rate = static_cast<float>(number(source.items[1]));
    }
}

std::string layoutPath(const std::string& name)
{
    return "interface/" + name + ".ccbi";
}

std::vector<Layout> LayoutBuilder::build(const std::string& name, const Source& source)
{
    m_layout = Layout();
    m_layout.name = name;
    m_layout.place = source.place;
    m_containers.clear();
    buildTimelines(source);
    m_layout.file.root = buildNode(source, true);
    std::vector<Layout> all;
    all.push_back(std::move(m_layout));
    std::ranges::move(m_containers, std::back_inserter(all));
    return all;
}

void LayoutBuilder::buildTimelines(const Source& source)
{
    const Source* timelines = source.find("timelines");
    if (!timelines)
        return;
    for (const Source::Field& field : timelines->fields) {
        engine::LayoutTimeline timeline;
        timeline.name = field.name;
        if (field.value.isText())
            timeline.duration = static_cast<float>(number(field.value));
        for (const Source::Field& part : field.value.fields) {
            const auto readKeys = [&](std::vector<engine::LayoutTimeline::Key>& keys) {
                for (const Source::Field& key : part.value.fields)
                    keys.push_back({timeOf(key), key.value.text});
            };
            if (part.name == "length") {
                timeline.duration = static_cast<float>(number(part.value));
            } else if (part.name == "next") {
                timeline.follower = part.value.text;
            } else if (part.name == "start") {
                timeline.startsByItself = readValue(Form::boolean, part.value).boolean();
            } else if (part.name == "call") {
                readKeys(timeline.callbacks);
                for (const Source::Field& key : part.value.fields)
                    m_layout.questions.push_back({Layout::Asks::callback, key.value.text, key.value.place, {}, {}});
            } else if (part.name == "sound") {
                readKeys(timeline.sounds);
            } else {
                m_problems.error(part.value.place, "a timeline has no '" + part.name + "'");
            }
        }
        m_layout.file.timelines.push_back(std::move(timeline));
    }
}

LayoutNode LayoutBuilder::buildNode(const Source& source, bool isRoot)
{
    LayoutNode node;
    try {
        const Source* className = source.find("class");
        const Source* layout = source.find("layout");
        const KindRule* written = kindWritten(source);
        const Contract::Class* known = className ? m_contract.find(className->text) : nullptr;
        if (className && !known)
            throw SourceError(className->place, "the class '" + className->text + "' is not registered");
        const KindRule& rule = written ? *written : kindNamed(known ? known->kind : "Node");
        if (known && known->kind != rule.kind)
            throw SourceError(className->place,
                "'" + className->text + "' is registered as a " + known->kind + ", not a " + rule.kind);
        if (known && !isRoot && !(known->members.empty() && known->timelines.empty()))
            throw SourceError(
                className->place, "'" + className->text + "' binds members, so it needs a layout of its own");

        node.className = className ? className->text : "";
        node.kind = rule.kind;
        const std::string loader = className ? className->text : rule.kind;
        const size_t firstPicture = m_layout.pictures.size();
        if (layout) {
            if (className || written)
                throw SourceError(layout->place, "a layout brings its own class");
            add(node, "layout", {.type = Type::layout, .file = layoutUse(layout->text, layout->place)}, layout->place);
        }
        if (const Source* member = source.find("member")) {
            node.member = member->text;
            m_layout.questions.push_back(
                {Layout::Asks::member, member->text, member->place, loader, layout ? layout->text : ""});
        }
        for (const Source::Field& field : source.fields) {
            const bool isKnown = field.name == rule.field || findRule(COMMON, field.name)
                                 || std::ranges::find(STRUCTURE, field.name) != std::end(STRUCTURE)
                                 || (isRoot && (field.name == "timelines" || field.name == "series"));
            if (!isKnown)
                m_problems.error(field.value.place, "a " + node.kind + " has no '" + field.name + "'");
        }
        if (written)
            readProperties(rule, *source.find(rule.field), node);
        readCommon(source, node, isRoot);
        if (written && node.kind == "ScrollView") // After the size, which its container's place depends on.
            readContainer(*source.find(rule.field), node);
        if (const Source* keys = source.find("keys"))
            readTracks(*keys, node);

        const LayoutValue* size = findProperty(node, "size");
        if (size && size->units[0] == LayoutUnit::fromStart && size->units[1] == LayoutUnit::fromStart) {
            for (size_t index = firstPicture; index < m_layout.pictures.size(); index++)
                m_layout.pictures[index].size = {size->numbers[0], size->numbers[1]};
        }
        const bool isItem = node.kind == "ImageItem";
        if (isItem || node.kind == "Button") {
            const bool isFull = isItem && size && size->units[0] == LayoutUnit::percent && size->numbers[0] >= 100
                                && size->units[1] == LayoutUnit::percent && size->numbers[1] >= 100;
            m_layout.touchables.push_back({source.place, isFull});
        }
    } catch (const SourceError& error) {
        m_problems.error(error);
    }
    if (const Source* children = source.find("nodes")) {
        for (const Source& child : children->items)
            node.children.push_back(buildNode(child, false));
    }
    return node;
}

void LayoutBuilder::readProperties(const KindRule& rule, const Source& source, LayoutNode& node)
{
    if (!source.find("font")) {
        if (node.kind == "TextLabel" || node.kind == "Button")
            add(node, "font", {.type = Type::font, .numbers = {TEXT_SIZE}, .file = TEXT_FONT}, source.place);
        else if (node.kind == "BitmapLabel")
            add(node, "font", {.type = Type::font, .numbers = {0}, .file = BITMAP_FONT}, source.place);
    }
    if (source.isText()) {
        const PropertyRule& first = rule.properties.front();
        add(node, first.name, readValue(first.form, source), source.place);
    }
    // In the order of the table: a picture gives its size before the size is set.
    for (const PropertyRule& property : rule.properties) {
        const Source* value = source.find(property.field);
        if (!value)
            continue;
        if (!property.perState || !value->isMap()) {
            add(node, property.name, readValue(property.form, *value), value->place);
            continue;
        }
        for (const Source::Field& state : value->fields) {
            if (std::ranges::find(STATES, state.name) == std::end(STATES))
                throw SourceError(state.value.place, "there is no state '" + state.name + "'");
            const std::string suffix = state.name == "normal" ? "" : "." + state.name;
            add(node, property.name + suffix, readValue(property.form, state.value), state.value.place);
        }
    }
    for (const Source::Field& field : source.fields) {
        if (!findRule(rule.properties, field.name) && std::ranges::find(rule.more, field.name) == rule.more.end())
            m_problems.error(field.value.place, "a " + node.kind + " has no '" + field.name + "'");
    }

    if (const Source* press = source.find("press"))
        readSelector(*press, source.find("events"), node);
}

void LayoutBuilder::readCommon(const Source& source, LayoutNode& node, bool isRoot)
{
    for (const PropertyRule& property : COMMON) {
        const Source* value = source.find(property.field);
        if (value)
            add(node, property.name, readValue(property.form, *value), value->place);
    }
    const bool hasOwnSize = node.kind == "Sprite" || node.kind == "TextLabel" || node.kind == "BitmapLabel";
    if (isRoot && !hasOwnSize && !findProperty(node, "size")) {
        add(node, "size",
            {.type = Type::place, .numbers = {100, 100}, .units = {LayoutUnit::percent, LayoutUnit::percent}},
            source.place);
    }
    if (const Source* custom = source.find("custom")) {
        for (const Source::Field& field : custom->fields) {
            LayoutValue value{.type = Type::customText, .text = field.value.text};
            const bool isNumber = !field.value.quoted && !field.value.text.empty()
                                  && field.value.text.find_first_not_of("0123456789.-") == std::string::npos;
            if (isNumber)
                value = {.type = Type::customNumber, .numbers = {static_cast<float>(number(field.value))}};
            add(node, field.name, std::move(value), field.value.place);
            m_layout.customProperties.push_back({field.name, node.className, field.value.place});
        }
    }
}

// {SceneIn: {place: {0: [0, 0], 0.4: {to: [30, 0], ease: in}, ease: [out, 2]}}}: an `ease` beside the times counts for
// every key without its own.
void LayoutBuilder::readTracks(const Source& keys, LayoutNode& node)
{
    for (const Source::Field& timeline : keys.fields) {
        const auto known = std::ranges::find(m_layout.file.timelines, timeline.name, &engine::LayoutTimeline::name);
        if (known == m_layout.file.timelines.end()) {
            m_problems.error(timeline.value.place, "there is no timeline '" + timeline.name + "'");
            continue;
        }
        for (const Source::Field& property : timeline.value.fields) {
            const PropertyRule* rule = findRule(TRACKS, property.name);
            if (!rule) {
                m_problems.error(property.value.place, "a timeline cannot move '" + property.name + "'");
                continue;
            }
            engine::LayoutTrack track{timeline.name, rule->name, {}};
            engine::LayoutKey usual;
            if (const Source* ease = property.value.find("ease"))
                readEase(*ease, usual);
            for (const Source::Field& entry : property.value.fields) {
                if (entry.name == "ease")
                    continue;
                engine::LayoutKey key = usual;
                key.time = timeOf(entry);
                const Source* value = entry.value.isMap() ? entry.value.find("to") : &entry.value;
                if (!value)
                    throw SourceError(entry.value.place, "a key in braces needs its 'to'");
                if (const Source* ease = entry.value.find("ease"))
                    readEase(*ease, key);
                key.value = readValue(rule->form, *value);
                if (key.value.type == Type::frame) {
                    key.value.text = m_sheetOf(key.value.file);
                    m_layout.pictures.push_back({key.value.file, value->place, {}});
                }
                if (!track.keys.empty() && key.time <= track.keys.back().time)
                    throw SourceError(entry.value.place, "the times of a track must rise");
                if (key.time > known->duration + 0.0001f)
                    m_problems.warning(entry.value.place, "this key lies beyond the end of '" + timeline.name + "'");
                track.keys.push_back(std::move(key));
            }
            node.tracks.push_back(std::move(track));
        }
    }
}

// Another layout by name, or one written in place.
void LayoutBuilder::readContainer(const Source& scroll, LayoutNode& node)
{
    const Source* found = scroll.find("content");
    if (!found)
        throw SourceError(scroll.place, "a scroll view needs its 'content'");
    const Source& content = *found;
    std::string name = content.text;
    if (content.isMap()) {
        name = m_layout.name + "-" + (node.member.empty() ? std::to_string(m_containers.size() + 1) : node.member);
        LayoutBuilder inner(m_contract, m_sheetOf, m_problems);
        std::ranges::move(inner.build(name, content), std::back_inserter(m_containers));
    }
    add(node, "container", {.type = Type::layout, .file = layoutUse(name, content.place)}, content.place);
}

void LayoutBuilder::readSelector(const Source& press, const Source* events, LayoutNode& node)
{
    const bool isItem = node.kind == "ImageItem";
    LayoutValue value{.type = Type::selector, .text = press.text};
    if (!isItem)
        value.integer = events ? readEvents(*events) : node.kind == "Slider" ? 256 : 32;
    m_layout.questions.push_back(
        {isItem ? Layout::Asks::menu : Layout::Asks::control, press.text, press.place, {}, {}});
    add(node, "press", std::move(value), press.place);
}

void LayoutBuilder::add(LayoutNode& node, const std::string& name, LayoutValue value, const Place& place)
{
    if (value.type == Type::frame) {
        value.text = m_sheetOf(value.file);
        m_layout.pictures.push_back({value.file, place, {}});
    } else if (value.type == Type::font) {
        m_layout.fonts.push_back({value.file, place, {}});
    } else if (name == "file") {
        m_layout.particles.push_back({value.text, place, {}});
    } else if (name == "colour" && value.colour.a != 255) {
        node.properties.push_back({"opacity", {.type = Type::integer, .integer = value.colour.a}});
    }
    node.properties.push_back({name, std::move(value)});
}

std::string LayoutBuilder::layoutUse(const std::string& name, const Place& place)
{
    m_layout.layouts.push_back({name, place, {}});
    return layoutPath(name);
}

}
