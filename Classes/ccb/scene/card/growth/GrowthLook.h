#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/parts/card/CardLabels.h"
#include "engine/ui/Button.h"

#include <string>
#include <vector>

class CCBSceneLayer;

// What the screens of power-up, limit break and awakening show alike.

inline constexpr char GROWTH_BACKGROUND[] = "images/layout/background001.jpg";
inline constexpr char CCB_TIMELINE_SCENEFROMSTAGE[] = "SceneFromStage";

// The tutorial's lessons in growth.
enum GrowthLesson {
    LESSON_POWER_UP = 26,
    LESSON_OPEN_MATERIALS = 28,
    LESSON_CHOOSE_MATERIAL = 29,
    LESSON_FEED = 30,
    LESSON_FED = 32,
    LESSON_AWAKENING = 34,
    LESSON_CHOOSE_SLEEPER = 36,
    LESSON_AWAKEN = 38,
    LESSON_AWAKENED = 40,
};
inline constexpr int LESSON_CARD = 1, LESSON_MATERIAL = 3; // inventory numbers

// A button whose caption is a label of its own.
struct CaptionedButton {
    void setEnabled(bool on) const;

    engine::Ref<engine::Button> button;
    engine::Ref<engine::BitmapLabel> caption;
};

void showLevel(engine::BitmapLabel* label, int level, bool isGolden);
bool canPay(int price);
void showPrice(engine::BitmapLabel* label, int price); // red and blinking when the player cannot pay it

// The navigator and the finger of a lesson.
class TutorialGuide {
public:
    static constexpr char BUTTON[] = "tutorialButton";

    void say(CCBSceneLayer* screen, CCBNaviCharaControlerDelegate* listener, const char* text, int face);
    bool closeAt(const std::string& button); // false when it is not the navigator's
    void pointAt(engine::Node* holder);
    void stopPointing() { hideFinger(m_pointedAt); }

private:
    engine::Ref<CCBNaviCharaControler> m_navigator;
    engine::Ref<engine::Node> m_pointedAt;
};

// A dialog of a few lines.
struct GrowthNotice {
    struct Line {
        std::string text;
        engine::Align align = engine::Align::centre;
        engine::Colour colour = engine::WHITE;
    };

    DialogObj* fill(DialogObj* dialog) const; // answers it

    std::string title = {};
    std::vector<Line> lines = {};
    std::vector<DialogBtnSeting> buttons = {};
};
std::vector<DialogBtnSeting> okButton(const char* name = "ok");
std::vector<DialogBtnSeting> yesAndNo(const std::string& prefix = {}); // of the names "yes" and "no"
