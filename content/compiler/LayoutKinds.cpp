/*
 * Holds the tables that say which fields a node may have in a source, which property each becomes
 * and in what form its value is read. kindWritten() tells a node's kind by the field that is
 * present, kindNamed() finds it by the kind's own name, and findRule() searches one table of
 * properties for a field. All results point into tables that live as long as the program, so
 * callers may keep them.
 */
#include "content/compiler/LayoutKinds.h"

#include <algorithm>

namespace content {

namespace {
    // Order matters twice. kindWritten() takes the first kind whose field is present, and a plain
    // value stands for the first property of its kind, so `picture` has to stay ahead of `flipX`
    // in a sprite. The second string is the name of the property and may differ from the field: a
    // button's `text` becomes `title`. A final `true` allows a value per state.
    const KindRule KINDS[] = {
        {"", "Node", {}},
        {"layer", "Layer",
            {{"touch", "touch", Form::boolean}, {"oneTouch", "oneTouch", Form::boolean},
                {"keypad", "keypad", Form::boolean}, {"priority", "priority", Form::integer}}},
        {"colourLayer", "ColourLayer",
            {{"colour", "colour", Form::colour}, {"touch", "touch", Form::boolean},
                {"oneTouch", "oneTouch", Form::boolean}, {"keypad", "keypad", Form::boolean},
                {"priority", "priority", Form::integer}}},
        {"sprite", "Sprite",
            {{"picture", "frame", Form::picture}, {"flipX", "flipX", Form::boolean}, {"flipY", "flipY", Form::boolean},
                {"blend", "blend", Form::blend}}},
        {"nineSlice", "NineSlice",
            {{"picture", "frame", Form::picture}, {"insets", "insets", Form::insets}, {"flipX", "flipX", Form::boolean},
                {"flipY", "flipY", Form::boolean}, {"blend", "blend", Form::blend}}},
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

    // The field `at` becomes the property `place` here, while MOVING uses `place` for both. A
    // search for `at` among the moving properties therefore finds nothing, so findRule() must be
    // given the table that fits the spot in the source.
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

    // Not a mere part of COMMON: `picture` belongs to kinds such as sprites and is missing there,
    // while `anchor`, `z` and `tag` are common but absent here.
    const PropertyRule MOVING[] = {
        {"place", "place", Form::place},
        {"scale", "scale", Form::pair},
        {"rotation", "rotation", Form::number},
        {"visible", "visible", Form::boolean},
        {"opacity", "opacity", Form::integer},
        {"colour", "colour", Form::colour},
        {"size", "size", Form::size},
        {"picture", "frame", Form::picture},
    };
}

const KindRule* kindWritten(const Source& node)
{
    for (const KindRule& rule : KINDS) {
        // The plain node has an empty field and is passed over, so a node without any kind field
        // gives null, not the rule for "Node". A node with both `sprite` and `text` counts as a
        // sprite, which stands earlier in the table.
        if (!rule.field.empty() && node.find(rule.field))
            return &rule;
    }
    return nullptr;
}

const KindRule& kindNamed(std::string_view kind)
{
    // `kind` must be a second string of KINDS, such as "TextLabel", and not the field `text`,
    // because the result of the search is dereferenced without a test. Comparing with a
    // string_view compares the characters, not the pointers.
    return *std::ranges::find(KINDS, kind, &KindRule::kind);
}

std::span<const PropertyRule> commonProperties()
{
    return COMMON;
}

std::span<const PropertyRule> movingProperties()
{
    return MOVING;
}

const PropertyRule* findRule(std::span<const PropertyRule> rules, std::string_view field)
{
    const auto found = std::ranges::find(rules, field, &PropertyRule::field);
    // Points at the element of the table itself, so it outlives the span that was passed by value.
    return found == rules.end() ? nullptr : &*found;
}

}
