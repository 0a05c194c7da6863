#pragma once

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBPictureNames.h"
#include "ccb/CCBSceneHandler.h"
#include "ccb/CCBSceneNames.h"
#include "ccb/dialog/DialogObjDelegate.h"
#include "ccb/scene/base/BaseDialogs.h"
#include "ccb/scene/base/FailedRequests.h"
#include "ccb/scene/base/ScreenNotice.h"
#include "ccb/scene/base/ScreenRequest.h"
#include "engine/input/Layer.h"
#include "engine/node/Sprite.h"
#include "protocol/TutorialSteps.h"
#include "save/PurchaseQueue.h"

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <picojson.h>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class CCBScenePartsFooter;
class CCBScenePartsHeader;
class DialogModalLayer;
class DialogObj;
class PendingRequest;
class QNHttpResponseData;

// The state of a request, for screens that poll it. Each has one, but none uses it: request() calls back.
class ConnectStatus : public engine::Object {
public:
    bool getFlag() const { return m_flag; }
    void setFlag(bool flag) { m_flag = flag; }
    bool getError() const { return m_error; }
    void setError(bool error) { m_error = error; }
    int getResultCode() const { return m_resultCode; }
    void setResultCode(int code) { m_resultCode = code; }

private:
    bool m_flag = false, m_error = false;
    int m_resultCode = 0;
};

// What the client can say of a reply besides its result code.
enum class ConnectError {
    byResultCode = 0,
    noReply = 2,
    notParsed = 3,
    transferFailed = 4,
    integrity = 5,
    assetsNotSent = 6,
    gachaLayout = 10,
    masterNotSent = 12,
    masterDamaged = 13,
    masterEmpty = 14,
    startUnconfirmed = 15,
    assetsDamaged = 16,
};

// The base of every screen: a layer from its layout file that knows its name and parameter, sends requests, checks
// replies and shows the dialogs that a failure calls for, handles the back key, pause and resume, the change of the
// game day and the store's purchase queue.
//
// Screens send with request() and take their own dialogs' buttons in answerButton(). Those from the start to my
// page, and the start of a quest, send with httpRequest() instead: they check the reply themselves, and most repeat the
// request when answerButton() gets ERROR_DIALOG_OK. New screens don't.
class CCBSceneLayer : public engine::Layer, public CCBSceneHandler, public DialogObjDelegate {
public:
    // The event of pressedBack() when it came from the device's back key.
    static constexpr unsigned BACK_KEY = 32;

    static CCBSceneLayer* create();
    CCBSceneLayer();
    ~CCBSceneLayer() override;

    // Lifecycle
    void enter() override;
    void exit() override; // replies to its requests reach it no more
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void setSceneName(std::string_view name) { m_sceneName = name; }
    const std::string& getSceneName() const { return m_sceneName; } // the layout's file name; empty until set
    void setSceneParameter(engine::Object* parameter) { m_sceneParameter = parameter; }
    engine::Object* getSceneParameter() const { return m_sceneParameter; }
    engine::Node* getEtoENode(); // the fitted area, where dialogs hang; the screen itself when its layout has none
    virtual void layerReplaceScene(std::string_view file, bool fade); // abandons the whole road
    int getTutorialStep() const;
    void setTutorialStep(int step);

    virtual void pressedHeaderMenu(engine::Object* sender) {}
    virtual void pressedFooterMenu(engine::Object* sender) {}
    virtual void pressedBack(engine::Object* sender, unsigned event) {}
    virtual bool isAbleKeyBackClicked() const;
    void keyBack() override;

    // Pause and resume. Most screens check the login again when the player comes back.
    virtual void onApplicationPause();
    virtual void onApplicationResume();
    virtual bool isResumeConnectScene() const;
    virtual bool isReboootDialogScene() const;
    virtual void onResumeConnectStart() {}
    virtual void onResumeConnectError() {}
    virtual void onResumeConnectSuccess() {}
    void startResumeConnect();
    void resumeReplayBgmSchedule();
    void pauseReplayBgmSchedule();

    // The game day, which turns over at 04:00 in Japan
    static bool isDateChanged();
    static void setDateChanged(bool changed);
    static int64_t getNowTime(); // of the device, in Japan
    virtual bool isViewDateChangeScene() const;
    virtual void openDateChanged();
    virtual void closeDateChanged() { closeBaseDialog(DigType::dateChange); }
    virtual bool isOpenDateChangedDialog() const { return isOpen(DigType::dateChange); }

