/*
 * Checks pictures on their way through Image: pixels are written by hand, encoded as PNG or
 * converted to a smaller format, and read back. Colours are expected multiplied by alpha after
 * decoding, whereas converted() repacks the bytes as they stand. The helpers make small pictures
 * in memory, so no test needs a file.
 */
#include "engine/draw/Image.h"

#include "engine/io/Archive.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// 16 × 16 pixels of one red.
Bytes jpeg()
{
    return *base64Decode("/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywt"
                         "QFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09P"
                         "T09PT09PT09PT09PT09PT09PT09PT0//wAARCAAQABADAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAX/xAAU"
                         "EAEAAAAAAAAAAAAAAAAAAAAA/8QAFgEBAQEAAAAAAAAAAAAAAAAAAAUG/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/aAAwD"
                         "AQACEQMRAD8AipTXgAAP/9k=");
}

// The values wrap at 256, so byte 37 holds 259 - 256 = 3. Colours may therefore exceed their
// alpha, which multiplied pixels cannot, and the picture has to be marked as not premultiplied.
Image* gradient(int side, bool alpha)
{
    Image* image = Image::create(side, side, alpha);
    for (size_t i = 0; i < image->byteCount(); ++i)
        image->pixels()[i] = static_cast<uint8_t>(i * 7);
    image->setPremultiplied(false);
    return image;
}

// The bytes become int so that a failed match prints numbers instead of characters. The picture
// must have at least one pixel.
std::vector<int> firstPixel(const Image& image, PixelFormat format)
{
    const std::vector<uint8_t> bytes = image.converted(format);
    return {bytes.begin(), bytes.begin() + bytesPerPixel(format)};
}

}

TEST(Image, ColoursComeOutMultipliedByAlpha)
{
    Image* image = Image::create(1, 1);
    const uint8_t colour[] = {200, 100, 50, 128};
    std::copy_n(colour, 4, image->pixels());
    image->setPremultiplied(false);

    const Image* read = Image::decode(image->png());
    ASSERT_TRUE(read && read->hasAlpha() && read->premultiplied());
    // 200 × 128 / 255 is 100.4 and gives 100; the other colours follow the same way, and alpha
    // stays.
    EXPECT_THAT(std::vector<int>(read->pixels(), read->pixels() + 4), ElementsAre(100, 50, 25, 128));
    // A second round must not multiply again, or red would fall from 100 to 50.
    EXPECT_THAT(firstPixel(*Image::decode(read->png()), PixelFormat::rgba8888), ElementsAre(100, 50, 25, 128));
}

TEST(Image, APictureWithoutAlphaHasThreeBytesAPixel)
{
    for (const Bytes& file : {jpeg(), gradient(16, false)->png()}) {
        const Image* image = Image::decode(file);
        ASSERT_TRUE(image);
        EXPECT_FALSE(image->hasAlpha());
        EXPECT_EQ(16u * 16 * 3, image->byteCount());
    }
    const uint8_t* red = Image::decode(jpeg())->pixels();
    // JPEG is lossy, so the colours are compared with a tolerance.
    EXPECT_NEAR(200, red[0], 3);
    EXPECT_NEAR(40, red[1], 3);
    EXPECT_NEAR(20, red[2], 3);
}

TEST(Image, ConvertsToEveryFormat)
{
    Image* image = Image::create(1, 1);
    const uint8_t colour[] = {0xFF, 0x88, 0x10, 0x80};
    std::copy_n(colour, 4, image->pixels());
    EXPECT_THAT(firstPixel(*image, PixelFormat::rgba8888), ElementsAre(0xFF, 0x88, 0x10, 0x80));
    EXPECT_THAT(firstPixel(*image, PixelFormat::rgb888), ElementsAre(0xFF, 0x88, 0x10));
    EXPECT_THAT(firstPixel(*image, PixelFormat::alpha8), ElementsAre(0x80));
    // Two bytes, the lower one first.
    EXPECT_THAT(firstPixel(*image, PixelFormat::rgb565), ElementsAre(0b010'00010, 0b11111'100));
    // Green 0x88 keeps its upper five bits, 10001, which straddle the two bytes as 100 and 01.
    // Alpha 0x80 becomes the single bit 1.
    EXPECT_THAT(firstPixel(*image, PixelFormat::rgba5551), ElementsAre(0b01'00010'1, 0b11111'100));
    EXPECT_THAT(firstPixel(*image, PixelFormat::rgba4444), ElementsAre(0x18, 0xF8));
    // Without an alpha channel the pixel counts as opaque, so the lowest four bits are all set.
    EXPECT_THAT(firstPixel(*Image::create(1, 1, false), PixelFormat::rgba4444), ElementsAre(0x0F, 0x00));
}

TEST(Image, ASkyInSixteenBitsKeepsItsColourOverFourByFourPixels)
{
    // The sum of 16 reds has steps of 255 / 496, about 0.51, so the nearest one is at most 0.26
    // away. Cutting each pixel to 5 bits alone would turn value 4 into 0; neighbours have to round
    // differently to make up for it.
    constexpr int STEPS = 31 * 16; // of the brightness of 16 pixels with 5 bits each
    for (int value = 0; value <= 255; ++value) {
        Image* sky = Image::create(4, 4, false);
        std::fill_n(sky->pixels(), sky->byteCount(), static_cast<uint8_t>(value));
        const std::vector<uint8_t> bytes = sky->converted(PixelFormat::rgb565);
        int red = 0;
        // Starts at 1 because red sits in the top five bits of the upper byte, which comes second.
        for (size_t i = 1; i < bytes.size(); i += 2)
            red += bytes[i] >> 3;
        EXPECT_NEAR(value, red * 255.0 / STEPS, 0.3);
    }
}

TEST(Image, ACutOrChangedFileGivesNoPicture)
{
    // The last 16 bytes are spared because a cut there may leave all pixels intact: the closing
    // chunk of a PNG takes 12 bytes and holds none.
    for (const Bytes& file : {jpeg(), gradient(16, true)->png(), gradient(16, false)->png()})
        for (size_t length = 0; length + 16 < file.size(); ++length) {
            const PoolScope pool;
            EXPECT_FALSE(Image::decode(file.substr(0, length))) << length << " of " << file.size();
        }

    Bytes huge = gradient(16, true)->png();
    // Bytes 16 to 23 of a PNG are its width and height, each set here to 2147483647, the most the
    // format allows.
    huge.replace(16, 8, "\x7F\xFF\xFF\xFF\x7F\xFF\xFF\xFF");
    EXPECT_FALSE(Image::decode(huge));
    EXPECT_FALSE(Image::decode("GIF89a"));
}
