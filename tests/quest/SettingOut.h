#pragma once

#include "records/DungeonSelect.h"
#include "tests/phone/Playing.h"

// A new player on my page whose first area is chosen, as the map would leave it.
class SettingOut : public Playing {
public:
    static constexpr char TO_HELPERS[] = "tap pressedQuest:\n tap \"家の前の原っぱ\"\n tap \"はじめの一歩\"\n"
                                         "reach CCBSceneQuestFriendHelp\n";
    static constexpr char CHOOSE_HELPER[] =
        "wait timeline SceneIdle\n tap 160 340\n wait 0.3\n tap pressedButtonTop:\n";

    SettingOut() { choose("QS1000001", "AR10000011"); }

    static void choose(const char* quest, const char* area)
    {
        DungeonSelect::clear();
        DungeonSelect::tutorialNo = 0;
        DungeonSelect::questId = quest;
        DungeonSelect::areaId = area;
        DungeonSelect::requestPlayFirstScenario = DungeonSelect::bootLocalSave = false;
    }
};