    // Sends, checks the reply and shows the dialog of a failure, whose OK sends again. When the server refuses the same
    // request a second time, that OK leads through the loading screen: the two no longer agree on the player's state.
    void request(ScreenRequest request);
    bool isWaiting() const; // for a request that locks the input
    void cancelRequests();  // their replies reach the screen no more

    // The steps of it, one by one. The indicator appears when a reply takes longer than `delay`: 0 on the next frame,
    // below 0 never.
    using Completion = engine::Selector<engine::Node*, engine::Object*>;
    void httpRequest(const std::string& api, const picojson::object& body, Completion completed, float delay);
    void httpRequestUrl(const std::string& url, const std::string& tag, Completion completed, float delay); // GET
    // Does not become the last API. False: too many are in flight, and nothing was sent.
    bool httpRequestBase(const std::string& api, const picojson::object& body, Completion completed, float delay);
    void openConnectionDialog(float delay);
    void closeConnectionDialog(); // counts one request less
    void releaseConnectDialog();  // keeps the indicator from appearing
    virtual int getConnectingRefCnt() const { return m_connecting; }
    const std::string& getLastApi() const { return m_lastApi; }

    // Reply checks: true when the caller must stop. On success the caller goes on with updateServerData().
    bool checkResponseError(QNHttpResponseData* data) { return checkResponseErrorMode(data, CHECK_NORMAL); }
    bool checkResponseErrorAfterQuest(QNHttpResponseData* data) { return checkResponseErrorMode(data, CHECK_QUEST); }
    bool checkResponseErrorResumeConnect(QNHttpResponseData* data)
    {
        return checkResponseErrorMode(data, CHECK_RESUME);
    }
    enum CheckMode { CHECK_NORMAL = 0, CHECK_QUEST = 1, CHECK_RESUME = 2 };
    bool checkResponseErrorMode(QNHttpResponseData* data, int mode);
    static bool isResponseConnectError(const QNHttpResponseData* data);
    static ConnectError getResponseConnectErrorType(const QNHttpResponseData* data);
    static bool isAuthHashError(const QNHttpResponseData* data, int resultCode);
    void updateServerData(QNHttpResponseData* data);
    std::string getCheckedName(const QNHttpResponseData* data) const; // the server's reading of a forbidden name
    int getLastResultCode() const { return m_lastResultCode; }

    // Dialogs of the reply checks
    void openConnectErrorDialogFromType(int mode, int code, ConnectError type);
    void openConnectionErrorDialog(int code, ConnectError type)
    {
        openConnectErrorDialogFromType(CHECK_NORMAL, code, type);
    }
    void openConnectionErrorDialogAfterQuest(int code, ConnectError type)
    {
        openConnectErrorDialogFromType(CHECK_QUEST, code, type);
    }
    void openResumeConnectErrorDialog(int code, ConnectError type)
    {
        openConnectErrorDialogFromType(CHECK_RESUME, code, type);
    }
    void openOAuthErrorDialog();
    void openStaminaErrorErrorDialog() { openBaseDialog(BaseText::stamina); }
    void openQuestTimeLimitErrorDialog() { openBaseDialog(BaseText::questPeriod); }
    void openNGWardErrorDialog() { openBaseDialog(BaseText::forbiddenWord); }
    void openMailCoinErrorDialog() { openBaseDialog(BaseText::coinLimit); }
    void openMailFriendErrorDialog() { openBaseDialog(BaseText::friendPointLimit); }
    void openFriendSearchErrorDialog() { openBaseDialog(BaseText::ownId); }
    void openChangedPhoneErrorDialog() { openBaseDialog(BaseText::transferred); }
    void openMailCoinAndFriendPointErrorDialog() { openBaseDialog(BaseText::coinAndFriendPointLimit); }
    void openGachaTimeLimitErrorDialog() { openBaseDialog(BaseText::gachaPeriod); }
    void openOrbErrorErrorDialog() { openBaseDialog(BaseText::keys); }
    void openItemRecieveErrorDialog() { openBaseDialog(BaseText::cardLimit); }
    void openQuestTicketReceiveErrorDialog() { openBaseDialog(BaseText::metalKeyLimit); }
    void openRowErrorDialog() { openBaseDialog(BaseText::longText); }
    void openColErrorDialog() { openBaseDialog(BaseText::manyLines); }
    void closeConnectionErrorDialog(); // of all above, without an answer
    void removeErrorDialog();          // at once
    void openAppliUpdateDialog() { openBaseDialog(BaseText::appUpdate); }
    void openTimeErrorDialog() { openBaseDialog(BaseText::deviceClock); }
    void openAccountBlockDialog(const std::string& userId) { openBaseDialog(BaseText::accountBlock, {userId}); }
    void openMaintenanceDialog(const std::string& endTime);
    void closeMaintenanceDialog() { closeBaseDialog(DigType::maintenance); }
    void openRebootDialog(const std::string& message, const std::string& rebootId, const std::string& api);
    void sendRebootId(const std::string& rebootId, const std::string& api, bool pending);

