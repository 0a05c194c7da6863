#pragma once

#include "ccb/parts/quest/QuestList.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <array>
#include <optional>

class CCBScenePartsButtonQuestSpecial;

class CCBScenePartsButtonQuestSpecialDelegate {
public:
    virtual ~CCBScenePartsButtonQuestSpecialDelegate() = default;
    virtual void pressedIcon(CCBScenePartsButtonQuestSpecial* row) = 0;
};

// The banner of one special quest, with the time that is left of it or of its campaign, and the keys that open it.
class CCBScenePartsButtonQuestSpecial : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonQuestSpecial* create();

    void setDelegate(CCBScenePartsButtonQuestSpecialDelegate* delegate) { m_delegate = delegate; }

    void initIcon(engine::Dictionary* quest); // a row of QuestData::getMapContentData()
    engine::Dictionary* getQuestData() const { return m_questData; }
    bool isTimeOver() const; // the countdown has ended
    void myUpdate();

    void setContentType(const std::string& questId);
    void setState(int state);
    void setReleaseState(int release);
    void setTicketCount(int count);
    void setCampaignType(int type);
    void SetMetalShadow();
    void SetTitleStr(std::string_view title);
    void ShowButton(const std::string& questId); // the timeline of that name dresses the banner
    void ShowWeeklyButton(int number);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedIcon(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbOffsetNode, m_ccbNew, m_ccbNewObj, m_ccbComplete, m_ccbCompleteObj, m_ccbTimeNode;
    engine::Ref<engine::BitmapLabel> m_ccbAreaTextName, m_ccbTime, m_ccbAto, m_ccbTimeUnit, m_ccbTicketCount;
    engine::Ref<engine::Sprite> m_ccbCleared, m_ccbTicketLock;
    std::array<engine::Ref<engine::Sprite>, 4> m_ccbCampaigns;
    engine::Ref<engine::Button> m_ccbMetalButton, m_ccbTouchBtnNode;

    CCBScenePartsButtonQuestSpecialDelegate* m_delegate = nullptr;
    engine::Ref<engine::Dictionary> m_questData;
    std::optional<int64_t> m_endTime; // server clock
    int m_ticketCount = 0;
};

class CCBScenePartsListQuestSpecialDelegate {
public:
    virtual ~CCBScenePartsListQuestSpecialDelegate() = default;
    virtual void selectSpecialMenu(CCBScenePartsButtonQuestSpecial* row) = 0;
};

// The special quests that are open now or can be opened with a key.
class CCBScenePartsListQuestSpecial : public QuestList,
                                      public CCBScenePartsButtonQuestSpecialDelegate,
                                      public Delegating<CCBScenePartsListQuestSpecialDelegate> {
public:
    using Row = CCBScenePartsButtonQuestSpecial;

    static CCBScenePartsListQuestSpecial* create();

    void myUpdate(); // every frame
    // Brings the rows up to date. The list keeps its place unless a quest has opened or closed.
    void resetIcon();
    void pressedIcon(Row* row) override;

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;

private:
    void fillRow(Row* row);

    std::vector<std::string> m_questIds;
};
