/*
 * Shows units as touchable icons and moves one marker to the chosen one. A touch reads the index
 * from the icon's tag, moves the marker and then tells the delegate; without a delegate the marker
 * stays where it is.
 */
#include "ccb/dialog/item/DialogItemVoiceChangeObj.h"

#include "ccb/parts/base/CardLook.h"
#include "common/QNCommon.h"
#include "engine/layout/LayoutReader.h"
#include "engine/ui/Button.h"

using namespace engine;

static constexpr int EMPTY_PLACE = -1;

void DialogItemVoiceChangeObj::initWithNode(Node* parent, std::string id, bool framed, const std::string& caption)
{
    DialogItemIcons::initWithNode(parent, std::move(id), framed, caption);
    // A node of their own keeps icons added later below the marker, which is added after it.
    m_holder = Node::create();
    addChild(m_holder);
    m_marker = LayoutReader::readOrEmpty("interface/obj/CCBVoiceMarkerObj.ccbi");
    m_marker->setVisible(false);
    addChild(m_marker);
}

void DialogItemVoiceChangeObj::addThumbnailImg(int index, const std::string& id)
{
    static constexpr Size SIZE{50, 50};
    static constexpr Insets SCALED_WHOLE{1, 1, 1, 1};

    const bool empty = withoutLetters(id).empty();
    SpriteFrame* picture = SpriteFrame::fromFile(empty ? "images/parts/thmb_empty.png" : cardPicture(id, "icon"));
    auto* icon = Button::create(picture ? picture : SpriteFrame::fromFile(DUMMY_ICON));
    icon->setInsets(SCALED_WHOLE);
    icon->setPreferredSize(SIZE);
    icon->setZoomOnTouch(false);
    icon->setTouchEnabled(!empty);
    // The tag is later used as a place in m_icons, so callers have to number the icons from 0 in
    // the order they add them, empty places included.
    icon->setTag(empty ? EMPTY_PLACE : index);
    icon->addTarget({this, &DialogItemVoiceChangeObj::pressedThumbnail}, TOUCH_DOWN);
    addIcon(icon, m_holder);
}

void DialogItemVoiceChangeObj::setVoiceIcon(int index)
{
    if (index < 0 || index >= static_cast<int>(m_icons.size()))
        return;
    // Indexes outside the list leave the marker unchanged.
    m_marker->setPosition(m_icons[index]->position());
    m_marker->setVisible(true);
}

void DialogItemVoiceChangeObj::pressedThumbnail(Object* sender, unsigned)
{
    const int index = as<Node>(sender)->tag();
    if (!m_delegate || index == EMPTY_PLACE)
        return;
    setVoiceIcon(index);
    m_delegate->pressedVoiceIndex(this, index);
}
