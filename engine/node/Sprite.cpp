#include "engine/node/Sprite.h"

#include <algorithm>

namespace engine {

Blend blendFor(const Texture* texture)
{
    return texture->premultiplied() ? BLEND_PREMULTIPLIED : BLEND_STRAIGHT;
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
    m_dirty = true;
    const float left = (m_frameSize.width - m_rect.size.width) / 2 + (m_flipX ? -m_frameOffset.x : m_frameOffset.x);
    const float bottom = (m_frameSize.height - m_rect.size.height) / 2 + (m_flipY ? -m_frameOffset.y : m_frameOffset.y);
    const float right = left + m_rect.size.width, top = bottom + m_rect.size.height;

    const Size whole = m_texture ? m_texture->size() : Size();
    Rect part; // of the texture, 0 to 1, y down
    if (whole.width > 0 && whole.height > 0)
        part = {m_rect.minX() / whole.width, m_rect.minY() / whole.height, m_rect.size.width / whole.width,
            m_rect.size.height / whole.height};
    float u0 = part.minX(), u1 = part.maxX(), v0 = part.minY(), v1 = part.maxY();
    if (m_flipX)
        std::swap(u0, u1);
    if (m_flipY)
        std::swap(v0, v1);

    const auto place = [](Vertex& corner, float x, float y, float u, float v) {
        corner.x = x, corner.y = y, corner.u = u, corner.v = v;
    };
    place(m_quad.bottomLeft, left, bottom, u0, v1);
    place(m_quad.bottomRight, right, bottom, u1, v1);
    place(m_quad.topLeft, left, top, u0, v0);
    place(m_quad.topRight, right, top, u1, v0);
}

void Sprite::updateColor()
{
    m_dirty = true;
    m_quad.bottomLeft.colour = m_quad.bottomRight.colour = m_quad.topLeft.colour = m_quad.topRight.colour =
        cornerColour();
}

static Vertex placed(Vertex corner, const Affine& transform)
{
    const Point place = transform.apply({corner.x, corner.y});
    corner.x = place.x, corner.y = place.y;
    return corner;
}

void Sprite::draw()
{
    m_dirty = false;
    if (!m_texture)
        return;
    const Affine& transform = drawTransform();
    Renderer::shared().draw({placed(m_quad.bottomLeft, transform), placed(m_quad.bottomRight, transform),
                                placed(m_quad.topLeft, transform), placed(m_quad.topRight, transform)},
        m_texture, m_blend);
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
