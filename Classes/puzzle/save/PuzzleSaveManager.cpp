/*
 * Carries a puzzle between the running game and PuzzleSaveParam, which goes sealed into a local
 * file or as JSON into the server's copy. save gathers the session and results from statics and
 * the battle from live objects. load checks the file and leaves the record in m_LoadParam, and
 * readTemporarySaveData fills the same slot from the server. The loadFor methods dereference that
 * slot, so one of the two must have succeeded first. The visitors at the top do the plain copying
 * along the field lists; the functions after them do by hand what needs converting or a set order.
 */
#include "puzzle/save/PuzzleSaveManager.h"

#include "common/QNCommon.h"
#include "common/ReadWriteBytes.h"
#include "engine/core/Values.h"
#include "engine/io/Files.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/save/PuzzleSaveFields.h"
#include "util/CCTime_t.h"

#include <algorithm>
#include <type_traits>

using engine::Dictionary;

namespace {

// Between the battle and the records. What has no place in the table is left alone.

template <class Live>
struct FromBattle {
    const Live& live;

    template <class T, class... Place>
    void operator()(const char*, T& field, Place... place) const
    {
        // Exactly two places are a getter and a setter. The constexpr test keeps copy from being
        // compiled for fields with none, for which no copy would fit.
        if constexpr (sizeof...(place) == 2)
            copy(field, place...);
    }
    template <class T, class Get, class Set>
    void copy(T& field, Get get, Set) const
    {
        field = (live.*get)();
    }
};

template <class Live>
struct ToBattle {
    Live& live;

    template <class T, class... Place>
    void operator()(const char*, T& field, Place... place) const
    {
        if constexpr (sizeof...(place) == 2)
            copy(field, place...);
    }
    // Goes through the setters, so whatever they do besides storing happens on loading too, in the
    // order of the table.
    template <class T, class Get, class Set>
    void copy(const T& field, Get, Set set) const
    {
        (live.*set)(field);
    }
};

// The same for the hand-over records, whose values are static

struct FromStatics {
    template <class T>
    void operator()(const char*, T& field, const T& live) const
    {
        field = live;
    }
    // Takes nested records, which come without a static variable; without this overload the tables
    // would not compile.
    template <class T>
    void operator()(const char*, T&) const
    {}
};

struct ToStatics {
    template <class T>
    void operator()(const char*, const T& field, T& live) const
    {
        live = field;
    }
    template <class T>
    void operator()(const char*, T&) const
    {}
};

// And for a helper, which is a dictionary there

struct FromDictionary {
    const Dictionary* from; // null reads as empty

    void operator()(const char*, int64_t&) const {} // the unused field
    void operator()(const char*, int64_t& field, const char* key) const
    {
        const auto* const time = from ? from->get<CCTime_t>(key) : nullptr;
        field = time ? time->value() : 0;
    }
    void operator()(const char*, int& field, const char* key) const { field = from ? from->integer(key) : 0; }
    void operator()(const char*, bool& field, const char* key) const { field = from && from->boolean(key); }
    void operator()(const char*, std::string& field, const char* key) const { field = from ? from->text(key) : ""; }
    void operator()(const char* key, PuzzleSaveGuestLeader& leader) const
    {
        // A helper without a card still runs through fields, with a null dictionary, which resets
        // the leader's values to 0, false or empty text.
        const FromDictionary card{from ? from->dictionary(key) : nullptr};
        fields(card, leader);
    }
};

struct ToDictionary {
    Dictionary* to;

