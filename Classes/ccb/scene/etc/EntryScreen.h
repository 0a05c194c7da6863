#pragma once

#include "ccb/scene/base/PageScreen.h"

class DialogItemEditBoxObj;

// A page that is one dialog with a line to type and an OK, which waits for a text. The footer and the way back stay
// free beside it.
class EntryScreen : public PageScreen {
public:
    struct Entry {
        const char *title, *prompt;
        int longest;          // in characters
        bool isCutAtEnd;      // the player may type more
        const char *box, *ok; // names of the dialog's items
    };

    EntryScreen(Style style, Entry entry);
    ~EntryScreen() override;

    void editBoxItemReturn(std::string_view text, std::string_view itemId) override;

protected:
    void onLeaving() override { closeEntry(); }
    void answerButton(const std::string& name) override;

    virtual void entered(const std::string& text) = 0; // the dialog has been closed
    void openEntry(const std::string& text);
    void closeEntry();

    DialogItemEditBoxObj* m_box = nullptr; // of the dialog

private:
    const Entry m_entry;
    engine::Ref<DialogObj> m_dialog;
};
