/*
 * Builds the shop's menu from the table ENTRIES and leads to the screen of the button that is
 * pressed. onEntry() makes a button for each entry whose layout gives one, tags it with its index
 * and becomes its delegate; pressedListButton() uses the tag to find the target. The navigator is
 * played in on entry and out in onLeaving(), and gets the normal face when the idle timeline
 * completes.
 */
#include "ccb/scene/shop/CCBSceneShop.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CCBScenePartsButtons.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneShop);

namespace {

// One row of the menu. The pointers to members let the table say which icon to reveal and which
// number of the player's record to show; null means that the button has none.
struct Entry {
    const char *caption, *screen, *layout;
    Ref<Sprite> CCBScenePartsButtonBig::*sign = nullptr;
    int SavePlayerData::*capacity = nullptr;
};

constexpr char STRONG[] = "interface/sceneparts/CCBScenePartsButtonBigStrong.ccbi";
constexpr char PLAIN[] = "interface/sceneparts/CCBScenePartsButtonShop.ccbi";

// From the top.
constexpr Entry ENTRIES[] = {
    {"ダイヤ", SCENE_SHOP_GEM, STRONG},
    {"AP回復", SCENE_SHOP_STAMINA_HEAL, PLAIN, &CCBScenePartsButtonBig::m_icoStaminaMax},
    {"ユニット一覧拡張", SCENE_SHOP_EXPANSION_BOX, PLAIN, &CCBScenePartsButtonBig::m_icoBoxExtension,
        &SavePlayerData::boxMax},
    {"部隊枠拡張", SCENE_SHOP_EXPANSION_DECK, PLAIN, &CCBScenePartsButtonBig::m_icoDeckExtension,
        &SavePlayerData::team_cnt},
};

}

CCBSceneShop::CCBSceneShop()
    : ShopScreen("MQ001411", nullptr,
        {SCENE_SHOP_GEM, SCENE_SHOP_STAMINA_HEAL, SCENE_SHOP_EXPANSION_BOX, SCENE_SHOP_EXPANSION_DECK})
{}

void CCBSceneShop::bindLayout(LayoutBindings& layout)
{
    ShopScreen::bindLayout(layout);
    layout.member("_ccbButtonNode", m_ccbButtonNode);
    layout.member("_naviCharaNode", m_naviCharaNode);
}

void CCBSceneShop::onEntry()
{
    CCBSceneGacha::downloadCountClear();
    ThumbnailSprite::removeUnusedTexture();
    if (m_ccbButtonNode)
        addButtons();
    m_navigator = LayoutReader::readOrEmpty("interface/navi/CCBNaviCharactorShop.ccbi");
    if (m_naviCharaNode)
        m_naviCharaNode->addChild(m_navigator);
    Timelines::of(m_navigator)->run(CCB_TIMELINE_SCENEIN);
}

void CCBSceneShop::addButtons()
{
    static constexpr float MIDDLE = 160, FIRST = 317, PITCH = 65;

    const SavePlayerData player = storedPlayer();
    // The index is both the tag and the place from the top: y is 317, 252, 187 and 122. An entry
    // without a usable button is skipped and leaves a gap, so the others keep their places and
    // their tags still fit ENTRIES.
    for (int index = 0; index < std::ssize(ENTRIES); ++index) {
        const Entry& entry = ENTRIES[index];
        auto* const button = as<CCBScenePartsButtonBig>(LayoutReader::readOrEmpty(entry.layout));
        if (!button)
            continue;
        button->setString(entry.caption);
        // The entry may name no icon, and the button's layout may lack the one it names.
        if (entry.sign && button->*entry.sign)
            (button->*entry.sign)->setVisible(true);
        if (entry.capacity)
            button->setCapaticyCount(player.*entry.capacity, true);
        button->setUserTag(index);
        button->setDelegate(this);
        button->setPosition(MIDDLE, FIRST - PITCH * index);
        m_ccbButtonNode->addChild(button);
        button->runAnimationsForSequenceNamed(CCB_TIMELINE_SCENEIDLE);
    }
}

void CCBSceneShop::completedAnimationSequenceNamed(std::string_view timeline)
{
    ShopScreen::completedAnimationSequenceNamed(timeline);

    // Null if the root of the layout is not a CCBNaviCharactor; the face is then left alone.
    auto* const navigator = as<CCBNaviCharactor>(m_navigator);
    if (timeline == CCB_TIMELINE_SCENEIDLE && navigator)
        navigator->setFaceType(CCBNaviCharactor::FACE_NORMAL);
}

void CCBSceneShop::pressedListButton(CCBScenePartsListButton* button)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    setSceneOut(ENTRIES[button->getUserTag()].screen);
}

void CCBSceneShop::onLeaving()
{
    Timelines::of(m_navigator)->run(CCB_TIMELINE_SCENEOUT);
}
