#pragma once

#include "ccb/dialog/OptionNode.h"
#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/base/PageScreen.h"
#include "engine/node/Label.h"

// The small pages behind the other menu.

// One long text. No entry leads here yet, and its text is a placeholder.
class CCBSceneEtcAnnounce : public PageScreen {
public:
    static CCBSceneEtcAnnounce* create();
    CCBSceneEtcAnnounce();

protected:
    void onEntry() override;
};

// The option panel, in a list for screens that are too low for it.
class CCBSceneEtcOption : public PageScreen, private OptionNodeDelegate {
public:
    static CCBSceneEtcOption* create();
    CCBSceneEtcOption();

    void update(float seconds) override { m_options->update(seconds); }

protected:
    void onEntry() override;
    void onLeaving() override { m_options->closeOptionDialog(); }
    void onExit() override { m_options->setDelegate(nullptr); }

private:
    void closeOption(OptionNode*) override {}
    bool isTouchOptionButton(OptionNode*) override { return isChoice(); }

    engine::Ref<OptionNode> m_options;
};

// The ways to the support: the inquiry code, and two mails for which the player first says what they may tell of him.
class CCBSceneEtcSupport : public PageScreen, private CCBScenePartsListButtonDelegate {
public:
    static CCBSceneEtcSupport* create();
    CCBSceneEtcSupport();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    enum Choice { INQUIRY_CODE, INQUIRY, FAULT_REPORT };

    void pressedListButton(CCBScenePartsListButton* button) override;
    void closeQuestion();

    engine::Ref<engine::Node> m_menuGroup;
    int m_choice = INQUIRY_CODE;
};

// How many of the player's gems were bought and how many were presents, which only the server knows.
class CCBSceneEtcGemConfirm : public PageScreen {
public:
    static CCBSceneEtcGemConfirm* create();
    CCBSceneEtcGemConfirm();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    void showGems(const QNHttpResponseData& reply);

    engine::Ref<engine::BitmapLabel> m_ccbBuyGem, m_ccbPresentGem, m_ccbTotalGem;
};
