/*
 * Turns PNG and JPEG files into pixels, packs pixels into the formats textures use, and writes PNG
 * files. decode() chooses the reader by the first bytes; both readers get their memory from
 * Image::create(), which enforces the size limit. Pixels lie row by row without gaps, three bytes
 * each, or four with the colours multiplied by alpha. converted() sends every change of format
 * through pack(), and png() undoes the multiplication, since PNG stores plain colours.
 */
#include "engine/draw/Image.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/math/Geometry.h"

#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

    // More than any texture holds. A file that claims more is damaged, and no memory is taken for it.
    constexpr int64_t MOST_PIXELS = 1 << 24;

    constexpr char PNG_SIGNATURE[] = "\x89PNG";
    constexpr char JPEG_SIGNATURE[] = "\xFF\xD8";

    uint8_t multiplied(int colour, int alpha)
    {
        // Adding 127 rounds to the nearest value: 200 at alpha 128 is 25600, and 25727 / 255 gives
        // 100.
        return static_cast<uint8_t>((colour * alpha + 127) / 255);
    }

    void multiplyByAlpha(uint8_t* pixels, size_t bytes)
    {
        // Ends on equality, so `bytes` must be a multiple of 4. Opaque pixels would not change and
        // are skipped.
        for (uint8_t* pixel = pixels; pixel != pixels + bytes; pixel += 4)
            for (int i = 0; i < 3 && pixel[3] < 255; ++i)
                pixel[i] = multiplied(pixel[i], pixel[3]);
    }

    void divideByAlpha(uint8_t* pixels, size_t bytes)
    {
        // Clear pixels are left alone, as there is nothing to divide by. Rounding loses a little
        // on the way: 200 at alpha 128 was stored as 100 and comes back as 199. The limit of 255
        // catches colours greater than their alpha.
        for (uint8_t* pixel = pixels; pixel != pixels + bytes; pixel += 4)
            for (int i = 0; i < 3 && pixel[3] > 0; ++i)
                pixel[i] = static_cast<uint8_t>(std::min((pixel[i] * 255 + pixel[3] / 2) / pixel[3], 255));
    }

    std::optional<PictureSize> measurePng(std::string_view file)
    {
        png_image header{};
        header.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&header, file.data(), file.size()))
            return {};
        // Only the header was read. Without png_image_finish_read(), which frees the reader
        // itself, this has to be done here.
        png_image_free(&header);
        return PictureSize{static_cast<int>(header.width), static_cast<int>(header.height),
            (header.format & PNG_FORMAT_FLAG_ALPHA) != 0};
    }

    Image* decodePng(std::string_view file)
    {
        png_image header{};
        header.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&header, file.data(), file.size()))
            return nullptr;
        const bool alpha = header.format & PNG_FORMAT_FLAG_ALPHA;
        // Asks libpng for 8 bits per channel, so palettes, greys and 16-bit files arrive in one of
        // two layouts.
        header.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
        // Each side is checked before the cast, as a large unsigned value could turn negative as
        // an int. Image::create() then checks the product.
        Image* image = header.width <= MOST_PIXELS && header.height <= MOST_PIXELS
                           ? Image::create(static_cast<int>(header.width), static_cast<int>(header.height), alpha)
                           : nullptr;
        if (!image) {
            png_image_free(&header);
            return nullptr;
        }
        // A row stride of 0 means rows without gaps, as Image stores them. A file damaged further
        // on gives null, not half a picture.
        if (!png_image_finish_read(&header, nullptr, image->pixels(), 0, nullptr))
            return nullptr;
        if (alpha)
            multiplyByAlpha(image->pixels(), image->byteCount());
        return image;
    }

    struct JpegErrors {
        // Must stay the first member: the library knows only the address of the manager, and
        // fail() casts it back to the whole struct.
        jpeg_error_mgr manager;
        std::jmp_buf leave;

        [[noreturn]] static void fail(j_common_ptr jpeg)
        {
            // The library expects its error handler not to return, and its default one would end
            // the program.
            std::longjmp(reinterpret_cast<JpegErrors*>(jpeg->err)->leave, 1);
        }
        // Of the library's warnings, only these mean that a part of the picture is missing.
        static void warn(j_common_ptr jpeg, int level)
        {
            // Negative levels are warnings, the others mere trace messages. A file that is cut
            // short gives only a warning, so it is made an error here.
            const int code = jpeg->err->msg_code;
            if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER))
                fail(jpeg);
        }
    };

    // Errors jump out of the library to the setjmp, so nothing with a destructor may live in this function.
    Image* decodeJpeg(std::string_view file)
    {
        jpeg_decompress_struct jpeg;
        JpegErrors errors;
        // Fills in all handlers, so the two replacements must follow. All this comes before
        // jpeg_create_decompress(), which can already report errors.
        jpeg.err = jpeg_std_error(&errors.manager);
        errors.manager.error_exit = JpegErrors::fail;
        errors.manager.emit_message = JpegErrors::warn;
        // Reached a second time, with 1, when fail() jumps. It has to stand before the first
        // library call that can fail.
        if (setjmp(errors.leave)) {
            jpeg_destroy_decompress(&jpeg);
            return nullptr;
        }
        jpeg_create_decompress(&jpeg);
        jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
        jpeg_read_header(&jpeg, TRUE);
        // Reading the header sets a default and starting the decompression uses it, so the choice
        // belongs between the two. It guarantees the three bytes per pixel that the rows below
        // count on.
        jpeg.out_color_space = JCS_RGB;
        jpeg_start_decompress(&jpeg);
        Image* image = Image::create(static_cast<int>(jpeg.output_width), static_cast<int>(jpeg.output_height), false);
        if (image) {
            while (jpeg.output_scanline < jpeg.output_height) {
                // The library advances output_scanline itself, so each pass points to the next
                // row. Starting with size_t keeps the product from being computed in a narrower
                // type.
                JSAMPROW row = image->pixels() + size_t{3} * jpeg.output_scanline * jpeg.output_width;
                jpeg_read_scanlines(&jpeg, &row, 1);
            }
            // Allowed only after all rows were read. When the picture was refused, destroying the
            // reader is enough.
            jpeg_finish_decompress(&jpeg);
        }
        jpeg_destroy_decompress(&jpeg);
        return image;
    }

    // Three single bytes without padding, so that pack() lays pixels down exactly three bytes
    // apart.
    struct Rgb {
        uint8_t r, g, b;
    };

    // A value in fewer bits, which keep black, white, clear and opaque. `rounding` is below 255.
    int fewer(int value, int bits, int rounding = 127)
    {
        // In 5 bits, 255 becomes 31 and 128 becomes 16. With a single bit and the usual rounding,
        // values from 128 up become 1.
        return (value * ((1 << bits) - 1) + rounding) / 255;
    }

    // Four by four pixels round differently, so that together they show a colour between two that the bits can hold.
    int roundingAt(int x, int y)
    {
        static constexpr uint8_t ORDER[4][4] = {{8, 2, 10, 0}, {4, 14, 6, 12}, {11, 1, 9, 3}, {7, 13, 5, 15}};
        // Spreads the sixteen places evenly from 7 to 247. A value of 100 lies at 12.16 in 5 bits:
        // the three highest places round it up to 13, the other thirteen give 12, and the average
        // comes close.
        return (2 * ORDER[y % 4][x % 4] + 1) * 255 / 32;
    }

    // Calls `packed` with colour and position of each pixel and stores the results without gaps.
    // The return type of `packed` sets the bytes per pixel, so its lambdas must return exactly the
    // type the format needs. An image without alpha is treated as opaque.
    template <class Pack>
    std::vector<uint8_t> pack(const Image& image, Pack packed)
    {
        using Packed = decltype(packed(ColourAlpha(), 0, 0));
        const int step = image.hasAlpha() ? 4 : 3;
        std::vector<uint8_t> bytes(image.byteCount() / step * sizeof(Packed));
        const uint8_t* from = image.pixels();
        uint8_t* to = bytes.data();
        for (int y = 0; y < image.height(); ++y) {
            for (int x = 0; x < image.width(); ++x, from += step, to += sizeof(Packed)) {
                const Packed pixel = packed({from[0], from[1], from[2], step == 4 ? from[3] : uint8_t{255}}, x, y);
                // Copied in the byte order of the machine, which is how GL reads 16-bit pixels.
                std::memcpy(to, &pixel, sizeof pixel);
            }
        }
        return bytes;
    }

}

