/*
 * Forecasts what a power-up will cost and give, and runs the screen where the player starts it.
 * The calc and check functions read the static choice of base and materials afresh at each call
 * and cache nothing, so they follow any change to it. FEEDING hands the same choice, with the
 * price and skill functions, to FeedingScreen, which does the request and the skill gauge. This
 * class adds the level gauge, the thumbnails, the warning before cards are used up, and two
 * tutorial lessons that hold back input or one of the buttons.
 */
#include "ccb/scene/card/growth/CCBScenePowerUp.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/card/CardWarnings.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBScenePowerUp);

// Binds references to the shared statics, so what FeedingScreen writes through it lands in
// m_compositeData and m_compositeResultData themselves.
const Feeding CCBScenePowerUp::FEEDING{
    .chosen = m_compositeData,
    .outcome = m_compositeResultData,
    .price = calcNeedCoin,
    .skillExp = calcGetSkillExp,
    .key = "powerup",
    .materialScreen = SCENE_POWER_UP_MAT_SELECT,
    .tooDear = "必要な資金が足りないため\n強化させることができません。",
};

// ---- The forecast

int CCBScenePowerUp::calcNeedCoin()
{
    // The price depends on the base's level, the sum of its three plus values and how many
    // materials there are, not on which cards those are. With plus values 3, 2 and 1 the second
    // argument is 6.
    const CharacterParameter base = ownedCard(m_compositeData.base);
    return QNCommon::calcNeedPowerUpCoin(base.getLv(), base.getHpPlus() + base.getAtkPlus() + base.getHealPlus(),
        static_cast<int>(m_compositeData.materials.size()));
}

int CCBScenePowerUp::calcGetExp()
{
    const int region = ownedCard(m_compositeData.base).getRegion();
    int exp = 0;
    // The base's region goes in beside the material's own, so the same material can be worth a
    // different amount to another base.
    for (const CharacterParameter& material : m_compositeData.materialCards())
        exp += QNCommon::calcPowerUpMaterialExp(material.getBaseExp(), material.getLv(), material.getRegion(), region);
    return exp;
}

// Adds up skill experience in the order the materials were picked. Ordinary materials go through
// sharedSkillExp, where the campaign may double them; skill-up materials are reckoned here from
// the scale, and the campaign does not touch them.
int CCBScenePowerUp::calcGetSkillExp(int campaignType)
{
    const CharacterParameter base = ownedCard(m_compositeData.base);
    const GrowthScale skill = GrowthScale::skillOf(base);
    // `level` is a running count that skill-up materials alone move on; ordinary experience does
    // not raise it. The test against the top also keeps begins[level + 1] inside the vector, whose
    // last index is the top. With the skill at 9 of 10, the first skill-up material counts and a
    // second adds nothing.
    int exp = 0, level = skill.level;
    for (const CharacterParameter& material : m_compositeData.materialCards()) {
        if (!isSkillUpMaterial(material)) {
            exp += sharedSkillExp(base, material, campaignType);
        } else if (level < skill.top) {
            // The first fills this level; each further one gives all that its level takes from the start.
            exp += level == skill.level ? skill.missing() : skill.begins[level + 1];
            ++level;
        }
    }
    return exp;
}

bool CCBScenePowerUp::checkMaterialRarity()
{
    // A rarity of 2 is enough to count as rare here, and an empty choice gives false.
    return std::ranges::any_of(m_compositeData.materialCards(), [](const auto& card) { return card.getRarity() > 1; });
}

bool CCBScenePowerUp::checkMaterialSerialID()
{
    const std::string base = ownedCard(m_compositeData.base).getSerialId();
    return std::ranges::count(m_compositeData.materialCards(), base, &CharacterParameter::getSerialId) > 0;
}

// ---- The screen

CCBScenePowerUp::CCBScenePowerUp()
    : FeedingScreen({.screen = SCENE_POWER_UP,
                        .marquee = "MQ000821",
                        .backTo = SCENE_POWER_UP_BASE_SELECT,
                        .api = "box/powerup_ex",
                        .stage = "interface/powerup/CCBScenePowerUpStage.ccbi",
                        .afterFailure = SCENE_TITLE},
        FEEDING)
{}

void CCBScenePowerUp::bindLayout(LayoutBindings& layout)
{
    // The base class binds the members and controls both kinds of feeding share; those below
    // belong to the power-up alone.
    FeedingScreen::bindLayout(layout);
    m_levelGauge.bind(layout, "_ccbSpriteGaugeExp");
    layout.member("_ccbLabelLv", m_ccbLabelLv);
    layout.member("_ccbLabelLvFont", m_ccbLabelLvFont);
    layout.member("_ccbLabelNextExp", m_ccbLabelNextExp);
    layout.member("_ccbLabelGetExp", m_ccbLabelGetExp);
    layout.member("_ccbNodeBase", m_ccbNodeBase);
    layout.member("_ccbTutorialArrowNode1", m_ccbTutorialArrowNode1);
    layout.member("_ccbTutorialArrowNode2", m_ccbTutorialArrowNode2);
    // Layout names count from 1 and the array from 0, so m_materialNodes[0] is _ccbNodeMat1.
    for (size_t i = 0; i < m_materialNodes.size(); ++i)
        layout.member(format("_ccbNodeMat%zu", i + 1), m_materialNodes[i]);
    layout.control("pressedPowerUp:", &CCBScenePowerUp::pressedNext);
}

