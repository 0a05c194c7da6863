/*
 * Keeps one textured quad ready, so that drawing only hands it to the renderer. The setters for
 * texture, rectangle, frame and flips store their values and rebuild the quad in layOutQuad(),
 * which ends in updateColor() to fill in the tint; a change of tint alone goes straight to
 * updateColor(). Texture and rectangle are independent, so a picture of another size needs both
 * set, as showWhole() and setFrame() do.
 */
#include "engine/node/Sprite.h"

#include <algorithm>

namespace engine {

Blend blendFor(const Texture* texture)
{
    return texture->premultiplied() ? BLEND_PREMULTIPLIED : BLEND_STRAIGHT;
}

Quad pictureQuad(const Rect& place, const Rect& part, const Texture* texture, ColourAlpha colour)
{
    // Without a texture the division is by 1; the coordinates then mean nothing, but
    // Sprite::draw() skips such a quad.
    const Size whole = texture ? texture->size() : Size{1, 1};
    const float left = part.minX() / whole.width, right = part.maxX() / whole.width;
    const float top = part.minY() / whole.height, bottom = part.maxY() / whole.height;
    // The place has y up and the part y down, so the bottom corners take the larger v: a part from
    // 20 to 50 in a texture 100 high gets v 0.5 at the bottom and 0.2 at the top.
    return {{place.minX(), place.minY(), colour, left, bottom}, {place.maxX(), place.minY(), colour, right, bottom},
        {place.minX(), place.maxY(), colour, left, top}, {place.maxX(), place.maxY(), colour, right, top}};
}

Sprite* Sprite::create(std::string_view file)
{
    Texture* texture = TextureCache::shared().load(file);
    return texture ? create(texture) : nullptr;
}

Sprite* Sprite::create(Texture* texture)
{
    return texture ? create(texture, Rect({}, texture->size())) : nullptr;
}

Sprite* Sprite::create(Texture* texture, const Rect& rect)
{
    Sprite* sprite = texture ? create() : nullptr;
    if (sprite)
        sprite->initWithTexture(texture, rect);
    return sprite;
}

Sprite* Sprite::create(SpriteFrame* frame)
{
    if (!frame)
        return nullptr;
    Sprite* sprite = create();
    sprite->setFrame(frame);
    return sprite;
}

Sprite* Sprite::createWithFrameName(std::string_view name)
{
    return create(FrameCache::shared().frame(name));
}

Sprite* Sprite::create()
{
    return engine::create<Sprite>();
}

Sprite::Sprite()
{
    setAnchor({0.5f, 0.5f});
}

// Succeeds with a null texture too, which init() relies on for an empty sprite.
bool Sprite::initWithTexture(Texture* texture, const Rect& rect)
{
    setTexture(texture);
    setTextureRect(rect);
    return true;
}

bool Sprite::setFile(std::string_view name)
{
    Texture* texture = TextureCache::shared().load(name);
    if (!texture)
        return false;
    showWhole(texture);
    return true;
}

void Sprite::setTexture(Texture* texture)
{
    m_texture = texture;
    if (texture) {
        // A blend set through setBlend() outlasts later changes of texture.
        if (!m_blendChosen)
            m_blend = blendFor(texture);
        setOpacityModifyRGB(texture->premultiplied());
    }
    layOutQuad();
}

void Sprite::setTextureRect(const Rect& rect)
{
    m_rect = rect;
    m_frameOffset = {};
    m_frameSize = rect.size;
    setContentSize(rect.size);
    layOutQuad();
}

void Sprite::showWhole(Texture* texture)
{
    setTexture(texture);
    setTextureRect(texture ? Rect({}, texture->size()) : Rect());
}

void Sprite::setFrame(SpriteFrame* frame)
{
    if (!frame)
        return;
    // Not needed within one sheet. Otherwise it lays out the quad with the old rectangle, which
    // the call at the end puts right.
    if (frame->texture() != m_texture)
        setTexture(frame->texture());
    m_rect = frame->rect();
    m_frameOffset = frame->offset();
    m_frameSize = frame->original();
    setContentSize(m_frameSize);
    layOutQuad();
}

void Sprite::setFlipX(bool flip)
{
    m_flipX = flip;
    layOutQuad();
}

void Sprite::setFlipY(bool flip)
{
    m_flipY = flip;
    layOutQuad();
}

void Sprite::setBlend(Blend blend)
{
    m_blend = blend;
    m_blendChosen = true;
}

void Sprite::layOutQuad()
{
    // The offset is from the centre, so a flip mirrors it as well. A part of 60 by 40 in a frame
    // of 100 by 80 has its corner at (20, 20); an offset of (5, -3) moves that to (25, 17), or to
    // (15, 17) when flipped in x.
    const Point offset{m_flipX ? -m_frameOffset.x : m_frameOffset.x, m_flipY ? -m_frameOffset.y : m_frameOffset.y};
    const Point corner{(m_frameSize.width - m_rect.size.width) / 2, (m_frameSize.height - m_rect.size.height) / 2};
    m_quad = pictureQuad({corner + offset, m_rect.size}, m_rect, m_texture);
    if (m_flipX) {
        std::swap(m_quad.bottomLeft.u, m_quad.bottomRight.u);
        std::swap(m_quad.topLeft.u, m_quad.topRight.u);
    }
    if (m_flipY) {
        std::swap(m_quad.bottomLeft.v, m_quad.topLeft.v);
        std::swap(m_quad.bottomRight.v, m_quad.topRight.v);
    }
    updateColor();
}

void Sprite::updateColor()
{
    m_dirty = true;
    m_quad.bottomLeft.colour = m_quad.bottomRight.colour = m_quad.topLeft.colour = m_quad.topRight.colour =
        cornerColour();
}

void Sprite::draw()
{
    m_dirty = false;
    if (m_texture)
        Renderer::shared().draw({&m_quad, 1}, drawTransform(), m_texture, m_blend);
}

BatchNode* Sprite::batch() const
{
    return as<BatchNode>(parent());
}

int Sprite::batchIndex() const
{
    const BatchNode* sheet = batch();
    if (!sheet)
        return -1;
    const auto& sprites = sheet->children();
    return static_cast<int>(std::find(sprites.begin(), sprites.end(), this) - sprites.begin());
}

}
