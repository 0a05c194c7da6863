#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/card/CardGridScreen.h"
#include "ccb/scene/card/growth/GrowthLook.h"

// The choice of the card that is to grow: a tap opens its pop-up, whose top button takes it to the next screen.
class BaseChoice : public CardGridScreen, public CCBNaviCharaControlerDelegate {
public:
    void pressedButtonTop(engine::Object* sender, unsigned event) override;
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

protected:
    // At this step of the tutorial the navigator speaks, and then only the lesson's card can be chosen.
    struct Lesson {
        int step = -1, nextStep = -1;
        const char* text = nullptr;
        int face = 0;
    };
    struct Purpose {
        const char *marquee, *popUp, *next; // the pop-up's member, and the screen
        List list;
        Lesson lesson = {};
    };

    explicit BaseChoice(const Purpose& purpose);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void answerButton(const std::string& name) override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void held(ThumbnailSprite* thumbnail) override;

    virtual void choose(int inventoryId) = 0;
    void explain(const char* text, int face);
    bool isInLesson() const { return getTutorialStep() == m_purpose.lesson.step; }

private:
    const Purpose m_purpose;
    TutorialGuide m_guide;
    engine::Ref<CCBScenePartsPopStatus> m_cardPopUp;
};

class CCBScenePowerUpBaseSelect : public BaseChoice {
public:
    static constexpr int ANEW = 2; // as the scene's parameter: an earlier choice is dropped

    static CCBScenePowerUpBaseSelect* create();
    CCBScenePowerUpBaseSelect();

protected:
    void onEntry() override;
    void choose(int inventoryId) override;
};

class CCBSceneLimitBreakBaseSelect : public BaseChoice {
public:
    static CCBSceneLimitBreakBaseSelect* create();
    CCBSceneLimitBreakBaseSelect();

protected:
    void tapped(ThumbnailSprite* thumbnail) override;
    void choose(int inventoryId) override;
};
