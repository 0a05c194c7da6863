/*
 * Shows the player's cards and items in a grid and opens a pop-up for the one tapped, from which
 * its favourite mark is switched. The switch goes to the server first; only its reply changes the
 * stored data and the order of the grid. The pop-up and m_chosen belong to the base class, while
 * m_bPopFlag carries the open pop-up across a visit to the status screen.
 */
#include "ccb/scene/card/CCBSceneWarriorBoxSelect.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/card/ItemPopUps.h"
#include "ccb/scene/card/LocalTeams.h"
#include "common/Json.h"
#include "framework/QNSaveDataManager.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneWarriorBoxSelect);

static constexpr char LABEL_TEXT_FAVORITE_REGISTER[] = "お気に入り登録",
                      LABEL_TEXT_FAVORITE_RELEASE[] = "お気に入り解除";

CCBSceneWarriorBoxSelect::CCBSceneWarriorBoxSelect()
    : CardGridScreen(
        {.marquee = "MQ001311", .backTo = SCENE_WARRIOR}, {.mode = SortTargetMode::box, .context = LIST_BOX})
{}

void CCBSceneWarriorBoxSelect::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopStatus", m_ccbScenePartsPopStatus);
    layout.member("_ccbScenePartsPopItemReference", m_ccbScenePartsPopItemReference);
}

// Items and cards have a pop-up each, but a card that is in a local team goes straight to its
// status, so its favourite mark can't be switched from here. An item counts as seen at the tap, a
// card with a pop-up only when its status is opened.
void CCBSceneWarriorBoxSelect::tapped(ThumbnailSprite* thumbnail)
{
    const int id = thumbnail->getInventoryId();
    StatusPopUp* popUp = m_ccbScenePartsPopStatus;
    if (thumbnail->getIsItem()) {
        markSeen(thumbnail);
        m_ccbScenePartsPopItemReference->setParameter(id);
        popUp = m_ccbScenePartsPopItemReference;
    } else if (LocalTeams::checkMemberByInventoryId(id)) {
        showStatus(id, false); // without a sound
        return;
    } else {
        m_ccbScenePartsPopStatus->setParameter(id);
    }
    playSe(SE_TAP);
    // The button names what a press will do, not the present state: a favourite offers the
    // release.
    popUp->setTopButtonText(thumbnail->getFavorite() ? LABEL_TEXT_FAVORITE_RELEASE : LABEL_TEXT_FAVORITE_REGISTER);
    openPopUp(popUp);
}

void CCBSceneWarriorBoxSelect::pressedButtonMiddle(Object* sender, unsigned event)
{
    m_bPopFlag = true;
    markSeen(m_chosen);
    CardGridScreen::pressedButtonMiddle(sender, event);
}

void CCBSceneWarriorBoxSelect::onReturn()
{
    // The flag is cleared as it is read, so a later return from elsewhere opens nothing. The idle
    // timeline shows the pop-up at once, without its entrance.
    if (std::exchange(m_bPopFlag, false))
        openPopUp(m_ccbScenePartsPopStatus, CCB_TIMELINE_SCENEPOPIDLE);
}

void CCBSceneWarriorBoxSelect::pressedFooterMenu(Object* sender)
{
    // The flags are cleared before the footer counts again, or it would still count them.
    saveStore().clearNewFlagItemData();
    m_ccbFooter->initCount();
    CardGridScreen::pressedFooterMenu(sender);
}

// ---- Favourites

// {"character": {"0012": value}}, or the same of an item.
static picojson::object entryOf(const ThumbnailSprite& thumbnail, const picojson::value& value)
{
    const picojson::object entry{{QNSaveDataManager::keyOf(thumbnail.getInventoryId()), value}};
    return {{thumbnail.getIsItem() ? "item" : "character", picojson::value(entry)}};
}

void CCBSceneWarriorBoxSelect::pressedButtonTop(Object*, unsigned)
{
    // This is the state to come, the opposite of the present one. Only a card that loses its mark
    // gets the sound of going back.
    const bool favourite = !m_chosen->getFavorite();
    playSe(favourite || m_chosen->getIsItem() ? SE_TAP : SE_BACK);
    closePopUp();
    // The thumbnail is captured by value, because another tap may change m_chosen before the reply
    // comes.
    request({.api = "box/favorite",
        .body = {{"favorite", picojson::value(entryOf(*m_chosen, json::value(favourite ? "1" : "0")))}},
        .done = [this, chosen = m_chosen, favourite](QNHttpResponseData&) { favouriteChanged(chosen, favourite); }});
}

void CCBSceneWarriorBoxSelect::favouriteChanged(ThumbnailSprite* thumbnail, bool favourite)
{
    // The server was sent the bare text "1" or "0" under the key, but the store takes an object
    // with a "favorite" field there.
    storeRewards(entryOf(*thumbnail, picojson::value(picojson::object{{"favorite", json::value(favourite)}})));
    // The sort value must change before sortList(), which would otherwise sort by the old mark.
    m_ccbScrollView->setSortValueFavorite(favourite, thumbnail->tag());
    m_ccbScrollView->sortList();
}
