/*
 * Fills the save with five equal cards at a time, draws the team panel and reads pixels from its
 * chart, which must reach far out on the axis where those cards are strong and on no other.
 */
#include "ccb/parts/card/TeamPanels.h"
#include "engine/core/Text.h"
#include "engine/node/Director.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/OnScreen.h"
#include "tests/support/Find.h"
#include "tests/support/Surface.h"

using namespace engine;

class TeamChart : public OnScreen {};

TEST_F(TeamChart, ReachesOutWhereTheTeamIsStrong)
{
    static constexpr std::pair<const char*, const char*> AXES[] = {{"_ccbNodeChartGi", "CH12200002"},
        {"_ccbNodeChartGo", "CH23200003"}, {"_ccbNodeChartSyoku", "CH33200003"}, {"_ccbNodeChartKan", "CH43200003"},
        {"_ccbNodeChartGun", "CH53200003"}};
    loadShippedWorld();
    auto* const panel = CCBScenePartsTeamPanel::createFromFile();
    panel->setPosition(160, 240);
    screen.stage().add(panel);
    Director::shared().setWatched(true);
    for (const auto& [strong, serialId] : AXES) {
        std::string cards;
        for (int id = 0; id < TEAM_SIZE; ++id)
            cards += format(R"(%s"%04d": {"serialid": "%s", "lv": 99})", id > 0 ? "," : "", id, serialId);
        QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(
            format(R"({"player": {"team_cnt": 1}, "character": {%s}})", cards.c_str()));
        panel->refresh({0, 1, 2, 3, 4}, 0);
        screen.stage().frames();
        for (const auto& [axis, other] : AXES) {
            const Node* const end = findMember(panel, axis);
            // Looks at 70% of the way to the axis's end, which only a strong team's area covers.
            const Colour colour = colourAt(end->parent()->toWorld(end->position() * 0.7f));
            // Both names come from AXES, so comparing the pointers is enough. Red more than 40
            // above blue tells the area from the background.
            EXPECT_EQ(axis == strong, colour.r > colour.b + 40) << serialId << " on " << axis;
        }
    }
}
