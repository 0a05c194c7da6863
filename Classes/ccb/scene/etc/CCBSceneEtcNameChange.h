#pragma once

#include "ccb/scene/etc/EntryScreen.h"

// Gives the player another name. For one that the server forbids he is offered its reading of it.
class CCBSceneEtcNameChange : public EntryScreen {
public:
    static CCBSceneEtcNameChange* create();
    CCBSceneEtcNameChange();

protected:
    void onEntry() override;
    void entered(const std::string& name) override;
    void answerButton(const std::string& name) override;

private:
    void send();

    std::string m_name;       // that the dialog opens with
    bool m_isChanged = false; // stays set: after a lost reply the server may have another name than the device
};
