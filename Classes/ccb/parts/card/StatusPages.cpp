/*
 * Fills three pages about a card: growth and skills, profile, and stories. bindLayout() ties the
 * members to the layout, and the setters then write from the values they are handed, so a page can
 * be filled again for another card. The first two pages keep nothing of the card itself, while the
 * story page keeps its areas and delegate for the moment when a button is pressed.
 */
#include "ccb/parts/card/StatusPages.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/card/CardLabels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/layout/Timelines.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/ProgressStates.h"
#include "save/CharacterParameter.h"

#include <bit>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsStatus1);
LAYOUT_CLASS(CCBScenePartsStatus2);
LAYOUT_CLASS(CCBScenePartsStatus3);

// ---- Level and skills

void CCBScenePartsStatus1::bindLayout(LayoutBindings& layout)
{
    layout.member("chara_elementType", m_attribute);
    layout.member("chara_name", m_name);
    layout.member("chara_levelNow", m_level);
    layout.member("chara_levelMax", m_levelMax);
    layout.member("chara_levelNext", m_levelNext);
    layout.member("_ccbSpriteLevelBlue", m_levelGauge);
    layout.member("chara_skill_on", m_skillOn);
    layout.member("chara_skill_name", m_skillName);
    layout.member("chara_skill_content", m_skillText);
    layout.member("chara_skill_figures", m_skillFigures);
    layout.member("chara_skill_turn", m_skillTurn);
    layout.member("chara_skill_levelNow", m_skillLevel);
    layout.member("chara_skill_levelMax", m_skillLevelMax);
    layout.member("chara_skillNext", m_skillNext);
    layout.member("_ccbSpriteSkillGreen", m_skillGauge);
    layout.member("chara_Lskill_name", m_leaderSkillName);
    layout.member("chara_Lskill_content", m_leaderSkillText);
}

// Only descriptions go through this and turn blank; skill names are shown as they come.
static std::string unlessNone(const std::string& skillText)
{
    return skillText == SKILL_NONE_TEXT ? "" : skillText;
}

// The bar shows gained as a share of span: 300 of 400 gives 0.75, and 100 missing reads Next100. A
// full bar ignores these figures, and a span of 0 leaves the bar empty.
static void showGauge(Sprite* bar, Label* next, bool isFull, int gained, int span, int missing)
{
    showText(next, isFull ? "" : format("Next%d", missing));
    if (bar)
        bar->setScaleX(isFull ? 1 : span > 0 ? std::clamp(static_cast<float>(gained) / span, 0.0f, 1.0f) : 0);
}

void CCBScenePartsStatus1::setCharacterParameter(const CharacterParameter& card)
{
    const unsigned attributes = QNCommon::getMainAttribute(card.getRegion());
    // The pictures count from 1 by the lowest bit: 4 has bit 2 and gets picture 3. Unchecked, 0
    // would count 32 zero bits and ask for picture 33.
    const int attribute = attributes ? std::countr_zero(attributes) + 1 : 1;
    QNCommon::reloadSpritePixelFormat(
        m_attribute, format("images/layout/chara_info_zoku%d.png", attribute), PixelFormat::rgba4444);
    showText(m_name, cardTitle(card));
    showGrowth(card);
    showSkill(card);
    showText(m_leaderSkillName, card.getLeaderSkillName());
    showText(m_leaderSkillText, unlessNone(card.getLeaderSkillText()));
}

void CCBScenePartsStatus1::showGrowth(const CharacterParameter& card)
{
    const auto ask = [&](auto formula) {
        return formula(card.getLv(), card.getLvMax(), card.getRarity(), card.getGrowType(), card.getLimitBreakMax());
    };
    showLevel(m_level, card);
    showNumber(m_levelMax, card.getCurrentLvMaxWithLimitBreak());
    // Full means the maximum with limit breaks, and only for a card that has a master row.
    // Experience is a running total, so the level's own start is taken off: 1,300 in all less
    // 1,000 puts 300 on the bar.
    showGauge(m_levelGauge, m_levelNext,
        findMasterCard(card.getSerialId()) && card.getLv() >= card.getCurrentLvMaxWithLimitBreak(),
        card.getExp() - ask(QNCommon::calcNowLvNeedTotalExp), ask(QNCommon::calcNextLvNeedExp), card.getNextExp());
}

