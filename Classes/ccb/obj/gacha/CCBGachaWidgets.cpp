/*
 * Fills the small display pieces of the gacha screens with counts, times, names, rarities and
 * regions. Each piece gets its labels and sprites from its layout in bindLayout(), and the setters
 * write straight to those members. They store no value of their own, so they have to come after
 * the binding.
 */
#include "ccb/obj/gacha/CCBGachaWidgets.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBGachaBeginnerCounterObj);
LAYOUT_CLASS(CCBGachaGiftObj);
LAYOUT_CLASS(CCBGachaSoulMoveObj);
LAYOUT_CLASS(CCBGachaPercentCaptionObj);
LAYOUT_CLASS(CCBGachaRarityPercentObj);
LAYOUT_CLASS(CCBGachaRarityNameObj);
LAYOUT_CLASS(CCBGachaWarriorListObj);

void CCBGachaBeginnerCounterObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbCountText", m_ccbCountText);
}

void CCBGachaBeginnerCounterObj::setCount(int count)
{
    showNumber(m_ccbCountText, count);
}

void CCBGachaGiftObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbLabelTime", m_ccbLabelTime);
    layout.member("m_ccbSpriteGift", m_ccbSpriteGift);
}

void CCBGachaGiftObj::setTimeText(int64_t seconds)
{
    static constexpr int HOUR = 60, DAY = 24 * HOUR;

    // Whole minutes, rounded down. A time already past counts as 0, and the upper bound keeps the
    // cast to int from overflowing.
    const auto minutes = static_cast<int>(std::clamp<int64_t>(seconds / 60, 0, INT_MAX));
    if (!m_ccbLabelTime)
        return;
    // The largest unit that fits is shown alone, rounded down: 90000 seconds are 1500 minutes and
    // read as 1 day, 5400 seconds as 1 hour, 59 seconds as 0 minutes.
    if (minutes >= DAY)
        m_ccbLabelTime->setText(format("あと%d日", minutes / DAY));
    else if (minutes >= HOUR)
        m_ccbLabelTime->setText(format("あと%d時間", minutes / HOUR));
    else
        m_ccbLabelTime->setText(format("あと%d分", minutes));
}

void CCBGachaGiftObj::setGiftTexture(const std::string& serialId)
{
    // The picture is looked up by what withoutLetters() leaves of the id. When nothing is left,
    // the sprite isn't touched.
    if (m_ccbSpriteGift && !withoutLetters(serialId).empty())
        m_ccbSpriteGift->setFile(QNCommon::getGachaGiftFileNameFormSerialId(withoutLetters(serialId)));
}

// ---- The rows of the rate list

void CCBGachaPercentCaptionObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbName", m_ccbName);
}

void CCBGachaPercentCaptionObj::setName(std::string_view name)
{
    showText(m_ccbName, name);
}

void CCBGachaRarityPercentObj::bindLayout(LayoutBindings& layout)
{
    // This override replaces the caption's, so without this call the inherited setName() would
    // have no label.
    CCBGachaPercentCaptionObj::bindLayout(layout);
    layout.member("m_ccbPer", m_ccbPer);
}

void CCBGachaRarityPercentObj::setPercent(int percent, bool isRaised)
{
    if (!m_ccbPer)
        return;
    m_ccbPer->setText(std::to_string(percent));
    if (isRaised)
        m_ccbPer->setColor({255, 0, 0});
}

void CCBGachaRarityNameObj::bindLayout(LayoutBindings& layout)
{
    // The number in the member's name is the rarity itself, 0 to 7, so setRarity() needs no shift.
    for (size_t rarity = 0; rarity < m_ccbRarities.size(); ++rarity)
        layout.member("m_ccbRarity_" + std::to_string(rarity), m_ccbRarities[rarity]);
}

void CCBGachaRarityNameObj::setRarity(int rarity)
{
    showOnly(m_ccbRarities, rarity);
}

void CCBGachaWarriorListObj::bindLayout(LayoutBindings& layout)
{
    // In the order of the attributes, which setRegion() counts from 1: attribute 3 selects index
    // 2, m_ccbRegion_shoku.
    static constexpr const char* MARKS[] = {
        "m_ccbRegion_gi", "m_ccbRegion_go", "m_ccbRegion_shoku", "m_ccbRegion_kan", "m_ccbRegion_gun"};

    layout.member("m_ccbName", m_ccbName);
    for (size_t i = 0; i < m_ccbRegions.size(); ++i)
        layout.member(MARKS[i], m_ccbRegions[i]);
}

void CCBGachaWarriorListObj::setName(std::string_view name)
{
    showText(m_ccbName, name);
}

void CCBGachaWarriorListObj::setRegion(int attribute)
{
    showOnly(m_ccbRegions, attribute - 1);
}
