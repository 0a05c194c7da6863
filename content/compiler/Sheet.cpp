/*
 * Packs small pictures onto one and writes the list by which they are found again. packSheet()
 * trims the frames, sorts the parts by height, looks for a width at which the sheet is no higher
 * than wide, and then copies and describes each part. arrange() stores the positions in the parts
 * themselves, so copying and describing must wait until it has run with the final width.
 */
#include "content/compiler/Sheet.h"

#include "engine/core/Values.h"
#include "engine/io/PropertyList.h"

#include <algorithm>

namespace content {

using engine::Image;

namespace {
    // Between frames, so that none shows its neighbour's edge when it is scaled.
    constexpr int GAP = 2;
    // The search for a width starts here and doubles, so widths are powers of two.
    constexpr int SMALLEST = 64;

    // Points to a frame in the list held by packSheet(), which must not change while the parts are
    // in use.
    struct Packed {
        const SheetFrame* frame;
        int left, top, width, height; // of the kept part in its picture
        int x = 0, y = 0;             // on the sheet
    };

    bool isClear(const Image& image, int x, int y)
    {
        return image.pixels()[(size_t(y) * image.width() + x) * 4 + 3] == 0;
    }

    Packed trimmed(const SheetFrame& frame)
    {
        const Image& image = *frame.image;
        if (!image.hasAlpha())
            return {&frame, 0, 0, image.width(), image.height()};
        // The box starts inside out, so the first visible pixel sets all four sides. right and
        // bottom lie one past the last pixel: visible columns 3 to 7 give left 3, right 8 and a
        // width of 5.
        int left = image.width(), top = image.height(), right = 0, bottom = 0;
        for (int y = 0; y < image.height(); y++) {
            for (int x = 0; x < image.width(); x++) {
                if (isClear(image, x, y))
                    continue;
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
        }
        // Any visible pixel makes right at least 1, so 0 means that the whole picture is clear.
        // One clear pixel is kept, so that the frame still has a place on the sheet.
        if (right == 0)
            return {&frame, 0, 0, 1, 1};
        return {&frame, left, top, right - left, bottom - top};
    }

    // Rows of falling height. The answer is the height that they take.
    int arrange(std::vector<Packed>& parts, int width)
    {
        int x = 0, y = 0, rowHeight = 0;
        for (Packed& part : parts) {
            // At width 64, a part 40 wide is followed at x 42; one 30 wide would end at 72 and so
            // opens a new row. The first part of a row is not tested, which avoids empty rows.
            if (x > 0 && x + part.width > width) {
                y += rowHeight + GAP;
                x = rowHeight = 0;
            }
            part.x = x;
            part.y = y;
            x += part.width + GAP;
            rowHeight = std::max(rowHeight, part.height);
        }
        return y + rowHeight;
    }

    void copy(const Packed& part, Image& sheet)
    {
        const Image& image = *part.frame->image;
        const int size = image.hasAlpha() ? 4 : 3;
        for (int y = 0; y < part.height; y++) {
            for (int x = 0; x < part.width; x++) {
                const uint8_t* from = image.pixels() + (size_t(part.top + y) * image.width() + part.left + x) * size;
                uint8_t* to = sheet.pixels() + (size_t(part.y + y) * sheet.width() + part.x + x) * 4;
                std::copy_n(from, size, to);
                if (size == 3)
                    to[3] = 255;
            }
        }
    }

    // A part of 10 by 10 in the top left corner of a picture of 20 by 20 has offsetX -5 and
    // offsetY 5.
    engine::Dictionary* describe(const Packed& part)
    {
        const Image& image = *part.frame->image;
        auto* values = engine::Dictionary::create();
        values->set("x", part.x);
        values->set("y", part.y);
        values->set("w", part.width);
        values->set("h", part.height);
        values->set("originalW", image.width());
        values->set("originalH", image.height());
        // From the original's centre to that of the kept part, y up.
        values->set("offsetX", part.left + part.width / 2.0 - image.width() / 2.0);
        values->set("offsetY", image.height() / 2.0 - part.top - part.height / 2.0);
        return values;
    }
}

Sheet packSheet(std::vector<SheetFrame> frames, const std::string& pictureName)
{
    std::vector<Packed> parts;
    int widest = SMALLEST;
    for (const SheetFrame& frame : frames) {
        parts.push_back(trimmed(frame));
        widest = std::max(widest, parts.back().width);
    }
    // Parts of like height share a row and waste little space. Equal heights keep their given
    // order.
    std::ranges::stable_sort(parts, std::greater(), &Packed::height);
    int width = SMALLEST;
    while (width < widest || arrange(parts, width) > width)
        width *= 2;

    Image* picture = Image::create(width, arrange(parts, width));
    auto* all = engine::Dictionary::create();
    for (const Packed& part : parts) {
        copy(part, *picture);
        all->set(part.frame->name, describe(part));
    }
    auto* about = engine::Dictionary::create();
    about->set("textureFileName", pictureName);
    auto* list = engine::Dictionary::create();
    list->set("frames", all);
    list->set("metadata", about);
    return {picture->png(), engine::propertyList::write(*list)};
}

}
