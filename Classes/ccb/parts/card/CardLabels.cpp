/*
 * Writes card figures into labels and nodes, passing over those that are null. showCost() writes
 * the text and leaves colour and blinking to showWarning(). takeEverydayLeaderSkill() stands
 * apart: it changes the card itself, so it has to run before a page reads the skill's name and
 * text.
 */
#include "ccb/parts/card/CardLabels.h"

#include "ccb/CCBFontNames.h"
#include "ccb/obj/card/ThumbnailStyle.h"
#include "ccb/parts/base/CardLook.h"
#include "common/MasterRows.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

using namespace engine;

void showCaption(Label* caption, bool enabled)
{
    if (caption)
        caption->setLabelColor(enabled ? WHITE : CAPTION_OFF);
}

void showLevel(BitmapLabel* label, const CharacterParameter& card)
{
    if (!label)
        return;
    showNumber(label, card.getLv());
    label->setColor(card.isOverBaseLvMax() ? ccLimitBreakLv : WHITE);
    label->setVisible(true);
}

void showWarning(BitmapLabel* label, bool warns)
{
    if (!label)
        return;
    // Blinks of earlier calls would pile up, and one that is stopped halfway can leave the label
    // hidden, hence the stop first and then setVisible().
    label->stopActions();
    label->setVisible(true);
    label->setColor(warns ? INK_WARNING : WHITE);
    if (warns)
        label->run(repeatForever(blink(1, 1)));
}

void showCost(BitmapLabel* label, int cost, int limit)
{
    showText(label, format("%d/%d", cost, limit));
    // A cost equal to the limit still fits: 100/100 stays white, 101/100 blinks red.
    showWarning(label, cost > limit);
}

void showBoxCount(Label* label)
{
    showText(label, format("%d/%d", saveStore().getInventoryTotalNum(), storedPlayer().boxMax));
}

void showThumbnail(Node* place, Node* thumbnail)
{
    static constexpr int TAG = 0;

    if (!place)
        return;
    place->removeChild(TAG);
    if (thumbnail)
        place->addChild(thumbnail, 0, TAG);
}

std::string cardTitle(const CharacterParameter& card, const char* between)
{
    return cardTitle(card.getCrownWord(), card.getName(), between);
}

void takeEverydayLeaderSkill(CharacterParameter& card)
{
    const MasterCharacterData* const kind = master().findCharacter(card.getSerialId());
    const MasterLeaderSkillData* const skill = kind ? master().findLeaderSkill(kind->leader_skill_id) : nullptr;
    if (!skill || skill->kind != LeaderSkill::STAND_IN)
        return;
    // For this kind, skill_id holds the id of another leader skill. Only the name and text are
    // replaced, by the none text if that row isn't found.
    const MasterLeaderSkillData* const everyday = master().findLeaderSkill(skill->skill_id);
    card.setLeaderSkillName(everyday ? everyday->name : SKILL_NONE_TEXT);
    card.setLeaderSkillText(everyday ? everyday->text : SKILL_NONE_TEXT);
}
