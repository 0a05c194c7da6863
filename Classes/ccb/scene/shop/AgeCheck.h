#pragma once

#include "engine/node/Node.h"

#include <functional>
#include <string>

class CCBSceneLayer;

// The questions before gems are offered: the player's age, and a minor's consent. A child of the screen that asks them,
// which hands it the buttons of its dialogs.
class AgeCheck : public engine::Node {
public:
    enum class LegalPage { currency, transactions };
    struct Outcomes {
        std::function<void(int ageGroup)> passed;
        std::function<void()> declined;
        std::function<void(LegalPage page)> read; // the question stays open
    };

    AgeCheck(CCBSceneLayer* screen, int z, Outcomes outcomes);

    void ask();
    void abandon();
    bool answerButton(const std::string& name); // false when it is none of the questions'

private:
    void goOn(float seconds);

    CCBSceneLayer* const m_screen;
    const int m_dialogZ;
    const Outcomes m_outcomes;
    int m_ageGroup = 0;
};