    template <class T>
    void operator()(const char*, const T& field, const char* key) const
    {
        to->set(key, field);
    }
    void operator()(const char*, int64_t&) const {}
    // Chosen over the template for int64_t, as a non-template wins at an equal match. The time
    // must be wrapped, because FromDictionary looks for a CCTime_t.
    void operator()(const char*, const int64_t& time, const char* key) const { to->set(key, CCTime_t::create(time)); }
    void operator()(const char* key, PuzzleSaveGuestLeader& leader) const
    {
        const ToDictionary card{Dictionary::create()};
        fields(card, leader);
        to->set(key, card.to);
    }
};

// Null, meaning no helper, becomes an empty optional, and dictionaryOf turns that back into null.
std::optional<PuzzleGuest> guestFrom(const Dictionary* data)
{
    if (!data)
        return {};
    PuzzleGuest guest;
    fields(FromDictionary{data}, guest);
    return guest;
}

Dictionary* dictionaryOf(std::optional<PuzzleGuest>& guest)
{
    if (!guest)
        return nullptr;
    const ToDictionary data{Dictionary::create()};
    fields(data, *guest);
    return data.to;
}

// Saving

void saveForPuzzleIn(PuzzleSaveSession& session)
{
    fields(FromStatics(), session);
    session.serverData->copyServerData(DungeonSelect::puzzleServerData);
    session.guest = guestFrom(DungeonSelect::geustData);
    for (size_t team = 0; team < session.matchlessGuests.size(); ++team)
        session.matchlessGuests[team] = guestFrom(DungeonSelect::matchlessTeamsGuestsData[team]);
}

void saveForPuzzleDoing(PuzzleSaveParam& saved, const PuzzleManager& battle)
{
    battleFields(FromBattle<PuzzleManager>{battle}, saved);
    saved.units = battle.getUnitManager()->colours();
    saved.deckLostWave = battle.deckLostWave;

    const PuzzleMyTeam& team = *battle.getMyTeam();
    fields(FromBattle<PuzzleMyTeam>{team}, saved.myTeam);
    saved.myTeam.damageHistory = team.damageHistory;
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        fields(FromBattle<PuzzleMyChr>{*team.getMyChr(i)}, saved.myChrs[i]);
        saved.myChrs[i].skillAtkUpWithSerialIds = team.getMyChr(i)->skillAtkUpWithSerialIds;
    }

    const PuzzleEnemyTeam& enemies = *battle.getEnemyTeam();
    fields(FromBattle<PuzzleEnemyTeam>{enemies}, saved.enemyTeam);
    saved.enemyTeam.enemyTurnRandSeed = enemies.turnRandom.getSeed();
    for (const auto& enemy : enemies.getEnemyMons()) {
        // Appends, so enemyChrs must be empty at the start. addAttackResult and restoreWave match
        // records by index and so rely on the order of getEnemyMons.
        PuzzleSaveEnemyChr& record = saved.enemyChrs.emplace_back();
        fields(FromBattle<PuzzleEnemyChr>{*enemy}, record);
        // Writes one counter for each skill slot with no bound of its own: an enemy may not have
        // more slots than spendTrun has places.
        std::ranges::transform(enemy->skillSlots, record.spendTrun.begin(), &EnemySkillSlot::turnCounter);
    }
}

void saveForPuzzleResult(PuzzleSaveResult& result)
{
    fields(FromStatics(), result);
    fields(FromStatics(), result.statistics);
}

// An attack is saved with its outcome before it shows, so that nobody can take it back.
void addAttackResult(PuzzleSaveParam& saved, const PuzzleManager& battle)
{
    // The outcome stands in the calculated team, apart from the team that saveForPuzzleDoing
    // recorded. That function must have run before and made at least as many records as there are
    // enemies here.
    const auto& enemies = battle.getCalcEnemyTeam()->getEnemyMons();
    for (size_t i = 0; i < enemies.size(); ++i) {
        const PuzzleEnemyChr& enemy = *enemies[i];
        PuzzleSaveEnemyChr& record = saved.enemyChrs[i];
        // record.hp is still the HP from before the attack, so an enemy pays once: going from 500
        // to 0 adds its coins and experience, while one already at 0 adds nothing. This is why
        // record.hp is overwritten only afterwards.
        if (enemy.getHp() <= 0 && record.hp > 0) {
            saved.result.getCoin += rateOf(enemy.data().drop_coin, DungeonSelect::getCoinPer);
            saved.result.getExp += enemy.data().exp;
        }
        record.hp = enemy.getHp();
        record.attackDownTurn = enemy.getAttackDownTurn();
        record.attackDownPercent = enemy.getAttackDownPercent();
    }
    saved.comboStockCnt = battle.getComboCnt();
    const PuzzleMyTeam& team = *battle.getMyTeam();
    // A team above its maximum keeps the HP already saved; the min below would cut them down.
    if (team.getHp() <= team.getHpMax()) {
        const int recovery = std::max(static_cast<int>(team.getMyHpBar()->getRecoverValue()), 0);
        // With 800 of 1000 HP, a recovery of 150 and a stock of 100, the sum of 1050 is capped and
        // 1000 is saved.
        saved.myTeam.hp = std::min(team.getHp() + recovery + team.getComboEndHealStock(), team.getHpMax());
    }
}