void CCBScenePowerUp::showCards(CharacterParameter& base)
{
    static constexpr float GAUGE_WIDTH = 0.82f;

    // A base of -1 means none is chosen, and then its node stays without a thumbnail.
    if (m_compositeData.base != -1)
        addThumbnail(m_ccbNodeBase, ThumbnailSprite::createWithCharacterParameter(&base));
    const std::vector<int>& materials = m_compositeData.materials;
    // Slots past the last material get an empty thumbnail, which FeedingScreen::thumbnailTapEvent
    // turns into a way to the material screen. With three materials, slots 0 to 2 show cards and
    // the rest are empty.
    for (size_t i = 0; i < m_materialNodes.size(); ++i) {
        addThumbnail(m_materialNodes[i],
            i < materials.size() ? ThumbnailSprite::createWithCharacterWithInventoryId(materials[i])
                                 : ThumbnailSprite::createWithEmptyFile(),
            MATERIAL_SCALE);
    }

    const GrowthScale level = GrowthScale::levelOf(base);
    showLevel(m_ccbLabelLv, level.level, base.isOverBaseLvMax());
    showNumber(m_ccbLabelNextExp, level.missing());
    m_ccbLabelNextExp->setVisible(!level.isAtTop());
    m_ccbLabelLvFont->setVisible(!level.isAtTop());
    showNumber(m_ccbLabelGetExp, calcGetExp());
    m_levelGauge.show(level, calcGetExp(), GAUGE_WIDTH);
}

// Asked by FeedingScreen::confirm once the price can be paid. An empty result lets the power-up
// start without a question; a rare material, a twin of the base or both bring up a notice with yes
// and no.
std::optional<ScreenNotice> CCBScenePowerUp::warning() const
{
    const bool isRare = checkMaterialRarity(), isTwin = checkMaterialSerialID();
    if (!isRare && !isTwin)
        return {};
    std::string found = isRare ? "レア以上のユニットが素材に含まれています" : "";
    std::string question = "素材に選択されたユニットはいなくなります。\n本当によろしいですか？";
    if (isTwin) {
        // The line break goes in only when the rare line stands before this one, so a twin alone
        // does not open the notice with a blank line.
        found += std::string(isRare ? "\n" : "") + "同じユニットが素材に含まれています";
        question.insert(0, "ユニット強化では限界突破は起こりません。\n");
    }
    return ScreenNotice{"", {{found, INK_WARNING}, {question, WHITE, Align::left}}, ScreenNotice::yesOrNo("yes", "no")};
}

void CCBScenePowerUp::pressedBack(Object* sender, unsigned event)
{
    FeedingScreen::pressedBack(sender, event);
    // The choice is static and outlives the screen, so it is cleared just when the player really
    // leaves for the base selection. If the press was refused, or the way leads elsewhere, base
    // and materials are kept.
    if (isLeaving() && m_nextSceneFile == m_road.backTo)
        initCompositeData();
}

// ---- The tutorial

void CCBScenePowerUp::onReady(std::string_view)
{
    // In the first lesson input stays held until the guide's speech is closed;
    // completeNaviCharaControlerClose then releases it and points at the first arrow. In the
    // feeding lesson the materials are already chosen, so selecting again is switched off and the
    // arrow points onward.
    if (getTutorialStep() == LESSON_OPEN_MATERIALS) {
        m_next.setEnabled(false);
        holdInput(true);
        m_guide.say(this, this,
            "今回は先ほどのクエストで\n手に入れたユニットを素材に\n選択してみましょう。\n \n素材選択を押してください。",
            CCBNaviCharactor::FACE_NORMAL);
    } else if (getTutorialStep() == LESSON_FEED) {
        m_select.setEnabled(false);
        m_guide.pointAt(m_ccbTutorialArrowNode2);
    }
}

void CCBScenePowerUp::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    holdInput(false);
    m_guide.pointAt(m_ccbTutorialArrowNode1);
}

void CCBScenePowerUp::pressedSelect(Object* sender, unsigned event)
{
    FeedingScreen::pressedSelect(sender, event);
    // The base class may ignore the press, and isLeaving() tells whether it did. Without this test
    // the lesson could move on while the player is still here.
    if (!isLeaving() || getTutorialStep() != LESSON_OPEN_MATERIALS)
        return;
    m_guide.stopPointing();
    setTutorialStep(LESSON_CHOOSE_MATERIAL);
}
