/*
 * Brings the player into the game through a chain of requests, each begun when the one before has
 * ended: his state, then the file of tables, and for a new player his first cards and teams. The
 * end of the entrance timeline starts the chain. The reply with the tables only fills
 * m_masterFile; update() looks for it in each frame and has it unpacked. Then an interrupted quest
 * is dealt with before changeScene() chooses between a new player and the home screen. After an
 * error, the name of the last request tells which step to repeat.
 */
#include "ccb/scene/boot/CCBSceneLoading.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneFirstUserName.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/net/HttpClient.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "master/QuestData.h"
#include "records/EventQuestInfo.h"
#include "save/FreePlaces.h"
#include "save/Rewards.h"
#include "save/SaveDataKeys.h"
#include "save/StoredPlayer.h"
#include "save/TeamRequests.h"

#include <array>

using namespace engine;

LAYOUT_CLASS(CCBSceneLoading);

// These names go out with the requests and are compared with m_lastApi in
// pressedDialogButtonName(), which finds the step to repeat by them.
static constexpr char LOAD[] = "load", MASTER_TAG[] = "tool/resource";
static constexpr char NEW_PLAYER[] = "update/new_player", TEAMS[] = "box/changeparty";

void CCBSceneLoading::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbSpriteDoorR", m_ccbSpriteDoorR);
    layout.member("_ccbSpriteDoorL", m_ccbSpriteDoorL);
    layout.timeline(CCB_TIMELINE_SCENEIN);
}

void CCBSceneLoading::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    files::purgePaths();
    dropAllPictures();
    // The door is loaded again after the caches have been dropped, not before. As rgb565 a pixel
    // takes two bytes and keeps no alpha.
    for (Sprite* const half : {m_ccbSpriteDoorR.get(), m_ccbSpriteDoorL.get()})
        QNCommon::reloadSpritePixelFormat(half, "images/layout/door.png", PixelFormat::rgb565);
    scheduleUpdate();
}

void CCBSceneLoading::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN)
        downloadSaveMasterData();
}

// ---- The player's state

void CCBSceneLoading::downloadSaveMasterData()
{
    picojson::array commands;
    for (const char* command : {"savedata", "temporarysavedata", "runningterm", "towerterm"})
        commands.push_back(json::value(command));
    httpRequest(LOAD, {{"cmd", picojson::value(commands)}}, {this, &CCBSceneLoading::onLoadSaveMasterDataCompleted}, 0);
}

// When an event takes place. Without a term it is closed.
template <class Event>
static void readTerm(const QNHttpResponseData& reply, const char* key)
{
    // A term that stays empty gives -1 for both start and end.
    picojson::object term;
    reply.getObject(term, key);
    Event::startTime = json::integer64(term, "start_time", -1);
    Event::endTime = json::integer64(term, "end_time", -1);
    Event::feverEndTime = json::integer64(term, "sp_end_time");
}

void CCBSceneLoading::onLoadSaveMasterDataCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    openConnectionDialog(1); // It stays until the tables are in.
    // From here on, each early way out has to close the dialog that was just opened.
    if (isRefused(reply)) {
        closeConnectionDialog();
        return;
    }
    if (!replaceSaveData(reply)) {
        closeConnectionDialog();
        openConnectionErrorDialog(reply.getResultCode(), ConnectError::notParsed);
        return;
    }
    // Kept for loadStrageSaveData(), which runs only after the tables have been loaded.
    m_temporarySaveData = json::object(reply.getBody(), "temporarysavedata");
    m_isUploadWanted = json::integer(reply.getBody(), "upload_flag") != 0;
    readTerm<EventQuestInfo>(reply, "runningterm");
    readTerm<TowerQuestInfo>(reply, "towerterm");
    updateServerData(&reply);
    setDateChanged(false);
    downloadMasterFile();
}

// ---- The tables

void CCBSceneLoading::downloadMasterFile()
{
    // A repeated download passes here too, so the indicator that failMasterData() stopped starts
    // again.
    ActivityIndicator::startAnimating();
    httpRequestUrl(
        ASSETS_MASTER_ULR + "master.bin", MASTER_TAG, {this, &CCBSceneLoading::onMasterDataDownloadCompleted}, 0);
}