std::string file()
{
    return engine::files::writableDirectory() + "vks.bin";
}

bool isWithinWave(int state)
{
    using Save = PuzzleSaveManager;
    return state == Save::DRAG_ENDED || state == Save::ATTACK_CALCULATED || state == Save::SKILL_ENDED
           || state == Save::TURN_ENDED;
}

// Restoring

void restoreMember(PuzzleSaveMyChr& saved, PuzzleMyChr& member)
{
    fields(ToBattle<PuzzleMyChr>{member}, saved);
    member.skillAtkUpWithSerialIds = saved.skillAtkUpWithSerialIds;
    // A member whose flag is off gets the values, but no binding and no skill check.
    if (!member.getIsFlag())
        return;
    if (saved.bindTurn > 0) {
        member.setIsBind(true);
        member.figure().bind(false);
    }
    if (member.isAbleExeSkill())
        member.checkRestSkillTurn();
}

void restoreEnemy(PuzzleSaveEnemyChr& saved, PuzzleEnemyChr& enemy)
{
    fields(ToBattle<PuzzleEnemyChr>{enemy}, saved);
    // Needs at least as many skill slots as saved counters. The first counter also goes to
    // setSkillSpendTrun.
    for (size_t slot = 0; slot < saved.spendTrun.size(); ++slot)
        enemy.skillSlots[slot].turnCounter = saved.spendTrun[slot];
    enemy.setSkillSpendTrun(saved.spendTrun[0]);
    // An enemy saved as beaten is created with its wave all the same, then switched off here and
    // made to drop its object. The return keeps decorations from being shown on it.
    if (saved.hp < 1) {
        enemy.setIsFlag(false);
        enemy.dropGetObject();
        return;
    }
    const auto show = [&](int type, int variation) {
        enemy.view().restoreDecoration({.enemy = enemy.getMonsIndex(), .type = type, .variation = variation});
    };
    if (saved.attackUpTurn > 0) {
        enemy.setIsAtkUp(true);
        show(SkillDecoration::ATTACK_UP, saved.skillEffectVariation == -1 ? 9 : saved.skillEffectVariation);
    }
    if (saved.defenceUpTurn > 0) {
        enemy.setIsDefenceUp(true);
        show(SkillDecoration::DEFENCE_UP, -1);
    }
    if (saved.coverUpTrun > 0) {
        enemy.setIsCoverUp(true);
        show(SkillDecoration::SHIELD, -1);
    }
    if (saved.addedAttackTrun > 0) {
        enemy.setIsAddedAttack(true);
        enemy.setAfterAttackSkillState(PuzzleEnemyChr::AFTER_CHARGING);
        show(SkillDecoration::CHARGED_ATTACK, -1);
    }
}

void restoreWave(PuzzleSaveParam& saved, PuzzleManager& battle)
{
    PuzzleEnemyTeam& enemies = *battle.getEnemyTeam();
    if (saved.enemyChrs.empty())
        return;
    // Builds the enemies anew from the wave number, so loadForPuzzleDoing must have set BattleCnt
    // first. The records then overwrite their values.
    enemies.createEnemyMonster(battle.getBattleCnt(), battle.getBattleCntMax(), false, battle.getIsMatchlessQuest());
    enemies.loadEnemyMonsterTexture();
    enemies.setEnemyMonsterTexture();
    for (int i = 0; i < enemies.count() && i < static_cast<int>(saved.enemyChrs.size()); ++i)
        restoreEnemy(saved.enemyChrs[i], *enemies.getEnemyMonsFromIndex(i));
    // Waits for the enemies, because restoreEnemy has only just put their cover back. The index is
    // -1 when none covers.
    battle.setTargetIndex(enemies.getUseCoverUpEnemyIndex());
    enemies.apper();
}

}

