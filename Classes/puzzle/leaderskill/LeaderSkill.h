#pragma once

#include "master/MasterCharacterData.h"
#include "puzzle/PuzzleNumbers.h"

#include <span>
#include <vector>

class PuzzleManager;
class PuzzleMyChr;
class PuzzleMyHpBar;
class PuzzleMyTeam;

// A leader's skill at one moment of the battle.
struct LeaderSkill {
    // Kinds that are asked for outside the tables
    enum {
        RECOVER_AFTER_ATTACK = 4,
        RECOVER_BY_COMPANION = 39, // after an attack too
        RECOVER_FOR_TURN = 43,
        RECOVER_FOR_TURN_ALOUD = 44,
        // These stand for another skill where the area has one for them.
        RAISE_ATTACK_BY_AREA = 37,
        RAISE_HP_BY_AREA = 38,
        STAND_IN_BY_AREA = 46, // and elsewhere for the one that it names
        STAND_IN = 58,         // everywhere for the one that it names
    };

    PuzzleMyChr& leader;
    const MasterLeaderSkillData& data;

    PuzzleManager& battle() const;
    PuzzleMyTeam& team() const;
    PuzzleMyHpBar& hpBar() const;
    int flag() const;     // names the leader, see PuzzleMyChr::getChrFlag()
    float hpPart() const; // of the team's maximum

    std::vector<PuzzleMyChr*> companions() const; // the members whose cards the skill names
    void show() const;                            // its text, and the leader jumps
    void speak(bool& voiced) const;               // a line of the leader, unless the other one has spoken
};

constexpr float factorOf(int rate)
{
    return static_cast<float>(rate) / FULL_RATE;
}

// The moments at which leader skills act. Each has a file with the table of its kinds; a kind may act at several.
struct BattleBegin {};
struct TurnBegin {
    int turn = 0;
    bool atWaveStart = false;
};
struct AttackBefore {
    int combo = 0;
    bool& voiced;
};
struct AttackAfter {
    bool hpBelowMax = false;
    int recoverRemain = 0; // what the recovery had over
};
struct TeamDamaged {
    int enemy = 0;
    int damage = 0;
};
struct WaveAdvance {
    bool lastWave = false;
    bool& voiced;
};
struct TurnEnd {
    int combo = 0;
    bool check = false; // only whether a recovery follows
    bool& voiced;
};
struct DamageTaken {}; // while the team works out what reaches it

// What the leader skills of one kind do at one moment, and whether they did:
//
//   {34, manyCombos},
template <class Moment>
struct LeaderSkillKind {
    int kind;
    bool (*act)(const LeaderSkill& skill, const Moment& moment);
};

std::span<const LeaderSkillKind<BattleBegin>> leaderSkills(const BattleBegin&);
std::span<const LeaderSkillKind<TurnBegin>> leaderSkills(const TurnBegin&);
std::span<const LeaderSkillKind<AttackBefore>> leaderSkills(const AttackBefore&);
std::span<const LeaderSkillKind<AttackAfter>> leaderSkills(const AttackAfter&);
std::span<const LeaderSkillKind<TeamDamaged>> leaderSkills(const TeamDamaged&);
std::span<const LeaderSkillKind<WaveAdvance>> leaderSkills(const WaveAdvance&);
std::span<const LeaderSkillKind<TurnEnd>> leaderSkills(const TurnEnd&);
std::span<const LeaderSkillKind<DamageTaken>> leaderSkills(const DamageTaken&);

template <class Moment>
bool actLeaderSkill(const LeaderSkill& skill, const Moment& moment)
{
    bool acted = false;
    for (const LeaderSkillKind<Moment>& kind : leaderSkills(moment)) {
        if (kind.kind == skill.data.kind)
            acted |= kind.act(skill, moment);
    }
    return acted;
}