    // Dialog events
    void pressedDialogButtonName(std::string name) override;
    void pressedDialogCheckBox(std::string_view name, bool on) override;
    void completeDialogOpen(engine::Object* dialog) override;
    void completeDialogClose(engine::Object* dialog) override;
    // Does what the base's button asks for. True: nothing is left for the screen.
    virtual bool answerDialogButton(const std::string& name);
    // Whether the button belongs to a dialog of the base that is open. Once the base has answered, it is not.
    bool isExistDialog(const std::string& button) const { return isOpen(ownerOfButton(button)); }
    virtual DigType getDigType() const { return m_digType; }
    virtual void setDigType(DigType type) { m_digType = type; }
    virtual DigType getResumeConnectDigType() const { return m_resumeDigType; }
    virtual void setResumeConnectDigType(DigType type) { m_resumeDigType = type; }
    virtual DigType getAgeDigType() const { return m_ageDigType; } // age or parentAgree, whichever opened last
    virtual void setAgeDigType(DigType type) { m_ageDigType = type; }
    virtual bool getIsQuest() const { return m_isQuest; }
    virtual void setIsQuest(bool quest) { m_isQuest = quest; } // jumps from quest screens go without a fade
    virtual bool getCheckOnResume() const { return m_checkOnResume; }
    virtual void setCheckOnResume(bool check) { m_checkOnResume = check; }

    // Purchases: transactions of the store wait in the settings until the server has answered for them
    bool paymentTransactionCheck();       // false when nothing waits
    bool processPurchased(int index);     // false when there is no such transaction
    void openPurchasedDialog(int result); // -1: the error notice
    void closePurchasedDialog() { closeBaseDialog(DigType::purchased); }
    void openPurchasedRequestDialog() { openBaseDialog(BaseText::purchaseRequest); }
    void closePurchasedRequestDialog() { closeBaseDialog(DigType::purchaseRequest); }
    void openConfirmAgeDialog(int z);
    void openParentAgreeDialog(int z);
    void closeAgeDialog() { closeBaseDialog(DigType::age); } // of both
    void setAgeGroup(int group) { m_ageGroup = group; }

    // Notices that several screens share
    void openPrivacyCheckDialog();
    void closePrivacyCheckDialog() { closeBaseDialog(DigType::privacy); }
    bool isOpenPrivacyCheckDialog() const { return isOpen(DigType::privacy); }
    void openAssetsUpdateDialog() { openBaseDialog(BaseText::assetsUpdate); }
    void closeAssetsUpdateDialog() { closeBaseDialog(DigType::assetsUpdate); }
    void openAssetsErrorDialog(int code); // below 0: without a code
    void closeAssetsErrorDialog() { closeBaseDialog(DigType::downloadError); }
    void openReadyWaiting() { openBaseDialog(BaseText::preparing); }
    void closeReadyWaiting() { closeBaseDialog(DigType::preparing); }
    void openEventLimitDialog() { openBaseDialog(BaseText::eventLimit); }
    void closeEventLimitDialog() { closeBaseDialog(DigType::eventLimit); }
    void openFriendSearchError() { openBaseDialog(BaseText::friendSearch); }
    void closeFriendSearchError() { closeBaseDialog(DigType::friendSearch); }
    std::string createSupportParameter() const;
    void launchSupportURL1(); // a question
    void launchSupportURL2(); // a fault report

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    virtual void answerButton(const std::string& name) {} // one that the base has left to the screen
    virtual void onWaitingChanged() {}

