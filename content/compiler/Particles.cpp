/*
 * Turns the fields of one particle source into a flat property list. Each field is handled by
 * itself: its name decides how the value is read and under which keys it is stored, so one field
 * may become two or four keys. A name that belongs to no group throws, and then no list comes
 * back. Fields that the source leaves out are simply absent from the list.
 */
#include "content/compiler/Particles.h"

#include "content/compiler/Expander.h"
#include "content/compiler/Values.h"
#include "engine/core/Values.h"
#include "engine/io/PropertyList.h"

namespace content {

namespace {
    constexpr std::string_view NUMBERS[] = {"duration", "maxParticles", "emissionRate"};
    // A value, or [value, variance].
    constexpr std::string_view RANGES[] = {"life", "speed", "angle", "radialAcceleration", "tangentialAcceleration",
        "startSize", "finishSize", "startSpin", "finishSpin"};
    // [x, y]
    constexpr std::string_view PAIRS[] = {"gravity", "source", "sourceVariance"};
    constexpr std::string_view COLOURS[] = {
        "startColour", "startColourVariance", "finishColour", "finishColourVariance"};

    void writeField(const Source::Field& field, engine::Dictionary& list)
    {
        const Source& value = field.value;
        if (field.name == "picture") {
            list.set("textureFileName", value.text);
        } else if (field.name == "additive") {
            list.set(field.name, readValue(Form::boolean, value).boolean());
        } else if (isOneOf(NUMBERS, field.name)) {
            list.set(field.name, number(value));
        } else if (isOneOf(RANGES, field.name)) {
            // With life: [0.6, 0.2] this sets life to 0.6 and lifeVariance to 0.2. A value of
            // another shape goes to number() whole, and no variance is written.
            const bool varies = value.isList() && value.items.size() == 2;
            list.set(field.name, number(varies ? value.items[0] : value));
            if (varies)
                list.set(field.name + "Variance", number(value.items[1]));
        } else if (isOneOf(PAIRS, field.name)) {
            const engine::LayoutValue pair = readValue(Form::box, value);
            list.set(field.name + "X", double(pair.number(0)));
            list.set(field.name + "Y", double(pair.number(1)));
        } else if (isOneOf(COLOURS, field.name)) {
            const engine::ColourAlpha colour = readValue(Form::colour, value).colour;
            // Channels become shares of one, so 204 is stored as 0.8 and 51 as 0.2.
            list.set(field.name + "Red", colour.r / 255.0);
            list.set(field.name + "Green", colour.g / 255.0);
            list.set(field.name + "Blue", colour.b / 255.0);
            list.set(field.name + "Alpha", colour.a / 255.0);
        } else {
            throw SourceError(value.place, "particles have no '" + field.name + "'");
        }
    }
}

std::string particleFile(const Source& source)
{
    // Opened before the list is created and closed after it is written; the caller gets a string
    // that does not depend on the pool.
    const engine::PoolScope pool;
    engine::Dictionary* list = engine::Dictionary::create();
    for (const Source::Field& field : source.fields)
        writeField(field, *list);
    return engine::propertyList::write(*list);
}

}
