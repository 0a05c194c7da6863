#pragma once

#include "engine/action/Easing.h"
#include "engine/core/Object.h"
#include "engine/core/Text.h"
#include "engine/math/Geometry.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

inline constexpr uint32_t LAYOUT_VERSION = 5;

enum class LayoutUnit : uint8_t { fromStart = 0, fromEnd = 1, percent = 2 };

// The value of a property or a keyframe. Which fields count follows from the type.
struct LayoutValue {
    enum class Type : uint8_t {
        place = 1,     // numbers[0..1] with units
        numbers = 2,   // numbers
        integer = 3,   // integer
        boolean = 4,   // integer, 0 or 1
        colour = 5,    // colour
        text = 6,      // text
        frame = 7,     // text: the sheet, or empty; file: the picture
        texture = 8,   // file
        layout = 9,    // file
        selector = 10, // text: the name; integer: the control events
        font = 11,     // file and numbers[0]: its size
        customText = 12,
        customNumber = 13, // numbers[0]
    };

    Type type = Type::integer;
    std::vector<float> numbers{};
    LayoutUnit units[2]{};
    int32_t integer = 0;
    ColourAlpha colour{};
    std::string text{}, file{};

    float number(size_t index = 0, float missing = 0) const
    {
        return index < numbers.size() ? numbers[index] : missing;
    }
    bool boolean() const { return integer != 0; }
};

struct LayoutProperty {
    std::string name;
    LayoutValue value;
};

struct LayoutKey {
    float time = 0;
    Easing easing = Easing::linear; // on the way to the next key
    float rate = 1;
    LayoutValue value;
};

struct LayoutTrack {
    std::string timeline, property;
    std::vector<LayoutKey> keys;
};

// The class names the loader; without one, the kind does. The kinds are the names of the LoaderLibrary's own loaders.
// A node with a property "layout" is the root of that file, whatever its class and kind say.
struct LayoutNode {
    std::string className{}, kind = "Node", member{};
    std::vector<LayoutProperty> properties{};
    std::vector<LayoutTrack> tracks{};
    std::vector<LayoutNode> children{};
};

struct LayoutTimeline {
    struct Key {
        float time = 0;
        std::string name; // a selector or a sound file
    };

    std::string name{}, follower{};
    float duration = 0;
    bool startsByItself = false;
    std::vector<Key> callbacks{}, sounds{};
};

// A parsed layout. It never changes, and may be read and parsed on any thread.
class LayoutFile {
public:
    // Null when damaged or of another version, after one log line. Never reads outside the bytes.
    static std::shared_ptr<const LayoutFile> parse(
        std::string_view bytes, std::string_view name = "a layout in memory");
    Bytes write() const; // empty when it is deeper than a reader goes

    std::string name; // for the log; not written
    std::vector<LayoutTimeline> timelines;
    LayoutNode root;
};

// Something that a layout lacks. Files are read again and again, so each complaint is logged once.
void logLack(const LayoutFile& file, const char* what, std::string_view name);

// What a layout will need, in order of appearance.
struct LayoutVisitor {
    virtual ~LayoutVisitor() = default;
    virtual void spriteFrame(const std::string& sheet, const std::string& file) = 0; // of tracks too
    virtual void texture(const std::string& file) = 0;
    virtual void layout(const std::string& file) = 0;
};

// Reports pictures and sub-layouts without making nodes, on any thread. False when the file is damaged.
bool scanLayout(std::string_view bytes, LayoutVisitor& visitor, std::string_view name = "a layout in memory");

}