// battle may be null when there is none to save, but not at ATTACK_CALCULATED, which dereferences
// it.
bool PuzzleSaveManager::save(int state, const PuzzleManager* battle)
{
    PuzzleSaveParam saved;
    saved.state = state;
    saveForPuzzleIn(saved.session);
    if (state != QUEST_BEGUN)
        saveForPuzzleResult(saved.result);
    if (battle)
        saveForPuzzleDoing(saved, *battle);
    // Both branches replace values that saveForPuzzleDoing has just stored, so they come after it.
    // DRAG_ENDED relies on an earlier call of stockUnitArray for its colours.
    if (state == ATTACK_CALCULATED)
        addAttackResult(saved, *battle);
    else if (state == DRAG_ENDED)
        saved.units = m_unitStockArray;
    // A frame cannot wait for the disk. The checksum gives away a save that a power cut has torn.
    using engine::files::Flush;
    return engine::files::write(
        file(), sealedFile::seal(saved.serializeWrite()), isWithinWave(state) ? Flush::leftToSystem : Flush::toDisk);
}

int PuzzleSaveManager::load()
{
    // Emptied first and filled at the end, so after a failure getSaveState gives -1 rather than
    // the state of an older save.
    m_LoadParam.reset();
    const auto sealed = engine::files::read(file());
    if (!sealed)
        return sealedFile::NO_FILE;
    std::string body;
    if (const auto result = sealedFile::open(*sealed, body); result != sealedFile::READ)
        return result;
    auto saved = std::make_unique<PuzzleSaveParam>();
    if (!saved->serializeRead(body))
        return sealedFile::DAMAGED;
    // A won quest goes on with its story, or with its result when the story had begun.
    if (saved->state == BEFORE_END_STORY)
        saved->state = END_STORY;
    else if (saved->state == END_STORY)
        saved->state = RESULT;
    m_LoadParam = std::move(saved);
    return sealedFile::READ;
}

bool PuzzleSaveManager::deleteLocalStrage()
{
    return engine::files::remove(file());
}

void PuzzleSaveManager::stockUnitArray(const PuzzleManager& battle)
{
    m_unitStockArray = battle.getUnitManager()->colours();
}

// The slot

int PuzzleSaveManager::getSaveState()
{
    return m_LoadParam ? m_LoadParam->state : -1;
}

bool PuzzleSaveManager::isPuzzleInSaveData()
{
    return getSaveState() == QUEST_BEGUN;
}

bool PuzzleSaveManager::isPuzzleDoingSaveData()
{
    const int state = getSaveState();
    // Compares states by number, so their order in the enum matters. DRAG_ENDED is asked for
    // separately.
    return (state >= BATTLE_BEGUN && state <= BEFORE_END_STORY) || state == DRAG_ENDED;
}

PuzzleSaveManager::Scene PuzzleSaveManager::getLoadToSceneNo()
{
    if (!m_LoadParam)
        return NO_SCENE;
    // A state other than RESULT and END_STORY leads to the battle, that of a quest just begun
    // included.
    return m_LoadParam->state == RESULT ? RESULT_SCENE : m_LoadParam->state == END_STORY ? STORY_SCENE : BATTLE_SCENE;
}

void PuzzleSaveManager::loadForPuzzleIn()
{
    PuzzleSaveSession& session = m_LoadParam->session;
    // Has to come before the statics are filled, or it would wipe them.
    DungeonSelect::clear();
    fields(ToStatics(), session);
    DungeonSelect::puzzleServerData->copyServerData(session.serverData);
    DungeonSelect::geustData = dictionaryOf(session.guest);
    for (size_t team = 0; team < session.matchlessGuests.size(); ++team)
        DungeonSelect::matchlessTeamsGuestsData[team] = dictionaryOf(session.matchlessGuests[team]);
}

