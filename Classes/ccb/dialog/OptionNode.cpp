/*
 * Shows the player's options in a dialog and writes changes to the save data. openOptionDialog()
 * builds the dialog from the ROWS table on the first call, and the dialog then reports back
 * through the delegate methods. A press is looked up by button name in the same table, sets the
 * option, redraws the row and is saved at once. A slider move sets the volume at once but only
 * marks it as changed, and update() saves it later. exit() saves a volume that is still waiting
 * and drops the dialog, so the next opening builds a new one.
 */
#include "ccb/dialog/OptionNode.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemOptionButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemOptionSliderGroupObj.h"
#include "framework/QNResourceManager.h"
#include "save/StoredPlayer.h"

#include <strings.h>
#include <variant>

using namespace engine;

const char* const OptionNode::OptionNodeButtonName[10] = {"option_button_0", "option_button_1", "option_button_2",
    "option_button_3", "option_button_4", "option_button_5", "option_button_6", "option_button_7", "option_button_8",
    "option_button_9"};

namespace {

constexpr int VOLUME_ROW = 0, LIST_ORDER_ROW = 7; // places in OptionNodeButtonName

// The name comes back in pressedDialogButtonName(), which applies every choice that matches it
// without regard to case, so no two choices may share a name. The value is what goes into the save
// data.
struct Choice {
    const char* label;
    const char* name;
    int value;
    const char* sound = SE_TAP;
};

// An option with two choices.
struct OptionRow {
    int number; // in OptionNodeButtonName
    const char* title;
    Choice first, second;
    // Points to the member of SaveOptionData that holds the option. It may be an int or a bool,
    // and std::visit picks the right type, so a value of 1 is stored as 1 or as true.
    std::variant<int SaveOptionData::*, bool SaveOptionData::*> option;

    void choose(const Choice& choice) const
    {
        SaveOptionData& options = *saveStore().getSaveOptionData();
        std::visit([&](auto field) { options.*field = choice.value; }, option);
    }
    bool isFirstChosen() const
    {
        const SaveOptionData& options = *saveStore().getSaveOptionData();
        return std::visit([&](auto field) { return options.*field == first.value; }, option);
    }
};

// The dialog gets its rows in this order. The first choice need not have the value 1: the list
// order row stores 0 for its first button, which is why isFirstChosen() compares with first.value.
const OptionRow ROWS[] = {
    {1, "SE", {"ON", "se_on", 1, "se/se_02015"}, {"OFF", "se_off", 0}, &SaveOptionData::seOn},
    {4, "スキル確認", {"ON", "skill_conf_on", 1}, {"OFF", "skill_conf_off", 0}, &SaveOptionData::skillConfirmOn},
    {5, "連撃演出", {"ON", "combo_short_on", 1}, {"OFF", "combo_short_off", 0}, &SaveOptionData::comboEffectOn},
    {6, "LSの表示", {"ON", "strategy_on", 1}, {"OFF", "strategy_off", 0}, &SaveOptionData::leaderSkillDisplayOn},
    {LIST_ORDER_ROW, "並び順切替", {"通常", "arrange_normal", 0}, {"リスト", "arrange_list", 1},
        &SaveOptionData::listArrangement},
};

// The disabled button is the choice in force.
void showChoice(const DialogObj& dialog, const OptionRow& row)
{
    // Just one button of the pair can be pressed. With seOn true, isFirstChosen() is true, so
    // se_on is disabled and se_off enabled.
    const char* id = OptionNode::OptionNodeButtonName[row.number];
    if (auto* buttons = as<DialogItemOptionButtonGroupObj>(dialog.getObjFromitemId(id))) {
        buttons->setEnableButtonName(row.first.name, !row.isFirstChosen());
        buttons->setEnableButtonName(row.second.name, row.isFirstChosen());
    }
}

}

OptionNode* OptionNode::create()
{
    return engine::create<OptionNode>();
}

