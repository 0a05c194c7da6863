/*
 * Shows a card's picture and values with swipeable pages of details below. The parameter
 * dictionary says which card to load and which screen lies behind; onEntry reads it, fills m_card,
 * then draws the card and builds the pages from it. A tap on the picture hides or brings back the
 * details, and m_showsDetails keeps input in step with that. Leaving goes back to the former
 * screen, uncovers the root scene, or plays a story that returns here with the same parameter.
 */
#include "ccb/scene/card/CCBSceneStatus.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/boot/CCBSceneConnection.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "framework/QNResourceManager.h"
#include "protocol/ProgressStates.h"
#include "save/CCSaveCharacterData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneStatus);

static constexpr char DETAILS_OUT[] = "SceneCardAllout5", DETAILS_IN[] = "SceneCardAllin5";
static constexpr char AFTER_STORY[] = "Scenario"; // in the parameter, while the player is away in a story

CCBSceneStatus::CCBSceneStatus() : FooterScreen({.readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEIDLE}}) {}

void CCBSceneStatus::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("chara_card", m_picture);
    layout.member("_ccbCardButton", m_ccbCardButton);
    layout.member("chara_back", m_backButton);
    layout.member("_ccbTapSign", m_ccbTapSign);
    layout.member("chara_guade", m_favourite);
    layout.member("chara_no", m_no);
    layout.member("chara_cost", m_cost);
    layout.member("chara_hp", m_hp);
    layout.member("chara_attack", m_attack);
    layout.member("chara_recover", m_recover);
    layout.member("chara_rera", m_rarity);
    layout.member("chara_attackType", m_type);
    for (size_t i = 0; i < m_souls.size(); ++i)
        layout.member(format("limit%zu", i + 1), m_souls[i]);
    layout.member("_ccbStatusNode", m_ccbStatusNode);
    layout.member("_ccbPage2", m_ccbPage2);
    layout.member("_ccbPage3", m_ccbPage3);
    for (size_t i = 0; i < m_page2Marks.size(); ++i)
        layout.member(format("_ccbPage2Mark%zu", i), m_page2Marks[i]);
    for (size_t i = 0; i < m_page3Marks.size(); ++i)
        layout.member(format("_ccbPage3Mark%zu", i), m_page3Marks[i]);
    layout.control("pressedCard:", &CCBSceneStatus::pressedCard);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, DETAILS_OUT, DETAILS_IN})
        layout.timeline(timeline);
}

// ---- The card

void CCBSceneStatus::onEntry()
{
    // Pages count from 0, so this is the third one, which showPages adds for cards with stories.
    static constexpr int STORY_PAGE = 2;

    // Without a dictionary a default one is made that leads back to SCENE_MYPAGE; the later
    // methods can therefore read m_parameter without a test.
    m_parameter = as<Dictionary>(getSceneParameter());
    if (!m_parameter)
        m_parameter = createParameterFromSerialId("", SCENE_MYPAGE, nullptr);
    const std::string backScene = m_parameter->text("backScene");
    m_isFromGacha = backScene == SCENE_GACHA || backScene == SCENE_GACHA_RARE_WARRIOR || backScene == SCENE_CONNECTION;
    m_backButton->setVisible(!m_isFromGacha);
    m_ccbTapSign->setVisible(m_isFromGacha);

    const bool isAfterStory = m_parameter->boolean(AFTER_STORY);
    // The mark counts for one entry. Left in, it would open the story page and restart the music
    // whenever this dictionary is used again.
    m_parameter->remove(AFTER_STORY);
    if (isAfterStory)
        QNResourceManager::sharedSoundManager()->playSoundBgm(BGM_TITLE, true, false);
    // The order matters: readCard fills m_card for the rest, and showCard loads the picture whose
    // size placePicture measures.
    readCard();
    showCard();
    placePicture();
    showPages(isAfterStory ? STORY_PAGE : 0);
}

void CCBSceneStatus::readCard()
{
    // CARD_RECORD has no test of its own and falls to the last branch. If there is no record under
    // "charData", m_card stays as it was.
    const int type = m_parameter->integer("initType");
    if (type == OWNED_CARD)
        m_card.getCharacterParameterFromInventoryId(m_parameter->integer("inventoryId"));
    else if (type == CARD_KIND || type == EVENT_REWARD)
        m_card.getCharacterParameterFromSerialId(m_parameter->text("serialId"));
    else if (const auto* const record = m_parameter->get<CCSaveCharacterData>("charData"))
        m_card.getCharacterParameterFromSaveData(record->data);
    // Works on the finished card, so it has to follow the loading and precede showCard and
    // showPages.
    takeEverydayLeaderSkill(m_card);
}

