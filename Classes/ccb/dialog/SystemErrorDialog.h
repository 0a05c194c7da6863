#pragma once

#include "ccb/dialog/DialogModalLayer.h"
#include "ccb/dialog/DialogObjDelegate.h"

class DialogObj;

// An error with a title and a line of text. It has no buttons and stays.
class SystemErrorDialog : public DialogModalLayer, public DialogObjDelegate {
public:
    static SystemErrorDialog* create();
    ~SystemErrorDialog() override;
    void initDialog(const std::string& title, const std::string& text);
    void enter() override;

private:
    engine::Ref<DialogObj> m_dialog;
};
