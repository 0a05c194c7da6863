#pragma once

#include "tests/shop/Shopper.h"

// A player whose quests the server starts without the screens before the battle.
class Fighter : public Shopper {
public:
    void startQuest(
        const std::string& questId = "QS1010001", const std::string& areaId = "AR10100100"); // saves it only
    void enterBattle(); // starts a quest and waits for the first turn
    void reboot();      // killed, with all that a process knows of its quest, and launched up to the loading screen
    bool waitForTurn();
    void lose(); // up to the question of the continue

    static std::string saveFile();
    static int savedState(); // -1 without a save
};
