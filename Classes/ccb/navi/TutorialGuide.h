#pragma once

#include "ccb/navi/CCBNaviCharaControler.h"

class CCBSceneLayer;

// The tutorial's finger, which points at the holder's origin or at a place in it. Once in each holder.
void showFinger(engine::Node* holder, engine::Point at = {});
void hideFinger(engine::Node* holder);

// The navigator and the finger of a lesson. The listener, who may be null, hears when she has left.
class TutorialGuide {
public:
    static constexpr char BUTTON[] = "tutorialButton";

    void say(CCBSceneLayer* screen, CCBNaviCharaControlerDelegate* listener, const char* text, int face, int key = 0);
    int saidLast() const { return m_navigator ? m_navigator->getMessageKey() : -1; } // its key
    void close();
    bool closeAt(const std::string& button); // false when it is not the navigator's
    void pointAt(engine::Node* holder);
    void stopPointing() { hideFinger(m_pointedAt); }

private:
    engine::Ref<CCBNaviCharaControler> m_navigator;
    engine::Ref<engine::Node> m_pointedAt;
};
