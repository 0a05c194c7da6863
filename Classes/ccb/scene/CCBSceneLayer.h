#pragma once

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSceneHandler.h"
#include "ccb/dialog/DialogObjDelegate.h"
#include "engine/input/Layer.h"
#include "engine/node/Sprite.h"

#include <cstdint>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

class CCBScenePartsFooter;
class CCBScenePartsHeader;
class DialogModalLayer;
class DialogObj;
class QNHttpResponseData;
struct DialogBtnSeting;
struct MasterProductData;

// For screens that track one request themselves.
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

// Which dialog of the base is open on the main modal layer.
enum class DigType {
    none = 0,
    connection = 1,
    error = 2,
    maintenance = 3,
    appUpdate = 4,
    preparing = 5,
    dateChange = 6, // and the friend-search error
    deviceClock = 7,
    accountBlock = 8,
    age = 9,
    parentAgree = 10,
    downloadError = 11,
    privacy = 12,
    purchased = 13,
    resumeError = 15, // on a modal layer of its own
    purchaseRequest = 17,
    reboot = 18,
};

// What the client can say of a reply besides its result code.
enum class ConnectError { byResultCode = 0, noReply = 2, notParsed = 3, transferFailed = 4, integrity = 5 };

// The base of every screen: a layer from its layout file that knows its name and parameter, sends requests, checks
// replies and shows the dialogs that a failure calls for, handles the back key, pause and resume, the change of the
// game day and the store's purchase queue.
//
// A screen's own pressedDialogButtonName() calls the base's first and stops when that answered the button. On
// "http_errdig_ok" each screen repeats its last request.
class CCBSceneLayer : public engine::Layer, public CCBSceneHandler, public DialogObjDelegate {
public:
    // The event of pressedBack() when it came from the device's back key.
    static constexpr unsigned BACK_KEY = 32;

    static CCBSceneLayer* create();
    CCBSceneLayer();
    ~CCBSceneLayer() override;

    // Lifecycle
    void enter() override;
    void exit() override;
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

    // Pause and resume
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
    static int64_t getNowTime();
    virtual bool isViewDateChangeScene() const;
    virtual void openDateChanged();
    virtual void createDateChanged();
    virtual void closeDateChanged();
    virtual bool isOpenDateChangedDialog() const;

    // Requests. The indicator appears when a reply takes longer than `delay`: 0 on the next frame, below 0 never.
    using Completion = engine::Selector<engine::Node*, engine::Object*>;
    void httpRequest(const std::string& api, const picojson::object& body, Completion completed, float delay);
    void httpRequestBase(const std::string& api, const picojson::object& body, Completion completed, float delay);
    void httpRequestUrl(const std::string& url, const std::string& tag, Completion completed, float delay);
    void openConnectionDialog(float delay);
    void closeConnectionDialog(); // counts one request less
    void releaseConnectDialog();
    virtual int getConnectingRefCnt() const { return m_connecting; }
    const std::string& getLastApi() const { return m_lastApi; }

    // Reply checks: true when the caller must stop. On success the caller goes on with updateServerData().
    bool checkResponseError(QNHttpResponseData* data) { return checkResponseErrorMode(data, 0); }
    bool checkResponseErrorAfterQuest(QNHttpResponseData* data) { return checkResponseErrorMode(data, 1); }
    bool checkResponseErrorResumeConnect(QNHttpResponseData* data) { return checkResponseErrorMode(data, 2); }
    bool checkResponseErrorMode(QNHttpResponseData* data, int mode);
    static bool isResponseConnectError(const QNHttpResponseData* data);
    static ConnectError getResponseConnectErrorType(const QNHttpResponseData* data);
    static bool isAuthHashError(const QNHttpResponseData* data, int resultCode);
    void updateServerData(QNHttpResponseData* data);
    std::string getCheckedName(const QNHttpResponseData* data) const;
    int getLastResultCode() const { return m_lastResultCode; }

