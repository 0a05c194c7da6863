/*
 * Dresses one button that is built from a layout. bindLayout ties the layout's nodes to the
 * members, and the other methods change those nodes, so they can be called only after the layout
 * is read.
 */
#include "ccb/parts/etc/CCBScenePartsButtonEtc.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CountBadge.h"
#include "records/BadgeData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonEtc);

void CCBScenePartsButtonEtc::bindLayout(LayoutBindings& layout)
{
    static constexpr const char* ICONS[] = {"_icoInfo", "_icoWeb", "_icoReference", "_icoOption", "_icoAdvice",
        "_icoTitleBack", "_icoSupport", "_icoChangeName", "_icoInputCode", "_icoCopyLight", "_icoCredit",
        "_icoAgreement", "_icoGemConfirm", "_icoFriend", "_icoAchive", "_icoMovie", "_icoChangeDevice", "_icoGoods",
        "_icoInvite", "_icoEvent"};

    layout.member("m_ccbNameNode", m_ccbNameNode);
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("_countNode", m_countNode);
    // Each name gets an entry, which stays null where the layout lacks the icon; showIcon passes
    // over those. The references handed out stay valid while the map grows, as a std::map doesn't
    // move its elements.
    for (const char* icon : ICONS)
        layout.optional(icon, m_icons[icon]);
    layout.control("pressedButton:", &CCBScenePartsButtonEtc::pressedButton);
}

void CCBScenePartsButtonEtc::showIcon(std::string_view member)
{
    // A name that matches none hides all the icons.
    for (const auto& [name, icon] : m_icons) {
        if (icon)
            icon->setVisible(name == member);
    }
}

void CCBScenePartsButtonEtc::setFriendCount()
{
    showCountBadge(m_countNode, BadgeData::getNewMailCount() + BadgeData::getNewFriendsCount());
}

void CCBScenePartsButtonEtc::setBackground(const char* picture, const char* whenDisabled)
{
    // Only the disabled state can look different; the other three share one picture.
    for (const unsigned state : {STATE_NORMAL, STATE_HIGHLIGHTED, STATE_SELECTED})
        m_ccbButtonObj->setBackground(SpriteFrame::fromFile(picture), state);
    m_ccbButtonObj->setBackground(SpriteFrame::fromFile(whenDisabled), STATE_DISABLED);
}
