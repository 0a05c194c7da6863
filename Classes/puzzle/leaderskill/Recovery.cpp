// What leaders give back between two turns or two waves.
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "save/CharacterParameter.h"

#include <algorithm>

static bool recoverForWave(const LeaderSkill& skill, const WaveAdvance& advance)
{
    if (!advance.lastWave)
        skill.speak(advance.voiced);
    skill.hpBar().skillRecover(std::max(0, rateOf(skill.team().getHeal(), skill.data.magnification_1)), 2);
    advance.voiced = true;
    return true;
}

// While the team has less than this part of its HP. Above 100 % it may recover beyond its maximum.
static bool recoverForTurn(const LeaderSkill& skill, const TurnEnd& turn)
{
    PuzzleMyTeam& team = skill.team();
    const int limit = rateOf(team.getHpMax(), skill.data.magnification_2);
    if (turn.combo < 1 || team.getHp() <= 0 || team.getHp() >= limit)
        return false;
    if (turn.check) {
        team.setIsTurnEndRecover(true);
        return true;
    }
    skill.show();
    skill.hpBar().skillIncreaseRecoverForLeaderSkill(
        rateOf(skill.leader.getCharaParam()->getHeal(), skill.data.magnification_1), 1, limit);
    return true;
}

static bool recoverForTurnAloud(const LeaderSkill& skill, const TurnEnd& turn)
{
    const bool recovers = recoverForTurn(skill, turn);
    if (recovers && !turn.check)
        skill.speak(turn.voiced);
    return recovers;
}

// It raises attacks more with each wave, see AttackBefore.cpp. Here it only shows itself.
static bool showLaterWaves(const LeaderSkill&, const WaveAdvance&)
{
    return true;
}

std::span<const LeaderSkillKind<WaveAdvance>> leaderSkills(const WaveAdvance&)
{
    static constexpr LeaderSkillKind<WaveAdvance> KINDS[] = {{14, recoverForWave}, {30, showLaterWaves}};
    return KINDS;
}

std::span<const LeaderSkillKind<TurnEnd>> leaderSkills(const TurnEnd&)
{
    static constexpr LeaderSkillKind<TurnEnd> KINDS[] = {
        {LeaderSkill::RECOVER_FOR_TURN, recoverForTurn},
        {LeaderSkill::RECOVER_FOR_TURN_ALOUD, recoverForTurnAloud},
    };
    return KINDS;
}
