/*
 * Runs the roulette as a table of states: take() looks for the row that fits the last finished
 * timeline and the input, then starts the row's timeline and action. The result is known before
 * the wheel turns, and spin() picks the wheel timeline that belongs to it. Paid rows go through a
 * question and pay(), whose replies renew gems and session key for the next request. At the end
 * finish() settles the game with the server, and the timeline out leads by fetchNewCounts() to
 * openNextScene().
 */
#include "ccb/scene/home/CCBSceneLoginBonusRoulette.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/obj/home/CCBLoginBonusRouletteObj.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/LoginBonusRouletteData.h"
#include "save/MailStore.h"
#include "save/StoredPlayer.h"
#include "util/QNRandom.h"

using namespace engine;
using Roulette = CCBSceneLoginBonusRoulette;
using Data = LoginBonusRouletteData;

LAYOUT_CLASS(CCBSceneLoginBonusRoulette);

// The ends of these two are states as well, but without a row in STEPS: a tap does nothing there,
// and pressedStart() takes over.
static constexpr char SPINNING[] = "SceneStartRoulette", SPINNING_DOUBLE[] = "SceneStartWRoulette";
static constexpr char OUT_RESULT[] = "SceneOutResult", OUT_END[] = "SceneOutEnd";
static constexpr char BUTTON_YES[] = "ButtonNameYes", BUTTON_NO[] = "ButtonNameNo";

// ---- What the player's input does in each state. The first row that fits counts.

struct CCBSceneLoginBonusRoulette::Step {
    const char* state;
    Input input;
    const char* timeline;
    // Called after the timeline was started. As state() changes only when a timeline ends, the
    // action still sees the old state.
    void (Roulette::*action)() = nullptr;
    // Points at the flag instead of holding its value, so the row follows a change made after the
    // table was built.
    const bool* onlyIf = nullptr;
};

// Rows with a condition must stand before the plain row for the same state and input. In
// SceneResult with retryEnabled false and doubleUpEnabled true, a tap passes the first row and
// takes SceneResultToWUp; with both false it reaches finish(). A row without a timeline leaves it
// to its action to start one, as retry() does when the reply is in.
const Roulette::Step Roulette::STEPS[] = {
    {"SceneFirstComments", TAP, "SceneToCheckReward"},
    {"SceneCheckReward", TAP, "SceneToCheckRoulette"},
    {"SceneCheckRoulette", TAP, "SceneToRoulette", &Roulette::prepareSpin},

    {"SceneResult", TAP, "SceneToRetry", nullptr, &Data::retryEnabled},
    {"SceneResult", TAP, "SceneResultToWUp", &Roulette::prepareDoubleUp, &Data::doubleUpEnabled},
    {"SceneResult", TAP, nullptr, &Roulette::finish},

    {"SceneRetry", YES, "SceneRetryToRetryPayCheck", &Roulette::askForRetry},
    {"SceneRetry", NO, "SceneRetryToWUp", &Roulette::prepareDoubleUp, &Data::doubleUpEnabled},
    {"SceneRetry", NO, "SceneRetryToEnd"},
    {"SceneRetryPayCheck", PAY, nullptr, &Roulette::retry},
    {"SceneRetryPayCheck", KEEP, "SceneRetryPayCheckToRetry"},
    {"SceneRetryPayCheck", NO, "SceneRetryToWUp", &Roulette::prepareDoubleUp, &Data::doubleUpEnabled},
    {"SceneRetryPayCheck", NO, "SceneRetryToEnd"},

    {"SceneWUp", TAP, "SceneToCheckWUp"},
    {"SceneCheckWUp", YES, "SceneCheckWUpToWUpPayCheck", &Roulette::askForDoubleUp},
    {"SceneCheckWUp", NO, "SceneCheckWUpToEnd"},
    {"SceneWUpPayCheck", PAY, nullptr, &Roulette::doubleUp},
    {"SceneWUpPayCheck", KEEP, "SceneWUpPayCheckToCheckWUp"},
    {"SceneWUpPayCheck", NO, "SceneCheckWUpToEnd"},
    {"SceneWUpResult", TAP, "SceneWUpResultToEnd"},

    {"SceneEnd", TAP, nullptr, &Roulette::finish},
};