    // The check for requests that only success ends: codes that are otherwise left to the screen open an error dialog.
    bool isRefused(QNHttpResponseData& reply, int mode = CHECK_NORMAL);
    // The client answers a request for which the server wanted a new device id with a "load" of its own. Such a reply
    // reads as success, although the server has done nothing.
    static bool isStandIn(const QNHttpResponseData& reply);
    // Takes over the player's state from a reply. False when it has none: an empty one would make a new player of an
    // old one, so what is there stays.
    static bool replaceSaveData(const QNHttpResponseData& reply);
    // True when the reply lists assets that the device lacks: its dialog then leads to their download.
    bool noticeNewAssets(const QNHttpResponseData& reply);

    // A dialog in the pattern of the base: the sharp frame, this screen as its delegate, in the middle.
    DialogObj* createBaseDialog(bool modal = true);
    // Opens a dialog of the screen's own on the fitted area, in place of the one that is held.
    void showDialog(engine::Ref<DialogObj>& held, DialogObj* dialog, int z = 0);
    DialogObj* baseDialog(DigType type) const; // null before it first opened
    bool isOpen(DigType type) const;
    // Two of one kind, who walk while the player waits.
    static std::array<engine::Node*, 2> createSoldiers();

    engine::Ref<CCBScenePartsHeader> m_ccbHeader;
    engine::Ref<CCBScenePartsFooter> m_ccbFooter;
    engine::Ref<engine::Sprite> m_ccbSpriteBg;
    engine::Ref<engine::Node> m_ccbEtoENode;

    std::string m_nextSceneFile;     // where the screen goes at the end of "SceneOut"
    std::string m_nextSceneTimeline; // and the timeline that starts there
    bool m_isPopBack = false;        // it goes back to the screen below instead
    engine::Ref<ConnectStatus> m_connectStatus;
    std::string m_lastApi;

private:
    friend class PendingRequest;

    // Dialogs
    void openBaseDialog(BaseText which, const std::vector<std::string>& values = {});
    DialogObj* buildBaseDialog(BaseText which, const std::vector<std::string>& values = {}, bool modal = true);
    void showBaseDialog(DigType type, DialogObj* dialog);
    void closeBaseDialog(DigType type);
    DialogModalLayer* modalLayerOf(DigType type);
    void updateModalLayers();

    // Requests
    void send(PendingRequest* pending);
    void receive(PendingRequest* pending, QNHttpResponseData& reply);
    bool answerFailures(); // at the error dialog's OK; false when something is left for the screen
    void refuseRequest(int mode);
    void openConnectionDialogEvent(float seconds);
    DialogObj* createConnectionDialog();
    void answerRefusal(const QNHttpResponseData& reply, int mode);
    void answerReboot(const QNHttpResponseData& reply);
    void resendRebootId();

    // Back from the background
    void rePlaySoundBgmCallBack(float seconds);
    void sendResumeCheck(float delay);
    void signUpAgain();
    void boot(int invoker);
    bool noticeDateChange(); // if there is one and the screen may show it

    // Purchases
    void askBeforePurchase(DigType question, DialogObj* dialog, int z);
    void finishPurchase();
    void startLoadIndexHttpRequest();
    void announcePurchase();

    std::string m_sceneName;
    engine::Ref<engine::Object> m_sceneParameter;
    engine::Ref<engine::Node> m_statusBarBacking;

    std::map<DigType, engine::Ref<DialogObj>> m_dialogs;
    engine::Ref<DialogModalLayer> m_modalLayer, m_resumeModalLayer;
    DigType m_digType = DigType::none, m_resumeDigType = DigType::none, m_ageDigType = DigType::none;

    int m_connecting = 0; // requests in flight
    int m_lastResultCode = -1;
    std::vector<engine::Ref<PendingRequest>> m_pending; // of request(), on their way
    // Whose outcome the base looks at, so that an error dialog that opens now is its own; null: the screen's.
    PendingRequest* m_checked = nullptr;
    FailedRequests m_failed;
    bool m_isQuest = false, m_checkOnResume = false, m_dateNoticeRaised = false;

    // While the server is told that its order to restart has arrived: what it refused before.
    bool m_rebootPending = false;
    std::string m_rebootId, m_rebootApi;

    QueuedPurchase m_purchase; // that is being finished
    int m_ageGroup = -1;

    std::set<std::string, std::less<>> m_keptFromMail; // check boxes that the player has cleared

    static int64_t m_stLastTime;  // server clock of the last acknowledged day; -1 at the start
    static bool m_stbDateChanged; // the day has turned over and nobody has acknowledged it
};
