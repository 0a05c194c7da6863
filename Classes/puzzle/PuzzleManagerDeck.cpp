// The decks of a battle, the end of its turns, and what it has given in the end.
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/Limits.h"
#include "protocol/ProgressStates.h"
#include "puzzle/PuzzleContinue.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "records/PuzzleReward.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"
#include "save/TeamParameter.h"

#include <algorithm>

static QNSaveDataManager* saveData()
{
    return QNSaveDataManager::sharedSaveDataManager();
}

// Decks

SaveTeamData PuzzleManager::currentTeam() const
{
    // A matchless quest has a team for each deck index; other quests use the slot stored with the
    // player.
    if (getIsMatchlessQuest())
        return MatchlessTeamsData::getTeamDataBySlot(getMyTeamDeckIndex());
    SaveTeamData team;
    saveData()->getTeamDataFromSlotId(storedPlayer().teamSlot, &team);
    return team;
}

const engine::Dictionary* PuzzleManager::getGuestData() const
{
    // The result may be null, which means a team without a guest.
    return getIsMatchlessQuest() ? DungeonSelect::getMatchLessGuestData(getMyTeamDeckIndex())
                                 : DungeonSelect::geustData.get();
}

void PuzzleManager::setMyTeamDeck(bool resetHp)
{
    m_teamParameter = engine::Ref<TeamParameter>::adopt(new TeamParameter());
    const SaveTeamData team = currentTeam();
    const engine::Dictionary* guest = getGuestData();
    // A guest entry without a leader is possible too. The team is then calculated from its own
    // cards alone, though the friend mark is still read from the entry.
    const engine::Dictionary* leader = guest ? guest->dictionary("leader") : nullptr;
    m_myTeam->setHelperFriend(guest && guest->integer("friend") != 0);
    if (leader)
        m_teamParameter->calcTeamParameterWithGuest(&team, QNCommon::leaderCard(*leader));
    else
        m_teamParameter->calcTeamParameter(&team);

    // The team's fourth member makes room for the guest.
    CharacterParameter* const cards[] = {m_teamParameter->getLeaderParameter(), m_teamParameter->getMemberParameter1(),
        m_teamParameter->getMemberParameter2(), m_teamParameter->getMemberParameter3(),
        m_teamParameter->getGuestParameter()};
    // The position in the list becomes the member's index, from the leader at 0 to the guest at 4,
    // so its order must agree with LEADER and HELPER.
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i)
        m_myTeam->getMyChr(i)->setCharParam(cards[i]);
    // Comes last, when every member already has the card of the new deck.
    m_myTeam->setTeamParameter(m_teamParameter, resetHp);
}

// With advance the battle moves on to the next deck; without it the current one is set up again.
// What the old deck leaves behind is cleared before the index changes.
void PuzzleManager::changeDeckForMatchLessQuest(bool advance)
{
    m_myTeam->resetPuzzleSceneInLeaderSkill();
    if (advance) {
        m_continue->resetMyTeamAbnormalStateFromEnemySkill();
        m_myTeam->resetSkillForChangeDeck();
        // Decks are numbered 0 to 2, and the last one stays: 1 becomes 2, and 2 remains 2. This
        // must precede setMyTeamDeck and currentTeam, which both read the index.
        setMyTeamDeckIndex(std::min(getMyTeamDeckIndex() + 1, 2));
    }
    setMyTeamDeck(advance);
    m_myTeam->setPlayVoiceChrIndex(currentTeam().voice);
    m_myTeam->setInitGameParamForMyChr(!advance);
}

// Turns

void PuzzleManager::endTurn(bool enemiesActed, bool dragged, bool countTurn)
{
    // Only the turn number and the record of a lost deck depend on countTurn. Both teams end their
    // turn and the battle is saved either way.
    if (countTurn) {
        setBattleTurn(getBattleTurn() + 1);
        const int deck = getMyTeamDeckIndex();
        // Notes the wave in which a deck of a matchless quest ran out of hit points. The range
        // check keeps the index within the three decks.
        if (getIsMatchlessQuest() && m_myTeam->getHp() <= 0 && deck >= 0 && deck < 3)
            deckLostWave[deck] = getBattleCnt();
    }
    m_myTeam->calcSkillTurn(getComboCnt());
    m_myTeam->endTurn(getComboCnt(), enemiesActed, dragged);
    m_enemyTeam->calcRestAttackTurn();
    m_enemyTeam->endTurn(enemiesActed);
    // Saved after both teams have finished, so that the stored battle holds their counters as they
    // stand at the end of the turn.
    localSave(PuzzleSaveManager::TURN_ENDED);
    m_tutorial->checkTutorialStep(PuzzleTutorial::TURN_END);
}

