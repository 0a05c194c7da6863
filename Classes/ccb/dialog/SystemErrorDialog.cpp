/*
 * Puts an error message on the screen, either over a given node or in a scene of its own that
 * replaces the running one. Both ways end in the same steps: create the layer, fill its dialog
 * with initDialog(), then add it to the parent, and enter() opens the dialog.
 */
#include "ccb/dialog/SystemErrorDialog.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/dialog/DialogObj.h"
#include "common/QNCommon.h"
#include "engine/node/Director.h"
#include "engine/node/Scene.h"

using namespace engine;

SystemErrorDialog* SystemErrorDialog::create()
{
    return engine::create<SystemErrorDialog>();
}

SystemErrorDialog::~SystemErrorDialog() = default;

void SystemErrorDialog::initDialog(const std::string& title, const std::string& text)
{
    m_dialog = DialogObj::dialogWithFrameNode(this);
    m_dialog->setDelegate(this);
    m_dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    m_dialog->addItemTitleString(title, "title");
    m_dialog->addItemString(text, "info_1");
    addChild(m_dialog);
}

void SystemErrorDialog::enter()
{
    DialogModalLayer::enter();
    if (m_dialog)
        m_dialog->open();
}

void QNCommon::openSystemErrorDialog(Node* parent, const std::string& title, const std::string& text)
{
    SystemErrorDialog* dialog = SystemErrorDialog::create();
    // The dialog must exist before the layer is added, since enter() opens only a dialog that is
    // already there.
    dialog->initDialog(title, text);
    parent->addChild(dialog, Z_TOP);
}

void QNCommon::openSystemErrorDialog(const std::string& title, const std::string& text)
{
    static constexpr float FADE = 0.6f;

    Scene* scene = Scene::create();
    openSystemErrorDialog(scene, title, text);
    Director::shared().replace(scene, FADE);
}
