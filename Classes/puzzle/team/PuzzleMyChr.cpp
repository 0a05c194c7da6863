/*
 * Keeps a team member's card, its random seeds, its bind and the state of its figure. setCharParam
 * loads everything that depends on the card, and the getters for HP, recovery, attack and
 * attributes need one to be set. setInitParam gives the first seeds; then each turn runs from
 * initTurnBegin to endTurn, which prepares the seed of the next. Animations are mostly asked for
 * as a state: update starts them and falls back to REST, and completedAnimationSequenceNamed asks
 * for what follows.
 */
#include "puzzle/team/PuzzleMyChr.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonSelect.h"
#include "save/CharacterParameter.h"

#include <algorithm>
#include <limits>
#include <utility>

// The figure receives a member that is still being built: its card and generator don't exist yet,
// so the figure may keep the reference but not ask it for them here.
PuzzleMyChr::PuzzleMyChr(PuzzleMyTeam& team, int index) : m_team(team), m_figure(team.view().memberFigure(*this))
{
    setMonsIndex(index);
    setIsFlag(false);
    const auto& seeds = DungeonSelect::stageRandomSeed;
    // Without a stage seed, members made within the same second start from the same number.
    // setInitParam tells them apart.
    m_random.setSeed(seeds.empty() ? engine::wallSeconds() : seeds.front());
}

// Defined here, where CharacterParameter is a complete type; the header only declares it.
PuzzleMyChr::~PuzzleMyChr() = default;

PuzzleManager& PuzzleMyChr::battle() const
{
    return m_team.battle();
}

PuzzleView& PuzzleMyChr::view() const
{
    return m_team.view();
}

// The card

void PuzzleMyChr::setCharParam(CharacterParameter* card)
{
    m_card = card;
    setIsFlag(card);
    // Without a card the row keeps its defaults, and the lines below run all the same.
    MasterCharacterData row;
    if (card)
        master().getCharacterData(card->getSerialId(), &row);
    m_category = row.category;
    m_skillId = row.skill_id.empty() ? NO_ID : row.skill_id;
    // Cleared first, so that nothing of the previous card's skill remains if the lookup fills in
    // nothing.
    m_skillData = {};
    master().getSkillData(m_skillId, &m_skillData);
    setLeaderSkillData(row.leader_skill_id.empty() ? NO_ID : row.leader_skill_id);
    setUseAbleSkill(false);
    setRestSkillTurnByCondition();
}

void PuzzleMyChr::setInitParam()
{
    const auto& seeds = DungeonSelect::stageRandomSeed;
    if (!seeds.empty()) {
        // The unsigned product wraps around instead of overflowing. A stage seed of 1000 gives
        // 1000 to the first member and 3000 to the third.
        setMyChrTurnSeed(static_cast<int>(uint32_t(seeds.front()) * uint32_t(getMonsIndex() + 1)));
    } else {
        // The member at index 2 keeps its third draw, so equal generators still give different
        // seeds.
        for (int i = 0; i <= getMonsIndex(); ++i)
            setMyChrTurnSeed(m_random.next());
    }
    setSeedOfMyChrTurnSeed(QNCommon::getRandValue(0, std::numeric_limits<int>::max()));
}

int PuzzleMyChr::getHp() const
{
    // The product is cut, not rounded: 1001 at a rate of 1.5 gives 1501.
    return static_cast<int>(static_cast<float>(m_card->getHp()) * getHpUpPercent());
}

int PuzzleMyChr::getHeal() const
{
    return static_cast<int>(static_cast<float>(m_card->getHeal()) * getHealUpPercent());
}

int PuzzleMyChr::getAtk() const
{
    return m_card->getAtk();
}

int PuzzleMyChr::getMainAttri() const
{
    return QNCommon::getMainAttribute(m_card->getRegion());
}

int PuzzleMyChr::getSubAttri() const
{
    return QNCommon::getSubAttribute(m_card->getRegion());
}

int PuzzleMyChr::getChrFlag() const
{
    // Separate bits, so that the flags of leader and helper can be joined: 3 names both.
    return getMonsIndex() == PuzzleMyTeam::LEADER ? 1 : getMonsIndex() == PuzzleMyTeam::HELPER ? 2 : 0;
}

// Turns. A resumed battle goes on from the saved seeds and draws the same random skills.

void PuzzleMyChr::initTurnBegin()
{
    // Only the first turn starts from the stored seed, which replaces the constructor's. Later
    // turns go on with the generator that endTurn has set.
    if (std::exchange(m_firstTurn, false))
        m_random.setSeed(getMyChrTurnSeed());
    calcRandomSeed();
    finisherCharge = 0;
}

