/*
 * Holds the growth arithmetic that the feeding screens and gauges share. GrowthScale turns a card
 * into a level, a top and a table of where levels begin, so card level and skill level can be
 * handled alike. The free functions decide what a material can teach, and GrowthCampaign supplies
 * the campaign type they take.
 */
#include "ccb/scene/card/growth/Composite.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Campaigns.h"
#include "records/CampaignDataList.h"

#include <algorithm>
#include <utility>

std::vector<CharacterParameter> CompositeData::materialCards() const
{
    std::vector<CharacterParameter> cards;
    std::ranges::transform(materials, std::back_inserter(cards), ownedCard);
    return cards;
}

bool GrowthCampaign::check()
{
    const int64_t now = QNCommon::getServerClock();
    // This call also fills m_end, which the next line compares. A campaign is over at its very
    // end: with now and end both 1000 the type becomes NONE.
    const int type = CampaignDataList::checkPowerUpCampaignType(now, &m_end);
    const int before = std::exchange(m_type, now < m_end ? type : NONE);
    return before != m_type;
}

GrowthScale GrowthScale::levelOf(const CharacterParameter& card)
{
    GrowthScale scale{std::max(card.getLv(), 0), card.getCurrentLvMaxWithLimitBreak(), card.getExp()};
    // The top is included, giving top + 1 entries, so begins[level + 1] exists for any level below
    // the top. The top counts the limit breaks made so far.
    for (int level = 0; level <= scale.top; ++level) {
        scale.begins.push_back(QNCommon::calcNowLvNeedTotalExp(
            level, card.getLvMax(), card.getRarity(), card.getGrowType(), card.getLimitBreakMax()));
    }
    return scale;
}

GrowthScale GrowthScale::skillOf(const CharacterParameter& card)
{
    GrowthScale scale{std::max(card.getSkillLv(), 0), card.getSkillLvMax(), card.getSkillExp()};
    for (int level = 0; level <= scale.top; ++level)
        scale.begins.push_back(QNCommon::calcNowSkillLvNeedTotalExp(level, scale.top, card.getSkillGrowType()));
    return scale;
}

float GrowthScale::filled(int gain) const
{
    // The table has no entry past the top, so this case comes first. A top of 0, as for a card
    // without a skill, counts as empty, not full.
    if (isAtTop())
        return top > 0 ? 1 : 0;
    const int span = begins[level + 1] - begins[level];
    // With a level from 100 to 200, 120 gained so far and a gain of 30, the result is 0.5. A gain
    // that passes the level's end stays at 1, and a level without width gives 0.
    return span > 0 ? std::clamp(static_cast<float>(exp + gain - begins[level]) / span, 0.0f, 1.0f) : 0;
}

bool isFullyGrown(const CharacterParameter& card)
{
    return card.getLv() >= card.getCurrentLvMaxWithLimitBreak() && card.getSkillLv() >= card.getSkillLvMax();
}

bool sharesSkill(const CharacterParameter& base, const CharacterParameter& material)
{
    // -1 stands for no kind, so two cards that both have it do not match.
    return base.getSkillCompositionKind() != -1 && base.getSkillCompositionKind() == material.getSkillCompositionKind();
}

bool isSkillUpMaterial(const CharacterParameter& card)
{
    const MasterCharacterData* const kind = findMasterCard(card.getSerialId());
    return kind && QNMasterDataManager::isSkillUpMaterialCharacter(kind);
}

int sharedSkillExp(const CharacterParameter& base, const CharacterParameter& material, int campaignType)
{
    const MasterCharacterData* const kind = findMasterCard(material.getSerialId());
    // A skill at its top, a different skill or a card without master data teaches nothing; the
    // last test also guards the read of kind->skill_exp.
    if (base.getSkillLv() >= base.getSkillLvMax() || !sharesSkill(base, material) || !kind)
        return 0;
    const int exp = QNCommon::calcPowerUpMaterialSkillExp(
        kind->skill_exp, material.getSkillLv(), material.getRegion(), base.getRegion());
    return campaignType == GROWTH_TWICE_SKILL_EXP ? 2 * exp : exp;
}
