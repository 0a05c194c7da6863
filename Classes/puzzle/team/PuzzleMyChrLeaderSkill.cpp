// A member's leader skill at the moments of a battle, and what leader skills do to a member. The skills themselves
// stand in leaderskill/.
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "records/DungeonSelect.h"
#include "save/CharacterParameter.h"

#include <utility>

// The record

// Some skills stand for another one, which may depend on the area.
static std::string replacementOf(const std::string& id, const MasterLeaderSkillData& data)
{
    std::string replacement = NO_ID;
    if (data.kind == LeaderSkill::RAISE_ATTACK_BY_AREA || data.kind == LeaderSkill::RAISE_HP_BY_AREA
        || data.kind == LeaderSkill::STAND_IN_BY_AREA) {
        MasterLeaderDataForSpecificQuest here;
        master().getLeaderSkillForSpecificQuest(id, DungeonSelect::areaId, &here);
        replacement = here.value_2;
    }
    // STAND_IN takes the skill named in its own record, and STAND_IN_BY_AREA falls back on that
    // name when the area gave NO_ID. The two RAISE kinds have no such fallback: without a value
    // for the area they keep their own id and record.
    const bool named =
        data.kind == LeaderSkill::STAND_IN || (data.kind == LeaderSkill::STAND_IN_BY_AREA && replacement == NO_ID);
    return named ? data.skill_id : replacement;
}

void PuzzleMyChr::setLeaderSkillData(const std::string& id)
{
    m_leaderSkillId = id;
    // Emptied first, so that nothing of an earlier skill remains, whatever the lookup fills in.
    m_leaderSkillData = {};
    master().getLeaderSkillData(id, &m_leaderSkillData);
    const std::string replacement = replacementOf(id, m_leaderSkillData);
    if (replacement == NO_ID)
        return;
    // One step only: the replacement's own kind is not asked for a further one. Id and record
    // change together, since getLeaderSkillData() judges by the id and hands out the record.
    m_leaderSkillId = replacement;
    master().getLeaderSkillData(replacement, &m_leaderSkillData);
}

// Null when the id is no leader skill, so callers check before use. The pointer leads to the
// member's own record, which the next setLeaderSkillData() overwrites.
const MasterLeaderSkillData* PuzzleMyChr::getLeaderSkillData() const
{
    return QNCommon::isLeaderSkill(m_leaderSkillId) ? &m_leaderSkillData : nullptr;
}

// The moments

template <class Moment>
static bool act(PuzzleMyChr& leader, const Moment& moment)
{
    const MasterLeaderSkillData* skill = leader.getLeaderSkillData();
    return skill && actLeaderSkill(LeaderSkill{leader, *skill}, moment);
}

// The player reads which skill it was.
static bool announce(PuzzleMyChr& leader, bool acted)
{
    if (acted) {
        leader.battle().addLeaderSkillInfoFromChrFlag(leader.getChrFlag());
        leader.view().playSe(SE_STRENGTHENED);
    }
    return acted;
}

void PuzzleMyChr::exePuzzleSceneInLeaderSkill()
{
    act(*this, BattleBegin{});
}

void PuzzleMyChr::exeTurnBeginLeaderSkill(int turn, bool atWaveStart)
{
    act(*this, TurnBegin{turn, atWaveStart});
}

// The team hands one flag to its leaders in turn, so what the first leaves in voiced is there for
// the second.
void PuzzleMyChr::exeAttackBeforeLeaderSkill(int combo, bool& voiced)
{
    act(*this, AttackBefore{combo, voiced});
}

bool PuzzleMyChr::exeAttackAfterLeaderSkill(bool hpBelowMax, int recoverRemain)
{
    return announce(*this, act(*this, AttackAfter{hpBelowMax, recoverRemain}));
}

bool PuzzleMyChr::exeDamageAfterLeaderSkill(int enemy, int damage)
{
    return announce(*this, act(*this, TeamDamaged{enemy, damage}));
}

bool PuzzleMyChr::exeAdvanceLeaderSkill(bool& voiced, bool lastWave)
{
    return announce(*this, act(*this, WaveAdvance{lastWave, voiced}));
}

