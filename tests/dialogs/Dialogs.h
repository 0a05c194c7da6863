/*
 * Provides a fixture that is both the stage's test and the owner of the dialogs on it. Callbacks
 * from a dialog are written to a journal as short lines such as "button ok", and tests take them
 * out with heard(). Since heard() also empties the journal, it has to be called between steps that
 * are judged separately.
 */
#pragma once

#include "ccb/dialog/DialogObj.h"
#include "tests/phone/OnScreen.h"

// Dialogs from their real layouts, with a journal of what their owner heard.
class Dialogs : public OnScreen, public DialogObjDelegate {
protected:
    // On the stage, in the middle of the screen, still closed and empty.
    DialogObj* add(DialogAnimeType animation = DialogAnimeType::scale)
    {
        DialogObj* dialog = DialogObj::dialogWithFrameNode(nullptr, DialogObj::FrameType::sharp, animation);
        dialog->setDelegate(this);
        dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
        screen.stage().add(dialog);
        return dialog;
    }
    // 0.3 seconds outlast the opening. The journal is then emptied, so neither "open" nor anything
    // earlier shows up in the test's next check.
    void openFully(DialogObj* dialog)
    {
        dialog->open();
        screen.stage().seconds(0.3);
        heard();
    }
    std::vector<std::string> heard() { return std::exchange(journal, {}); }

    void pressedDialogButtonName(std::string name) override { journal.push_back("button " + name); }
    void pressedDialogCheckBox(std::string_view name, bool on) override
    {
        journal.push_back("box " + std::string(name) + (on ? " on" : " off"));
    }
    void pressedVoiceIndex(std::string_view id, int index) override
    {
        journal.push_back("voice " + std::string(id) + " " + std::to_string(index));
    }
    void completeDialogOpen(engine::Object*) override { journal.push_back("open"); }
    void completeDialogClose(engine::Object*) override { journal.push_back("closed"); }
    void editBoxItemReturn(std::string_view text, std::string_view id) override
    {
        journal.push_back("text " + std::string(id) + " " + std::string(text));
    }
    void changeSlider(DialogItemOptionSliderGroupObj*, float value) override
    {
        // The cast cuts off the fraction: 40.9 is written as "slider 40".
        journal.push_back("slider " + std::to_string(static_cast<int>(value)));
    }

    std::vector<std::string> journal;
};