void CCBSceneLoading::onMasterDataDownloadCompleted(Node*, Object* object)
{
    // Openings of the dialog are counted. One is given back here if there are more, and the last
    // is left for decompressionMasterData() or failMasterData() to close.
    if (getConnectingRefCnt() > 1)
        closeConnectionDialog();
    const auto* const response = as<const HttpResponse>(object);
    if (response && response->succeeded)
        m_masterFile = response->body;
    else
        failMasterData(QNHttpResponseData(object).getResultCode(), ConnectError::masterNotSent);
}

// Unpacking takes a moment in which nothing moves, so the indicator comes first. A question about the login has to be
// answered before.
void CCBSceneLoading::update(float)
{
    // Without a connection dialog there is nothing to wait for; one that is still opening puts the
    // unpacking off to a later frame.
    const DialogObj* const indicator = baseDialog(DigType::connection);
    const bool isOpening = indicator && indicator->isOpen() && !indicator->isOpen(true);
    if (m_masterFile && !isOpening && getResumeConnectDigType() == DigType::none)
        decompressionMasterData();
}

void CCBSceneLoading::decompressionMasterData()
{
    const std::string file = std::move(*m_masterFile);
    // Moving the text out leaves the optional filled, so without the reset update() would come
    // here again in the next frame.
    m_masterFile.reset();
    // A download can succeed with an empty body. m_masterFile is set all the same, and the failure
    // shows only here.
    if (file.empty()) {
        failMasterData(-1, ConnectError::masterEmpty);
        return;
    }
    const std::optional<std::string> text = json::unpack(file);
    if (!text || !QNMasterDataManager::sharedMasterDataManager()->loadMasterDataFromJsonString(*text)) {
        failMasterData(-1, ConnectError::masterDamaged);
        return;
    }
    closeConnectionDialog();
    ActivityIndicator::forceStopAnimating();
    // The upload comes before loadStrageSaveData(), which may delete the battle's save;
    // uploadLocalSave() goes on to it afterwards.
    if (m_isUploadWanted)
        askToUpload();
    else
        loadStrageSaveData();
}

// The code is the server's result when the download failed, and -1 when a file came but could not
// be used.
void CCBSceneLoading::failMasterData(int code, ConnectError error)
{
    closeConnectionDialog();
    ActivityIndicator::forceStopAnimating();
    openConnectionErrorDialog(code, error);
}

// ---- Going on

static void openHome()
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_HOME, CCB_TIMELINE_SCENEIDLE);
}

void CCBSceneLoading::changeScene()
{
    // An open purchase goes first. Its closing dialog opens this screen again, so nothing else is
    // begun here.
    if (paymentTransactionCheck())
        return;
    if (getTutorialStep() == LESSON_NOT_BEGUN)
        newPlayer();
    else
        openHome();
}

// Purchases are looked at first, then the buttons that answerDialogButton() takes, then the error
// dialog; the rest are answers about an interrupted quest. An error repeats only the step that
// failed: after a failed box/changeparty the teams are sent again, but the player is not created a
// second time.
void CCBSceneLoading::pressedDialogButtonName(std::string name)
{
    if (name == "purchased_ok" || name == "buttonGemPurchaseError2") { // What was bought changed the player's state.
        closePurchasedDialog();
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_LOADING);
        return;
    }
    if (answerDialogButton(name))
        return;
    playSe(SE_TAP);
    if (name != ERROR_DIALOG_OK)
        answerResumeButton(name);
    else if (m_lastApi == LOAD)
        downloadSaveMasterData();
    else if (m_lastApi == MASTER_TAG)
        downloadMasterFile();
    else if (m_lastApi == NEW_PLAYER)
        newPlayer();
    else if (m_lastApi == TEAMS)
        sendTeams();
}

// ---- A new player

static SaveCharacterData starter(const char* serialId)
{
    SaveCharacterData card;
    card.serialid = serialId;
    card.lv = card.skill_lv = 1;
    return card;
}