void CCBSceneStatus::showCard()
{
    static constexpr const char* RARITIES[] = {"n", "n+", "r", "r+", "hr", "hr+", "sr", "sr+"};
    static constexpr int TYPE_ICONS[] = {4, 1, 3, 3, 5, 5, 2, 6}; // bow to fist, and materials

    // The small icons are loaded with 16 bits per pixel to save memory; the large picture below
    // gets the full 32.
    const auto show = [](Sprite* sprite, const std::string& file) {
        QNCommon::reloadSpritePixelFormat(sprite, file, PixelFormat::rgba4444);
    };
    // Held as size_t so that one comparison with the table's size catches negative values too,
    // which wrap to huge ones. Whatever is out of range takes entry 0: rarity "n", type icon 4.
    const size_t rarity = m_card.getRarity(), type = m_card.getCharType1();
    const std::string picture = cardPicture(m_card.getSerialId(), "card");
    // Prefers the "card" picture and falls back to the card's default one where that file does not
    // exist.
    QNCommon::reloadSpritePixelFormat(
        m_picture, files::exists(picture) ? picture : cardPicture(m_card.getSerialId()), PixelFormat::rgba8888);
    show(m_rarity, format("images/layout/chara_info_rera_%s.png", RARITIES[rarity < std::size(RARITIES) ? rarity : 0]));
    show(m_type, format("images/layout/chara_info_attack%d.png", TYPE_ICONS[type < std::size(TYPE_ICONS) ? type : 0]));
    m_favourite->setVisible(m_card.getFavorite());
    showText(m_no, format("%03d", m_card.getNo()));
    showNumber(m_cost, m_card.getCost());
    showNumber(m_hp, m_card.getHp());
    showNumber(m_attack, m_card.getAtk());
    showNumber(m_recover, m_card.getHeal());

    // A card that can break its limit shows the breaks it has, any other shows its maximum. The
    // loop runs over the icons, not the count: 2 shows the first two of the four, and a count
    // above 4 shows all four.
    const int souls = m_card.getIsLimitBreakAbleFlag() ? m_card.getLimitBreak() : m_card.getLimitBreakMax();
    for (int i = 0; i < std::ssize(m_souls); ++i) {
        show(m_souls[i],
            format("images/limitbreak/soul_icon%02d.png", LimitBreakCountObj::getIconNumber(m_card.getRarity())));
        m_souls[i]->setVisible(i < souls);
    }
}

// The whole picture hangs in the middle of the room above the details. Where that is too low, the layout's place stays.
void CCBSceneStatus::placePicture()
{
    // The button's height is the room for the picture, and y is the picture's upper edge. With a
    // screen of 960, a button of 600 and a picture of 500, spare is 100 and y becomes 910, which
    // leaves 50 above and 50 below.
    const float spare = m_ccbCardButton->contentSize().height - m_picture->contentSize().height;
    if (spare >= 0)
        m_picture->setPosition({m_picture->x(), contentSize().height - spare / 2});
    // Kept in both cases, since pressedCard moves the picture back here when the details return.
    m_restingPlace = m_picture->position();
}

// ---- The pages

template <class Page>
static Page* addPage(PagedScrollLayer::Pages& pages, const char* file)
{
    // Answers null and adds nothing when the layout's root is not a Page, so the callers must test
    // the result. The order of the calls gives the page numbers.
    auto* const page = as<Page>(CCBSceneManager::readCCBFromFile(file));
    if (page)
        pages.push_back(page);
    return page;
}

void CCBSceneStatus::showPages(int firstPage)
{
    static constexpr float TURNING_SWIPE = 80, TURNING_FLICK = 10;

    // A missing entry counts as known. For an unknown card the quest data is not even looked up,
    // so it gets no story page.
    const bool isKnown = m_parameter->boolean("isAlreadyGet", true);
    QuestData::QuestListData quest;
    const bool hasStories = isKnown && QuestData::getQuestListDataByCharacterId(m_card.getSerialId(), quest);

    PagedScrollLayer::Pages pages;
    if (auto* const values = addPage<CCBScenePartsStatus1>(pages, "interface/sceneparts/CCBScenePartsStatus1.ccbi"))
        values->setCharacterParameter(m_card);
    if (auto* const profile = addPage<CCBScenePartsStatus2>(pages, "interface/sceneparts/CCBScenePartsStatus2.ccbi"))
        profile->setCharacterParameter(m_card, isKnown);
    if (hasStories) {
        if (auto* const page = addPage<CCBScenePartsStatus3>(pages, "interface/sceneparts/CCBScenePartsStatus3.ccbi"))
            page->setAreas(quest.areaList, this);
    }
    // Each node holds the marks for its number of pages, two or three; just one of them is
    // visible.
    m_ccbPage2->setVisible(!hasStories);
    m_ccbPage3->setVisible(hasStories);

    m_pages = PagedScrollLayer::nodeWithLayers(pages, 0);
    m_pages->setCollisonRect({{}, m_ccbStatusNode->contentSize()});
    m_pages->setDelegate(this);
    m_pages->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_pages->setChangePageMoveSize(TURNING_FLICK);
    m_pages->setFastMoveEnableFlag(false);
    m_pages->setOverSlideEnableFlag(false);
    m_pages->setMarginOffset(0);
    m_pages->selectPage(firstPage);
    m_ccbStatusNode->addChild(m_pages);
    // Called directly to set the marks for the first time. It passes the page the layer really
    // shows, not the one asked for.
    scrollLayerScrolledToPageNumber(m_pages, m_pages->getCurrentScreen());
}

