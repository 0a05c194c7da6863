#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

// The entries of the unit menu, from the top.
enum WarriorContent {
    WARRIOR_TEAM,
    WARRIOR_POWER_UP,
    WARRIOR_LIMIT_BREAK,
    WARRIOR_EVOLUTION,
    WARRIOR_BOX,
    WARRIOR_SELL,
    WARRIOR_CONTENTS
};

// One entry, with its icon and the badge of what waits behind it.
class CCBScenePartsButtonWarrior : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonWarrior* create();

    void setContent(int type, const std::string& name);
    int getContentType() const { return getUserTag(); }
    engine::Button* getButtonObj() const { return m_ccbButtonObj; }
    engine::Node* getCampaignNode() const { return m_ccbPowerUpCampaignObjNode; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::BitmapLabel> m_ccbNameNode;
    std::array<engine::Ref<engine::Sprite>, WARRIOR_CONTENTS> m_icons;
    engine::Ref<engine::Node> m_countNode, m_ccbPowerUpCampaignObjNode;
};

// The rows of the unit menu. They report straight to its delegate, which is set before the first reload.
class CCBScenePartsListWarrior : public CCBScenePartslListContainer,
                                 public Delegating<CCBScenePartsListButtonDelegate> {
public:
    static CCBScenePartsListWarrior* create();

    void setMenuControlEnable(bool enabled);
    void setMenuControlEnableType(int type, bool enabled);
    engine::Node* getMenuCampaignObjNodeType(int type) const; // null before the first reload

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;

private:
    CCBScenePartsButtonWarrior* row(int type) const { return child<CCBScenePartsButtonWarrior>(type); }
};