bool CCBSceneLoginBonusRoulette::isAtRest() const
{
    // During a transition state() still names the state before it, so without this test a second
    // tap would run the same row again.
    return getAnimationManager()->running().empty() && !isWaiting();
}

void CCBSceneLoginBonusRoulette::take(Input input)
{
    const auto fits = [&](const Step& step) {
        return step.state == state() && step.input == input && (!step.onlyIf || *step.onlyIf);
    };
    const Step* const step = std::ranges::find_if(STEPS, fits);
    // An input that has no row here is dropped without a sound, such as a tap while yes or no is
    // asked.
    if (!isAtRest() || step == std::end(STEPS))
        return;
    playSe(SE_TAP);
    // The answer to a price comes while its question is still open.
    if (m_question)
        m_question->close();
    if (step->timeline)
        run(step->timeline);
    if (step->action)
        (this->*step->action)();
}

bool CCBSceneLoginBonusRoulette::touchBegan(Touch*)
{
    // The tap counts when the finger goes down, not when it lifts.
    take(TAP);
    return false;
}

void CCBSceneLoginBonusRoulette::answerButton(const std::string& name)
{
    // The dialog's no gives KEEP, which goes back to the offer, while a payment that is not
    // possible gives NO, which passes the offer by. From SceneRetryPayCheck, KEEP leads to
    // SceneRetryPayCheckToRetry, and NO to the double-up or the end.
    if (name == BUTTON_YES)
        take(PAY);
    else if (name == BUTTON_NO)
        take(KEEP);
    else if (name == ERROR_DIALOG_OK) // What he wanted to pay for is not possible.
        take(NO);
}

// ---- The layout

CCBSceneLoginBonusRoulette::~CCBSceneLoginBonusRoulette() = default;

void CCBSceneLoginBonusRoulette::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    // The layout counts from 1 and the array from 0: ccbLabelReward1Num goes to m_rewardNums[0].
    for (size_t key = 1; key <= m_rewardNums.size(); ++key)
        layout.member(format("ccbLabelReward%zuNum", key), m_rewardNums[key - 1]);
    layout.member("ccbNodeRewardImage", m_ccbNodeRewardImage);
    layout.member("ccbLabelNaviMiddle2", m_ccbLabelNaviMiddle2);
    layout.member("ccbLabelNaviLarge1", m_ccbLabelNaviLarge1);
    layout.member("ccbLabelNaviLarge2", m_ccbLabelNaviLarge2);
    layout.member("ccbLabelGetRewardNum", m_ccbLabelGetRewardNum);
    layout.member("ccbLoginBonusRouletteObj", m_wheel);
    layout.member("ccbNodeStartButton", m_ccbNodeStartButton);
    layout.member("ccbNodeSkipButton", m_ccbNodeSkipButton);
    layout.member("ccbButtonSkip", m_ccbButtonSkip);
    layout.control("pressedStart:", &Roulette::pressedStart);
    layout.control("pressedSkip:", &Roulette::pressedSkip);
    layout.control("pressedYes:", &Roulette::pressedYes);
    layout.control("pressedNo:", &Roulette::pressedNo);
    // The states are taken from the table, so a row for a new state brings its timeline along.
    for (const Step& step : STEPS)
        layout.timeline(step.state);
}

