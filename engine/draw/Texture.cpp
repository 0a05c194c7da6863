/*
 * A Texture holds a picture's size and format and turns its pixels into a GL texture when name()
 * is first asked for. Its pixels come from m_file, which is read again when needed, or from
 * m_pixels, which stay in memory if there is no file. Each texture enters itself in living(),
 * through which forgetAll() and then restoreAll() carry them over to a new GL context.
 * TextureCache holds references by full path or key, so that a second load() finds the same
 * object.
 */
#include "engine/draw/Texture.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/GlState.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"

#include <GLES2/gl2.h>
#include <bit>
#include <unordered_set>

namespace engine {

namespace {

    PixelFormat s_defaultFormat = PixelFormat::rgba8888;

    // Never destroyed: textures may outlive what the program's end destroys.
    std::unordered_set<Texture*>& living()
    {
        static auto& textures = *new std::unordered_set<Texture*>;
        return textures;
    }

    struct GlFormat {
        unsigned components, type;
    };

    // In OpenGL ES 2 the internal format must equal the format of the data, so `components` serves
    // as both in upload().
    GlFormat glFormat(PixelFormat format)
    {
        switch (format) {
        case PixelFormat::rgba8888:
            return {GL_RGBA, GL_UNSIGNED_BYTE};
        case PixelFormat::rgb888:
            return {GL_RGB, GL_UNSIGNED_BYTE};
        case PixelFormat::rgb565:
            return {GL_RGB, GL_UNSIGNED_SHORT_5_6_5};
        case PixelFormat::alpha8:
            return {GL_ALPHA, GL_UNSIGNED_BYTE};
        case PixelFormat::rgba5551:
            return {GL_RGBA, GL_UNSIGNED_SHORT_5_5_5_1};
        case PixelFormat::rgba4444:
            return {GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4};
        }
        return {};
    }

    bool fitsGl(int width, int height)
    {
        if (std::max(width, height) <= glState::maxTextureSize())
            return true;
        log(LogLevel::warning, "texture", "a picture of %d × %d is too large", width, height);
        return false;
    }

}

// living() has no lock, so textures must be made and destroyed on one thread.
Texture::Texture()
{
    checkGlThread();
    living().insert(this);
}

Texture::~Texture()
{
    glState::deleteTexture(m_name);
    living().erase(this);
}

PixelFormat Texture::defaultFormat()
{
    return s_defaultFormat;
}

void Texture::setDefaultFormat(PixelFormat format)
{
    s_defaultFormat = format;
}

PixelFormat Texture::formatFor(bool alpha, PixelFormat wanted)
{
    if (alpha)
        return wanted;
    // An opaque picture asked for as rgba4444 or alpha8 is kept as rgb888; only rgb565 is left as
    // asked.
    return wanted == PixelFormat::rgb565 ? PixelFormat::rgb565 : PixelFormat::rgb888;
}

// The pool holds the new texture for now. Whoever wants it for longer has to take a reference, as
// keep() does for the cache.
Texture* Texture::make()
{
    Texture* texture = new Texture;
    autorelease(texture);
    return texture;
}

// m_file stays empty, which is how upload() knows that it must not drop the pixels.
Texture* Texture::create(const Image* image)
{
    if (!image || !fitsGl(image->width(), image->height()))
        return nullptr;
    Texture* texture = make();
    texture->take(*image, s_defaultFormat);
    return texture;
}

Size Texture::size() const
{
    // At a content scale of 2, a picture 100 pixels wide measures 50 points.
    return m_pixelSize * (1 / View::shared().contentScale());
}

size_t Texture::byteCount() const
{
    return static_cast<size_t>(m_pixelSize.width * m_pixelSize.height) * bytesPerPixel(m_keptFormat);
}

void Texture::take(const Image& image, PixelFormat format)
{
    // Both formats are remembered: the kept one describes the bytes for GL, the asked one is used
    // again when the file is read anew.
    const PixelFormat kept = formatFor(image.hasAlpha(), format);
    take({image.converted(kept), image.width(), image.height(), kept, format, image.hasAlpha(), image.premultiplied()});
}

void Texture::take(DecodedPicture picture)
{
    m_pixels = std::move(picture.pixels);
    m_pixelSize = {static_cast<float>(picture.width), static_cast<float>(picture.height)};
    m_keptFormat = picture.kept;
    m_askedFormat = picture.asked;
    m_alpha = picture.alpha;
    m_premultiplied = picture.premultiplied;
}

// Needs m_file and m_askedFormat. On failure the texture keeps its former size and format, which
// upload() relies on.
bool Texture::readFile()
{
    const PoolScope decoding; // The decoded picture is large and goes at once.
    const Image* image = Image::read(m_file);
    if (!image || !fitsGl(image->width(), image->height()))
        return false;
    take(*image, m_askedFormat);
    return true;
}

// Without a context nobody sees the picture; upload() reads it when one appears.
bool Texture::measureFile()
{
    const auto file = files::read(m_file);
    const auto picture = file ? Image::measure(*file) : std::nullopt;
    if (!picture || !fitsGl(picture->width, picture->height))
        return false;
    // The pixels stay empty while m_file is set, and upload() takes that as the sign to read the
    // file.
    take(
        {{}, picture->width, picture->height, formatFor(picture->alpha, m_askedFormat), m_askedFormat, picture->alpha});
    return true;
}

void Texture::setSmooth(bool smooth)
{
    // Only noted here, since there may be no context yet; name() passes it on to GL.
    m_smooth = smooth;
    m_parametersChanged = true;
}

void Texture::setRepeat(bool repeat)
{
    // OpenGL ES 2 repeats only textures whose sides are powers of two: 64 will do, 100 won't, and
    // the wish is then dropped silently. The size must be known by now, as a side of 0 doesn't
    // count either.
    const auto isPower = [](float side) { return std::has_single_bit(static_cast<unsigned>(side)); };
    m_repeat = repeat && isPower(m_pixelSize.width) && isPower(m_pixelSize.height);
    m_parametersChanged = true;
}

unsigned Texture::name()
{
    if (!glState::ready())
        return 0;
    // Upload comes first because it marks the parameters as changed, so a new GL texture gets them
    // in the same call.
    if (m_name == 0)
        upload();
    if (m_parametersChanged)
        setParameters();
    return m_name;
}

void Texture::upload()
{
    if (m_pixels.empty() && !m_file.empty() && !readFile()) {
        log(LogLevel::warning, "texture", "%s has gone and can't be shown again", m_file.c_str());
        // Zeros in the known size stand in for the picture, so that GL has enough bytes to read
        // and drawing goes on.
        m_pixels.resize(byteCount());
    }
    glGenTextures(1, &m_name);
    glState::bindTexture(m_name);
    // Rows follow each other without gaps. Five pixels of rgb888 take 15 bytes, but GL's default
    // alignment of 4 would step 16 and shear the picture.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const GlFormat format = glFormat(m_keptFormat);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format.components), static_cast<int>(m_pixelSize.width),
        static_cast<int>(m_pixelSize.height), 0, format.components, format.type, m_pixels.data());
    // The swap frees the memory, which clear() would keep reserved.
    if (!m_file.empty())
        std::vector<uint8_t>().swap(m_pixels);
    m_parametersChanged = true;
}

