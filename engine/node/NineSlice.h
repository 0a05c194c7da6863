#pragma once

#include "engine/node/Sprite.h"

#include <optional>

namespace engine {

struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    friend bool operator==(const Insets&, const Insets&) = default;
};

// A picture whose corners keep their size while its edges and middle stretch.
class NineSlice : public Node, public Tinted {
public:
    // Without insets, a third of the picture each. Null when the picture is missing.
    static NineSlice* create(std::string_view file, Insets insets = {});
    static NineSlice* create(SpriteFrame* frame, Insets insets = {});
    static NineSlice* create();
    NineSlice();

    // The first picture gives the size, later ones keep it.
    bool setFile(std::string_view file);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* frame() const { return m_frame; }
    void setInsets(Insets insets);
    Insets insets() const; // those in force
    virtual void setPreferredSize(Size size) { setContentSize(size); }
    Size preferredSize() const { return contentSize(); }
    Size originalSize() const;

    void setFlipX(bool flip) { m_flipX = flip; }
    void setFlipY(bool flip) { m_flipY = flip; }
    void setBlend(Blend blend) { m_blend = blend; }

    void draw() override;

private:
    Ref<SpriteFrame> m_frame;
    Insets m_insets;
    std::optional<Blend> m_blend; // else as the picture needs it
    bool m_flipX = false, m_flipY = false;
};

}
