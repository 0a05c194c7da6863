/*
 * Shows what awakening a card costs and yields, and builds the request for it. onEntry computes
 * one EvolutionResultData for m_evomat; the display, the checks and the request body read it
 * through the reference plan, so they work from the same figures. pressedNext either warns of the
 * first obstacle or calls grow. Touches open the item pop-up or the status screen, and input is
 * held while the pop-up is open.
 */
#include "ccb/scene/card/growth/CCBSceneEvolution.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/obj/card/LabelPlate.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/parts/card/ItemPopUps.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/card/growth/Composite.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/ProgressStates.h"
#include "records/BadgeData.h"
#include "save/Rewards.h"
#include "save/SaveDataKeys.h"
#include "save/StoredPlayer.h"

#include <bit>

using namespace engine;

LAYOUT_CLASS(CCBSceneEvolution);

// Bound to the static member itself, so it shows the new values as soon as onEntry assigns them.
// Being const, it cannot be used to change them.
static const EvolutionResultData& plan = CCBSceneEvolution::m_evolutionResultData;

CCBSceneEvolution::CCBSceneEvolution()
    : GrowthScreen({.screen = SCENE_EVOLUTION,
        .marquee = "MQ001121",
        .backTo = SCENE_EVOLUTION_BASE_SELECT,
        .api = "box/evolution",
        .stage = "interface/evolution/CCBSceneEvolutionStage.ccbi",
        .afterFailure = SCENE_HOME})
{}

void CCBSceneEvolution::Side::bind(LayoutBindings& layout, const std::string& name)
{
    figures.bind(layout, name);
    // The name is the part in which the two sides differ: "Src" gives _ccbSpriteSrcSkillIcon,
    // "Dst" gives _ccbSpriteDstSkillIcon.
    layout.member("_ccbSprite" + name + "SkillIcon", skill);
    layout.member("_ccbSprite" + name + "LeaderSkillIcon", leaderSkill);
    layout.member("_limitBreakCountObj" + name, breaks);
}

void CCBSceneEvolution::bindLayout(LayoutBindings& layout)
{
    GrowthScreen::bindLayout(layout);
    m_before.bind(layout, "Src");
    m_after.bind(layout, "Dst");
    // The layout counts its nodes from 1, so index 0 belongs to _ccbNodeMat1.
    for (size_t i = 0; i < m_materialNodes.size(); ++i)
        layout.member(format("_ccbNodeMat%zu", i + 1), m_materialNodes[i]);
    layout.member("_ccbButtonNext", m_next.button);
    layout.member("_ccbLabelNext", m_next.caption);
    layout.member("_ccbTutorialArrowNode", m_ccbTutorialArrowNode);
    layout.member("_ccbScenePartsPopItemStatus", m_ccbScenePartsPopItemStatus);
    layout.control("pressedNext:", &CCBSceneEvolution::pressedNext);
}

// ---- What it shows

void CCBSceneEvolution::onEntry()
{
    GrowthScreen::onEntry();
    // The order is needed: the material list is brought up to date before the plan is computed,
    // and what follows reads the plan.
    EvolveMaterialDataMapClass::calcMaterialList();
    m_evolutionResultData = EvolutionResultData::of(m_evomat);

    m_before.show(plan.card)->setDelegate(this);
    showAfter();
    for (size_t place = 0; place < m_materialNodes.size(); ++place)
        addThumbnail(m_materialNodes[place], createMaterial(place), MATERIAL_SCALE);
    showPrice(m_ccbLabelNeedCoin, plan.coin);
    // Only lacking materials disable the button. Favourites, too few coins or too low a level
    // leave it enabled, so that a press can explain them through obstacle.
    m_next.setEnabled(plan.hasMaterials && !plan.isMissing);
    m_ccbScenePartsPopItemStatus->setDelegate(this);
}

