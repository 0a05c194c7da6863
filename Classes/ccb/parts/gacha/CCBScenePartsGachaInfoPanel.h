#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"

#include <array>

struct MasterCharacterData;

// One page of the featured cards: what the card is at its best.
class CCBScenePartsGachaInfoPanel : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsGachaInfoPanel* create();

    // The picture comes from that offer's archive. An unknown card leaves the panel as it is.
    void reflash(const std::string& characterId, const std::string& layoutKey);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showSkills(const MasterCharacterData& card);
    void showSigns(const MasterCharacterData& card);
    void showStars(const MasterCharacterData& card);

    engine::Ref<engine::BitmapLabel> m_ccbName, m_ccbMaxHp, m_ccbMaxAtk, m_ccbMaxHeal, m_ccbLabelArmyType;
    engine::Ref<engine::BitmapLabel> m_ccbSkiliName, m_ccbSkillText, m_ccbLSkiliName, m_ccbLSkillText;
    engine::Ref<engine::Sprite> m_ccbCharacterSprite, m_ccbRegionSprite;
    std::array<engine::Ref<engine::Sprite>, 7> m_ccbStars, m_ccbArmyTypes;
};