void Texture::setParameters()
{
    glState::bindTexture(m_name);
    const int filter = m_smooth ? GL_LINEAR : GL_NEAREST;
    const int wrap = m_repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    // GL's default for shrinking expects mipmaps. None are uploaded, so without this line the
    // texture would be incomplete and not show its picture.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    m_parametersChanged = false;
}

// The names went with the context and aren't deleted: the new context may give the same numbers to
// other textures. This must run before restoreAll(), because name() uploads only where the name is
// 0.
void Texture::forgetAll()
{
    for (Texture* texture : living())
        texture->m_name = 0;
}

void Texture::restoreAll()
{
    // Nothing called in this loop may make or destroy a texture, since that would change the set
    // while it is walked.
    for (Texture* texture : living())
        texture->name();
}

int Texture::countAlive()
{
    return static_cast<int>(living().size());
}

TextureCache& TextureCache::shared()
{
    static TextureCache cache;
    return cache;
}

// Tries the name as it stands, which suits keys and full paths, and only then looks up its full
// path. Gives end() when neither is there.
TextureCache::Textures::const_iterator TextureCache::place(std::string_view name) const
{
    const auto found = m_textures.find(name);
    return found != m_textures.end() ? found : m_textures.find(files::fullPath(name));
}

Texture* TextureCache::keep(std::string_view key, Ref<Texture> texture)
{
    texture->name(); // Uploaded now, not at the first drawing.
    // An older entry under this key loses only the cache's reference. The pointer returned is held
    // by the cache, not by the caller.
    return m_textures.insert_or_assign(std::string(key), texture).first->second;
}

Texture* TextureCache::find(std::string_view name) const
{
    const auto found = place(name);
    return found != m_textures.end() ? found->second.get() : nullptr;
}

Texture* TextureCache::load(std::string_view name)
{
    if (name.empty())
        return nullptr;
    if (Texture* texture = find(name))
        return texture;
    Texture* texture = Texture::make();
    // File and format must be set before reading, as both ways below use them. The full path is
    // also the key, so different names for one file share a texture.
    texture->m_file = files::fullPath(name);
    texture->m_askedFormat = Texture::defaultFormat();
    const bool isRead = glState::ready() ? texture->readFile() : texture->measureFile();
    // A failure isn't remembered, so the next load() tries the file again.
    return isRead ? keep(texture->m_file, texture) : nullptr;
}

Texture* TextureCache::add(const Image* image, std::string_view key)
{
    Texture* texture = Texture::create(image);
    return texture ? keep(key, texture) : nullptr;
}

Texture* TextureCache::add(DecodedPicture picture, std::string_view fullPath)
{
    Texture* texture = Texture::make();
    // The first upload uses the pixels handed over; after that the file is the source, so the path
    // must lead to the same picture.
    texture->m_file = fullPath;
    texture->take(std::move(picture));
    return keep(fullPath, texture);
}

void TextureCache::remove(std::string_view name)
{
    const auto found = place(name);
    if (found != m_textures.end())
        m_textures.erase(found);
}

void TextureCache::remove(const Texture* texture)
{
    // Goes through the whole map, as one texture may be held under several keys.
    std::erase_if(m_textures, [&](const auto& entry) { return entry.second == texture; });
}

void TextureCache::removeUnused()
{
    // A count of 1 is the cache's own reference. A texture held under two keys counts at least 2
    // and therefore stays.
    std::erase_if(m_textures, [](const auto& entry) { return Counting::count(entry.second) == 1; });
}

void TextureCache::removeAll()
{
    m_textures.clear();
}

void TextureCache::writeToLog() const
{
    size_t total = 0;
    for (const auto& [key, texture] : m_textures) {
        const Size size = texture->pixelSize();
        log(LogLevel::info, "texture", "%s: %.0f × %.0f, %zu KB", key.c_str(), size.width, size.height,
            texture->byteCount() / 1024);
        // Adds bytes and divides only at the end, so the total can exceed the sum of the lines:
        // two textures of 1536 bytes show 1 KB each but 3 KB together.
        total += texture->byteCount();
    }
    log(LogLevel::info, "texture", "%d textures, %zu KB", count(), total / 1024);
}

}
