#include "content/compiler/PictureRenderer.h"

#include "content/compiler/Output.h"
#include "engine/draw/Image.h"

#include <atomic>
#include <cstdio>
#include <jpeglib.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace content {

namespace fs = std::filesystem;

namespace {
    constexpr int JPEG_QUALITY = 92;

    bool run(const std::vector<std::string>& command)
    {
        std::vector<char*> arguments;
        for (const std::string& argument : command)
            arguments.push_back(const_cast<char*>(argument.c_str()));
        arguments.push_back(nullptr);
        pid_t process;
        int status = 1;
        return posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0
               && waitpid(process, &status, 0) == process && status == 0;
    }

    std::string jpeg(const engine::Image& image)
    {
        jpeg_compress_struct compress;
        jpeg_error_mgr errors;
        compress.err = jpeg_std_error(&errors);
        jpeg_create_compress(&compress);
        unsigned char* bytes = nullptr;
        unsigned long size = 0;
        jpeg_mem_dest(&compress, &bytes, &size);
        compress.image_width = image.width();
        compress.image_height = image.height();
        compress.input_components = 3;
        compress.in_color_space = JCS_RGB;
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
        return isJpeg ? jpeg(*image) : image->hasAlpha() ? png : image->png();
    }
}

// Empty when it cannot be drawn.
std::string PictureRenderer::renderOne(const Picture& picture, const std::string& key) const
{
    const std::string drawing = m_cache.file(key).string() + ".svg", rendered = m_cache.file(key).string() + ".png";
    writeFile(drawing, picture.svg);
    std::string file;
    if (run({"rsvg-convert", "--zoom", std::to_string(PIXELS_PER_POINT), "--output", rendered, drawing}))
        file = finish(readFile(rendered), picture.name);
    fs::remove(drawing);
    fs::remove(rendered);
    return file;
}

std::vector<std::string> PictureRenderer::render(const std::vector<Picture>& pictures, Problems& problems)
{
    std::vector<std::string> keys, files;
    std::vector<size_t> missing;
    for (const Picture& picture : pictures) {
        keys.push_back(Cache::key(fs::path(picture.name).extension().string() + picture.svg));
        std::optional<std::string> known = m_cache.find(keys.back());
        if (!known)
            missing.push_back(files.size());
        files.push_back(known.value_or(""));
    }

    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t at; (at = next++) < missing.size();)
            files[missing[at]] = renderOne(pictures[missing[at]], keys[missing[at]]);
    };
    std::vector<std::jthread> workers;
    for (size_t count = std::min<size_t>(std::thread::hardware_concurrency(), missing.size()); count > 0; count--)
        workers.emplace_back(work);
    workers.clear();

    for (const size_t index : missing) {
        if (files[index].empty())
            problems.error(pictures[index].place, "'" + pictures[index].name + "' cannot be drawn");
        else
            m_cache.store(keys[index], files[index]);
    }
    m_rendered += static_cast<int>(missing.size());
    return files;
}

}
