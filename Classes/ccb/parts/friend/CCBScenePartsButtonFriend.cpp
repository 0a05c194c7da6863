#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"

#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonFriend);

CCBScenePartsButtonFriend* CCBScenePartsButtonFriend::create()
{
    return engine::create<CCBScenePartsButtonFriend>();
}

CCBScenePartsButtonFriend* CCBScenePartsButtonFriend::readObjFile()
{
    return as<CCBScenePartsButtonFriend>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonFriend.ccbi"));
}

void CCBScenePartsButtonFriend::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbUserRank", m_ccbUserRank);
    layout.member("m_ccbUserName", m_ccbUserName);
    layout.member("m_ccbThumbnail", m_ccbThumbnail);
    layout.member("m_ccbButton", m_ccbButton);
    layout.member("m_ccbLastPlayTime", m_ccbLastPlayTime);
    layout.member("m_ccbLastPlayTimeLabelLeft", m_ccbLastPlayTimeLabelLeft);
    layout.member("m_ccbLastPlayTimeLabelRight", m_ccbLastPlayTimeLabelRight);
    layout.member("m_ccbFriendFriendCount", m_ccbFriendFriendCount);
    layout.member("m_ccbFriendFriendCountLabel", m_ccbFriendFriendCountLabel);
}

void CCBScenePartsButtonFriend::setLastPlayTime(int64_t time)
{
    const int minutes = static_cast<int>(std::max<int64_t>(QNCommon::getServerClock() - time, 0) / 60);
    const int hours = minutes / 60, days = hours / 24;
    m_ccbLastPlayTime->setText(std::to_string(days > 0 ? days : hours > 0 ? hours : minutes));
    m_ccbLastPlayTimeLabelRight->setText(days > 0 ? "日前" : hours > 0 ? "時間前" : "分前");
}