void CCBSceneLoginBonusRoulette::enter()
{
    static constexpr int BEHIND_BUTTONS = 1;

    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    setOneTouchMode(true);
    // touchBegan() takes a touch anywhere as TAP, so the buttons have to get theirs first.
    setTouchPriority(BEHIND_BUTTONS);
    setTouchEnabled(true);
    for (size_t key = 1; key <= m_rewardNums.size(); ++key) {
        // The rewards are keyed "1" to "5", the same numbers that the labels carry in the layout.
        const int count = json::integer(json::object(Data::rewards, std::to_string(key)), "count");
        m_rewardNums[key - 1]->setText(std::to_string(count));
    }
    showPrices();
    // The pictures are chosen by the reward's count: 30 gives images/bonus/roulette_030.png.
    m_wheel->showNumbers(
        Data::rewards, "count", [](int count) { return format("images/bonus/roulette_%03d.png", count); });
    // Without this the end of a spin would not reach the scene, and no result would follow.
    m_wheel->getAnimationManager()->setListener(this);
    m_ccbNodeRewardImage->addChild(QNCommon::createSprite("item/S/it_999997_s.png", "images/layout/dummy_default.png"));
}

// The wheel's timelines end here too.
void CCBSceneLoginBonusRoulette::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == OUT_RESULT || timeline == OUT_END) {
        fetchNewCounts();
    } else if (CCBLoginBonusRouletteObj::isRouletteSequence(timeline)) {
        // The wheel has its own animation manager. The scene's stands still during the spin, so
        // state() tells which of the two spins has ended.
        const bool isDouble = state() == SPINNING_DOUBLE;
        // A late press would set the wheel going again under the result.
        m_ccbButtonSkip->setEnabled(false);
        m_ccbLabelGetRewardNum->setText(std::to_string(isDouble ? Data::doubleUpRewardNum : Data::rewardNum));
        run(isDouble ? "SceneToWUpResult" : "SceneToResult");
    }
}

// ---- The wheel

void CCBSceneLoginBonusRoulette::prepareSpin()
{
    // The first spin, a retry and the double-up share wheel and buttons, so all of them are set
    // back here. The skip button is hidden but enabled, because the spin before has switched it
    // off and pressedStart() only makes it visible.
    m_wheel->getAnimationManager()->run(CCB_TIMELINE_SCENEIN);
    m_ccbNodeStartButton->setVisible(true);
    m_ccbNodeSkipButton->setVisible(false);
    m_ccbButtonSkip->setEnabled(true);
}

void CCBSceneLoginBonusRoulette::prepareDoubleUp()
{
    // The wheel changes from counts to factors on the way to the offer, before anything is paid: 2
    // times gives roulette_wup_02.png. So doubleUp() finds the wheel ready and has only the result
    // to store.
    m_wheel->showNumbers(
        Data::doubleUps, "times", [](int times) { return format("images/bonus/roulette_wup_%02d.png", times); });
    prepareSpin();
}

void CCBSceneLoginBonusRoulette::pressedStart(Object*, unsigned)
{
    const bool isTimeToSpin = state() == SPINNING || state() == SPINNING_DOUBLE;
    // isAtRest() looks at the scene's timelines only. The wheel's entry, started by prepareSpin(),
    // has to be over as well.
    if (!isTimeToSpin || !isAtRest() || !m_wheel->getAnimationManager()->running().empty())
        return;
    // Kept in a member, since pressedSkip() must name the same variant of the spin that is
    // running.
    m_variant = QNRandom::next() % 2;
    m_ccbNodeStartButton->setVisible(false);
    m_ccbNodeSkipButton->setVisible(true);
    spin(false);
}

void CCBSceneLoginBonusRoulette::pressedSkip(Object*, unsigned)
{
    // One press is enough; another would run the stop timeline again.
    m_ccbButtonSkip->setEnabled(false);
    spin(true);
}

static std::string firstKeyWith(const picojson::object& keys, const char* column, int number)
{
    // Goes back from a drawn number to the key of its field on the wheel. If field "3" holds count
    // 50, then 50 gives "3". Where two fields hold the same number, the first in key order is
    // taken.
    const auto found = std::ranges::find_if(
        keys, [&](const auto& entry) { return json::integer(json::object(entry.second), column) == number; });
    return found == keys.end() ? "" : found->first;
}

