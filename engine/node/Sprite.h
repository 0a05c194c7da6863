#pragma once

#include "engine/draw/FrameCache.h"
#include "engine/draw/Renderer.h"
#include "engine/node/Node.h"
#include "engine/node/Tinted.h"

namespace engine {

class BatchNode;

Blend blendFor(const Texture* texture); // as its colours are multiplied by alpha or not
// A part of a texture (points, y down) over a place in the node's space.
Quad pictureQuad(const Rect& place, const Rect& part, const Texture* texture, ColourAlpha colour = {});

// A picture in the scene: a whole texture, a part of one, or a frame of a sheet.
class Sprite : public Node, public Tinted {
public:
    // Null when the picture is missing.
    static Sprite* create(std::string_view file);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, const Rect& rect);
    static Sprite* create(SpriteFrame* frame);
    static Sprite* createWithFrameName(std::string_view name);
    static Sprite* create(); // empty: draws nothing until it has a texture
    Sprite();

    bool init() override { return initWithTexture(nullptr, Rect()); }
    virtual bool initWithTexture(Texture* texture, const Rect& rect);

    // Keeps the place. When it fails, nothing changes and the answer is false.
    bool setFile(std::string_view name);
    virtual void setTexture(Texture* texture); // leaves the rectangle alone; null draws nothing
    Texture* texture() const { return m_texture; }
    virtual void setTextureRect(const Rect& rect); // points, y down; sets the content size too
    const Rect& textureRect() const { return m_rect; }
    void showWhole(Texture* texture);
    void setFrame(SpriteFrame* frame);

    void setFlipX(bool flip);
    void setFlipY(bool flip);
    void setBlend(Blend blend);
    Blend blend() const { return m_blend; }

    void draw() override;

    BatchNode* batch() const; // the parent, when it is one
    int batchIndex() const;   // -1 without a batch
    // The corners changed since they were drawn last.
    void setDirty(bool dirty) { m_dirty = dirty; }

protected:
    // Writes colour and opacity into the corners.
    virtual void updateColor();
    void tintChanged() override { updateColor(); }

    // In the node's own space; subclasses may change corners.
    Quad m_quad;

private:
    void layOutQuad();

    // What a frame reads comes first.
    Ref<Texture> m_texture;
    Blend m_blend;
    bool m_dirty = true, m_blendChosen = false, m_flipX = false, m_flipY = false;
    Rect m_rect;
    Point m_frameOffset; // of the picture's centre from the centre of the size that its frame gave
    Size m_frameSize;
};

// Keeps sprites of one picture together, so that they are drawn in one call. Grows as needed.
class BatchNode : public Node {
public:
    static BatchNode* create(std::string_view file, int capacity = 29);
    static BatchNode* create(Texture* texture, int capacity = 29);
    using Node::init;
    bool init(Texture* texture, int capacity); // false without a texture

    Texture* texture() const { return m_texture; }
    void setBlend(Blend blend); // of all its sprites
    void addChild(Node* node, int z, int tag) override;
    using Node::addChild;

private:
    Ref<Texture> m_texture;
    Blend m_blend;
};

}