static std::array<SaveCharacterData, 3> STARTERS{starter("CH21200000"), starter("CH36000003"), starter("CH14000017")};
// A reference, not a copy: the level and experience worked out for the lesson land in STARTERS and
// go to the server with the new player.
static SaveCharacterData& LESSON_CARD = STARTERS[1];

// The lesson feeds the card that this enemy drops. What it gives is what the lesson's card lacks to its highest level.
const SaveCharacterData* CCBSceneLoading::getTutorialPowerupCharacterSaveData()
{
    static constexpr char LESSON_ENEMY[] = "EN000005";

    MasterCharacterData card, food;
    MasterEnemyData enemy;
    // Of the lesson's card only the serialid is read, not the level or experience set below, so a
    // repeated call gives the same result.
    master().getCharacterData(LESSON_CARD.serialid, &card);
    master().getEnemyData(LESSON_ENEMY, &enemy);
    master().getCharacterData(enemy.drop_character, &food);

    int gain = QNCommon::calcPowerUpMaterialExp(food.exp, enemy.drop_level, food.region, card.region);
    const int limitBreaks = QNCommon::getLimitBreakCount(LESSON_CARD.serialid);
    // Walks down from the last step before the highest level and takes each step's need off the
    // gain until one is larger than the rest. With a gain of 500, a last step of 300 and one of
    // 400 before it, 200 are left after the first. 400 is more, so the card starts two levels
    // below the highest with 400 - 200 = 200 experience.
    for (int level = card.max_level - 1; level > 0; --level) {
        const int total =
            QNCommon::calcNextLvNeedTotalExp(level, card.max_level, card.rarity, card.grow_type, limitBreaks);
        if (total > gain) {
            LESSON_CARD.lv = level;
            LESSON_CARD.exp = total - gain;
            break;
        }
        gain -= total;
    }
    return &LESSON_CARD;
}

static picojson::object createNewPlayerPostData()
{
    // Called for what it writes into STARTERS, so it must come before the loop that copies the
    // cards out.
    CCBSceneLoading::getTutorialPowerupCharacterSaveData();
    const std::vector<int> places = freeCardPlaces(STARTERS.size());
    picojson::object cards;
    for (size_t i = 0; i < STARTERS.size(); ++i) {
        json::Writer card;
        SAVE_CARD_KEYS(card, STARTERS[i]);
        cards[QNSaveDataManager::keyOf(places[i])] = picojson::value(card.row());
    }
    const picojson::object player{
        {"name", json::value("???")}, {"region", json::value(1)}, {"tutorial", json::value(LESSON_FIRST_BATTLE)}};
    return {{"player", picojson::value(player)}, {"character", picojson::value(cards)}};
}

void CCBSceneLoading::newPlayer()
{
    httpRequest(NEW_PLAYER, createNewPlayerPostData(), {this, &CCBSceneLoading::onHttpRequestNewPlayerCompleted}, 1);
}

void CCBSceneLoading::onHttpRequestNewPlayerCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    updateServerData(&reply);
    // The player has to be stored before sendTeams(), which describes the teams from the stored
    // data.
    saveLocalData(reply);
    sendTeams();
}

void CCBSceneLoading::saveLocalData(const QNHttpResponseData& reply)
{
    // Starting from the stored record keeps the fields that are not set here.
    SavePlayerData player = storedPlayer();
    player.name = CCBSceneFirstUserName::m_userName;
    player.region = 1;
    player.tutorial = LESSON_FIRST_BATTLE;
    storePlayer(player);

    storeRewards({{"character", json::find(reply.getBody(), "character")}});
    QuestData::releaseCharacterQuestArea(&reply);
}

void CCBSceneLoading::sendTeams()
{
    httpRequest(
        TEAMS, describeStoredTeams(storedPlayer().teamSlot), {this, &CCBSceneLoading::onHttpRequestTeamCompleted}, 1);
}

void CCBSceneLoading::onHttpRequestTeamCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    updateServerData(&reply);
    if (getTutorialStep() == LESSON_NOT_BEGUN)
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_PROLOGUE);
    else
        openHome();
}
