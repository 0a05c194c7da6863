/*
 * Shows an offer's cards as pages that can be swiped or turned with arrows, with a row of dots for
 * the position. onEntry looks the offer up by the id in the scene parameter and hands it to
 * showOffer, which keeps the id and button type and builds dots and pager. When a scroll ends, the
 * pager is asked which page it shows and the dots follow. The stored button type decides where the
 * gacha button leads.
 */
#include "ccb/scene/gacha/CCBSceneGachaInfo.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/gacha/CCBScenePartsGachaInfoPanel.h"
#include "ccb/scene/gacha/GachaScreen.h"
#include "engine/core/Values.h"
#include "records/GachaCounterData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneGachaInfo);

// The key must match the one that onEntry reads.
Dictionary* CCBSceneGachaInfo::createParameterFromLayoutId(const std::string& layoutId)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set("layout_id", layoutId);
    return parameter;
}

CCBSceneGachaInfo::CCBSceneGachaInfo()
    : FooterScreen({.background = BACKGROUND_GACHA, .readyAfter = {CCB_TIMELINE_SCENEIN}, .backTo = SCENE_GACHA})
{}

void CCBSceneGachaInfo::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbCaptionText", m_ccbCaptionText);
    layout.member("m_ccbNodePanel", m_ccbNodePanel);
    layout.member("m_ccbArrowR", m_ccbArrowR);
    layout.member("m_ccbArrowL", m_ccbArrowL);
    layout.member("m_ccbPagingNode", m_ccbPagingNode);
    layout.member("_ccbRight", m_ccbRight);
    layout.member("_ccbLeft", m_ccbLeft);
    layout.control("pressedGacha:", &CCBSceneGachaInfo::pressedGacha);
    layout.control("pressedNextCharacter:", &CCBSceneGachaInfo::pressedNextCharacter);
    layout.control("pressedPrevCharacter:", &CCBSceneGachaInfo::pressedPrevCharacter);
}

void CCBSceneGachaInfo::onEntry()
{
    m_ccbArrowL->addChild(LayoutReader::readOrEmpty("interface/obj/CCBTeamArrowLObj.ccbi"));
    m_ccbArrowR->addChild(LayoutReader::readOrEmpty("interface/obj/CCBTeamArrowRObj.ccbi"));
    // The arrows stay hidden until showOffer has a pager that goes round.
    showArrows(false);
    const auto* const parameter = as<Dictionary>(getSceneParameter());
    const std::string layoutId = parameter ? parameter->text("layout_id") : "";
    // If no offer is found, the screen stays without pages or dots, and m_buttonType keeps its -1.
    if (const auto* const offer = GachaLayoutDataManager::sharedGachaLayoutManager()->findElement(layoutId))
        showOffer(*offer);
}

void CCBSceneGachaInfo::onLeaving()
{
    showArrows(false);
    m_ccbPagingNode->setVisible(false);
    // An offer without cards has no pager.
    if (m_pager)
        m_pager->selectPageVisible(m_pager->getCurrentScreen(), false);
}

// ---- The pages

static Layer* createInfometionPanel(const std::string& card, const std::string& layoutId)
{
    // The page is returned even if its panel cannot be read, so the number of pages still matches
    // the dots.
    Layer* const page = Layer::create();
    Node* const panel = LayoutReader::read("interface/sceneparts/CCBScenePartsGachaInfoPanel.ccbi");
    if (auto* const info = as<CCBScenePartsGachaInfoPanel>(panel)) {
        info->reflash(card, layoutId);
        page->addChild(info);
    }
    return page;
}

void CCBSceneGachaInfo::showOffer(const GachaLayoutElementData& offer)
{
    static constexpr float TOUCH_HEIGHT = 202, BELOW_MIDDLE = 82;

    // Set before the test for cards, because the gacha button needs both even when there is
    // nothing to page through.
    m_layoutId = offer.layoutId;
    m_buttonType = offer.config.button_type;
    m_ccbCaptionText->setText("オススメユニット一覧");
    const std::vector<std::string>& cards = offer.featuredCards;
    if (cards.empty())
        return;
    makePagingDot(static_cast<int>(cards.size()));
    m_pager = engine::create<RoundPager>(static_cast<int>(cards.size()), RoundPager::SINGLE_STANDS,
        [&](int card) { return createInfometionPanel(cards[card], m_layoutId); });
    // A strip across the full width, measured from the middle of the screen: at a height of 960 it
    // starts at 480 - 82 = 398 and ends at 600.
    m_pager->setCollisonRect({0, contentSize().height / 2 - BELOW_MIDDLE, contentSize().width, TOUCH_HEIGHT});
    m_pager->setDelegate(this);
    m_ccbNodePanel->addChild(m_pager);
    // Needs the dots that makePagingDot has added.
    updatePageInfo(0);
    showArrows(wrapsAround());
}

void CCBSceneGachaInfo::makePagingDot(int count)
{
    static constexpr int STEP = 15;

    for (int i = 0; i < count; ++i) {
        Node* const dot = LayoutReader::readOrEmpty("interface/obj/CCBPagingDotObj.ccbi");
        // Whole-number arithmetic: 4 dots stand at -30, -15, 0 and 15, and 3 dots at -22, -7 and
        // 8, as -45 / 2 is cut to -22.
        dot->setPosition(static_cast<float>(-count * STEP / 2 + i * STEP), 0);
        // The index is stored as the tag, by which updatePageInfo finds the dot to light.
        m_ccbPagingNode->addChild(dot, 0, i);
    }
}

void CCBSceneGachaInfo::updatePageInfo(int lit)
{
    // Runs a timeline on each child, so the paging node must hold nothing but dots.
    for (const Ref<Node>& dot : m_ccbPagingNode->children())
        Timelines::of(dot)->run(dot->tag() == lit ? "On" : "Off");
}

void CCBSceneGachaInfo::showArrows(bool shown)
{
    // Pictures and buttons change together, so no button is left without its arrow.
    for (Node* const arrow : std::initializer_list<Node*>{m_ccbArrowL, m_ccbArrowR, m_ccbLeft, m_ccbRight})
        arrow->setVisible(shown);
}

void CCBSceneGachaInfo::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    playSe(SE_PAGE);
}

void CCBSceneGachaInfo::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int)
{
    // The page number passed in is not used. The dots follow shown(), which is asked only after
    // leaveCopy() has run.
    m_pager->leaveCopy();
    updatePageInfo(m_pager->shown());
}

// ---- The buttons

void CCBSceneGachaInfo::turnPage(int way)
{
    // wrapsAround() comes first because it also covers a missing pager. A press during a scroll is
    // dropped, so turns do not pile up.
    if (!wrapsAround() || m_pager->isMoveScroll())
        return;
    playSe(SE_PAGE);
    m_pager->turn(way);
}

void CCBSceneGachaInfo::pressedGacha(Object*, unsigned)
{
    playSe(SE_TAP);
    // The rare screen is told which offer was chosen before it opens. The tutorial shares that
    // screen but records no offer.
    if (m_buttonType == GACHA_RARE)
        GachaRareWarriorData::setRareWarriorData(m_layoutId);
    if (m_buttonType == GACHA_RARE || m_buttonType == GACHA_TUTORIAL)
        setSceneOut(SCENE_GACHA_RARE_WARRIOR);
    else if (m_buttonType == GACHA_FRIEND)
        setSceneOut(SCENE_GACHA_FRIEND);
}