void CCBSceneStatus::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    playSe(SE_PAGE);
}

void CCBSceneStatus::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int page)
{
    showOnly(m_page2Marks, page);
    showOnly(m_page3Marks, page);
}

// ---- The picture alone

void CCBSceneStatus::pressedCard(Object* sender, unsigned event)
{
    // From a gacha there is no view of the picture alone: the tap acts as the way back.
    if (m_isFromGacha) {
        pressedBack(sender, event);
        return;
    }
    playSe(SE_TAP);
    // For a screen of 960 and a picture 500 high this is 730, so the picture reaches from 230 to
    // 730 around the centre at 480.
    const float inMiddle = (contentSize().height + m_picture->boundingBox().size.height) / 2; // for its upper edge
    const Point goal{m_restingPlace.x, m_showsDetails ? inMiddle : m_restingPlace.y};
    // Must run before the move below, which takes its duration from the running timeline so that
    // picture and details arrive together.
    run(m_showsDetails ? DETAILS_OUT : DETAILS_IN);
    // Input is off at once in both directions. On the way in, completedAnimationSequenceNamed
    // turns it on again when DETAILS_IN has ended. The goal and timeline above depend on the old
    // m_showsDetails, so this comes after them.
    setDetailsEnabled(false);
    m_picture->stopActions();
    m_picture->run(moveTo(getAnimationManager()->runningDuration(), goal));
}

void CCBSceneStatus::setDetailsEnabled(bool enabled)
{
    m_showsDetails = enabled;
    m_backButton->setTouchEnabled(enabled);
    m_pages->setTouchEnabled(enabled);
}

void CCBSceneStatus::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);
    if (timeline == DETAILS_IN)
        setDetailsEnabled(true);
}

// ---- Leaving

void CCBSceneStatus::pressedBack(Object*, unsigned)
{
    // While the picture stands alone or is moving, the way back is closed.
    if (!takesInput() || !m_showsDetails)
        return;
    playSe(m_isFromGacha ? SE_TAP : SE_BACK);
    Way way{.out = CCB_TIMELINE_SCENEOUT, .in = m_parameter->text("timeline")};
    // At this tutorial step the next screen needs the parameter for the first cards.
    if (getTutorialStep() == LESSON_DRAWN) {
        way.parameter =
            CCBSceneConnection::createParameterFromType(CCBSceneConnection::FIRST_CARDS, CCB_TIMELINE_SCENEFROMSTATUS);
    }
    m_isPopBack = m_parameter->integer("scenePop") > 0;
    // Who pops back needs no screen to open, so that the name of any will do.
    setSceneOut(m_isPopBack ? SCENE_STATUS : m_parameter->text("backScene"), way);
}

void CCBSceneStatus::openNextScene()
{
    // setSceneOut has played the closing timeline by now; popping replaces the opening of the
    // screen it was given.
    if (m_isPopBack)
        Director::shared().popToRoot();
    else
        FooterScreen::openNextScene();
}

void CCBSceneStatus::pressedStoryButton(const QuestData::AreaListData& area)
{
    if (!takesInput() || !m_showsDetails)
        return;
    playSe(SE_TAP);
    setSceneOut(SCENE_SCENARIO);
    // If the screen did not start to leave, no story may be set up and the parameter must stay
    // unmarked.
    if (!isLeaving())
        return;
    // A cleared area "12" with a second file plays "12_first", which leads to SCENE_SCENARIO
    // again, then "12_second", which leads back here. The exchange passes the old name on and
    // leaves the new one in last. Otherwise "12_first" alone is set and leads back here.
    std::string last = area.id + "_first";
    if (area.state == AREA_CLEARED && QuestData::isExistSecondScenarioFile(area.id))
        CCBSceneScenario::setScenario(std::exchange(last, area.id + "_second"), false, SCENE_SCENARIO);
    CCBSceneScenario::setScenario(last, false, SCENE_STATUS, m_parameter);
    m_parameter->set(AFTER_STORY, true);
}
