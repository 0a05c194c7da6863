#pragma once

#include "ccb/dialog/DialogItemBaseObj.h"
#include "engine/node/Label.h"

// A picture and how many of it the player gets.
class DialogItemGetPresentGroupObj : public DialogItemBaseObj {
public:
    void addStrings(const DialogGetPresentSeting& present);

    void setFadeTo(int from, int to, float seconds) override { fade(m_amount, from, to, seconds); }
    engine::Size getItemContentSize() const override { return withInsets({260, 100}); }

private:
    engine::Ref<engine::TextLabel> m_amount;
};