void CCBSceneLoginBonusRoulette::spin(bool stop)
{
    // The double-up is looked up by its factor and not by doubleUpRewardNum, because its fields
    // carry factors.
    const std::string key = state() == SPINNING_DOUBLE ? firstKeyWith(Data::doubleUps, "times", Data::doubleUpTimes)
                                                       : firstKeyWith(Data::rewards, "count", Data::rewardNum);
    playSe(SE_TAP);
    m_wheel->getAnimationManager()->run(CCBLoginBonusRouletteObj::getRouletteSpinSequenceName(key, m_variant, stop));
}

// ---- Offers

void CCBSceneLoginBonusRoulette::showPrices()
{
    // The costs may change with a new offer, so retry() calls this again after parseOffers(). The
    // double-up's cost stands in two labels, which must agree.
    m_ccbLabelNaviMiddle2->setText(
        format("ダイヤを%d個使用して\nダブルアップチャレンジに\n挑戦することが出来ます！", Data::doubleUpCost));
    m_ccbLabelNaviLarge1->setText(
        format("ダイヤを%d個使用して\nもう一度、引き直すことが出来ます。\n引き直しますか？", Data::retryCost));
    m_ccbLabelNaviLarge2->setText(
        format("ダイヤを%d個使用して\nダブルアップチャレンジに挑戦しま\nすか？", Data::doubleUpCost));
}

void CCBSceneLoginBonusRoulette::askForRetry()
{
    askToPay(Data::retryCost);
}

void CCBSceneLoginBonusRoulette::askForDoubleUp()
{
    askToPay(Data::doubleUpCost);
}

void CCBSceneLoginBonusRoulette::askToPay(int price)
{
    // Shows the gems held beside the price. They come from the stored player, which
    // takeGemsAndKey() renews with the replies of the roulette.
    const ScreenNotice question{.title = "確認",
        .texts = {{format("ダイヤ所持数:%s個", QNCommon::stringThousandsSeparator(storedPlayer().stone).c_str())},
            {format("必要ダイヤ:%d個", price)}, {"上記のダイヤが消費されます。\nよろしいですか？"}},
        .buttons = ScreenNotice::yesOrNo(BUTTON_YES, BUTTON_NO)};
    DialogObj* const dialog = question.build(this);
    shadeScreenBehind(*dialog);
    showDialog(m_question, dialog);
}

// What every reply of the roulette may bring.
static void takeGemsAndKey(const picojson::object& reply)
{
    SavePlayerData player = storedPlayer();
    // The present number is the default, so a reply without gems leaves them as they were. The
    // whole record is then written back.
    player.stone = json::integer(json::object(reply, "player"), "stone", player.stone);
    storePlayer(player);
    // pay() and finish() send the key that came last, so it has to be taken over before the next
    // request.
    Data::sessionKey = json::text(reply, "session_key");
}

// A refusal leads back to the offer. A reply that got lost is asked for again, since the gems may have been taken.
void CCBSceneLoginBonusRoulette::pay(const char* api, picojson::object body, ScreenRequest::Answer done)
{
    // The OK of this dialog comes to answerButton() as ERROR_DIALOG_OK and passes the offer by.
    const auto notPossible = [this](QNHttpResponseData&) {
        openConnectionErrorDialog(RESULT_NOT_POSSIBLE, ConnectError::byResultCode);
    };
    const auto stepsBack = [this](int resultCode) {
        const bool wasRefused = ScreenRequest::whenRefused(resultCode);
        // KEEP finds its row because PAY starts no timeline: state() is still the pay check.
        if (wasRefused)
            take(KEEP);
        return wasRefused;
    };
    body["session_key"] = json::value(Data::sessionKey);
    request({.api = api,
        .body = body,
        .done = done,
        .ownCodes = {{RESULT_NOT_POSSIBLE, notPossible}},
        .givesUp = stepsBack});
}

