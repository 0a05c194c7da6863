#pragma once

#include "puzzle/save/PuzzleSaveParam.h"

#include <memory>
#include <picojson.h>

class PuzzleManager;

// Writes a battle to "vks.bin" at fixed points and resumes it from there, or from the copy that the server keeps. What
// was loaded waits in a slot until the battle has taken it.
class PuzzleSaveManager {
public:
    enum State {
        QUEST_BEGUN = 0,
        BATTLE_BEGUN = 1,
        TURN_ENDED = 2,
        SKILL_ENDED = 3,
        ATTACK_CALCULATED = 4, // its outcome is saved before it shows
        CONTINUE_PAID = 5,
        CONTINUE_BY_SERVER = 6, // only from the server's copy
        BEFORE_FINISH = 7,
        AFTER_FINISH = 8,
        CONTINUE_CHOSEN = 9,
        BEFORE_END_STORY = 10, // read, but never written, as the next one
        END_STORY = 11,
        RESULT = 12,
        DRAG_ENDED = 13,
        STATES
    };

    // True once the new file has taken the place of the old one. Without a battle only QUEST_BEGUN and RESULT.
    static bool save(int state, const PuzzleManager* battle = nullptr);
    static int load(); // the codes of sealedFile; on READ the slot is filled
    static bool deleteLocalStrage();
    static void stockUnitArray(const PuzzleManager& battle); // the board that DRAG_ENDED will hold

    // The slot
    static PuzzleSaveParam* getLoadParam() { return m_LoadParam.get(); } // null when empty
    static void deleteLoadParam() { m_LoadParam.reset(); }
    static bool isLoadData() { return m_LoadParam != nullptr; }
    static bool isPuzzleInSaveData();    // it holds a session without a battle
    static bool isPuzzleDoingSaveData(); // it holds a running battle
    static int getSaveState();           // -1 when empty
    enum Scene { NO_SCENE = -1, BATTLE_SCENE = 0, STORY_SCENE = 1, RESULT_SCENE = 2 };
    static Scene getLoadToSceneNo();

    // From the slot into the session, the battle and the result
    static void loadForPuzzleIn();
    static void loadForPuzzleDoing(PuzzleManager& battle);
    static void loadForPuzzleResult();

    // The server's copy, and what it holds: the session, or the battle too
    enum ServerState { SET_OUT = 1, IN_BATTLE = 2 }; // below: nothing was interrupted
    static void createTemporarySaveDataForPuzzleIn(picojson::object& body, bool withSessionKey, bool withCampaignType);
    static void createTemporarySaveDataForContinue(picojson::object& body, const PuzzleManager& battle);
    static void readTemporarySaveData(const picojson::object& saved, int serverState); // fills the slot

private:
    static inline std::unique_ptr<PuzzleSaveParam> m_LoadParam;
    static inline UnitColours m_unitStockArray{};
};
