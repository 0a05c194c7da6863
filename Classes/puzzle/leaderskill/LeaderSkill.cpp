/*
 * Gives leader skills their way to the battle, team and HP bar, all reached through the leader,
 * and lets him show the skill or speak.
 */
#include "puzzle/leaderskill/LeaderSkill.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"

#include <algorithm>
#include <utility>

PuzzleManager& LeaderSkill::battle() const
{
    return leader.battle();
}

PuzzleMyTeam& LeaderSkill::team() const
{
    return leader.team();
}

PuzzleMyHpBar& LeaderSkill::hpBar() const
{
    return *team().getMyHpBar();
}

int LeaderSkill::flag() const
{
    return leader.getChrFlag();
}

float LeaderSkill::hpPart() const
{
    return static_cast<float>(team().getHp()) / static_cast<float>(team().getHpMax());
}

std::vector<PuzzleMyChr*> LeaderSkill::companions() const
{
    return team().companions(leader.getLeaderSkillId());
}

void LeaderSkill::show() const
{
    leader.actionSkillJump();
    battle().addLeaderSkillInfoFromChrFlag(flag());
}

void LeaderSkill::speak(bool& voiced) const
{
    MasterSkillVoiceSetData set;
    // The flag is set even when no voice set is found, so later calls that share it stay silent
    // too.
    if (std::exchange(voiced, true) || !master().getSkillVoiceSetData(data.skill_voice_set_id, &set))
        return;
    // Lines fill the front of the set up to the first NO_ID, and one is drawn at random.
    const auto end = std::ranges::find(set.voice, NO_ID);
    const int lines = static_cast<int>(end - set.voice.begin());
    if (lines > 0)
        leader.view().playVoice(QNCommon::getVoiceFileName(set.voice[QNCommon::getRandValueArc4(0, lines - 1)]));
}
