/*
 * Shows a limit break before it is made: the base card, its materials, the price and the skill
 * experience to expect. All of it is worked out from the selection in m_limitbreakData, which the
 * forecasts read directly. FEEDING hands that selection and the forecasts to FeedingScreen. Before
 * the player goes ahead, warning() picks the text that fits the chosen materials.
 */
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/LabelPlate.h"
#include "ccb/parts/card/CardLabels.h"
#include "common/MasterRows.h"

#include <algorithm>

using namespace engine;
using namespace std::string_literals;

LAYOUT_CLASS(CCBSceneLimitBreak);

static constexpr char BG_THUMBNAIL_BORD_FILE[] = "images/layout/iconbg.png";

// The price and the experience go in as functions, so each call reckons with the selection of that
// moment.
const Feeding CCBSceneLimitBreak::FEEDING{
    .chosen = m_limitbreakData,
    .outcome = m_limitbreakResultData,
    .price = calcNeedCoin,
    .skillExp = calcGetSkillExp,
    .key = "limitbreak",
    .materialScreen = SCENE_LIMIT_BREAK_MAT_SELECT_NEW,
    .tooDear = "必要なGが足りないため\n限界突破させることができません。",
};

// ---- The forecast

int CCBSceneLimitBreak::calcNeedCoin()
{
    const CharacterParameter base = ownedCard(m_limitbreakData.base);
    MasterLimitBreakCostData prices;
    master().getLimitBreakCostData(base.getRarity(), &prices);
    // A negative number of breaks counts as none; otherwise the conversion to size_t would make it
    // huge.
    const size_t done = std::max(base.getLimitBreak(), 0);
    int price = 0;
    // Each material pays for one stage, starting after those already done. With four prices, a
    // base with 1 break and 2 materials pays stages 1 and 2; one with 3 breaks and 3 materials
    // pays only stage 3, because the table ends there.
    for (size_t stage = done; stage < std::min(done + m_limitbreakData.materials.size(), prices.stage_cost.size());
         ++stage)
        price += prices.stage_cost[stage];
    return price;
}

int CCBSceneLimitBreak::calcGetSkillExp(int campaignType)
{
    const CharacterParameter base = ownedCard(m_limitbreakData.base);
    int exp = 0;
    for (const CharacterParameter& material : m_limitbreakData.materialCards())
        exp += sharedSkillExp(base, material, campaignType);
    return exp;
}

bool CCBSceneLimitBreak::checkMaterialRarity()
{
    const int rarity = ownedCard(m_limitbreakData.base).getRarity();
    // Equal rarity does not count, and without materials the answer is false.
    return std::ranges::any_of(
        m_limitbreakData.materialCards(), [&](const auto& card) { return card.getRarity() > rarity; });
}

bool CCBSceneLimitBreak::checkMaterialLimitBreak()
{
    return std::ranges::any_of(
        m_limitbreakData.materialCards(), [](const auto& card) { return card.getLimitBreak() > 0; });
}

// ---- The screen

CCBSceneLimitBreak::CCBSceneLimitBreak()
    : FeedingScreen({.screen = SCENE_LIMIT_BREAK_NEW,
                        .marquee = "MQ003521",
                        .backTo = SCENE_LIMIT_BREAK_MAT_SELECT_NEW,
                        .api = "box/limitbreak",
                        .stage = "interface/limitbreak/CCBSceneLimitBreakStage.ccbi",
                        .afterFailure = SCENE_TITLE},
        FEEDING)
{}

void CCBSceneLimitBreak::bindLayout(LayoutBindings& layout)
{
    FeedingScreen::bindLayout(layout);
    layout.member("_ccbNodeThumbnailSrcPos", m_ccbNodeThumbnailSrcPos);
    layout.member("_iconSortLeft", m_iconSortLeft);
    layout.member("_iconSortRight", m_iconSortRight);
    layout.control("pressedNext:", &CCBSceneLimitBreak::pressedNext);
}

