/*
 * Opens and closes the dialogs of the screen base and decides when they keep touches from what
 * lies behind. An opening goes through showBaseDialog(), which files the dialog in m_dialogs under
 * its type; a closing looks it up there. Both end in updateModalLayers(), which works out the
 * current type and the active modal layer from whatever is open, so a new way to open or close
 * must end there too. showDialog() stands apart: the caller holds that dialog, and m_dialogs knows
 * nothing of it.
 */
#include "ccb/dialog/DialogModalLayer.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Text.h"
#include "engine/input/TouchDispatcher.h"
#include "framework/ActivityIndicator.h"

using namespace engine;

DialogObj* CCBSceneLayer::createBaseDialog(bool modal)
{
    DialogObj* const dialog = ScreenNotice{}.build(this);
    dialog->setModal(modal);
    return dialog;
}

void CCBSceneLayer::showDialog(Ref<DialogObj>& held, DialogObj* dialog, int z)
{
    if (held)
        held->leave();
    held = dialog;
    getEtoENode()->addChild(dialog, z);
    dialog->open();
}

// Closing leaves the entry in the map, so a dialog found here may have been closed long ago; ask
// isOpen() for that.
DialogObj* CCBSceneLayer::baseDialog(DigType type) const
{
    const auto found = m_dialogs.find(type);
    return found == m_dialogs.end() ? nullptr : found->second.get();
}

bool CCBSceneLayer::isOpen(DigType type) const
{
    const DialogObj* const dialog = baseDialog(type);
    return dialog && dialog->isOpen();
}

// ---- Opening

DialogObj* CCBSceneLayer::buildBaseDialog(BaseText which, const std::vector<std::string>& values, bool modal)
{
    const BaseDialogText& text = textOf(which);
    DialogObj* const dialog = createBaseDialog(modal);
    if (*text.title)
        dialog->addItemTitleString(text.title, "title");
    // The lines become info_1, info_2 and so on, counted after the values are filled in.
    int number = 0;
    for (const std::string& line : linesWith(text, values))
        dialog->addItemString(line, text.align, DialogItemAlignment::centre, WHITE, format("info_%d", ++number));
    return dialog;
}

// News that no reply has brought leave the count of requests alone.
static bool comesWithReply(DigType type)
{
    switch (type) {
    case DigType::purchaseRequest:
    case DigType::purchased:
    case DigType::assetsUpdate:
    case DigType::eventLimit:
    case DigType::preparing:
    case DigType::downloadError:
        return false;
    default:
        return true;
    }
}

// The name of the web site is longer than "OK".
static void widen(DialogItemButtonGroupObj* buttons)
{
    static constexpr float FACTOR = 1.5f;

    // The first button sets the measure for the whole group: 100 wide becomes 150, the height
    // stays.
    if (buttons->childCount() == 0)
        return;
    const Size size = as<CCBDialogBtnObj>(buttons->children().front())->getButtonObj()->preferredSize();
    buttons->setButtonSize({size.width * FACTOR, size.height});
}

void CCBSceneLayer::openBaseDialog(BaseText which, const std::vector<std::string>& values)
{
    const BaseDialogText& text = textOf(which);
    // The reply that brought this dialog has ended its request, so the count goes down by one and
    // the indicator is kept from appearing over it.
    if (comesWithReply(text.type)) {
        closeConnectionDialog();
        releaseConnectDialog();
    }
    DialogObj* const dialog = buildBaseDialog(which, values);
    if (!text.buttons.empty()) {
        DialogItemButtonGroupObj* const buttons = dialog->addItemButtonGroupSetings(text.buttons, "button");
        if (text.type == DigType::maintenance)
            widen(buttons);
    }
    showBaseDialog(text.type, dialog);
    // Only the first button decides. With ERROR_DIALOG_OK the request under check is noted for
    // that button; otherwise null goes in, which leaves the answer to the screen.
    if (text.type == DigType::error) // What meets a limit would meet it again: that button is the screen's.
        m_failed.add(text.buttons.front().name == ERROR_DIALOG_OK ? m_checked : nullptr);
}

