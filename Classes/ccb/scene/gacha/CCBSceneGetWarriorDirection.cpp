/*
 * Presents one owned card with picture, jingle, voice and rarity, then leads to its status screen.
 * The scene parameter names the card and carries the way back, which is only passed on to the
 * status screen. The entrance normally runs through its timelines, but a press can cut it short;
 * both paths use the same steps, and flags keep the sounds from playing twice. In the tutorial the
 * guide speaks before the screen moves on.
 */
#include "ccb/scene/gacha/CCBSceneGetWarriorDirection.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/gacha/GachaScreen.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/core/Values.h"
#include "framework/QNResourceManager.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneGetWarriorDirection);

static constexpr char CARD_STAGE[] = "SceneCharaStage";
// The lowest rarities for the two grades of effects: 0 and 1 get none, 2 and 3 the light and the
// plainer jingle, 4 and up also the particles, the white and the other jingle.
static constexpr int RARE = 2, SUPER_RARE = 4;

// backScene and timeline are meant for the status screen's way back. With sceneStatusPush the
// status screen is visited, otherwise it replaces this one.
Dictionary* CCBSceneGetWarriorDirection::createParameterFromInventoryId(
    int inventoryId, const char* backScene, const char* timeline, bool sceneStatusPush)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set("timeline", timeline);
    parameter->set("backScene", backScene);
    parameter->set("inventoryId", inventoryId);
    parameter->set("sceneStatusPush", sceneStatusPush);
    return parameter;
}

CCBSceneGetWarriorDirection::CCBSceneGetWarriorDirection() : FooterScreen({.background = BACKGROUND_GACHA}) {}

CCBSceneGetWarriorDirection::~CCBSceneGetWarriorDirection() = default;

void CCBSceneGetWarriorDirection::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbCharacterSprite", m_ccbCharacterSprite);
    layout.member("m_ccbCharacterSpriteEffect", m_ccbCharacterSpriteEffect);
    layout.member("m_ccbCharacterSpriteBlur", m_ccbCharacterSpriteBlur);
    layout.member("_ccbSpriteShadow", m_ccbSpriteShadow);
    layout.member("m_ccbSoulNode", m_ccbSoulNode);
    layout.member("m_ccbSoulNodeBase", m_ccbSoulNodeBase);
    layout.member("m_ccbParticleNode", m_ccbParticleNode);
    layout.member("m_ccbBgParticleNode", m_ccbBgParticleNode);
    layout.member("m_ccbRarityNode", m_ccbRarityNode);
    layout.member("m_ccbSRParticle", m_ccbSRParticle);
    layout.member("m_ccbRareLight", m_ccbRareLight);
    layout.member("m_ccbSRWhite", m_ccbSRWhite);
    layout.member("_ccbCharacterName", m_ccbCharacterName);
    layout.member("m_ccbNextButton", m_ccbNextButton);
    layout.callback("playSE_01026:", &CCBSceneGetWarriorDirection::playSE_01026);
    layout.callback("playSE_01037:", &CCBSceneGetWarriorDirection::playSE_01037);
    layout.callback("nextTap:", &CCBSceneGetWarriorDirection::nextTap);
    layout.control("pressedNext:", &CCBSceneGetWarriorDirection::pressedNext);
    layout.timeline(CARD_STAGE);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

// ---- The entrance

void CCBSceneGetWarriorDirection::onEntry()
{
    // Kept as a member because gotoStataus reads it again at the end. The fallback leads home.
    m_parameter = as<Dictionary>(getSceneParameter());
    if (!m_parameter)
        m_parameter = createParameterFromInventoryId(0, SCENE_HOME, CCB_TIMELINE_SCENEIN, false);
    const SaveCharacterData owned = storedCard(m_parameter->integer("inventoryId"));
    master().getCharacterData(owned.serialid, &m_card);
    // Clamped before use, since the rarity picks layout files by number: 4 reads
    // CCBPuzzleSoul04.ccbi.
    m_card.rarity = std::clamp(m_card.rarity, 0, HIGHEST_RARITY);

    showCard(owned.serialid);
    m_ccbSoulNode->addChild(LayoutReader::readOrEmpty(format("interface/obj/CCBPuzzleSoul%02d.ccbi", m_card.rarity)));
    m_ccbRareLight->setVisible(m_card.rarity >= RARE);
    m_ccbSRParticle->setVisible(m_card.rarity >= SUPER_RARE);
    m_ccbSRWhite->setVisible(m_card.rarity >= SUPER_RARE);
    lowerMusic(true);
}

