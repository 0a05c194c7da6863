#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Menu.h"

#include <array>

class CCBScenePartsTitleStart;

// A caution to read, then the title picture, on which a touch starts the game. The picture changes with the season: the
// downloaded assets bring a schedule. Movies play over it.
class CCBSceneTitle : public CCBSceneLayer {
public:
    static CCBSceneTitle* sharedScene() { return sm_pSharedScene; } // null when the player is elsewhere

    static CCBSceneTitle* create();
    CCBSceneTitle();
    ~CCBSceneTitle() override;

    void enter() override;
    void exit() override;
    void update(float seconds) override;
    void setTouchEnabled(bool on) override; // of the picture and the buttons
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void onApplicationResume() override;

    void jniCallViewTitle() { viewTitle(); }      // the movie has ended
    void jniCallPlayBgm(const std::string& name); // it wants music

    static inline bool touchflg = false; // a touch has cut a caution short; that works once a launch

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    // The caution waits for the first reply, the picture for the end of the caution.
    enum class View { waiting, caution, appearing, title };

    std::array<engine::Button*, 3> buttons() const;
    void showPicture(const std::string& file);
    void readTitleCondionFile();
    void createIdLabels();
    void showId();

    void askForNews();
    void onHttpRequestFirstLoadTopInfoPolicyCompleted(engine::Node* node, engine::Object* response);
    void cautionTimerCallBack(float seconds);
    void viewTitle();
    void pressedStart(engine::Object* sender);
    void closeTitle();

    void pressedToOfficialSite(engine::Object* sender, unsigned event);
    void pressedPolicy(engine::Object* sender, unsigned event);
    void pressedSupportInfo(engine::Object* sender, unsigned event);
    void requestTopInfo(const char* kind, Completion completed);
    void onHttpRequestLoadTopInfoPolicyCompleted(engine::Node* node, engine::Object* response);
    void onHttpRequestLoadTopInfoSupportCompleted(engine::Node* node, engine::Object* response);
    void showTopInfo(engine::Object* response, const char* kind, const std::string& title);
    void setUpdateTimeText(const std::string& text);
    void opneInfomationDialog(const std::string& title, const std::string& text);

    engine::Ref<engine::Layer> m_ccbMenuPushStart;
    engine::Ref<engine::ImageItem> m_ccbMenuItemStart; // the picture
    engine::Ref<engine::BitmapLabel> m_ccbLabelVersion, m_ccbLabelUpdateTime;
    engine::Ref<CCBScenePartsTitleStart> m_ccbPartsStart;
    engine::Ref<engine::Button> m_ccbButtonToOfficialSite, m_ccbButtonPolicy, m_ccbButtonSupportInfo;
    engine::Ref<engine::Node> m_ccbNodeBalloon; // around the update time

    std::array<engine::Ref<engine::BitmapLabel>, 4> m_idLabels; // "ID:" and three groups of digits
    std::string m_scheduledPicture;                             // empty: the usual one
    engine::Ref<DialogObj> m_information;
    View m_view = View::waiting;

    static CCBSceneTitle* sm_pSharedScene;
};
