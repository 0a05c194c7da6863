#pragma once

#include "MasterCharacterData.h"

#include <span>

class PuzzleManager;
class PuzzleMyChr;
class PuzzleMyTeam;

// A leader's skill at one moment of the battle.
struct LeaderSkill {
    PuzzleMyChr& leader;
    const MasterLeaderSkillData& data;

    PuzzleManager& battle() const;
    PuzzleMyTeam& team() const;
    int flag() const; // names the leader, see PuzzleMyChr::getChrFlag()
};

// What the leader skills of one kind do at one moment, and what they are told about it. One kind may act at several
// moments; each moment has a file with its table. The answer says whether the skill acted.
//
//   {8, [](const LeaderSkill& skill, const AttackBefore& attack) { … }},
template <class Moment>
struct LeaderSkillKind {
    int kind;
    bool (*act)(const LeaderSkill& skill, const Moment& moment);
};

struct BattleBegin {};
struct TurnBegin {
    int turn = 0;
    bool atWaveStart = false;
};
struct AttackBefore {
    int combo = 0;
    bool& voiced; // one leader's voice is enough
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
struct DamageTaken {}; // the team works out what reaches it

template <class Moment>
std::span<const LeaderSkillKind<Moment>> leaderSkillKinds();

// True when a kind of the skill's number acted. The first table entry that acts ends it.
template <class Moment>
bool actLeaderSkill(const LeaderSkill& skill, const Moment& moment)
{
    for (const auto& kind : leaderSkillKinds<Moment>()) {
        if (kind.kind == skill.data.kind && kind.act(skill, moment))
            return true;
    }
    return false;
}