void PuzzleMyChr::initForMovePuzzleActionStateAlignCheck()
{
    calcRandomSeed();
}

void PuzzleMyChr::calcRandomSeed()
{
    // A draw of 13 for the member at index 2 gives 13 % 6 + 2 = 3 rounds, and the last draw stays.
    // With a count of 0 the former seed is kept.
    for (int count = m_random.next() % 6 + getMonsIndex(); count > 0; --count)
        setSeedOfMyChrTurnSeed(m_random.next());
}

void PuzzleMyChr::endTurn()
{
    setSkillAttackUpTurn(std::max(getSkillAttackUpTurn() - 1, 0));
    // Bind turns aren't counted down here; this frees a member whose count has already run out.
    if (getIsBind() && getBindTurn() < 1)
        unbind();
    // The predicate also counts, which is sound because erase_if asks it exactly once for each
    // grant. One with 1 turn left goes, one with 2 stays with 1.
    std::erase_if(skillAtkUpWithSerialIds, [](AtkUpWithSerialIDParam& grant) { return --grant.turn <= 0; });
    m_random.setSeed(getSeedOfMyChrTurnSeed());
    setMyChrTurnSeed(m_random.next());
}

// Bound by an enemy

void PuzzleMyChr::bind(int turns)
{
    // A second bind adds to the first: 2 turns left and 3 new ones make 5.
    setBindTurn(getIsBind() ? getBindTurn() + turns : turns);
    setIsBind(true);
    m_figure->bind(true);
}

void PuzzleMyChr::unbind()
{
    // Set even when the member isn't bound, because shortenBind may have taken the count below 0.
    setBindTurn(0);
    if (!getIsBind())
        return;
    setIsBind(false);
    m_figure->unbind();
}

void PuzzleMyChr::shortenBind(int turns)
{
    setBindTurn(getBindTurn() - turns);
    if (getBindTurn() <= 0)
        unbind();
}

// The figure

// The next update starts these, so that the last one asked for wins.
static constexpr struct {
    const char* timeline;
    PuzzleMyChr::State state;
} PENDING[] = {{"idle", PuzzleMyChr::TO_IDLE}, {"run", PuzzleMyChr::TO_RUN}, {"run_start", PuzzleMyChr::TO_RUN},
    {"run_end", PuzzleMyChr::TO_RUN_END}, {"damaged", PuzzleMyChr::TO_DAMAGED}, {"win", PuzzleMyChr::TO_WIN},
    {"lose", PuzzleMyChr::TO_LOSE}};

void PuzzleMyChr::setMyIconAnim(std::string_view timeline)
{
    // "run" and "run_start" both lead to TO_RUN, which update plays as "run_start".
    for (const auto& pending : PENDING) {
        if (timeline == pending.timeline) {
            setState(pending.state);
            return;
        }
    }
    // A timeline that isn't in the table plays at once and leaves the state as it is.
    m_figure->play(timeline);
}

void PuzzleMyChr::completedAnimationSequenceNamed(std::string_view timeline)
{
    // What a member does meanwhile goes on.
    const bool rests = getState() == REST;
    if (rests && (timeline == "damaged" || timeline == "skill" || timeline == "run_end"))
        setState(TO_IDLE);
    else if (rests && timeline == "win")
        setState(TO_WIN_WAIT);
    else if (timeline == "pl_out")
        setDeleteSkillEnd(false);
    else if (timeline == "run_start")
        setChangeTeamEnd(true);
}

void PuzzleMyChr::update(float seconds)
{
    m_figure->update(seconds);
    const auto playAndRest = [this](std::string_view timeline) {
        // REST comes first, so that a state set while the timeline starts isn't overwritten.
        setState(REST);
        m_figure->play(timeline);
    };
    switch (getState()) {
    case TO_IDLE:
        return playAndRest("idle");
    case TO_RUN:
        return playAndRest("run_start");
    case TO_RUN_END:
        return playAndRest("run_end");
    case TO_DAMAGED:
        return playAndRest("damaged");
    case TO_WIN:
        return playAndRest("win");
    case TO_WIN_WAIT:
        // The formatted text lives until playAndRest has returned, long enough for the view that
        // is handed on.
        return playAndRest(engine::format("win_wait%d", QNCommon::getRandValueArc4(1, 3)));
    case TO_LOSE:
        return playAndRest("lose");
    case LAUNCH:
        return launch(seconds);
    case COUNT_COMBO:
    case COUNT_LEADER:
        // Launching and counting stay in their state over many updates and leave it by themselves.
        return countUp();
    default:
        return;
    }
}
