#pragma once

#include "ccb/scene/etc/EntryScreen.h"

// Takes the serial code of a campaign, which brings a present by mail or draws of a gacha of its own.
class CCBSceneEtcInputCode : public EntryScreen {
public:
    static CCBSceneEtcInputCode* create();
    CCBSceneEtcInputCode();

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void onEntry() override { openEntry(""); }
    void entered(const std::string& code) override;
    void answerButton(const std::string& name) override;

private:
    void send(const std::string& code);
    void accepted(const picojson::object& reply);
    bool givesUp(int resultCode);
    void openMessage(const char* title, const char* text);
    void askAgain();

    std::optional<std::string> m_code; // goes out when the dialog has left
    int m_resends = 0;
};