    // Dialogs of the reply checks
    void openConnectErrorDialogFromType(int mode, int code, ConnectError type);
    void openConnectionErrorDialog(int code, ConnectError type);
    void openConnectionErrorDialogAfterQuest(int code, ConnectError type);
    void openResumeConnectErrorDialog(int code, ConnectError type);
    void openOAuthErrorDialog();
    void openStaminaErrorErrorDialog();
    void openQuestTimeLimitErrorDialog();
    void openNGWardErrorDialog();
    void openMailCoinErrorDialog();
    void openMailFriendErrorDialog();
    void openFriendSearchErrorDialog();
    void openChangedPhoneErrorDialog();
    void openMailCoinAndFriendPointErrorDialog();
    void openGachaTimeLimitErrorDialog();
    void openOrbErrorErrorDialog();
    void openItemRecieveErrorDialog();
    void openQuestTicketReceiveErrorDialog();
    void openRowErrorDialog();
    void openColErrorDialog();
    void openAppliUpdateDialog();
    void openTimeErrorDialog();
    void openAccountBlockDialog(const std::string& userId);
    void openMaintenanceDialog(const std::string& endTime);
    void openRebootDialog(const std::string& message, const std::string& rebootId, const std::string& api);
    void sendRebootId(const std::string& rebootId, const std::string& api, bool pending);
    void removeErrorDialog();

    // Dialog events
    void pressedDialogButtonName(std::string name) override;
    void pressedDialogCheckBox(std::string_view name, bool on) override;
    void completeDialogOpen(engine::Object* dialog) override;
    void completeDialogClose(engine::Object* dialog) override;
    // Whether the button belongs to a dialog of the base that is open. Ask before the base's handler, which closes it.
    bool isExistDialog(const std::string& button) const;
    virtual DigType getDigType() const { return m_digType; }
    virtual void setDigType(DigType type) { m_digType = type; }
    virtual DigType getResumeConnectDigType() const { return m_resumeDigType; }
    virtual void setResumeConnectDigType(DigType type) { m_resumeDigType = type; }
    virtual DigType getAgeDigType() const { return m_ageDigType; }
    virtual void setAgeDigType(DigType type) { m_ageDigType = type; }
    virtual bool getIsQuest() const { return m_isQuest; }
    virtual void setIsQuest(bool quest) { m_isQuest = quest; } // jumps from quest screens go without a fade
    virtual bool getCheckOnResume() const { return m_checkOnResume; }
    virtual void setCheckOnResume(bool check) { m_checkOnResume = check; }

    // Purchases: transactions of the store wait in the settings until the server has answered for them
    bool paymentTransactionCheck(); // false when nothing waits
    void processPurchased(int index);
    void openPurchasedDialog(int result); // -1: the error notice
    void closePurchasedDialog();
    void openPurchasedRequestDialog();
    void closePurchasedRequestDialog();
    void openConfirmAgeDialog(int z);
    void openParentAgreeDialog(int z);
    void closeAgeDialog();
    void setAgeGroup(int group) { m_ageGroup = group; }

    // Notices that several screens share
    void openPrivacyCheckDialog();
    void closePrivacyCheckDialog();
    bool isOpenPrivacyCheckDialog() const;
    void openAssetsUpdateDialog();
    void closeAssetsUpdateDialog();
    void openAssetsErrorDialog(int code); // below 0: without a code
    void closeAssetsErrorDialog();
    void openReadyWaiting();
    void closeReadyWaiting();
    void openEventLimitDialog();
    void closeEventLimitDialog();
    void openFriendSearchError();
    void closeFriendSearchError();
    std::string createSupportParameter() const;
    void launchSupportURL1(); // a question
    void launchSupportURL2(); // a fault report

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    // A dialog in the pattern of the base: the sharp frame, modal, this screen as its delegate, in the middle.
    DialogObj* createBaseDialog();
    void addBaseButton(DialogObj* dialog, const DialogBtnSeting& button);
    // Brings a base dialog to the top and blocks what lies below. Closing undoes it.
    void openBaseDialog(DialogObj* dialog, DigType type);
    void closeBaseDialog(DialogObj* dialog);
    DialogModalLayer* mainModalLayer(int z); // made on first need, with that z
    bool isOpen(const DialogObj* dialog) const;

