#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The road of every menu screen, with or without a footer in its layout: it comes in, takes input from the end of a
// timeline on, and leaves once. A screen says what is its own in a Style and in the hooks below.
//
// Input is never switched by hand. It is on while the screen is ready, is not leaving, waits for no request and holds
// none; but for the last case, no button of the screen hears a touch meanwhile.
class FooterScreen : public CCBSceneLayer {
public:
    struct Style {
        // The news above the footer's tabs: "MQ" and the code of its first line, whose text is in
        // content/pictures/images/marquee/marquee.yaml.
        const char* marquee = nullptr;
        const char* background = nullptr; // for _ccbSpriteBg
        // Input comes on at the end of any of these; at once when there is none.
        std::vector<std::string> readyAfter = {};
        const char* backTo = nullptr; // where the back button and the back key lead
    };
    // What is unusual about a way to another screen.
    struct Way {
        std::string out = {}; // this screen's timeline; outTimeline() when empty
        std::string in = {};  // the next screen's
        engine::Ref<engine::Object> parameter = {};
    };

    FooterScreen();
    explicit FooterScreen(Style style);

    void enter() override;
    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedFooterMenu(engine::Object* sender) override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    bool isAbleKeyBackClicked() const override;
    void pressedDialogButtonName(std::string name) override;

    // Runs the out timeline and opens the screen at its end. Only the first call counts.
    void setSceneOut(std::string_view file);
    void setSceneOut(std::string_view file, Way way);
    // The same, but the screen is pushed over this one, which runs `back` when it is uncovered and is ready at its end.
    void visit(std::string_view file, Way way, std::string_view back = CCB_TIMELINE_SCENEFROMSTATUS);

    bool takesInput() const { return !isShielded() && !m_isHeld && !hasOwnDialog(); }
    bool isLeaving() const { return m_isLeaving; }
    bool isShielded() const { return !m_isReady || m_isLeaving || isWaiting(); }
    static bool isRaisedShield(const engine::Node* node); // it keeps all touches from its screen now

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    virtual void onEntry() {}                          // once; not when it is uncovered
    virtual void onReturn() {}                         // from a visit
    virtual void onReady(std::string_view timeline) {} // also after a visit
    virtual void onLeaving() {}                        // the out timeline has begun; m_nextSceneFile says where to
    virtual void onExit() {}                           // for good; not when it is covered
    virtual std::string outTimeline(std::string_view file) const;
    virtual void openNextScene(); // at the end of the out timeline
    // For what else takes touches: lists, pagers. Called when takesInput() has changed.
    virtual void setInputEnabled(bool on) { setTouchEnabled(on); }

    void setReady(bool ready);  // for entries and presentations that end at no timeline of the style
    void holdInput(bool hold);  // while a dialog or a pop-up of the screen is open; the footer is grey
    void lockFooter(bool lock); // grey, while all else takes input
    void stay();                // gives up leaving
    void run(std::string_view timeline);

    // A tap has asked for a card's status: the parameter is one of CCBSceneStatus.
    void visitStatus(
        engine::Dictionary* parameter, std::string_view back = CCB_TIMELINE_SCENEFROMSTATUS, bool isHeard = true);
    ScreenRequest::GivesUp thenLeaveFor(std::string file, std::string out = {}); // whatever has failed

    // One dialog of the screen's own, in place of the one before. It holds the input, and its buttons hear touches
    // before all that lies under them. The way back presses the button that is named, or else closes it and leaves.
    void openOwnDialog(const ScreenNotice& notice, std::string backButton = {});
    void openOwnDialog(DialogObj* dialog, std::string backButton = {});
    void closeOwnDialog();
    bool hasOwnDialog() const { return m_isOwnDialogOpen; }

    Style m_style;

private:
    class Shield;

    void onWaitingChanged() override { updateInput(); }
    void updateInput();

    Way m_way;
    std::string m_backTimeline; // while it is on a visit, and until that timeline has ended
    bool m_isReady = false, m_isLeaving = false, m_isHeld = false, m_isCovered = false;
    bool m_isFooterLocked = false, m_isOwnDialogOpen = false;
    engine::Ref<DialogObj> m_ownDialog;
    std::string m_backButton;        // of that dialog
    std::optional<bool> m_tookInput; // what setInputEnabled() was told last
};
