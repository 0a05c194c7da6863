#pragma once

#include <functional>
#include <vector>

class PuzzleManager;
struct PuzzleChangeAttri;

// The active skill in use, from the tap on a member to the end of its effect.
//
// A skill whose effect takes time calls one of the starters below. Without one the player's turn goes on at once.
class PuzzleSkillEffect {
public:
    explicit PuzzleSkillEffect(PuzzleManager& battle) : m_battle(battle) {}

    // The tap. It asks first, if the player wants that, then plays the cut-in and lets the skill act.
    void useSkill(int member);
    void update(float seconds); // waits for the answer and the cut-in; every frame, also while the scene is paused
    bool isCutInProgress() const { return m_stage != Stage::none; } // until the effect ends

    void startSkillEffect();
    bool getIsSkillEffectWait() const { return m_stage == Stage::acting; }
    // The steps call it while the effect runs. True when it ended with a drag whose groups are to be deleted.
    bool updateSkillEffect(float seconds);

    // Starters
    void setAttackSkillEffect(); // until the soldiers have arrived
    void setConfusedSkillEffect(int rate);
    void setDropRefreshSkillEffect(); // a new board
    void changeDropFromSkill(const std::vector<PuzzleChangeAttri>& changes);
    void changeDropForAssignedRegion(const std::vector<int>& colours);
    void setGuideDropRefreshSkillEffect(); // a prepared board, with an arrow that shows the way
    void setTimeStopSkillEffect(int kind); // drags without a timer
    void setRatioDamageSkillEffect(int percent);

    // Of an enemy: three hits on the team.
    void setRatioDamageSkillEffectToMyTeam(int percent, int enemy);

private:
    enum class Stage { none, asking, cutIn, acting };

    void startSkillCutIn();
    void cutinActionEnd();
    void until(std::function<bool()> done, std::function<void()> atEnd = nullptr); // the effect ends when this holds
    void untilBoardRests(std::function<void()> atEnd = nullptr);
    void hitInTurn(std::function<void(int hit)> act);

    PuzzleManager& m_battle;
    Stage m_stage = Stage::none;
    int m_member = -1;
    std::function<bool()> m_isDone;
    std::function<void()> m_atEnd;
    float m_rest = 0; // seconds, of an effect with a time of its own
    bool m_toNextState = false;
};
