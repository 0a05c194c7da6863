/*
 * Draws a picture as a grid of nine quads, of which the outer ones keep their size while the
 * middle takes up the rest. Setters only store values; draw() works out the cuts afresh for both
 * directions, so frame, insets and size may change in any order between frames.
 */
#include "engine/node/NineSlice.h"

#include <algorithm>
#include <array>

namespace engine {

NineSlice* NineSlice::create(std::string_view file, Insets insets)
{
    return create(SpriteFrame::fromFile(file), insets);
}

NineSlice* NineSlice::create(SpriteFrame* frame, Insets insets)
{
    if (!frame)
        return nullptr;
    NineSlice* slice = create();
    slice->setInsets(insets);
    slice->setFrame(frame);
    return slice;
}

NineSlice* NineSlice::create()
{
    return engine::create<NineSlice>();
}

NineSlice::NineSlice()
{
    setAnchor({0.5f, 0.5f});
}

bool NineSlice::setFile(std::string_view file)
{
    SpriteFrame* frame = SpriteFrame::fromFile(file);
    if (frame)
        setFrame(frame);
    // False for a missing picture, and the one shown before stays.
    return frame;
}

void NineSlice::setFrame(SpriteFrame* frame)
{
    m_frame = frame;
    // Without a frame draw() does nothing, but the content size remains, so a later picture is
    // fitted into it.
    if (!frame)
        return;
    setOpacityModifyRGB(frame->texture()->premultiplied());
    if (contentSize() == Size())
        setPreferredSize(frame->original());
}

void NineSlice::setInsets(Insets insets)
{
    m_insets = insets;
}

Insets NineSlice::insets() const
{
    // All zero stands for "not set" and gives thirds: a picture of 90 × 60 gets 30 at the sides,
    // 20 at top and bottom.
    if (m_insets != Insets())
        return m_insets;
    const Size third = originalSize() * (1 / 3.0f);
    return {third.width, third.height, third.width, third.height};
}

Size NineSlice::originalSize() const
{
    return m_frame ? m_frame->original() : Size();
}

// Where the three parts of one direction begin and end, on the screen and in the picture. Clear borders may have been
// cut off the picture; they keep their room.
struct Cuts {
    std::array<float, 4> place, picture;

    Cuts(float length, float before, float after, float original, float kept, float offset)
    {
        // With original 100, kept 80 and offset 5, 15 were cut off before and 5 after. Ends of 30
        // and length 200 then give place {15, 30, 170, 195} and picture {0, 15, 55, 80}.
        const float cutBefore = (original - kept) / 2 + offset, cutAfter = original - kept - cutBefore;
        // An end is at least as long as what was cut off there, or the picture's coordinates would
        // run backwards.
        before = std::max(before, cutBefore);
        after = std::max(after, cutAfter);
        const float shrink = before + after > length ? length / (before + after) : 1; // Too small for both ends.
        place = {cutBefore * shrink, before * shrink, length - after * shrink, length - cutAfter * shrink};
        picture = {0, before - cutBefore, kept - after + cutAfter, kept};
    }
};

void NineSlice::draw()
{
    if (!m_frame)
        return;
    const Size size = contentSize(), original = m_frame->original(), kept = m_frame->rect().size;
    const auto [left, top, right, bottom] = insets();
    const Cuts x(size.width, left, right, original.width, kept.width, m_frame->offset().x);
    const Cuts y(size.height, top, bottom, original.height, kept.height, -m_frame->offset().y); // downwards

    Texture* texture = m_frame->texture();
    std::array<Quad, 9> quads;
    for (int i = 0; i < 9; ++i) {
        const int column = i % 3, row = i / 3;
        const float width = x.place[column + 1] - x.place[column], height = y.place[row + 1] - y.place[row];
        // Rows count from the top, but the node's y points up, so a row's lower edge is measured
        // from the height.
        const Rect place(x.place[column], size.height - y.place[row + 1], width, height);
        const Rect part(m_frame->rect().origin + Point{x.picture[column], y.picture[row]},
            {x.picture[column + 1] - x.picture[column], y.picture[row + 1] - y.picture[row]});
        quads[i] = pictureQuad(place, part, texture, cornerColour());
    }
    // Mirrors within the content size: x becomes width - x. It applies before the node's
    // transform, so the node keeps its place.
    const Affine mirrored{
        m_flipX ? -1.0f : 1.0f, 0, 0, m_flipY ? -1.0f : 1.0f, m_flipX ? size.width : 0, m_flipY ? size.height : 0};
    Renderer::shared().draw(quads, drawTransform() * mirrored, texture, m_blend.value_or(blendFor(texture)));
}

}
