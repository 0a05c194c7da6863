#pragma once

#include "puzzle/view/dressing/Banner.h"
#include "puzzle/view/dressing/Scenery.h"

#include <optional>

class CCBNaviCharaTipsOBJ;
class CharacterParameter;
class PuzzleManager;
struct PuzzleStage;

// The team's way through the area: the run to each wave with a member's word or the warning of a boss, the next deck of
// a three-team quest, and the victory or defeat at its end.
class Journey {
public:
    Journey(PuzzleManager& battle, const PuzzleStage& stage);
    ~Journey();

    void arrive(); // once the battle is set up: at the wave where it stands
    void enterWave(int wave, bool boss);
    void changeDeck(int deck);
    void showVictory();
    void showDefeat();
    bool isBusy() const;

    // The navigator's tip after a battle, open until the player has read it. Null when its layout is missing.
    static CCBNaviCharaTipsOBJ* openTipsDialog(engine::Node* parent, int tutorialNo);

private:
    void showWaveNumber();
    const CharacterParameter* nextSpeaker();
    void showSpeaker();
    void announceBoss();
    void runIn();
    void stop();

    PuzzleManager& m_battle; // these two outlive the view's parts
    const PuzzleStage& m_stage;
    std::optional<Scenery> m_scenery;
    Banner m_word, m_bossWarning, m_nextDeck, m_gameOver;
    engine::Ref<CCBNaviCharaTipsOBJ> m_tips;
    int m_nextSpeaker = 0;
    bool m_isRunning = false;
};