void CCBSceneLayer::showBaseDialog(DigType type, DialogObj* dialog)
{
    // One dialog per type: an older one leaves before its entry is overwritten. The same dialog
    // may be shown again without being sent away.
    if (DialogObj* const before = baseDialog(type); before && before != dialog)
        before->leave();
    m_dialogs[type] = dialog;
    // The questions before a purchase arrive with a parent already and stay where the screen
    // wanted them.
    if (!dialog->parent())
        modalLayerOf(type)->addChild(dialog);
    if (type != DigType::connection) // The screen would flicker with every request.
        shadeScreenBehind(*dialog);
    // Must come before updateModalLayers(), which counts only dialogs that are open.
    dialog->open();
    updateModalLayers();
}

DialogModalLayer* CCBSceneLayer::modalLayerOf(DigType type)
{
    // A reference to the member, so that the layer made below is kept for the next dialog. Resume
    // errors have their own layer because the other one is hidden while they show.
    Ref<DialogModalLayer>& layer = type == DigType::resumeError ? m_resumeModalLayer : m_modalLayer;
    if (!layer) {
        layer = DialogModalLayer::create();
        getEtoENode()->addChild(layer, Z_TOP);
    }
    return layer;
}

// ---- Closing

void CCBSceneLayer::closeBaseDialog(DigType type)
{
    if (DialogObj* const dialog = baseDialog(type))
        dialog->close();
    updateModalLayers();
}

void CCBSceneLayer::closeConnectionErrorDialog()
{
    // No OK will follow to repeat these requests, so they are forgotten along with the dialog.
    m_failed = {};
    closeBaseDialog(DigType::error);
}

void CCBSceneLayer::removeErrorDialog()
{
    m_failed = {};
    if (DialogObj* const dialog = baseDialog(DigType::error))
        dialog->removeFromParent();
    // Unlike closeBaseDialog(), this leaves no entry, and baseDialog() gives null until the next
    // error.
    m_dialogs.erase(DigType::error);
    updateModalLayers();
}

// Screens that ask with these see to their own touches.
static bool blocksScreen(DigType type)
{
    return type != DigType::privacy && type != DigType::downloadError;
}

// Fingers that are down already let go of what lies behind.
static void setActive(DialogModalLayer& layer, bool active)
{
    // Touches are cancelled only on the change from inactive to active, not each time the layers
    // are updated.
    if (active && !layer.m_bActive && layer.isOnStage())
        TouchDispatcher::shared().cancelBehind(PRIORITY_MODAL_LAYER);
    layer.m_bActive = active;
}

// A modal layer is active as long as one of its dialogs is open.
void CCBSceneLayer::updateModalLayers()
{
    DigType open = DigType::none;
    bool blocked = false;
    // The map runs in the order of DigType, so with several dialogs open the last type in that
    // order becomes the current one. Age questions and resume errors are passed over, as each has
    // a type field of its own. A single blocking dialog is enough to block: privacy alone leaves
    // the layer inactive, privacy with an error makes it active.
    for (const auto& [type, dialog] : m_dialogs) {
        if (!dialog->isOpen() || type == DigType::age || type == DigType::resumeError)
            continue;
        open = type;
        blocked = blocked || blocksScreen(type);
    }
    setDigType(open);
    setResumeConnectDigType(isOpen(DigType::resumeError) ? DigType::resumeError : DigType::none);
    if (m_modalLayer) {
        setActive(*m_modalLayer, blocked);
        // The buttons of a covered dialog would take the touches that are meant for the one on top.
        m_modalLayer->setVisible(!isOpen(DigType::resumeError));
    }
    if (m_resumeModalLayer)
        setActive(*m_resumeModalLayer, isOpen(DigType::resumeError));
}

// ---- Events

void CCBSceneLayer::completeDialogOpen(Object* dialog)
{
    if (dialog == baseDialog(DigType::connection))
        ActivityIndicator::startAnimating();
}

void CCBSceneLayer::completeDialogClose(Object* dialog)
{
    // Once closed, the dialog has no delegate and its events reach the screen no more.
    if (auto* const closed = as<DialogObj>(dialog))
        closed->setDelegate(nullptr);
}
