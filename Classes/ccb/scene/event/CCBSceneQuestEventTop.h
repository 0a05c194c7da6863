#pragma once

#include "ccb/scene/event/EventTop.h"

// The entrance of the ranking event.
class CCBSceneQuestEventTop : public EventTop {
public:
    static inline bool IsTransitioinFromHome = false; // set before it opens: its way back leads to my page
    static inline bool m_questFirstShowFlag = false;  // the map leads past it to the areas
    static bool getQuestFirstShowFlag() { return m_questFirstShowFlag; }
    static std::string getStockQuestId() { return m_stockQuestId; } // as the server has named it last

    static CCBSceneQuestEventTop* create();
    CCBSceneQuestEventTop();

    void openRankUpDialog(int rank);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void showStanding(const picojson::object& info) override;
    void showOrbs(int orbs) override;
    void openRanking() override;
    void openRewards() override;
    void openHelp() override;

private:
    static inline std::string m_stockQuestId;

    ContestStanding m_standing;
    engine::Ref<engine::BitmapLabel> m_numRankCount, m_ccbLabelOpenTime;
    engine::Ref<engine::Node> m_ccbRewardCount; // on the reward button
};
