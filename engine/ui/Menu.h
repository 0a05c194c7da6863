#pragma once

#include "engine/input/Layer.h"
#include "engine/node/Sprite.h"

namespace engine {

// A picture that can be pressed, below a Menu.
class ImageItem : public Node, public Tinted {
public:
    static ImageItem* create(
        SpriteFrame* normal = nullptr, SpriteFrame* selected = nullptr, SpriteFrame* disabled = nullptr);
    ImageItem();

    void setNormalFrame(SpriteFrame* frame);
    void setNormalFrame(Texture* texture, const Rect& rect);
    void setSelectedFrame(SpriteFrame* frame);
    void setDisabledFrame(SpriteFrame* frame);
    Sprite* normalSprite() const { return m_pictures[0]; }

    void setPressed(Selector<Object*> pressed) { m_pressed = pressed; }
    void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }
    void setSelected(bool selected);
    void activate(); // calls the selector when enabled

protected:
    void tintChanged() override;

private:
    void setPicture(int which, SpriteFrame* frame);
    void refresh();

    Ref<Sprite> m_pictures[3]; // normal, selected, disabled
    Selector<Object*> m_pressed;
    bool m_enabled = true, m_selected = false;
};

// A layer whose items are switched as a whole. It swallows a touch on an enabled item.
class Menu : public Layer {
public:
    static Menu* create();
    Menu();

    void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }
    void setTouchEnabled(bool on) override;

    void exit() override;
    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;

private:
    ImageItem* itemAt(const Touch* touch) const;
    void select(ImageItem* item);
    void dropTouch();

    Ref<Touch> m_touch;
    Ref<ImageItem> m_item; // under the finger
    bool m_enabled = true;
};

}