void PuzzleMyChr::exeTurnEndLeaderSkill(int combo, bool& voiced, bool check)
{
    act(*this, TurnEnd{combo, check, voiced});
}

// The team's getReduceDamage() calls this for each hit before it applies the reductions, so that
// one that depends on the HP enters the list in time.
void PuzzleMyChr::exeActionDamageReduceLeaderSkillWithHPMaginification()
{
    act(*this, DamageTaken{});
}

// What they do to a member

void PuzzleMyChr::initLeaderSkill()
{
    // Rates multiply and flags are or-ed, so 1 and 0 are their neutral values. This has to run
    // before the leaders act in a turn, or the last turn's rates would be multiplied again.
    for (PuzzleMyChrParam* param : {&mainParam, &subParam}) {
        param->leaderAtkUp = false;
        param->leaderAtkUpRate = param->specialAtkUpRate = 1;
        param->leaderAtkUpChrFlags = param->specialAtkUpChrFlags = 0;
    }
    m_leaderSkillActed = m_leaderSkillForceShow = m_skillJumped = false;
}

// Rates of several skills multiply: 2 and then 1.5 give 3. The result is always true, so that
// callers can chain it behind their condition.
static bool raise(PuzzleMyChrParam& param, float rate, int flag)
{
    param.leaderAtkUp = true;
    param.leaderAtkUpRate *= rate;
    param.leaderAtkUpChrFlags |= flag;
    return true;
}

void PuzzleMyChr::addAtkUpPercentage(float rate, int flag)
{
    raise(mainParam, rate, flag);
    raise(subParam, rate, flag);
}

void PuzzleMyChr::addSpecialAtkUpPercentage(float rate, int flag)
{
    for (PuzzleMyChrParam* param : {&mainParam, &subParam}) {
        param->specialAtkUpRate *= rate;
        param->specialAtkUpChrFlags |= flag;
    }
}

// The region is one bit, in main or sub form.
bool PuzzleMyChr::atkUpPercentageRegionMatch(int region, float rate, int flag)
{
    // Otherwise 0 would match a member whose main or sub attribute is 0.
    if (region == 0)
        return false;
    // The main attack goes first: when both attributes equal the region, the sub attack is not
    // raised.
    if (region == getMainAttri())
        return raise(mainParam, rate, flag);
    return region == getSubAttri() && raise(subParam, rate, flag);
}

bool PuzzleMyChr::atkUpPercentageMixRegionMatch(int mask, float rate, int flag)
{
    return mask & getMainAttri() && raise(mainParam, rate, flag);
}

bool PuzzleMyChr::atkUpPercentageMultiRegionMatch(int bits, float rate, int flag)
{
    bool raised = atkUpPercentageRegionMatch(QNCommon::getMainAttribute(bits), rate, flag);
    // Takes the set bits one at a time, lowest first, and shifts each down by 5 before matching
    // it. Bits 0x60 give 0x20 >> 5 = 1 and then 0x40 >> 5 = 2. Several bits may match, so one
    // member can have both attacks raised.
    for (int rest = QNCommon::getSubAttribute(bits); rest; rest &= rest - 1)
        raised |= atkUpPercentageRegionMatch((rest & -rest) >> 5, rate, flag);
    return raised;
}

bool PuzzleMyChr::atkUpPercentageTypeMatch(int type1, int type2, float rate, int flag)
{
    return isOfType(type1, type2) && raise(mainParam, rate, flag);
}

bool PuzzleMyChr::atkUpPercentageTypeMatchMore(int typeBits, float rate, int flag)
{
    return isOfTypes(typeBits) && raise(mainParam, rate, flag);
}

bool PuzzleMyChr::isOfType(int type1, int type2) const
{
    const int type = m_card->getCharType1();
    return type == type1 || type == type2;
}

bool PuzzleMyChr::isOfTypes(int typeBits) const
{
    return QNMasterDataManager::getCharacterTypeBit(m_card->getCharType1()) & typeBits;
}

void PuzzleMyChr::actionSkillJump()
{
    // exchange() sets the flag and tells its old value, so a second skill does not start the icon
    // again until initLeaderSkill() has cleared the flag.
    if (!std::exchange(m_skillJumped, true))
        setMyIconAnim("skill");
}