ThumbnailSprite* CCBSceneEvolution::Side::show(const SaveCharacterData& record)
{
    CharacterParameter card = cardOf(record);
    ThumbnailSprite* const icon = figures.show(card);
    // The last argument is true only above the maximum: level 50 of 50 gives false, 51 of 50 gives
    // true.
    showLevel(figures.levelLabel(), card.getLv(), card.getLv() > card.getLvMax());
    skill->setVisible(card.getSkillName() != SKILL_NONE_TEXT);
    leaderSkill->setVisible(card.getLeaderSkillName() != SKILL_NONE_TEXT);
    breaks->initializeParameter(&card, 0);
    return icon;
}

// A kind that the player has never met keeps its face a secret.
void CCBSceneEvolution::showAfter()
{
    ThumbnailSprite* const icon = m_after.show(plan.after);
    SaveCharacterLibraryData library;
    saveStore().getCharacterLibraryData(plan.after.serialid, &library);
    // Both known states show the face and react to touches; a kind that was met but never owned is
    // dimmed to half brightness.
    if (library.state == LIBRARY_MET || library.state == LIBRARY_OWNED) {
        icon->setDelegate(this);
        icon->setColor(library.state == LIBRARY_MET ? Colour{128, 128, 128} : WHITE);
        return;
    }
    // The real icon has to be built first even when it stays hidden, because its region yields the
    // attribute.
    const unsigned attribute = QNCommon::getMainAttribute(icon->getRegion());
    // The attribute is a set of bits, and the position of the lowest one picks the kind: 1 gives
    // the blue one itself, 4 the second after it. The question kinds must therefore keep the order
    // of the bits. Zero is handled apart, since countr_zero would return the full width of the
    // type.
    const int kind =
        attribute ? THUMBNAIL_KIND_QUESTION_BLUE + std::countr_zero(attribute) : THUMBNAIL_KIND_QUESTION_GREEN;
    // Uses the parent of the real icon as the place for the question mark. The new icon gets no
    // delegate here, so a touch does not reveal the card.
    showThumbnail(icon->parent(), ThumbnailSprite::createWithQuestionFile(kind));
}

ThumbnailSprite* CCBSceneEvolution::createMaterial(size_t place) const
{
    // Holds either the stack to be used or one of the marks tested below.
    const int taken = plan.materials[place];
    if (taken == EvolutionResultData::NO_MATERIAL)
        return ThumbnailSprite::createWithEmptyFile();
    // Drawn from the recipe and not from the stack, so that a missing material can be shown as
    // well, darkened.
    ThumbnailSprite* const spirit = ThumbnailSprite::createItemWithSerialId(plan.recipe[place]);
    if (taken == EvolutionResultData::FAVOURITE)
        spirit->setFavoriteEnabled(true);
    if (taken == EvolutionResultData::MISSING)
        spirit->setColor({64, 64, 64});
    BitmapLabel* const owned =
        BitmapLabel::create(format("%d体所持", EvolutionResultData::ownedUnits(plan.recipe[place])), FONT_WORDS_S);
    owned->setPosition(spirit->contentSize().width / 2, 4);
    spirit->addChild(owned);
    LabelPlate::layUnder(*owned);
    return spirit;
}

// ---- Touches

void CCBSceneEvolution::thumbnailTapEvent(ThumbnailSprite* sender, Touch*)
{
    // Cards and empty places do not react to a short tap; the pop-up is for items.
    if (!takesInput() || sender->m_kind != THUMBNAIL_KIND_ITEM)
        return;
    playSe(SE_TAP);
    // Stays held until the pop-up's closing animation has ended, see
    // completedPopStatusAnimationSequenceNamed.
    holdInput(true);
    m_ccbScenePartsPopItemStatus->setParameterFromSerialId(sender->getSerialId());
    m_ccbScenePartsPopItemStatus->popIn();
}