    engine::Ref<CCBScenePartsHeader> m_ccbHeader;
    engine::Ref<CCBScenePartsFooter> m_ccbFooter;
    engine::Ref<engine::Sprite> m_ccbSpriteBg;
    engine::Ref<engine::Node> m_ccbEtoENode;

    std::string m_nextSceneFile;     // where the screen goes at the end of "SceneOut"
    std::string m_nextSceneTimeline; // and the timeline that starts there
    bool m_isPopBack = false;        // it goes back to the screen below instead
    bool m_goToLoading = false;      // the next "http_errdig_ok" restarts through the loading screen
    engine::Ref<ConnectStatus> m_connectStatus;
    std::string m_lastApi;

    // Dialogs, made on first need. Their parents keep them too.
    engine::Ref<DialogObj> m_connectionDialog, m_errorDialog, m_resumeErrorDialog, m_maintenanceDialog,
        m_appUpdateDialog, m_deviceClockDialog, m_accountBlockDialog, m_friendSearchErrorDialog, m_dateChangedDialog,
        m_purchasedDialog, m_purchaseRequestDialog, m_assetsErrorDialog, m_privacyDialog, m_assetsUpdateDialog,
        m_eventLimitDialog, m_ageDialog, m_readyWaitingDialog, m_rebootDialog;
    engine::Ref<DialogModalLayer> m_modalLayer, m_resumeModalLayer;

private:
    friend class CCBSceneLayerProbe; // tests

    void rePlaySoundBgmCallBack(float seconds);
    void onLoadBootDataCompleted(engine::Node* node, engine::Object* response);
    void onLoadBootDataCompleted2(engine::Node* node, engine::Object* response);
    void onSignUpDataCompleted(engine::Node* node, engine::Object* response);
    void updateRebootIdCompleted(engine::Node* node, engine::Object* response);
    void openConnectionDialogEvent(float seconds);
    void createConnectionDialog();

    DialogObj* createErrorBaseDialog(const std::string& buttonName, DialogModalLayer* layer);
    void openErrorDialog();
    void closeConnectionErrorDialog();

    void onHttpRequestPaymentFinishCompleted(engine::Node* node, engine::Object* response);
    void onHttpRequestLoadIndexCompleted(engine::Node* node, engine::Object* response);
    void startLoadIndexHttpRequest();
    void createPaymentFinishPostData(picojson::object& body) const;

    std::string m_sceneName;
    engine::Ref<engine::Object> m_sceneParameter;
    engine::Ref<engine::Node> m_statusBarBacking;
    int m_connecting = 0; // requests in flight
    int m_lastResultCode = -1;
    DigType m_digType = DigType::none, m_resumeDigType = DigType::none, m_ageDigType = DigType::none;
    bool m_isQuest = false, m_checkOnResume = false, m_dateNoticeRaised = false;

    bool m_rebootPending = false;
    std::string m_rebootApi, m_rebootId;

    int m_queueIndex = -1, m_ageGroup = -1;
    std::string m_productKey; // of the purchase that is being finished
    bool m_saveReloadPending = false;

    // What the support mail may carry.
    bool m_mailsGameId = true, m_mailsOsVersion = true, m_mailsAppVersion = true, m_mailsDeviceName = true;

    static int64_t m_stLastTime;  // server clock of the last acknowledged day; -1 at the start
    static bool m_stbDateChanged; // the day has turned over and nobody has acknowledged it
};