Size OptionNode::openOptionDialog(bool withBack, bool withListOrder, bool, Point position)
{
    static constexpr float ROOM = 60, MIDDLE = 160, LOWER_EDGE = 10;

    // The two flags count only when the dialog is built. Opening it again before exit() shows the
    // same rows as the first time.
    if (!m_dialog)
        buildDialog(withBack, withListOrder);
    // The layout is updated before the size is read, because the default position depends on it: a
    // frame 300 high gets y = 300 / 2 + 10 = 160, which puts its lower edge at 10.
    m_dialog->formationUpdate();
    const Size size = m_dialog->getFrameSize();
    m_dialog->setPosition(position == Point{} ? Point{MIDDLE, size.height / 2 + LOWER_EDGE} : position);
    m_dialog->open();
    return {size.width, size.height + ROOM};
}

void OptionNode::buildDialog(bool withBack, bool withListOrder)
{
    m_dialog = DialogObj::dialogWithFrameNode(this, DialogObj::FrameType::sharp, DialogAnimeType::slide);
    m_dialog->setDelegate(this);
    addChild(m_dialog);

    const SaveOptionData* options = saveStore().getSaveOptionData();
    m_dialog->addItemOptionSliderGroupSetings({"BGM", options->bgmVolume}, OptionNodeButtonName[VOLUME_ROW]);
    for (const OptionRow& row : ROWS) {
        if (row.number == LIST_ORDER_ROW && !withListOrder)
            continue;
        const auto& [number, title, first, second, option] = row;
        m_dialog->addItemOptionButtonGroupSetings(
            {title, first.label, first.name, second.label, second.name}, OptionNodeButtonName[number]);
        // This has to follow the adding of the row, which showChoice() looks up in the dialog by
        // its id.
        showChoice(*m_dialog, row);
    }
    if (withBack)
        m_dialog->addItemButtonGroupSetings({{"戻る", "option_back", DIALOG_BUTTON_STRONG}}, "button");
}

void OptionNode::closeOptionDialog()
{
    if (m_dialog)
        m_dialog->close();
}

void OptionNode::pressedDialogButtonName(std::string name)
{
    // Without a delegate the press counts as long as the buttons are enabled.
    if (!m_isEnableButton || (m_delegate && !m_delegate->isTouchOptionButton(this)))
        return;
    QNResourceManager* sounds = QNResourceManager::sharedSoundManager();
    const auto isPressed = [&](const char* button) { return strcasecmp(button, name.c_str()) == 0; };
    for (const OptionRow& row : ROWS) {
        for (const Choice& choice : {row.first, row.second}) {
            if (!isPressed(choice.name))
                continue;
            row.choose(choice);
            if (m_dialog)
                showChoice(*m_dialog, row);
            sounds->playEffectSe(choice.sound);
        }
    }
    if (isPressed("option_back")) {
        closeOptionDialog();
        sounds->playEffectSe(SE_BACK);
    }
    // Every press that gets past the first check ends here, the back button too. The new option
    // must be stored before the sound settings are applied.
    saveStore().saveOptionData();
    sounds->settingSound();
}

// The delegate hears of the closing here, when the dialog reports that it is complete, and not
// already in closeOptionDialog().
void OptionNode::completeDialogClose(Object*)
{
    if (m_delegate)
        m_delegate->closeOption(this);
}

void OptionNode::changeSlider(DialogItemOptionSliderGroupObj*, float value)
{
    // The cast drops the fraction, so 7.9 is stored as 7.
    saveStore().getSaveOptionData()->bgmVolume = static_cast<int>(value);
    m_isSliderChanged = true;
    // Each move starts the rest anew, so dragging the slider does not write the save data at every
    // step.
    m_quietTime = 0;
    QNResourceManager::sharedSoundManager()->settingSound();
}

void OptionNode::update(float seconds)
{
    static constexpr float REST = 1;

    if (!m_isSliderChanged)
        return;
    m_quietTime += seconds;
    if (m_quietTime >= REST)
        saveVolume();
}

void OptionNode::saveVolume()
{
    m_isSliderChanged = false;
    saveStore().saveOptionData();
}

void OptionNode::exit()
{
    // A volume moved less than a second ago has not been saved by update() yet.
    if (m_isSliderChanged)
        saveVolume();
    Node::exit();
    removeChild(m_dialog);
    // A null dialog makes the next openOptionDialog() build a new one, with the flags of that
    // call.
    m_dialog = nullptr;
}
