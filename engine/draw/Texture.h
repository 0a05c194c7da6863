#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Image.h"
#include "engine/math/Geometry.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {

// Pixels that another thread decoded, ready to upload.
struct DecodedPicture {
    std::vector<uint8_t> pixels;
    int width = 0, height = 0;
    PixelFormat kept = PixelFormat::rgba8888, asked = PixelFormat::rgba8888;
    bool alpha = true, premultiplied = true;
};

// A picture for drawing. It can be made and measured without a GL context and knows how to come back under the same
// object when the context was lost: from its file, from a kept copy of its pixels, or from whoever draws it.
class Texture : public Object {
public:
    // Code sets another format, loads, and restores it.
    static PixelFormat defaultFormat();
    static void setDefaultFormat(PixelFormat format);
    // The format a picture is kept in when `wanted` is the default: opaque pictures never take an alpha format.
    static PixelFormat formatFor(bool alpha, PixelFormat wanted);

    // Outside the cache, in the default format; keeps the pixels for the next context. Null when GL takes no picture of
    // that size.
    static Texture* create(const Image* image);
    ~Texture() override;

    // In design points.
    float width() const { return size().width; }
    float height() const { return size().height; }
    Size size() const;
    Size pixelSize() const { return m_pixelSize; }

    // The format that was asked for, also when an opaque picture was kept in another.
    PixelFormat format() const { return m_askedFormat; }
    bool hasAlpha() const { return m_alpha; }
    bool premultiplied() const { return m_premultiplied; }

    void setSmooth(bool smooth);
    void setRepeat(bool repeat); // needs sides that are powers of two

    unsigned name(); // for GL; uploads what is waiting. 0 without a context

    static void forgetAll();  // the context is gone
    static void restoreAll(); // uploads every living texture again
    static int countAlive();
    // Bytes of GL memory of all living textures, for the cache's list.
    size_t byteCount() const;

private:
    friend class TextureCache;

    Texture();
    static Texture* make();
    void take(const Image& image, PixelFormat format);
    void take(DecodedPicture picture);
    bool readFile();
    bool measureFile();
    void upload();
    void setParameters();

    Size m_pixelSize;
    PixelFormat m_askedFormat = PixelFormat::rgba8888, m_keptFormat = PixelFormat::rgba8888;
    bool m_alpha = true, m_premultiplied = true, m_smooth = true, m_repeat = false, m_parametersChanged = true;
    unsigned m_name = 0;
    std::vector<uint8_t> m_pixels; // waiting for the upload, or kept for the next context
    std::string m_file;            // read again after a lost context; then no pixels are kept
};

// Sets the default format for the length of a scope.
class DefaultFormatScope {
public:
    explicit DefaultFormatScope(PixelFormat format) { Texture::setDefaultFormat(format); }
    ~DefaultFormatScope() { Texture::setDefaultFormat(m_before); }
    DefaultFormatScope(const DefaultFormatScope&) = delete;
    DefaultFormatScope& operator=(const DefaultFormatScope&) = delete;

private:
    const PixelFormat m_before = Texture::defaultFormat();
};

// Textures by full path or, for pictures that are no files, by a key of their own.
class TextureCache {
public:
    static TextureCache& shared();

    // A hit comes back as it is, whatever the default format is now. Null when missing or damaged.
    Texture* load(std::string_view name);
    // Takes the place of an older texture of that name; whoever uses the old one keeps it.
    Texture* add(const Image* image, std::string_view key);
    Texture* add(DecodedPicture picture, std::string_view fullPath);

    Texture* find(std::string_view name) const; // by its key or its file
    void remove(std::string_view name);
    void remove(const Texture* texture);
    void removeUnused(); // held by nobody but the cache
    void removeAll();
    void writeToLog() const;
    int count() const { return static_cast<int>(m_textures.size()); }

private:
    using Textures = std::map<std::string, Ref<Texture>, std::less<>>;

    Textures::const_iterator place(std::string_view name) const;
    Texture* keep(std::string_view key, Ref<Texture> texture);

    Textures m_textures;
};

}
