#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

class CCBLoginBonusRouletteObj;

// The daily roulette for gems. The server has drawn already (LoginBonusRouletteData); the screen shows it, and offers a
// second draw and a double-up for gems. Its parameter names the screen that follows.
//
// Its state is the timeline that ended last, and the player can act only while none runs. The layout chains each
// transition into the state behind it.
class CCBSceneLoginBonusRoulette : public CCBSceneLayer {
public:
    static CCBSceneLoginBonusRoulette* create();
    ~CCBSceneLoginBonusRoulette() override;

    void enter() override;
    bool touchBegan(engine::Touch* touch) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    enum Input { TAP, YES, NO, PAY, KEEP }; // the last two are the answers to a price
    struct Step;
    static const Step STEPS[];

    bool isAtRest() const;
    const std::string& state() const { return getAnimationManager()->lastCompleted(); }
    void take(Input input);
    void run(const char* timeline) { getAnimationManager()->run(timeline); }
    void pressedYes(engine::Object* sender, unsigned event) { take(YES); }
    void pressedNo(engine::Object* sender, unsigned event) { take(NO); }

    // The wheel
    void prepareSpin();
    void prepareDoubleUp();
    void pressedStart(engine::Object* sender, unsigned event);
    void pressedSkip(engine::Object* sender, unsigned event);
    void spin(bool stop);

    // Offers
    void showPrices();
    void askForRetry();
    void askForDoubleUp();
    void askToPay(int price);
    void retry();
    void doubleUp();
    void pay(const char* api, picojson::object body, ScreenRequest::Answer done);

    // The end
    void finish();
    void fetchNewCounts();
    void openNextScene();

    std::array<engine::Ref<engine::BitmapLabel>, 5> m_rewardNums;
    engine::Ref<engine::Node> m_ccbNodeRewardImage, m_ccbNodeStartButton, m_ccbNodeSkipButton;
    engine::Ref<engine::BitmapLabel> m_ccbLabelNaviMiddle2, m_ccbLabelNaviLarge1, m_ccbLabelNaviLarge2;
    engine::Ref<engine::BitmapLabel> m_ccbLabelGetRewardNum;
    engine::Ref<CCBLoginBonusRouletteObj> m_wheel;
    engine::Ref<engine::Button> m_ccbButtonSkip;
    engine::Ref<DialogObj> m_question;

    int m_variant = 0;         // of the spin
    bool m_isFinished = false; // on the server, by the double-up
};
