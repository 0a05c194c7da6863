#include "engine/ui/Menu.h"

namespace engine {

enum Picture { PICTURE_NORMAL, PICTURE_SELECTED, PICTURE_DISABLED };

ImageItem* ImageItem::create(SpriteFrame* normal, SpriteFrame* selected, SpriteFrame* disabled)
{
    auto* item = engine::create<ImageItem>();
    item->setNormalFrame(normal);
    item->setSelectedFrame(selected);
    item->setDisabledFrame(disabled);
    return item;
}

ImageItem::ImageItem()
{
    setAnchor({0.5f, 0.5f});
}

void ImageItem::setNormalFrame(SpriteFrame* frame)
{
    setPicture(PICTURE_NORMAL, frame);
    if (frame)
        setContentSize(frame->original());
}

void ImageItem::setNormalFrame(Texture* texture, const Rect& rect)
{
    setNormalFrame(SpriteFrame::create(texture, rect));
}

void ImageItem::setSelectedFrame(SpriteFrame* frame)
{
    setPicture(PICTURE_SELECTED, frame);
}

void ImageItem::setDisabledFrame(SpriteFrame* frame)
{
    setPicture(PICTURE_DISABLED, frame);
}

void ImageItem::setPicture(int which, SpriteFrame* frame)
{
    removeChild(m_pictures[which]);
    m_pictures[which] = Sprite::create(frame);
    if (Sprite* picture = m_pictures[which]) {
        picture->setAnchor({0, 0});
        addChild(picture);
    }
    tintChanged();
    refresh();
}

void ImageItem::refresh()
{
    const int wanted = !m_enabled ? PICTURE_DISABLED : m_selected ? PICTURE_SELECTED : PICTURE_NORMAL;
    const int shown = m_pictures[wanted] ? wanted : PICTURE_NORMAL;
    for (int which = PICTURE_NORMAL; which <= PICTURE_DISABLED; ++which) {
        if (m_pictures[which])
            m_pictures[which]->setVisible(which == shown);
    }
}

void ImageItem::tintChanged()
{
    for (const Ref<Sprite>& picture : m_pictures) {
        if (!picture)
            continue;
        picture->setColor(getDisplayedColor());
        picture->setOpacity(getDisplayedOpacity());
    }
}

void ImageItem::setEnabled(bool enabled)
{
    m_enabled = enabled;
    refresh();
}

void ImageItem::setSelected(bool selected)
{
    m_selected = selected;
    refresh();
}

void ImageItem::activate()
{
    if (m_enabled)
        m_pressed(this);
}

Menu* Menu::create()
{
    return engine::create<Menu>();
}

Menu::Menu()
{
    setOneTouchMode(true);
    Layer::setTouchPriority(PRIORITY_MENU);
    Layer::setTouchEnabled(true);
}

// The item on top: the last that is drawn.
ImageItem* Menu::itemAt(const Touch* touch) const
{
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        auto* item = as<ImageItem>(*child);
        if (item && item->isVisible() && item->isEnabled()
            && Rect({}, item->contentSize()).contains(item->toNode(touch->point())))
            return item;
    }
    return nullptr;
}

void Menu::select(ImageItem* item)
{
    if (item == m_item)
        return;
    if (m_item)
        m_item->setSelected(false);
    m_item = item;
    if (m_item)
        m_item->setSelected(true);
}

bool Menu::touchBegan(Touch* touch)
{
    ImageItem* const item = m_enabled ? itemAt(touch) : nullptr;
    if (!item)
        return false;
    if (m_touch)
        return true; // A second finger: nothing below the item hears it either.
    m_touch = touch;
    select(item);
    return true;
}

void Menu::touchMoved(Touch* touch)
{
    if (touch == m_touch)
        select(itemAt(touch));
}

void Menu::touchEnded(Touch* touch)
{
    if (touch != m_touch)
        return;
    const Ref<ImageItem> item = itemAt(touch);
    dropTouch();
    if (item)
        item->activate();
}

void Menu::touchCancelled(Touch* touch)
{
    if (touch == m_touch)
        dropTouch();
}

void Menu::dropTouch()
{
    m_touch = nullptr;
    select(nullptr);
}

void Menu::setTouchEnabled(bool on)
{
    if (!on)
        dropTouch();
    Layer::setTouchEnabled(on);
}

void Menu::setEnabled(bool enabled)
{
    if (!enabled)
        dropTouch();
    m_enabled = enabled;
}

void Menu::exit()
{
    dropTouch();
    Layer::exit();
}

}
