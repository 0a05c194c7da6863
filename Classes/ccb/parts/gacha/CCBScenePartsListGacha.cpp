/*
 * Builds the gacha menu, with one row for each offer that can still be drawn. contentMakeData
 * collects the offers, and createAllCell turns them into rows and stacks them. A press goes from a
 * banner's button to its row, which packs it into a Dictionary, and on to the list, which picks
 * the delegate's method by the button's tag. The counters of the beginner, serial and step offers
 * are shared static data, read both to filter the offers and to word their buttons.
 */
#include "ccb/parts/gacha/CCBScenePartsListGacha.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/parts/gacha/CCBScenePartsGachaLayouts.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "protocol/Ids.h"
#include "records/BadgeData.h"
#include "records/GachaCounterData.h"
#include "records/GachaLayoutData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListGacha);

// ---- A row

CCBScenePartsGachaMenuItem* CCBScenePartsGachaMenuItem::create()
{
    return engine::create<CCBScenePartsGachaMenuItem>();
}

static CCBScenePartsGachaLayout* readBanner(const GachaLayoutConfigData& config)
{
    static constexpr int ANY = -1;
    // The first match wins, so a row with ANY must stay below the rows of the same type that name
    // a number of draws. A rare offer with draw_gacha_type 22 gets the Rare22 file, while one with
    // 10 falls through to the plain Rare file.
    static constexpr struct {
        int type, draws;
        const char* file;
    } BANNERS[] = {
        {GACHA_FRIEND, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutFriend.ccbi"},
        {GACHA_RARE, 11, "interface/sceneparts/CCBScenePartsGachaLayoutRare11.ccbi"},
        {GACHA_RARE, 22, "interface/sceneparts/CCBScenePartsGachaLayoutRare22.ccbi"},
        {GACHA_RARE, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutRare.ccbi"},
        {GACHA_BEGINNER, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutBeginner.ccbi"},
        {GACHA_SERIAL, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutRareN.ccbi"},
        {GACHA_STEP, ANY, "interface/sceneparts/CCBScenePartsButtonGachaStep.ccbi"},
        {GACHA_RING, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutRing.ccbi"},
        {GACHA_TUTORIAL, ANY, "interface/sceneparts/CCBScenePartsGachaLayoutTutorial.ccbi"},
    };
    for (const auto& [type, draws, file] : BANNERS) {
        if (type == config.button_type && (draws == ANY || draws == config.draw_gacha_type))
            return as<CCBScenePartsGachaLayout>(LayoutReader::read(file));
    }
    return nullptr;
}

// What the draw button tells of the offer's counters.
static void label(CCBScenePartsButtonMiddle* button, const GachaLayoutConfigData& config)
{
    static constexpr Point BADGE{-90, 14};

    auto* const withCounter = as<CCBScenePartsButtonGachaStep>(button);
    // A step button is a GachaN button as well, so this is set whenever withCounter is. That is
    // why the branches for the counter types must come before the general balloon branch.
    auto* const withBalloon = as<CCBScenePartsButtonGachaN>(button);
    if (config.button_type == GACHA_STEP && withCounter) {
        withCounter->setButtonString(
            format("%dで%d連続ガチャ！", GachaStepData::next_stone, GachaStepData::draw_count));
        withCounter->setStepNumString(format("%d/%d", GachaStepData::count, GachaStepData::step_max_count));
        withCounter->setPopUpText(GachaStepData::step_text);
    } else if (config.button_type == GACHA_BEGINNER && withCounter) {
        withCounter->setStepNumString(std::to_string(GachaBeginnerData::count));
        withCounter->setPopUpText(format("ガチャをダイヤ%d個で回せます！", GachaBeginnerData::next_stone));
    } else if (config.button_type == GACHA_SERIAL && withBalloon) {
        withBalloon->setPopUpText(format("あと %d回 限定で引けます", GachaSerialData::count));
    } else if (withBalloon) {
        withBalloon->setPopUpText(config.gacha_popup_text);
    } else if (config.button_type == GACHA_FRIEND && button) {
        // The badge hangs from a node of its own inside the button, so it moves and hides with the
        // button.
        Node* const place = Node::create();
        place->setPosition(BADGE);
        button->addChild(place);
        showCountBadge(place, BadgeData::getFriendGachaCount());
    }
}

void CCBScenePartsGachaMenuItem::make(const GachaLayoutElementData& offer)
{
    static constexpr float WIDTH = 291, GAP = 10;

    m_type = offer.config.button_type;
    m_layoutId = offer.layoutId;
    CCBScenePartsGachaLayout* const banner = readBanner(offer.config);
    if (!banner)
        return;
    banner->setBanner(GachaLayoutElementData::getLayoutTextureFromKey(m_layoutId, offer.config.big_banner_name, 0));
    setUpButtons(*banner);
    label(banner->getDrawButton(), offer.config);

    const float height = banner->getHeight() + GAP;
    // The banner hangs down from its origin, so raising it by half the height centres the row. A
    // banner 90 high makes a row of 100: it reaches from 50 down to -40, and the gap of 10 lies
    // beneath it.
    banner->setPosition(0, height / 2);
    addChild(banner);
    setContentSize({WIDTH, height});
    setButtonsTouchEnabled(true);
}

// Relies on m_type, which make must set beforehand. The rates and detail buttons are hidden for
// the friend, ring and tutorial offers, while the draw button is shown for every type.
void CCBScenePartsGachaMenuItem::setUpButtons(const CCBScenePartsGachaLayout& banner)
{
    const bool hasPages = m_type != GACHA_FRIEND && m_type != GACHA_RING && m_type != GACHA_TUTORIAL;
    const auto setUp = [&](CCBScenePartsListButton* button, ButtonTag tag) {
        if (!button)
            return;
        button->setDelegate(this);
        // The tag is all that tells the three buttons apart once a press arrives in
        // pressedListButton.
        button->setUserTag(tag);
        button->setVisible(tag == DRAW || hasPages);
    };
    setUp(banner.getDrawButton(), DRAW);
    setUp(banner.getRateButton(), RATES);
    setUp(banner.getDetailButton(), DETAIL);
}

void CCBScenePartsGachaMenuItem::pressedListButton(CCBScenePartsListButton* button)
{
    // Presses are dropped here while the row is disabled; the buttons themselves aren't told.
    if (!m_buttonsTouchEnabled || !getDelegate())
        return;
    Dictionary* const report = Dictionary::create();
    report->set("buttonTag", button->getUserTag());
    report->set("buttonType", m_type);
    report->set("layoutId", m_layoutId);
    getDelegate()->pressedListButton(report);
}

// ---- The list

using Entry = Boxed<GachaLayoutElementData>;

// Beginner and serial offers end at end_time itself or when their counter runs out. Step offers go
// by the counter alone: with a step_max_count of 5, counts 0 to 5 stay and 6 is dropped. Other
// types are not filtered here, not even by their end time.
static bool isUsedUp(const GachaLayoutConfigData& config)
{
    const bool hasEnded = QNCommon::getServerClock() >= config.end_time;
    switch (config.button_type) {
    case GACHA_BEGINNER:
        return hasEnded || GachaBeginnerData::count < 1;
    case GACHA_SERIAL:
        return hasEnded || GachaSerialData::count == 0;
    case GACHA_STEP:
        return GachaStepData::count < 0 || GachaStepData::count > GachaStepData::step_max_count;
    default:
        return false;
    }
}

void CCBScenePartsListGacha::contentMakeData()
{
    if (m_tutorialFlag) {
        // The tutorial's row is made up on the spot, so it doesn't depend on which offers the
        // manager holds.
        GachaLayoutElementData lesson; // Its layout has the banner and the words.
        lesson.layoutId = NO_ID;
        lesson.config.button_type = GACHA_TUTORIAL;
        m_contentArray->append(Entry::create(lesson));
        return;
    }
    for (const GachaLayoutElementData* offer : GachaLayoutDataManager::sharedGachaLayoutManager()->getAllOnOffer()) {
        if (!isUsedUp(offer->config))
            m_contentArray->append(Entry::create(*offer));
    }
}

void CCBScenePartsListGacha::createAllCell()
{
    static constexpr float MIDDLE = 160, BELOW = 20, ABOVE = 53;

    removeAllChildren();
    float y = BELOW;
    // y grows upwards, so the last offer is placed first and offer 0 ends up on top. With two rows
    // of 100, the last is centred at 70 and the first at 170, and the list becomes 220 + 53 = 273
    // high.
    for (int row = getContentCount() - 1; row >= 0; --row) {
        CCBScenePartsGachaMenuItem* const item = CCBScenePartsGachaMenuItem::create();
        item->setDelegate(this);
        // make has to run before the position is set, because it gives the row its size.
        item->make(m_contentArray->at<Entry>(row)->value());
        item->setPosition(MIDDLE, y + item->contentSize().height / 2);
        addChild(item, row, row);
        y += item->contentSize().height;
    }
    setHeight(y + ABOVE);
    setInitOffset();
}

void CCBScenePartsListGacha::setButtonsTouchEnabled(bool enabled)
{
    // This reaches only the rows that exist now. A reload makes new ones, and make enables them
    // again.
    for (CCBScenePartsGachaMenuItem* const item : rows<CCBScenePartsGachaMenuItem>())
        item->setButtonsTouchEnabled(enabled);
}

void CCBScenePartsListGacha::pressedListButton(Dictionary* report)
{
    if (!m_delegate)
        return;
    const std::string layoutId = report->text("layoutId");
    switch (report->integer("buttonTag")) {
    case CCBScenePartsGachaMenuItem::DETAIL:
        // The pointer belongs to the local string, so the delegate must copy the id if it needs it
        // after the call.
        return m_delegate->pressedListBanner(layoutId.c_str());
    case CCBScenePartsGachaMenuItem::DRAW:
        return m_delegate->pressedListGachaButoon(report->integer("buttonType"), layoutId);
    case CCBScenePartsGachaMenuItem::RATES:
        return m_delegate->pressedListOffer(report->integer("buttonType"), layoutId);
    }
}
