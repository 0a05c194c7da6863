#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

class CCBQuestIcon;

class CCBQuestIconDelegate {
public:
    virtual ~CCBQuestIconDelegate() = default;
    virtual void pressedIcon(CCBQuestIcon* icon) = 0;
};

// How far the player has come in a quest or an area: the "state" of its row.
enum QuestState { QUEST_LOCKED = -1, QUEST_NEW = 0, QUEST_BEGUN = 1, QUEST_CLEARED = 2 };

// Shows the ribbon of a new or a cleared quest or area, and hides the sprite for all others.
void showQuestState(engine::Sprite* ribbon, int state);

// One quest on a page of the world map: its name, whether it is new or cleared, and the campaign that runs there.
class CCBQuestIcon : public engine::Node, public engine::LayoutBound, public Delegating<CCBQuestIconDelegate> {
public:
    static CCBQuestIcon* create();

    void enter() override;

    // The quest is a row of QuestData::getMapContentData(). Icons look the same in every chapter and mode.
    void initIcon(int chapter, int mode, engine::Dictionary* quest);
    engine::Dictionary* getQuestData() const { return m_questData; }
    void setState(int state, int missionState);
    void setCampaignType(int type);
    void myUpdate() {} // nothing on an icon changes with time

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedIcon(engine::Object* sender, unsigned event);

    engine::Ref<engine::TextLabel> m_ccbAreaTextName;
    engine::Ref<engine::Sprite> m_ccbNewClear, m_ccbCampaign;
    engine::Ref<engine::Button> m_ccbTouchArea;
    engine::Ref<engine::Dictionary> m_questData;
};

// A place on a page of the world map. The quest whose location it is stands in the icons below it.
class CCBQuestPointDataObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBQuestPointDataObj* create();

    const std::string& getSerialId() const { return m_ccbSeriald; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::string m_ccbSeriald;
    float m_ccbScale = 0;
};
