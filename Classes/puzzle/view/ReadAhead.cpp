#include "puzzle/view/ReadAhead.h"

#include "ccb/CCBFontNames.h"
#include "ccb/parts/base/CardLook.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/text/BitmapFont.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/popup/PuzzleEffectNodes.h"
#include "puzzle/view/popup/PuzzleRewardObjs.h"
#include "save/CharacterParameter.h"

using namespace engine;

void ReadAhead::layouts()
{
    // Not every number of a range has a file.
    static constexpr struct {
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
        {"dialog/CCBDialogSharpScrollObj"}, {"dialog/CCBDialogBtnStrongObj"}, {"dialog/CCBDialogBtnBlueObj"}};

    for (const auto& layouts : LAYOUTS) {
        for (int number = layouts.first; number <= layouts.last; number += layouts.step) {
            if (const std::string file = "interface/" + format(layouts.name, number) + ".ccbi"; files::exists(file))
                LayoutReader::read(file);
        }
    }
    PuzzleEffectNodes::readAhead();
    TextureCache::shared().load("images/layout/dialog_line.png"); // under the title of a skill

    // A font reads its page when it is first drawn.
    for (const char* file : {"font/BF_PuzzleNum.fnt", FONT_NUMBERS_S, FONT_NUMBERS_L, FONT_WORDS_S, FONT_WORDS_L}) {
        if (const BitmapFont* const font = BitmapFont::load(file))
            font->page(0);
    }
}

void ReadAhead::team(const PuzzleMyTeam& team)
{
    m_cards.clear();
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        if (const PuzzleMyChr& member = *team.getMyChr(i); member.getIsFlag())
            m_cards.push_back(TextureCache::shared().load(cardPicture(member.getCharaParam()->getSerialId())));
    }
}

void ReadAhead::wave(const PuzzleEnemyTeam& enemies)
{
    m_spirits.clear();
    for (const auto& enemy : enemies.getEnemyMons()) {
        if (enemy->drops().item)
            m_spirits.push_back(PuzzleItemObj::picture(enemy->data().base_id));
    }
}