void CCBScenePartsStatus1::showSkill(const CharacterParameter& card)
{
    const MasterCharacterData* const kind = findMasterCard(card.getSerialId());
    const bool hasSkill = kind && QNCommon::isNormalSkill(kind->skill_id);
    showText(m_skillName, card.getSkillName());
    showText(m_skillText, unlessNone(card.getSkillText()));
    showNode(m_skillOn, hasSkill);
    showNode(m_skillFigures, hasSkill);
    // Name and text are already written, as they show even without a normal skill. The numbers
    // below are left as they were.
    if (!hasSkill)
        return;
    const auto ask = [&](auto formula) {
        return formula(card.getSkillLv(), card.getSkillLvMax(), card.getSkillGrowType());
    };
    showNumber(m_skillLevel, card.getSkillLv());
    showNumber(m_skillLevelMax, card.getSkillLvMax());
    showNumber(m_skillTurn, card.getSkillTurn());
    showGauge(m_skillGauge, m_skillNext, card.getSkillLv() >= card.getSkillLvMax(),
        card.getSkillExp() - ask(QNCommon::calcNowSkillLvNeedTotalExp), ask(QNCommon::calcNextSkillLvNeedExp),
        card.getSkillNextExp());
}

// ---- The profile

void CCBScenePartsStatus2::bindLayout(LayoutBindings& layout)
{
    layout.member("chara_name", m_name);
    layout.member("chara_content", m_profile);
    layout.member("chara_tibi", m_figurePlace);
    layout.member("chara_shadow", m_shadow);
}

// Null for materials, and for cards that have none.
static Node* figureOf(const CharacterParameter& card)
{
    using Master = QNMasterDataManager;

    const MasterCharacterData* const kind = findMasterCard(card.getSerialId());
    // A card without a master row isn't taken for a material and goes on to createIdleFigure().
    if (kind && (Master::isSkillUpMaterialCharacter(kind) || Master::isLimitBreakMaterialCharacter(kind)))
        return nullptr;
    return createIdleFigure(card.getSerialId());
}

void CCBScenePartsStatus2::setCharacterParameter(const CharacterParameter& card, bool isKnown)
{
    static constexpr char UNKNOWN[] =
        "ーーーーーーーーーーーーーー\nーーーーーーーーーーーーーー\nーーーーーーーーーーーーーー\n"
        "ーーーーーーーーーーーーーー\nーーーーーーーーーーーーーー";

    showText(m_name, cardTitle(card));
    // An unknown card hides only its profile behind dashes; its name and figure still show.
    showText(m_profile, isKnown ? withLineBreaks(card.getFlavorText()) : UNKNOWN);
    Node* const figure = figureOf(card);
    // Called with null too, which clears the figure of the card before. The shadow goes with it.
    showThumbnail(m_figurePlace, figure);
    showNode(m_shadow, figure != nullptr);
}

// ---- The stories

void CCBScenePartsStatus3::bindLayout(LayoutBindings& layout)
{
    for (size_t i = 0; i < m_stories.size(); ++i) {
        // The layout counts from 1, so index 0 is _story1.
        layout.member(format("_story%zu", i + 1), m_stories[i].frame);
        layout.member(format("chara_story%zu", i + 1), m_stories[i].button);
        layout.member(format("story_title%zu", i + 1), m_stories[i].title);
    }
    layout.control("pressedStoryButton:", &CCBScenePartsStatus3::pressedStoryButton);
}

void CCBScenePartsStatus3::setAreas(
    const std::vector<QuestData::AreaListData>& areas, CCBScenePartsStatus3Delegate* delegate)
{
    // Copied, because a press comes after this call has returned. The delegate is a plain pointer
    // and has to live as long as buttons can be pressed; with null, presses do nothing.
    m_areaList = areas;
    m_delegate = delegate;
    for (size_t i = 0; i < m_stories.size(); ++i) {
        // A frame opens once the area before it is cleared: if only the first of three areas is
        // cleared, frames 1 and 2 show and 3 doesn't. Frames beyond the areas are hidden, and
        // areas beyond the frames are left out.
        showNode(m_stories[i].frame, i < areas.size() && (i == 0 || areas[i - 1].state == AREA_CLEARED));
        if (i >= areas.size())
            continue;
        const QuestData::AreaListData& area = areas[i];
        // There must be a scenario to tell: the first once the area is no longer new, or the
        // second once it is cleared. An open frame can thus lack its button and title.
        const bool isTold = (area.state != AREA_NEW && QuestData::isExistFirstScenarioFile(area.id))
                            || (area.state == AREA_CLEARED && QuestData::isExistSecondScenarioFile(area.id));
        showNode(m_stories[i].button, isTold);
        showNode(m_stories[i].title, isTold);
        showText(m_stories[i].title, area.name);
    }
}

void CCBScenePartsStatus3::pressedStoryButton(Object* sender, unsigned)
{
    // All buttons share this handler, so the sender tells which area is meant. The smaller size
    // keeps both lists in range, even before setAreas().
    for (size_t i = 0; i < std::min(m_stories.size(), m_areaList.size()); ++i) {
        if (m_delegate && m_stories[i].button.get() == sender)
            m_delegate->pressedStoryButton(m_areaList[i]);
    }
}