void CCBSceneEvolution::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    // Anything but a card is treated like a short tap, which makes its own checks. The card to be
    // awakened is shown by its inventory id, with its own record; the result is not in the box yet
    // and can be shown only by its kind.
    if (!takesInput() || sender->m_kind != THUMBNAIL_KIND_CARD)
        thumbnailTapEvent(sender, touch);
    else if (sender->getSerialId() == plan.card.serialid)
        showStatus(m_evomat);
    else
        showStatus(CCBSceneStatus::createParameterFromSerialId(
            sender->getSerialId(), SCENE_EVOLUTION, CCB_TIMELINE_SCENEIDLE));
}

void CCBSceneEvolution::pressedButtonBottom(Object*, unsigned)
{
    playSe(SE_BACK);
    m_ccbScenePartsPopItemStatus->popOut();
}

void CCBSceneEvolution::completedPopStatusAnimationSequenceNamed(std::string_view timeline)
{
    // Input returns with the end of the animation and not with the button press, so a new pop-up
    // cannot be opened while the old one is still closing.
    if (timeline == CCB_TIMELINE_SCENEPOPOUT)
        holdInput(false);
}

// Empty when nothing stands in the way.
static std::string obstacle()
{
    // The first reason found is the one shown: a player short of coins whose card is also below
    // its maximum level reads about the coins first.
    if (plan.isFavouriteOnly)
        return "お気に入りに登録されている精霊が\n選択されているため、\n覚醒させることができません。";
    if (plan.isCoinShort)
        return "必要なGが足りないため\n覚醒させることができません。";
    // The text names the present card's own maximum, not that of the awakened one.
    if (plan.isUnderMaxLevel)
        return format("このユニットを覚醒させるためには、\nLvを%dにする必要があります", cardOf(plan.card).getLvMax());
    return {};
}

void CCBSceneEvolution::pressedNext(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    if (obstacle().empty())
        grow();
    else
        warn({.texts = {{obstacle()}}, .buttons = ScreenNotice::ok("ok")});
}

void CCBSceneEvolution::pressedBack(Object* sender, unsigned event)
{
    if (takesInput())
        GrowthScreen::pressedBack(sender, event);
}

// ---- Request and reply

picojson::object CCBSceneEvolution::requestBody() const
{
    json::Writer after;
    SAVE_CARD_KEYS(after, plan.after);
    picojson::array materials;
    for (const int stack : plan.materials) {
        // Negative entries stand for no stack and are left out: 12, -1 and 30 send the keys of 12
        // and 30.
        if (stack >= 0)
            materials.emplace_back(QNSaveDataManager::keyOf(stack));
    }
    const SavePlayerData saved = storedPlayer();
    // The request carries the coins that remain, not the price: 5000 owned and a price of 1200
    // send 3800. pressedNext has turned away a plan that is short of coins.
    picojson::object player{{"money", json::value(saved.coin - plan.coin)}};
    // The step is sent along with the awakening itself, and just when the stored step is the
    // lesson's, so that an ordinary awakening leaves the tutorial entry out.
    if (saved.tutorial == LESSON_AWAKEN)
        player["tutorial"] = json::value(LESSON_AWAKENED);

    // The new record goes under the key of the old card, so the awakened card keeps its inventory
    // id.
    const picojson::object cards{{QNSaveDataManager::keyOf(m_evomat), picojson::value(after.row())}};
    return {{"evolution", picojson::value(cards)}, {"material", picojson::value(materials)},
        {"player", picojson::value(player)}};
}

void CCBSceneEvolution::saveLocalData(const QNHttpResponseData& reply)
{
    storeRewards(reply.getBody());
}

// ---- The tutorial

void CCBSceneEvolution::onReady(std::string_view)
{
    if (getTutorialStep() != LESSON_AWAKEN)
        return;
    // Released in completeNaviCharaControlerClose, which then points at the arrow's node.
    holdInput(true);
    m_guide.say(this, this, "先ほど遭遇した精霊が\n覚醒に使えるようです！\n \nさっそく覚醒させましょう！",
        CCBNaviCharactor::FACE_NORMAL_OPEN);
}

void CCBSceneEvolution::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    holdInput(false);
    m_guide.pointAt(m_ccbTutorialArrowNode);
}
