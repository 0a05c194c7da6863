#pragma once

#include "ccb/scene/event/EventTop.h"

// The entrance of the tower event.
class CCBSceneQuestTowerTop : public EventTop {
public:
    static inline bool IsTransitioinFromHome = false; // set before it opens: its way back leads to my page
    static inline bool m_questFirstShowFlag = false;  // the map leads past it to the areas
    static inline std::string m_stockQuestId;         // as the server has named it last
    static bool getQuestFirstShowFlag() { return m_questFirstShowFlag; }

    static CCBSceneQuestTowerTop* create();
    CCBSceneQuestTowerTop();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void showStanding(const picojson::object& info) override;
    void showOrbs(int orbs) override;
    void openRanking() override; // the exchange stands in its place
    void openRewards() override;
    void openHelp() override;
    void enterQuest() override;

private:
    // Hands the entries of the reply's list to `take` in their order, and opens the screen that shows them.
    void openList(const char* api, const char* screen, void (*take)(const picojson::object& entry));

    engine::Ref<engine::BitmapLabel> m_ccbNumDistance, m_ccbNumDistanceTogo;
    std::array<engine::Ref<engine::Sprite>, 3> m_orbs, m_missingOrbs;
};