void CCBSceneGetWarriorDirection::showCard(const std::string& serialId)
{
    m_ccbCharacterName->setText(cardTitle(m_card, " "));
    // The format holds as long as this object lives, so it needs a name and must stand before the
    // texture is made.
    const DefaultFormatScope scope(PixelFormat::rgba8888);
    Texture* const art = QNCommon::createTexture(cardPicture(serialId, "card"), DUMMY_ICON);
    // All three sprites share one texture, so the effect and blur layers match the picture.
    for (Sprite* const copy :
        {m_ccbCharacterSprite.get(), m_ccbCharacterSpriteEffect.get(), m_ccbCharacterSpriteBlur.get()})
        copy->showWhole(art);

    fitShadow(m_ccbSpriteShadow, m_card);
}

void CCBSceneGetWarriorDirection::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);

    // Comparing only the beginning lets longer names that start the same way count as an entrance
    // too.
    if (timeline.starts_with(CCB_TIMELINE_SCENEIN)) {
        setPlayJingle();
        setPlayGreetVoice();
    } else if (timeline == CARD_STAGE) {
        setRarityObj();
    }
}

void CCBSceneGetWarriorDirection::setPlayJingle()
{
    // exchange returns the old value and sets the flag in one go, so the jingle plays once even if
    // both the timeline and a press ask for it.
    if (m_card.rarity >= RARE && !std::exchange(m_hasPlayedJingle, true))
        playSe(m_card.rarity >= SUPER_RARE ? "jingle/jg_00006" : "jingle/jg_00005");
}

void CCBSceneGetWarriorDirection::setPlayGreetVoice()
{
    const bool onlyNewCards = saveStore().getSaveOptionData()->getVoiceFirstOnly;
    // With the option on, only a card flagged by the screen before speaks; with it off, each card
    // does, once.
    if ((greetVoiceFlag || !onlyNewCards) && !std::exchange(m_hasGreeted, true))
        QNResourceManager::sharedSoundManager()->playEffectVoice("voice/" + m_card.greet_voice);
    // The flag is static, so it is cleared even when no voice played; otherwise it would pass to
    // the next card.
    greetVoiceFlag = false;
}

void CCBSceneGetWarriorDirection::setRarityObj()
{
    // From now on a press leads onward and no longer cuts the entrance short.
    m_hasEntered = true;
    m_ccbRarityNode->addChild(
        LayoutReader::readOrEmpty(format("interface/obj/CCBWarriorRarity%02d.ccbi", m_card.rarity)));
    m_ccbBgParticleNode->addChild(createRarityParticles(m_card.rarity));
}

void CCBSceneGetWarriorDirection::playSE_01026(Node*)
{
    playSe("se/se_01026");
}

// ---- On to the status screen

void CCBSceneGetWarriorDirection::pressedNext(Object*, unsigned)
{
    // In this lesson the entrance cannot be cut short. A press counts once m_nextTap is set, and
    // only while the guide has said nothing yet; answerButton then goes on.
    if (getTutorialStep() == LESSON_DRAWN) {
        if (m_nextTap && m_guide.saidLast() < 0)
            setTutorialStart();
    } else if (!m_hasEntered) {
        // Jumps to the resting pose and makes up for what the timelines would have done. The idle
        // timeline has another name than CARD_STAGE, so its end does not add the rarity again.
        run("SceneCharaStageIdle");
        m_ccbSoulNodeBase->setVisible(false);
        setPlayJingle();
        setPlayGreetVoice();
        setRarityObj();
    } else if (m_nextTap) {
        gotoStataus();
    }
}

void CCBSceneGetWarriorDirection::setTutorialStart()
{
    m_ccbNextButton->setEnabled(false); // It lies below her button too.
    m_guide.say(this, nullptr,
        "こ、これは…！\n強力なユニットが出ましたね！\nきっとこの先、あなたの力に\nなってくれますよ♪",
        CCBNaviCharactor::FACE_FIGHT);
}

void CCBSceneGetWarriorDirection::answerButton(const std::string& name)
{
    if (m_guide.closeAt(name))
        gotoStataus();
}

void CCBSceneGetWarriorDirection::gotoStataus()
{
    Dictionary* const status = CCBSceneStatus::createParameterFromInventoryId(m_parameter->integer("inventoryId"),
        m_parameter->text("backScene").c_str(), m_parameter->text("timeline").c_str(), true);
    status->set("voicePlay", 1);
    status->set("sceneClose", true);
    // A single draw leaves this screen for good. The result grid asks for a visit instead, so that
    // it can come back and open its next card.
    if (!m_parameter->boolean("sceneStatusPush")) {
        setSceneOut(SCENE_STATUS, {.parameter = status});
        return;
    }
    status->set("scenePop", 1);
    visit(SCENE_STATUS, {.parameter = status});
}

void CCBSceneGetWarriorDirection::onLeaving()
{
    // Cleared here too, in case the screen is left before the greeting step ran.
    greetVoiceFlag = false;
    // Ends the lowering that onEntry began.
    lowerMusic(false);
}