void CCBSceneLimitBreak::showBase(CharacterParameter& base)
{
    static constexpr float BASELINE = 4;

    ThumbnailSprite* const thumbnail = ThumbnailSprite::createWithCharacterParameter(&base);
    addThumbnail(m_ccbNodeThumbnailSrcPos, thumbnail);
    BitmapLabel* const unit = BitmapLabel::create("Lv.", FONT_WORDS_S);
    BitmapLabel* const level = BitmapLabel::create("", FONT_NUMBERS_S);
    // The level is filled in before anything is placed, because its colour and its width are both
    // needed below.
    showLevel(level, base.getLv(), base.getLv() > base.getLvMax());
    unit->setColor(level->getColor());
    // Each label is shifted by half the width of the other, which centres the pair. With a middle
    // of 40 and widths of 20 and 30, the centres lie at 25 and 50, so the text runs from 15 to 65.
    const float middle = thumbnail->contentSize().width / 2;
    unit->setPosition(middle - level->contentSize().width / 2, BASELINE);
    level->setPosition(middle + unit->contentSize().width / 2, BASELINE);
    for (BitmapLabel* const label : {unit, level}) {
        thumbnail->addChild(label);
        LabelPlate::layUnder(*label);
    }
}

void CCBSceneLimitBreak::showCards(CharacterParameter& base)
{
    static constexpr float PITCH = 65;
    // From the middle outward, for an even and for an odd number of them.
    static constexpr float PLACES[2][MOST_MATERIALS] = {{-0.5f, 0.5f, -1.5f, 1.5f}, {0, 1, -1}};

    // A base of -1 means that none is chosen.
    if (m_limitbreakData.base != -1)
        showBase(base);
    const std::vector<int>& materials = m_limitbreakData.materials;
    // The thumbnails hang on the left node, so the middle of the row is measured from there.
    const float middle = (m_iconSortRight->x() - m_iconSortLeft->x()) / 2;
    // The cap also keeps the index inside a row of PLACES.
    for (size_t i = 0; i < std::min(materials.size(), MOST_MATERIALS); ++i) {
        ThumbnailSprite* const thumbnail = ThumbnailSprite::createWithCharacterWithInventoryId(materials[i]);
        addThumbnail(m_iconSortLeft, thumbnail, MATERIAL_SCALE);
        // The remainder picks the row for an even or odd number. Two materials stand at -32.5 and
        // 32.5 from the middle; three stand at 0, 65 and -65.
        thumbnail->setPosition(middle + PITCH * PLACES[materials.size() % 2][i], 0);
        if (Sprite* const backing = Sprite::create(BG_THUMBNAIL_BORD_FILE)) {
            backing->setAnchor({0, 0});
            backing->setColor({0, 0, 0});
            thumbnail->addChild(backing, -1);
        }
    }
}

std::optional<ScreenNotice> CCBSceneLimitBreak::warning() const
{
    static constexpr struct {
        bool isRarer, hasBreaks;
        const char *text, *buttons;
    } WARNINGS[] = {
        {false, true,
            "素材に選択されたユニットの限界突破回数は\nベースユニットに引き継がれません。\n本当に限界突破を行ってよろし"
            "いですか？",
            ""},
        {true, false,
            "ベースユニットより高いレアリティのユニットが\n素材に選択されています。\n本当に限界突破を行ってよろしいです"
            "か？",
            "mat_ratiry_high_"},
        {true, true,
            "素材に選択されたユニットの限界突破数は\nベースユニットに引き継がれません。\n "
            "\nベースユニットより高いレアリティのユニットが\n素材に選択されています。\n本当に限界突破を行ってよろしいで"
            "すか？",
            "mat_ratiry_high_and_none_effect_"},
    };

    // Both flags must match, so at most one row applies. A rarer material that also has breaks
    // gives the third, with "mat_ratiry_high_and_none_effect_yes" and its "no" as button names.
    for (const auto& warning : WARNINGS) {
        if (warning.isRarer == checkMaterialRarity() && warning.hasBreaks == checkMaterialLimitBreak())
            return ScreenNotice{
                "限界突破", {warning.text}, ScreenNotice::yesOrNo(warning.buttons + "yes"s, warning.buttons + "no"s)}
                .leftAligned();
    }
    // Materials that are neither rarer nor broken before need no question.
    return {};
}