int bytesPerPixel(PixelFormat format)
{
    switch (format) {
    case PixelFormat::rgba8888:
        return 4;
    case PixelFormat::rgb888:
        return 3;
    case PixelFormat::alpha8:
        return 1;
    // The remaining formats pack a pixel into 16 bits.
    default:
        return 2;
    }
}

Image* Image::decode(std::string_view file)
{
    if (file.starts_with(PNG_SIGNATURE))
        return decodePng(file);
    if (file.starts_with(JPEG_SIGNATURE))
        return decodeJpeg(file);
    return nullptr;
}

std::optional<PictureSize> Image::measure(std::string_view file)
{
    if (file.starts_with(PNG_SIGNATURE))
        return measurePng(file);
    // Other pictures are decoded whole just to be measured, which costs as much as decode(). Only
    // plain numbers leave this scope, not the image.
    const PoolScope decoding;
    const Image* image = decode(file);
    return image ? std::optional(PictureSize{image->width(), image->height(), image->hasAlpha()}) : std::nullopt;
}

Image* Image::read(std::string_view name)
{
    // A file that cannot be read returns null with no message from here; the warning below is for
    // contents that cannot be decoded.
    const auto file = files::read(name);
    if (!file)
        return nullptr;
    Image* image = decode(*file);
    if (!image)
        log(LogLevel::warning, "image", "%.*s is no whole PNG or JPEG picture", static_cast<int>(name.size()),
            name.data());
    return image;
}

