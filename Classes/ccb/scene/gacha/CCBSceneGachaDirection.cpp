/*
 * Plays the animation of a draw and sends the player on to its result. onEntry picks a stage and
 * an intro by the type and stage in GachaResultData, which must be filled beforehand, since it is
 * only read here. When the intro's timeline ends, the stage is opened to touches, and this screen
 * passes them on to it. The stage's actionEnd then leads to setResult, which chooses the next
 * screen.
 */
#include "ccb/scene/gacha/CCBSceneGachaDirection.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/gacha/CCBSceneGetWarriorDirection.h"
#include "engine/core/Text.h"
#include "engine/core/Values.h"
#include "records/GachaLayoutData.h"
#include "records/GachaResultData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneGachaDirection);

void CCBSceneGachaDirection::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbGachaObjNode", m_ccbGachaObjNode);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneGachaDirection::onEntry()
{
    const bool isFriend = GachaResultData::type == GACHA_FRIEND;
    // The number becomes part of a file name, so it is kept within 0 and LAST_STAGE: -1 reads
    // CCBRareGacha00.ccbi.
    const int stage = std::clamp(GachaResultData::stage, 0, CCBGachaObj::LAST_STAGE);
    m_stage = addStagePart(isFriend ? format("interface/gacha/CCBFriendGacha%02d.ccbi", stage)
                                    : format("interface/gacha/CCBRareGacha%02d.ccbi", stage));
    m_intro =
        addStagePart(isFriend ? "interface/gacha/CCBFriendGachaIntro.ccbi" : "interface/gacha/CCBRareGachaIntro.ccbi");
    // Without both parts there is nothing to play, so the result follows at once and no delegate
    // or listener is set.
    if (!m_stage || !m_intro) {
        setResult();
        return;
    }
    m_stage->setStageNo(stage);
    m_stage->setDelegate(this);
    m_stage->makeJumpSoul();
    m_stage->setArrow();
    Timelines::of(m_intro)->setListener(this);
    setOneTouchMode(true);
}

// Returns null, with nothing added, when the layout's root is no CCBGachaObj.
CCBGachaObj* CCBSceneGachaDirection::addStagePart(const std::string& file)
{
    auto* const part = as<CCBGachaObj>(LayoutReader::read(file));
    if (!part)
        return nullptr;
    part->setNoboriFromButtonType(GachaResultData::type);
    m_ccbGachaObjNode->addChild(part);
    return part;
}

void CCBSceneGachaDirection::onExit()
{
    // Either part may be null after a failed onEntry. Unhooking them keeps late callbacks from
    // reaching a screen that has gone.
    if (m_stage)
        m_stage->setDelegate(nullptr);
    if (m_intro)
        Timelines::of(m_intro)->setListener(nullptr);
    lowerMusic(false);
}

void CCBSceneGachaDirection::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);

    if (timeline == "SceneIntoro") {
        m_intro->setVisible(false);
        m_stage->setTouchEnable(true);
    }
}

bool CCBSceneGachaDirection::touchBegan(Touch*)
{
    m_stage->touchBegan();
    return true;
}

void CCBSceneGachaDirection::touchMoved(Touch* touch)
{
    m_stage->touchMoved(touch->point());
}

void CCBSceneGachaDirection::touchEnded(Touch*)
{
    m_stage->touchEnded();
}

// Where the status screen of a single card leads.
static const char* screenAfter(int type)
{
    switch (type) {
    case GACHA_RARE:
        return SCENE_GACHA_RARE_WARRIOR;
    case GACHA_BEGINNER:
    case GACHA_SERIAL:
    case GACHA_STEP:
        return SCENE_GACHA;
    case GACHA_TICKET:
        return SCENE_GOODS_BOX;
    default:
        return SCENE_CONNECTION;
    }
}

void CCBSceneGachaDirection::setResult()
{
    const int type = GachaResultData::type;
    // A tutorial draw counts as one card whatever its count: a rare draw of 10 goes to the grid, a
    // tutorial draw of 10 shows its first card.
    const bool areMany = GachaResultData::count > 1 && type != GACHA_TUTORIAL;
    // The test for an empty list must come before front(), which needs an element.
    if (type == GACHA_FRIEND || areMany || GachaResultData::characterDataList.empty()) {
        setSceneOut(SCENE_GACHA_FRIEND_RESULT);
        return;
    }
    const GachaCharacterData& card = GachaResultData::characterDataList.front();
    // The flag is static and is used up by the next entrance, so it is set just before leaving for
    // it.
    CCBSceneGetWarriorDirection::greetVoiceFlag = card.libraryState != 0;
    setSceneOut(SCENE_GET_WARRIOR_DIRECTION, {.parameter = CCBSceneGetWarriorDirection::createParameterFromInventoryId(
                                                  card.inventoryId, screenAfter(type), CCB_TIMELINE_SCENEIN, false)});
}