void CCBSceneLoginBonusRoulette::retry()
{
    // The order counts. parseOffers() must run before showPrices(), which reads the new costs, and
    // rewardNum must be set before the wheel can be started, since spin() looks for its field. The
    // wheel still shows the counts, as no way leads back from the double-up to a retry.
    pay("roulette/retry", {}, [this](QNHttpResponseData& response) {
        const picojson::object& reply = response.getBody();
        takeGemsAndKey(reply);
        Data::rewardNum = json::integer(json::object(reply, "retry_result"), "count");
        Data::parseOffers(reply);
        showPrices();
        prepareSpin();
        run("SceneRetryPayCheckToRoulette");
    });
}

void CCBSceneLoginBonusRoulette::doubleUp()
{
    // The double-up is no call of its own: the request that finishes the game carries the
    // challenge as true, where finish() sends false.
    pay("roulette/finish", {{"challenge", picojson::value(true)}}, [this](QNHttpResponseData& reply) {
        const picojson::object& result = json::object(reply.getBody(), "doubleup_result");
        takeGemsAndKey(reply.getBody());
        Data::doubleUpRewardNum = json::integer(result, "count");
        Data::doubleUpTimes = json::integer(result, "times");
        // This request has closed the game, so finish() must not send another and only plays the
        // way out.
        m_isFinished = true;
        run("SceneToWRoulette");
    });
}

// ---- The end

void CCBSceneLoginBonusRoulette::finish()
{
    // Chosen before the request and carried into the callback. SceneResult, left when there is no
    // offer, has its own timeline out; SceneEnd uses the other.
    const char* const out = state() == "SceneResult" ? OUT_RESULT : OUT_END;
    if (m_isFinished) {
        run(out);
        return;
    }
    const auto done = [this, out](QNHttpResponseData& reply) {
        takeGemsAndKey(reply.getBody());
        run(out);
    };
    // The server knows no such game: the home screen will bring the one that it has, if any.
    const auto over = [this](QNHttpResponseData&) { layerReplaceScene(SCENE_HOME, true); };
    request({"roulette/finish", {{"challenge", picojson::value(false)}, {"session_key", json::value(Data::sessionKey)}},
        done, {{RESULT_NOT_POSSIBLE, over}}});
}

void CCBSceneLoginBonusRoulette::fetchNewCounts()
{
    picojson::object body{{"getnewcount", json::value("getnewcount")}};
    // The number of unread mails goes along with the callback, since parseGetNewCount() adds the
    // server's count to it.
    const int unread = MailStore::describe(body, QNCommon::getServerClock());
    // The next scene waits for this reply, so that it opens with the new counts in place.
    request({"load/getnewcount", body, [this, unread](QNHttpResponseData& reply) {
                 CCBScenePopUpInformation::parseGetNewCount(json::object(reply.getBody(), "getnewcount"), unread);
                 openNextScene();
             }});
}

void CCBSceneLoginBonusRoulette::openNextScene()
{
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    auto* const next = as<Dictionary>(getSceneParameter());
    const std::string file = next->text("nextSceneFile"), timeline = next->text("nextTimeline");
    // Another bonus screen is opened directly by its path. Before any other scene the greeting
    // comes in between if texts are waiting. It gets the same parameter, so it finds the scene
    // that follows under the same nextSceneFile and nextTimeline.
    if (file.starts_with("interface/bonus/"))
        scenes->openSceneByFullPath(file, timeline, next);
    else if (CCBSceneLoginBonusMessage::m_messageList.empty())
        scenes->openScene(file, timeline, next);
    else
        scenes->openSceneByFullPath(CCBSceneLoginBonusMessage::FILE_PATH, CCB_TIMELINE_SCENEIN, next);
}