void PuzzleSaveManager::loadForPuzzleDoing(PuzzleManager& battle)
{
    PuzzleSaveParam& saved = *m_LoadParam;
    battle.setSaveState(saved.state);
    battleFields(ToBattle<PuzzleManager>{battle}, saved);
    // Keeps the wave within the quest: with 5 waves a saved 7 becomes 4 and a negative one 0. With
    // no waves the inner max makes the upper bound 0 instead of -1, since clamp needs it not below
    // the lower one.
    battle.setBattleCnt(std::clamp(saved.battleCnt, 0, std::max(battle.getBattleCntMax() - 1, 0)));
    battle.deckLostWave = saved.deckLostWave;
    // The server's copy holds no colours, so after a server continue the board is left as it is.
    if (saved.state != CONTINUE_BY_SERVER)
        battle.getUnitManager()->restore(saved.units);

    PuzzleMyTeam& team = *battle.getMyTeam();
    fields(ToBattle<PuzzleMyTeam>{team}, saved.myTeam);
    team.damageHistory = saved.myTeam.damageHistory;
    // The ban is not saved as a flag: the turns left switch it on again, for the team and for the
    // unit manager.
    if (saved.myTeam.recoverUnitBannedTrun > 0) {
        team.setIsBannedRecoverByRecoverUnit(true);
        battle.getUnitManager()->banRecover(true);
    }
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i)
        restoreMember(saved.myChrs[i], *team.getMyChr(i));

    PuzzleEnemyTeam& enemies = *battle.getEnemyTeam();
    fields(ToBattle<PuzzleEnemyTeam>{enemies}, saved.enemyTeam);
    enemies.turnRandom.setSeed(saved.enemyTeam.enemyTurnRandSeed);
    restoreWave(saved, battle);
}

void PuzzleSaveManager::loadForPuzzleResult()
{
    fields(ToStatics(), m_LoadParam->result);
    fields(ToStatics(), m_LoadParam->result.statistics);
}

// The server's copy

void PuzzleSaveManager::createTemporarySaveDataForPuzzleIn(
    picojson::object& body, bool withSessionKey, bool withCampaignType)
{
    PuzzleSaveParam saved;
    saveForPuzzleIn(saved.session);
    body = saved.createTemporarySaveData(false);
    if (!withSessionKey)
        body.erase("session_key");
    if (!withCampaignType)
        body.erase("campaign_type");
}

// A continue: the team is whole again, nobody is bound.
void PuzzleSaveManager::createTemporarySaveDataForContinue(picojson::object& body, const PuzzleManager& battle)
{
    PuzzleSaveParam saved;
    saveForPuzzleIn(saved.session);
    saveForPuzzleDoing(saved, battle);
    saveForPuzzleResult(saved.result);
    // Changes only this record, not the running team. It must follow saveForPuzzleDoing, which
    // fills hpMax.
    saved.myTeam.hp = saved.myTeam.hpMax;
    saved.myTeam.recoverUnitBannedTrun = 0;
    for (PuzzleSaveMyChr& member : saved.myChrs)
        member.bindTurn = 0;
    body = saved.createTemporarySaveData(true);
}

void PuzzleSaveManager::readTemporarySaveData(const picojson::object& saved, int serverState)
{
    m_LoadParam.reset();
    // Below SET_OUT nothing is taken over and the slot stays empty, as it does when the copy
    // cannot be read.
    if (serverState < SET_OUT)
        return;
    const bool hasBattle = serverState >= IN_BATTLE;
    auto copy = std::make_unique<PuzzleSaveParam>();
    if (!copy->readTemporarySaveData(saved, hasBattle))
        return;
    // The server's states come down to two of the file's. CONTINUE_BY_SERVER also tells
    // loadForPuzzleDoing to leave the board alone.
    copy->state = hasBattle ? CONTINUE_BY_SERVER : QUEST_BEGUN;
    m_LoadParam = std::move(copy);
}
