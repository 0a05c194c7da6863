/*
 * Fills dialogs with a battle's gains and with the question before giving up. The constructor
 * reduces the gains to two numbers and a list of icons, so addTo() no longer needs the records and
 * can serve several dialogs.
 */
#include "ccb/parts/battle/BattleDialogItems.h"

#include "ccb/CCBFontNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/base/ScreenNotice.h"
#include "records/PuzzleReward.h"

using namespace engine;

BattleGains::BattleGains(int coins, int experience, const std::vector<Ref<PuzzleAddCharacter>>& cards,
    const std::vector<Ref<PuzzleAddItem>>& items)
    : m_coins(coins),
      m_experience(experience)
{
    static constexpr size_t MOST_DROPS = 10;

    // Cards go in before items, so the cut to ten takes items away first: 8 cards and 5 items
    // leave 8 cards and 2 items.
    for (const PuzzleAddCharacter* card : cards)
        m_drops.push_back({ICON_CARD, card->getSerialId()});
    for (const PuzzleAddItem* item : items)
        m_drops.push_back({ICON_ITEM, item->getSerialId()});
    m_drops.resize(std::min(m_drops.size(), MOST_DROPS));
}

void BattleGains::addTo(DialogObj& dialog, const std::string& wave) const
{
    dialog.addItemBmpString("現在の獲得情報", Align::centre, "title", FONT_WORDS_L);
    if (!wave.empty())
        dialog.addItemStringsGroupSetingsForAlignmentCenter({{"Battle ", wave}}, "battleCount");
    dialog.addItemStringsGroupSetings({{"獲得G", std::to_string(m_coins)}}, "label1");
    dialog.addItemStringsGroupSetings({{"獲得EXP", std::to_string(m_experience)}}, "label2");
    if (!m_drops.empty())
        dialog.addItemThumbnailImgGroupSetings(m_drops, "thumbnail", true, "");
}

void addGiveUpQuestion(DialogObj& dialog, const char* yes, const char* no)
{
    dialog.addItemTitleString("このエリアから撤退します", "title");
    dialog.addItemString("このエリアで獲得した\nEXP、G、ユニット\nを受け取ることができなくなります。", Align::left,
        DialogItemAlignment::centre, INK_WARNING, "info_1");
    dialog.addItemString("本当によろしいですか？", "info_2");
    // The dialog's delegate gets one of these names back, so they must be the ones it compares
    // with.
    dialog.addItemButtonGroupSetings(ScreenNotice::yesOrNo(yes, no), "button");
}
