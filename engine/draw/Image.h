#pragma once

#include "engine/core/Object.h"
#include "engine/core/Text.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

// The numbers are those that the game stores and passes.
enum class PixelFormat { rgba8888 = 0, rgb888 = 1, rgb565 = 2, alpha8 = 3, rgba5551 = 5, rgba4444 = 6 };

int bytesPerPixel(PixelFormat format);

struct PictureSize {
    int width = 0, height = 0;
    bool alpha = true;
};

// A decoded picture in memory: rows from the top, four bytes a pixel with alpha, three without. Works on any thread.
class Image : public Object {
public:
    // PNG or JPEG, told by the content. Colours come out multiplied by alpha. Null when damaged.
    static Image* decode(std::string_view file);
    static Image* read(std::string_view name);
    static std::optional<PictureSize> measure(std::string_view file); // a PNG without decoding it
    // Clear. Null when it would be larger than any texture.
    static Image* create(int width, int height, bool alpha = true);

    int width() const { return m_width; }
    int height() const { return m_height; }
    bool hasAlpha() const { return m_alpha; }
    bool premultiplied() const { return m_premultiplied; }
    void setPremultiplied(bool on) { m_premultiplied = on; }
    uint8_t* pixels() { return m_pixels.data(); }
    const uint8_t* pixels() const { return m_pixels.data(); }
    size_t byteCount() const { return m_pixels.size(); }

    // The pixels as a texture of that format takes them.
    std::vector<uint8_t> converted(PixelFormat format) const;
    Bytes png() const; // with the colours as they were before they were multiplied

private:
    int m_width = 0, m_height = 0;
    bool m_alpha = true, m_premultiplied = true;
    std::vector<uint8_t> m_pixels;
};

}
