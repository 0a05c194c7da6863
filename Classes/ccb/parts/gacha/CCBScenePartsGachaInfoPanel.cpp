/*
 * Fills a panel with one card's picture, highest values, skills, attribute, weapon type and stars.
 * reflash looks the card up in the master data, sets the picture and the numbers itself, and hands
 * the same row to three helpers for the rest. They write to the nodes that bindLayout has
 * connected, so the layout must be read first.
 */
#include "ccb/parts/gacha/CCBScenePartsGachaInfoPanel.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "engine/core/Text.h"
#include "records/GachaLayoutData.h"

#include <bit>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsGachaInfoPanel);

// A card's type_1 is the index here, so the order of the rows must match the master data. The
// table needs a row for each element of m_ccbArmyTypes, since bindLayout walks both with one
// index.
static constexpr struct {
    const char *icon, *name;
} WEAPONS[] = {
    {"_ccbSpriteArmyTypeYumi", "射"},
    {"_ccbSpriteArmyTypeKen", "斬"},
    {"_ccbSpriteArmyTypeYari", "突"},
    {"_ccbSpriteArmyTypeKihei", "-"},
    {"_ccbSpriteArmyTypeShinsan", "魔"},
    {"_ccbSpriteArmyTypeKibou", "-"},
    {"_ccbSpriteArmyTypeBan", "打"},
};

void CCBScenePartsGachaInfoPanel::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbName", m_ccbName);
    layout.member("m_ccbMaxHp", m_ccbMaxHp);
    layout.member("m_ccbMaxAtk", m_ccbMaxAtk);
    layout.member("m_ccbMaxHeal", m_ccbMaxHeal);
    layout.member("m_ccbSkiliName", m_ccbSkiliName);
    layout.member("m_ccbSkillText", m_ccbSkillText);
    layout.member("m_ccbLSkiliName", m_ccbLSkiliName);
    layout.member("m_ccbLSkillText", m_ccbLSkillText);
    layout.member("m_ccbCharacterSprite", m_ccbCharacterSprite);
    layout.member("m_ccbRegionSprite", m_ccbRegionSprite);
    layout.member("_ccbLabelArmyType", m_ccbLabelArmyType);
    for (size_t i = 0; i < m_ccbStars.size(); ++i)
        layout.member(format("m_ccbStar%02zu", i), m_ccbStars[i]);
    for (size_t i = 0; i < m_ccbArmyTypes.size(); ++i)
        layout.member(WEAPONS[i].icon, m_ccbArmyTypes[i]);
}

void CCBScenePartsGachaInfoPanel::reflash(const std::string& characterId, const std::string& layoutKey)
{
    static constexpr int FEATURED_ARCHIVE = 1;

    MasterCharacterData card;
    if (!master().getCharacterData(characterId, &card))
        return;
    const std::string file = format("gachainfo_ch_%s.png", withoutLetters(characterId).c_str());
    Texture* const picture = GachaLayoutElementData::getLayoutTextureFromKey(layoutKey, file, FEATURED_ARCHIVE);
    if (m_ccbCharacterSprite) {
        // Without a picture in the archive the sprite is hidden, so that a panel used again
        // doesn't go on showing the previous card.
        m_ccbCharacterSprite->setVisible(picture);
        if (picture)
            m_ccbCharacterSprite->showWhole(picture);
    }
    showText(m_ccbName, cardTitle(card));
    showNumber(m_ccbMaxHp, card.max_hp);
    showNumber(m_ccbMaxAtk, card.max_atk);
    showNumber(m_ccbMaxHeal, card.max_heal);
    showSkills(card);
    showSigns(card);
    showStars(card);
}

void CCBScenePartsGachaInfoPanel::showSkills(const MasterCharacterData& card)
{
    MasterSkillData skill;
    MasterLeaderSkillData leaderSkill;
    // These words must be set before the lookups, whose results aren't checked. They stay for a
    // card without a skill as long as a failed lookup leaves its row untouched.
    skill.name = skill.text = leaderSkill.name = leaderSkill.text = "なし";
    master().getSkillData(card.skill_id, &skill);
    master().getLeaderSkillData(card.leader_skill_id, &leaderSkill);
    showText(m_ccbSkiliName, skill.name);
    showText(m_ccbSkillText, skill.text);
    showText(m_ccbLSkiliName, leaderSkill.name);
    showText(m_ccbLSkillText, leaderSkill.text);
}

void CCBScenePartsGachaInfoPanel::showSigns(const MasterCharacterData& card)
{
    static constexpr const char* ATTRIBUTES[] = {"images/layout/status_gi_00a.png", "images/layout/status_go_00a.png",
        "images/layout/status_syoku_00a.png", "images/layout/status_kan_00a.png", "images/layout/status_gun_00a.png"};

    // The lowest set bit of region picks the picture: 4 is binary 100, which gives 2 and so the
    // third file. A region of 0 gives the full width of unsigned, fails the range check and leaves
    // the sprite alone.
    const int attribute = std::countr_zero(static_cast<unsigned>(card.region));
    if (attribute < std::ssize(ATTRIBUTES) && m_ccbRegionSprite)
        m_ccbRegionSprite->setFile(ATTRIBUTES[attribute]);
    if (card.type_1 < 0 || card.type_1 >= std::ssize(WEAPONS))
        return;
    showText(m_ccbLabelArmyType, WEAPONS[card.type_1].name);
    if (m_ccbArmyTypes[card.type_1])
        m_ccbArmyTypes[card.type_1]->setVisible(true);
}

void CCBScenePartsGachaInfoPanel::showStars(const MasterCharacterData& card)
{
    for (int i = 0; i < std::ssize(m_ccbStars); ++i) {
        if (!m_ccbStars[i])
            continue;
        // Rarities count from 0, so star i belongs to rarity i. With rarity 2 and max_rarity 4,
        // stars 0 to 4 are visible, and 3 and 4 among them get the "off" picture.
        m_ccbStars[i]->setVisible(i <= card.max_rarity);
        if (i > card.rarity)
            m_ccbStars[i]->setFile("images/layout/rarestar_big_off.png");
    }
}