// The end

void PuzzleManager::setMyMonsWinEffect()
{
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i)
        addPuzzleObj(m_view->winSoldier(i));
}

void PuzzleManager::addQuestReleaseAreaReward(int unlockType, const std::string& rewardId, int amount)
{
    engine::Ref<PuzzleQuestReleaseReward> reward = PuzzleQuestReleaseReward::create();
    reward->setUnlockType(unlockType);
    // The id decides which amount is filled in. With another id the reward is still listed, with
    // its unlock type alone.
    if (rewardId == "JE000001")
        reward->setStone(amount);
    else if (rewardId == "FP000001")
        reward->setFriendPt(amount);
    DungeonClearInfo::getQuestReleaseReward.push_back(reward);
}

static bool isCleared(const std::string& areaId)
{
    SaveAreaData area;
    // An area without a stored record counts as not cleared, and its state is then not looked at.
    return saveData()->getAreaData(areaId, &area) && area.state == AREA_CLEARED;
}

// Whether this victory completes the quest for the first time.
bool PuzzleManager::isFirstComplete() const
{
    if (isCleared(DungeonSelect::areaId))
        return false;
    // An ordinary area completes its quest when it carries the goal flag. Special areas have to be
    // compared with each other below.
    if (!DungeonSelect::isSpecial())
        return m_area.goal_flag > 0;
    std::vector<std::string> ids;
    master().getSpecialAreaIds(ids);
    // The quest is complete when no other special area of it is still open. With areas A, B and C,
    // winning C counts if A and B are cleared, but not while B is open. The current area is left
    // out because it is not yet stored as cleared.
    return std::none_of(ids.begin(), ids.end(), [&](const std::string& id) {
        MasterSpecialAreaData area;
        return id != DungeonSelect::areaId && master().getSpecialAreaData(id, &area)
               && area.quest_id == DungeonSelect::questId && !isCleared(id);
    });
}

void PuzzleManager::setClearInfo()
{
    using Info = DungeonClearInfo;
    // The totals below add this battle's gains to the player as stored before it, so getExp and
    // getCoin must be set by now and not yet be part of the stored values.
    const SavePlayerData before = storedPlayer();
    Info::clearTime = QNCommon::getServerClock();
    Info::nowStamina = saveData()->getStamina();
    Info::nowStaminaMax = before.staminaMax;
    Info::nowBattlePoint = saveData()->getBattlePoint();
    Info::nowBattlePointMax = before.battle_pointMax;
    Info::battlePointHealTime = QNCommon::m_battlePointHealClock.time;

    Info::nowRank = before.rank;
    Info::totalExp = int64_t{before.exp} + Info::getExp;
    Info::nextRank = QNCommon::getNextRank(before.rank, static_cast<int>(Info::totalExp));
    // Added in 64 bits and then capped, so the sum cannot overflow before the limit applies.
    Info::totalCoin = static_cast<int>(std::min<int64_t>(int64_t{before.coin} + Info::getCoin, MOST_COINS));
    MasterUserRankExpData rank;
    master().getUserRankExpData(QNCommon::getRankSerialIdFromRank(Info::nextRank), &rank);
    Info::nextStaminaMax = rank.max_stamina_num;
    // A new rank fills stamina up to that rank's maximum: with 3 left and a maximum of 40 it
    // becomes 40. Without a new rank it stays at 3.
    Info::nextStamina = Info::nextRank > Info::nowRank ? rank.max_stamina_num : Info::nowStamina;
    Info::totalCost = rank.max_teamcost_num;
    Info::friendMax = rank.max_friend_num;

    Info::isFirstComplete = isFirstComplete();
    // Assigned first, because the tutorial's gems are added on top and totalStone needs the
    // finished sum.
    Info::getStone = Info::isFirstComplete ? QNCommon::getStoneValueNewClearReward() : 0;
    if (m_tutorialNo == 2)
        Info::getStone += LAST_LESSON_GEMS;
    Info::getFriendPt = 0;
    Info::totalStone = before.stone + Info::getStone;
    // No friend points are gained here, so the total is the stored number, held to the limit.
    Info::totalFriendPt = std::min(before.friendPt, MOST_FRIEND_POINTS);
}