Image* Image::create(int width, int height, bool alpha)
{
    // Multiplied in 64 bits, because 65536 by 65536 would overflow an int. 4096 by 4096 is exactly
    // the limit and still passes; a side of 0 is allowed too.
    if (width < 0 || height < 0 || int64_t{width} * height > MOST_PIXELS)
        return nullptr;
    Image* image = engine::create<Image>();
    image->m_width = width;
    image->m_height = height;
    image->m_alpha = alpha;
    // New pixels are zero: black, or clear in an image with alpha.
    image->m_pixels.resize(size_t{alpha ? 4u : 3u} * width * height);
    return image;
}

std::vector<uint8_t> Image::converted(PixelFormat format) const
{
    // The image's own format needs no packing and is returned as a copy.
    if (format == (m_alpha ? PixelFormat::rgba8888 : PixelFormat::rgb888))
        return m_pixels;
    switch (format) {
    case PixelFormat::rgba8888:
        return pack(*this, [](ColourAlpha c, int, int) { return c; });
    case PixelFormat::rgb888:
        // Drops alpha without dividing by it, so clear parts of a premultiplied image turn dark.
        return pack(*this, [](ColourAlpha c, int, int) { return Rgb{c.r, c.g, c.b}; });
    case PixelFormat::alpha8:
        return pack(*this, [](ColourAlpha c, int, int) { return c.a; });
    case PixelFormat::rgb565: // That of skies and other grounds. In the flat colours of signs a pattern would show.
        // One rounding serves all three channels of a pixel. Red takes the top 5 bits, green the
        // middle 6, blue the lowest 5.
        return pack(*this, [](ColourAlpha c, int x, int y) {
            const int rounding = roundingAt(x, y);
            return static_cast<uint16_t>(
                fewer(c.r, 5, rounding) << 11 | fewer(c.g, 6, rounding) << 5 | fewer(c.b, 5, rounding));
        });
    case PixelFormat::rgba5551:
        return pack(*this, [](ColourAlpha c, int, int) {
            return static_cast<uint16_t>(fewer(c.r, 5) << 11 | fewer(c.g, 5) << 6 | fewer(c.b, 5) << 1 | fewer(c.a, 1));
        });
    case PixelFormat::rgba4444:
        return pack(*this, [](ColourAlpha c, int, int) {
            return static_cast<uint16_t>(fewer(c.r, 4) << 12 | fewer(c.g, 4) << 8 | fewer(c.b, 4) << 4 | fewer(c.a, 4));
        });
    }
    return {};
}

Bytes Image::png() const
{
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = m_width;
    header.height = m_height;
    header.format = m_alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    // A copy, as the division works in place and the image must stay as it is.
    std::vector<uint8_t> pixels = m_pixels;
    if (m_alpha && m_premultiplied)
        divideByAlpha(pixels.data(), pixels.size());

    // An upper bound for the encoded file, so that one write is enough. The write then puts the
    // true length into `size`, and the text is cut to it.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    Bytes file(size, '\0');
    if (!png_image_write_to_memory(&header, file.data(), &size, 0, pixels.data(), 0, nullptr))
        return {};
    file.resize(size);
    return file;
}

}
