/*
 * Loads layouts, font pages and pictures of a battle before they are first needed on the screen.
 * layouts() reads a fixed list, decks() takes the cards of the present team and of those that may
 * follow it, and wave() the pictures of rewards. Cards and rewards are held in separate lists,
 * each emptied and refilled by its own method, so a new wave leaves the cards loaded.
 */
#include "puzzle/view/ReadAhead.h"

#include "ccb/CCBFontNames.h"
#include "ccb/parts/base/CardLook.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/FrameCache.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/text/BitmapFont.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/popup/PuzzleRewardObjs.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "records/PuzzleReward.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

using namespace engine;

void ReadAhead::layouts()
{
    // Not every number of a range has a file.
    static constexpr struct {
        // A name without a number keeps the defaults 0, 0 and 1, so its loop runs exactly once and
        // the number goes unused.
        const char* name;
        int first = 0, last = 0, step = 1;
    } LAYOUTS[] = {{"obj/CCBPuzzleUnit%02dGo", 0, 4}, {"obj/CCBPuzzleCharacterSoulObj%02d", 0, 8},
        {"obj/CCBPuzzleSoulMove%02d", 0, 8}, {"obj/CCBPuzzleSkill%02d", 6, 17}, {"effect/CCBHitEffect%d", 501, 505},
        {"effect/CCBEffectArrow_00"}, {"obj/CCBPuzzleComboNumObj"}, {"obj/CCBPuzzleItemObj"},
        {"obj/CCBPuzzleTresureObj"}, {"obj/CCBPuzzlePLDamage00"}, {"obj/CCBPuzzleEnemySkillWord"},
        {"obj/CCBPuzzleTutorialMove%02d", 0, 9}, {"obj/CCBSkillIcon%03d", 60, 240, 10},
        {"obj/CCBSkillIcon%03d", 91, 94}, {"obj/CCBEnemySkillIcon%03d", 90, 160, 10},
        {"obj/CCBEnemySkill%04d", 40, 160, 10}, {"cutin/CCBPuzzleSkillFadeBlack"}, {"cutin/CCBCutIn%06d", 0, 9},
        {"cutin/CCBCutIn%04d05", 1, 4}, {"cutin/CCBCutIn%04d09", 1, 4}, {"dialog/CCBDialogSharpObj"},
        {"dialog/CCBDialogSharpScrollObj"}, {"dialog/CCBDialogBtnStrongObj"}, {"dialog/CCBDialogBtnBlueObj"},
        {"dialog/CCBDialogBtnObj"}, {"dialog/CCBDialogCheckBoxObj"}, {"obj/CCBPuzzlePlate%02d", 0, 4}};

    for (const auto& layouts : LAYOUTS) {
        // The last number is included: 60 to 240 in steps of 10 tries 060, 070 and so on up to
        // 240. The numbers 91 to 94 fall between those steps and so have a row of their own.
        for (int number = layouts.first; number <= layouts.last; number += layouts.step) {
            if (const std::string file = "interface/" + format(layouts.name, number) + ".ccbi"; files::exists(file))
                LayoutReader::read(file);
        }
    }
    TextureCache::shared().load("images/layout/dialog_line.png");       // under the title of a skill
    FrameCache::shared().addSheet("images/layout/ccbMenuPartsC.plist"); // the slider of the pause menu

    // A font reads its page when it is first drawn.
    for (const char* file :
        {"font/BF_PuzzleNum.fnt", FONT_INK_L, FONT_NUMBERS_S, FONT_NUMBERS_L, FONT_WORDS_S, FONT_WORDS_L}) {
        // A font that cannot be loaded is passed over; of the others only the first page is
        // fetched.
        if (const BitmapFont* const font = BitmapFont::load(file))
            font->page(0);
    }
}

void ReadAhead::decks(const PuzzleManager& battle)
{
    // The list starts afresh, so a second call does not pile the cards of earlier decks on top.
    m_cards.clear();
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        if (const PuzzleMyChr& member = *battle.getMyTeam()->getMyChr(i); member.getIsFlag())
            card(member.getCharaParam()->getSerialId());
    }
    // Only a matchless quest has further teams to change to; for other battles the present members
    // are enough.
    if (!battle.getIsMatchlessQuest())
        return;
    // The present deck was covered above, so this starts with the next. Decks count from 0 and
    // their pictures from 1: with deck 0 in play, the first one loaded here is
    // unit_change_message_02.png. On the last deck the loop does not run.
    for (int deck = battle.getMyTeamDeckIndex() + 1; deck < MatchlessTeamsData::TEAMS; ++deck) {
        m_cards.push_back(TextureCache::shared().load(format("images/effect/unit_change_message_%02d.png", deck + 1)));
        const SaveTeamData team = MatchlessTeamsData::getTeamDataBySlot(deck);
        for (const auto place : TEAM_PLACES) {
            SaveCharacterData member;
            // Each place names a field of the team that holds an inventory id. An id that the save
            // does not know, as for a place left empty, is skipped.
            if (saveStore().getCharacterDataFromInventoryId(team.*place, &member))
                card(member.serialid);
        }
        const Dictionary* const guest = DungeonSelect::getMatchLessGuestData(deck);
        // A deck without a guest and a guest without a leader both end as null here and add no
        // card.
        if (const Dictionary* const leader = guest ? guest->dictionary("leader") : nullptr)
            card(QNCommon::leaderCard(*leader).serialid);
    }
}

// Its figure, and the large picture of its words and cut-ins.
void ReadAhead::card(const std::string& serialId)
{
    // Both pictures go into m_cards, so decks() must empty that list before it calls this, not
    // after.
    for (const char* kind : {"main", "unit"})
        m_cards.push_back(TextureCache::shared().load(cardPicture(serialId, kind)));
    if (const std::string idle = idleFigureFile(serialId); files::exists(idle))
        LayoutReader::read(idle);
}

// The list is built anew for each wave. Rewards already won are added again at the end, because
// emptying the list let go of their pictures too.
void ReadAhead::wave(const PuzzleEnemyTeam& enemies)
{
    const auto hold = [&](const std::string& file) { m_spirits.push_back(TextureCache::shared().load(file)); };

    m_spirits.clear();
    for (const auto& enemy : enemies.getEnemyMons()) {
        // Card and item are tested apart, since an enemy may drop both. It then adds three
        // pictures: the card's icon, the item as it pops up and the item's icon.
        if (enemy->drops().card)
            hold(cardPicture(enemy->data().drop_character, "icon"));
        if (!enemy->drops().item)
            continue;
        m_spirits.push_back(PuzzleItemObj::picture(enemy->data().base_id));
        hold(itemPicture(enemy->getCharactorData().get_item));
    }
    // The pause menu shows the icons of these drops, and of those of the waves before.
    for (const PuzzleAddCharacter* won : DungeonClearInfo::getCharacterData)
        hold(cardPicture(won->getSerialId(), "icon"));
    // These two loops do not depend on the enemies, so the rewards won are held even when the wave
    // drops nothing.
    for (const PuzzleAddItem* won : DungeonClearInfo::getItemData)
        hold(itemPicture(won->getSerialId()));
}
