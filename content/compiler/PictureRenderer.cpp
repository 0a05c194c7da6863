/*
 * Turns SVG drawings into the bytes of PNG or JPEG files. render() gives each drawing a key made
 * from its content and asks the cache, then has the missing ones drawn in parallel, and stores
 * them or reports failures once all are done. renderOne() names its working files after the key,
 * so that different drawings do not share a file, and sends the result through finish(), which
 * drops needless alpha and encodes JPEGs.
 */
#include "content/compiler/PictureRenderer.h"

#include "content/compiler/Output.h"
#include "content/compiler/Tools.h"
#include "engine/draw/Image.h"

#include <cstdio>
#include <jpeglib.h>

namespace content {

namespace fs = std::filesystem;

namespace {
    constexpr int JPEG_QUALITY = 92;

    // Expects three bytes per pixel and rows without padding, so alpha has to be gone before.
    std::string jpeg(const engine::Image& image)
    {
        jpeg_compress_struct compress;
        jpeg_error_mgr errors;
        // Must be set before jpeg_create_compress(), which may already report through it.
        compress.err = jpeg_std_error(&errors);
        jpeg_create_compress(&compress);
        // Starting from null makes libjpeg allocate the buffer and enlarge it as needed. It
        // belongs to the caller, and jpeg_destroy_compress() does not release it.
        unsigned char* bytes = nullptr;
        unsigned long size = 0;
        jpeg_mem_dest(&compress, &bytes, &size);
        compress.image_width = image.width();
        compress.image_height = image.height();
        compress.input_components = 3;
        compress.in_color_space = JCS_RGB;
        // Reads in_color_space and resets the quality, so it has to stand between the two.
        jpeg_set_defaults(&compress);
        jpeg_set_quality(&compress, JPEG_QUALITY, TRUE);
        jpeg_start_compress(&compress, TRUE);
        while (compress.next_scanline < compress.image_height) {
            auto* row = const_cast<uint8_t*>(image.pixels()) + size_t{3} * compress.next_scanline * image.width();
            jpeg_write_scanlines(&compress, &row, 1);
        }
        jpeg_finish_compress(&compress);
        std::string file(reinterpret_cast<char*>(bytes), size);
        jpeg_destroy_compress(&compress);
        std::free(bytes);
        return file;
    }

    // Copies the colours as they are, without blending them onto a background. The source must
    // have four bytes per pixel.
    engine::Image* withoutAlpha(const engine::Image& image)
    {
        engine::Image* opaque = engine::Image::create(image.width(), image.height(), false);
        const size_t count = size_t(image.width()) * image.height();
        for (size_t pixel = 0; pixel < count; pixel++)
            std::copy_n(image.pixels() + 4 * pixel, 3, opaque->pixels() + 3 * pixel);
        return opaque;
    }

    bool isOpaque(const engine::Image& image)
    {
        for (size_t at = 3; at < image.byteCount(); at += 4) {
            if (image.pixels()[at] != 255)
                return false;
        }
        return true;
    }

    // The game keeps pictures without alpha in a finer format, so those that cover everything lose it.
    std::string finish(const std::string& png, const std::string& name)
    {
        const engine::PoolScope pool;
        const engine::Image* image = engine::Image::decode(png);
        const bool isJpeg = name.ends_with(".jpg");
        if (image->hasAlpha() && (isJpeg || isOpaque(*image)))
            image = withoutAlpha(*image);
        // A PNG that still needs its alpha is passed on as it was rendered, without encoding it
        // again.
        return isJpeg ? jpeg(*image) : image->hasAlpha() ? png : image->png();
    }
}

// Empty when it cannot be drawn.
std::string PictureRenderer::renderOne(const Picture& picture, const std::string& key) const
{
    const std::string drawing = m_cache.file(key).string() + ".svg", rendered = m_cache.file(key).string() + ".png";
    try {
        writeFile(drawing, picture.svg);
        std::string file;
        // If the tool fails, the file stays empty, which render() takes as the sign of failure.
        if (run({"rsvg-convert", "--zoom", std::to_string(PIXELS_PER_POINT), "--output", rendered, drawing}))
            file = finish(readFile(rendered), picture.name);
        fs::remove(drawing);
        fs::remove(rendered);
        return file;
    } catch (const SourceError&) {
        return {};
    }
}

std::vector<std::string> PictureRenderer::render(const std::vector<Picture>& pictures, Problems& problems)
{
    struct Drawing {
        const Picture* picture; // the first of those that look the same
        std::string file;
    };
    std::vector<std::string> keys;
    std::map<std::string, Drawing> drawings;
    // Pointers to entries of a std::map stay valid while others are added.
    std::vector<std::pair<const std::string, Drawing>*> missing;
    for (const Picture& picture : pictures) {
        // The ending belongs to the key, because the same SVG gives other bytes as a JPEG than as
        // a PNG.
        keys.push_back(Cache::key(fs::path(picture.name).extension().string() + picture.svg));
        const auto [drawing, isNew] = drawings.try_emplace(keys.back(), Drawing{&picture, ""});
        if (!isNew)
            continue;
        if (std::optional<std::string> known = m_cache.find(keys.back()))
            drawing->second.file = std::move(*known);
        else
            missing.push_back(&*drawing);
    }

    // Each call writes to its own entry and the map no longer grows, so no lock is needed.
    inParallel(missing.size(),
        [&](size_t at) { missing[at]->second.file = renderOne(*missing[at]->second.picture, missing[at]->first); });

    for (const auto* made : missing) {
        const auto& [picture, file] = made->second;
        if (file.empty())
            problems.error(picture->place, "'" + picture->name + "' cannot be drawn");
        else
            m_cache.store(made->first, file);
    }
    m_rendered += static_cast<int>(missing.size());

    std::vector<std::string> files;
    for (const std::string& key : keys)
        files.push_back(drawings.at(key).file);
    return files;
}

}
