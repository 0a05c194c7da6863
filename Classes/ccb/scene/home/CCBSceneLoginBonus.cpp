/*
 * Takes the login presents from the home reply into static data and shows them page by page.
 * changeStateIn() picks the next page and starts its timeline; when a timeline ends, either the
 * player may tap or, after an out-timeline, the next page is picked. A tap turns a stamped sheet
 * or sends the page out. Once no page is left, leave() opens what follows. Parsing must come
 * before the screen is entered, and the data goes when the screen is destroyed.
 */
#include "ccb/scene/home/CCBSceneLoginBonus.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/home/CCBScenePartsLoginBonus.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneLoginBonus);

static constexpr int LAST_DAY = 10; // of a sheet

// ---- The part of the home reply

static std::vector<std::string> readIds(const picojson::object& bonus, const char* key)
{
    std::vector<std::string> ids;
    for (const picojson::value& id : json::array(bonus, key))
        ids.push_back(json::text(id));
    return ids;
}

static LoginBonusElement readBonus(const picojson::object& bonus)
{
    return {json::integer(bonus, "friendPt"), json::integer(bonus, "coin"), json::integer(bonus, "stone"),
        json::integer(bonus, "day"), json::text(bonus, "text"), readIds(bonus, "character"), readIds(bonus, "item")};
}

static void countQuestTickets(const picojson::object& bonus)
{
    for (const auto& [key, entry] : json::object(bonus, "quest_ticket")) {
        const picojson::object& ticket = json::object(entry);
        // The weekday is that of the last entry read, while the counts add up over all presents:
        // entries with 1 and 2 tickets make 3.
        CCBSceneLoginBonus::m_nLoginBonusQuestTicketWeek = json::integer(ticket, "week");
        CCBSceneLoginBonus::m_nLoginBonusQuestTicketCount += json::integer(ticket, "count");
    }
}

void CCBSceneLoginBonus::parseLoginBonusData(const picojson::object& bonus)
{
    // Both resets are needed, because the counts and the totals are added to and a missing key
    // does not touch its present.
    cleanLoginBonusQuestTicketWeek();
    m_loginBonusData.clear();
    const auto read = [&](const char* key, std::optional<LoginBonusElement>& element) {
        // A missing key leaves the optional empty, and that is how the later checks know that
        // there is no such sheet.
        if (!json::has(bonus, key))
            return;
        element = readBonus(json::object(bonus, key));
        countQuestTickets(json::object(bonus, key));
    };
    read("first", m_loginBonusData.first);
    read("rush", m_loginBonusData.rush);
    for (const picojson::value& total : json::array(bonus, "total")) {
        m_loginBonusData.totals.push_back(readBonus(json::object(total)));
        countQuestTickets(json::object(total));
    }
}

bool CCBSceneLoginBonus::checkLoginBonusData()
{
    return m_loginBonusData.first || m_loginBonusData.rush || !m_loginBonusData.totals.empty();
}

std::string CCBSceneLoginBonus::getLoginBonusQuestTicketWeek()
{
    static constexpr const char* DAYS[] = {"日", "月", "火", "水", "木", "金", "土"};
    // As an unsigned number, -1 becomes very large, so one comparison catches both "no ticket" and
    // numbers from 7 up. Day 1 gives "月".
    const size_t day = m_nLoginBonusQuestTicketWeek;
    return day < std::size(DAYS) ? DAYS[day] : "";
}

void CCBSceneLoginBonus::cleanLoginBonusQuestTicketWeek()
{
    m_nLoginBonusQuestTicketWeek = -1;
    m_nLoginBonusQuestTicketCount = 0;
}

// ---- The screen

struct CCBSceneLoginBonus::Sheet {
    const char *in, *turn, *out;
    // A pointer to the member, not to the part, lets the sheets be constants that are shared by
    // all instances of the screen.
    Ref<CCBScenePartsLoginBonus> CCBSceneLoginBonus::*part;
    bool endsWithThanks; // for the last day
};

static constexpr char TOTAL_IN[] = "SceneInNormal", TOTAL_OUT[] = "SceneOutNormal";

CCBSceneLoginBonus::~CCBSceneLoginBonus()
{
    // The parser clears old data only if a reply has a "loginbonus" part. Without this line, a
    // reply that lacks it would bring the same presents again. The ticket fields stay, as the
    // mailbox still announces them.
    m_loginBonusData.clear();
}

void CCBSceneLoginBonus::bindLayout(LayoutBindings& layout)
{
    static constexpr const char* TEXTS[] = {
        "_ccbTextNode00", "_ccbTextNode01", "_ccbTextNode02", "_ccbTextNode03", "_ccbTextNode10"};
    static constexpr const char* ICONS[] = {"_ccbItemIcon00", "_ccbItemIcon01", "_ccbItemIcon02", "_ccbItemIcon10"};

    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbLayerBG", m_ccbLayerBG);
    // The loops run over the members' arrays, so the name lists above must have at least as many
    // entries, in the same order.
    for (size_t i = 0; i < m_texts.size(); ++i)
        layout.member(TEXTS[i], m_texts[i]);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        layout.member(format("_ccbTextGatItem%02zu", i), m_rows[i].label);
        layout.member(format("_ccbGetItemCount%02zu", i), m_rows[i].count);
        layout.member(format("_ccbGetItemClass%02zu", i), m_rows[i].unit);
    }
    for (size_t i = 0; i < m_icons.size(); ++i)
        layout.member(ICONS[i], m_icons[i]);
    layout.member("_ccbTextNode04", m_words);
    layout.member("_ccbTextGatItem10", m_ccbTextGatItem10);
    layout.member("_ccbTitle2Dynamic", m_ccbTitle2Dynamic);
    layout.member("_ccbPartsSheetST", m_ccbPartsSheetST);
    layout.member("_ccbPartsSheetEV", m_ccbPartsSheetEV);
    layout.menu("pressedScreen:", &CCBSceneLoginBonus::pressedOK);
}

void CCBSceneLoginBonus::enter()
{
    static constexpr int BEHIND_ALL = 100000;

    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    m_ccbLayerBG->setTouchPriority(BEHIND_ALL);
    // If no present is waiting, the screen goes on at once.
    if (!changeStateIn())
        leave();
}

// ---- Page after page

bool CCBSceneLoginBonus::changeStateIn()
{
    // The sheets are static because m_sheet keeps the address of the one that is shown.
    static constexpr Sheet FIRST{
        "SceneInSheet", "SceneChangeInSheet", "SceneOutSheet", &CCBSceneLoginBonus::m_ccbPartsSheetST, true};
    static constexpr Sheet RUSH{"SceneInSheetRush", "SceneRashChangeInSheet", "SceneOutSheetRush",
        &CCBSceneLoginBonus::m_ccbPartsSheetEV, false};

    // True for the first call alone, so at most one sheet is shown, and "first" wins over "rush".
    // With a first sheet and two totals, the calls show the sheet, total 0 and total 1, and the
    // fourth returns false.
    const bool isBeginning = !std::exchange(m_hasBegun, true);
    // addIcon() merely adds, so the icons of the page before have to go.
    for (Node* const place : m_icons)
        place->removeAllChildren();
    m_sheet = nullptr;
    if (isBeginning && m_loginBonusData.first)
        showSheet(FIRST, *m_loginBonusData.first);
    else if (isBeginning && m_loginBonusData.rush)
        showSheet(RUSH, *m_loginBonusData.rush);
    else if (m_nextTotal < m_loginBonusData.totals.size())
        showTotal(m_loginBonusData.totals[m_nextTotal++]);
    else
        return false;
    return true;
}

void CCBSceneLoginBonus::changeStateOut()
{
    // A page for a total has no sheet, and the null pointer stands for that.
    getAnimationManager()->run(m_sheet ? m_sheet->out : TOTAL_OUT);
}

void CCBSceneLoginBonus::pressedOK(Object*)
{
    if (!m_touchOn)
        return;
    playSe(SE_TAP);
    // Stays off until a timeline has ended, so a second tap cannot start another one in between.
    m_touchOn = false;
    // A sheet takes two taps, one to turn it and one to send it out; a total takes one.
    if (m_sheet && m_sheetPage == STAMPED)
        turnSheet();
    else
        changeStateOut();
}

void CCBSceneLoginBonus::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    // m_sheet still belongs to the page that has just gone; changeStateIn() replaces it. The early
    // return keeps taps off until the new page has come in.
    if (timeline == TOTAL_OUT || (m_sheet && timeline == m_sheet->out)) {
        if (!changeStateIn())
            leave();
        return;
    }
    if (m_sheet && timeline == m_sheet->in)
        m_sheetPage = STAMPED;
    m_touchOn = true;
}

void CCBSceneLoginBonus::leave()
{
    // The same choice as on the home screen, made again now that the presents are over. Waiting
    // messages are put in between and receive the chosen file as their parameter.
    m_nextSceneFile = CCBSceneInformation::m_bBootInformation   ? SCENE_INFORMATION
                      : CCBScenePopUpInformation::checkUpdate() ? SCENE_POP_UP_INFORMATION
                                                                : SCENE_MYPAGE;
    CCBSceneManager* const manager = CCBSceneManager::sharedCCBSceneManager();
    if (CCBSceneLoginBonusMessage::m_messageList.empty())
        manager->openScene(m_nextSceneFile);
    else
        manager->openSceneByFullPath(CCBSceneLoginBonusMessage::FILE_PATH, CCB_TIMELINE_SCENEIN,
            CCBSceneLoginBonusMessage::createParameter(m_nextSceneFile, m_nextSceneTimeline));
}

// ---- What the pages show

namespace {

struct BonusValue {
    std::string icon, label, count, unit;
};

}

static std::vector<BonusValue> currenciesOf(const LoginBonusElement& bonus)
{
    static constexpr struct {
        int LoginBonusElement::*amount;
        const char *icon, *label, *unit;
    } CURRENCIES[] = {
        {&LoginBonusElement::friendPt, "item/S/it_999998_s.png", "フレンドpt", "pt"},
        {&LoginBonusElement::coin, "item/S/it_999999_s.png", "資金", "G"},
        {&LoginBonusElement::stone, "item/S/it_999997_s.png", "ダイヤ", "個"},
    };
    std::vector<BonusValue> values;
    // Amounts of zero or less make no entry, so 100 friendPt, no coin and 5 stone give two values,
    // in the order of the table.
    for (const auto& [amount, icon, label, unit] : CURRENCIES) {
        if (bonus.*amount > 0)
            values.push_back({icon, label, QNCommon::stringThousandsSeparator(bonus.*amount), unit});
    }
    return values;
}

static std::string cardIcon(const std::string& serialId)
{
    return cardPicture(serialId, "icon");
}

void CCBSceneLoginBonus::addIcon(int place, const std::string& file)
{
    m_icons[place]->addChild(QNCommon::createSprite(file, "images/layout/dummy_default.png"));
}

// Two presents have room on a sheet.
void CCBSceneLoginBonus::showSheet(const Sheet& sheet, const LoginBonusElement& bonus)
{
    m_sheet = &sheet;
    m_sheetPage = STAMPING;
    m_ccbTitle2Dynamic->setText(std::to_string(bonus.day));
    m_ccbTitle2Dynamic->setVisible(true);

    std::vector<BonusValue> values = currenciesOf(bonus);
    for (const std::string& id : bonus.characters)
        values.push_back({cardIcon(id), masterCard(id).name, "", ""});
    // Must be asked before the resize, which pads a single value with an empty one and cuts off
    // anything beyond two. A single present uses icon place 0, two use places 1 and 2, and place 3
    // belongs to the totals.
    const bool isSingle = values.size() == 1;
    values.resize(m_rows.size());
    for (size_t i = 0; i < m_rows.size(); ++i) {
        m_rows[i].label->setText(values[i].label);
        m_rows[i].count->setText(values[i].count);
        m_rows[i].unit->setText(values[i].unit);
        if (!values[i].icon.empty())
            addIcon(isSingle ? 0 : static_cast<int>(i) + 1, values[i].icon);
    }

    // Each day has its own timeline, "login3" for day 3; for a day outside 1 to 10 none is
    // started.
    if (bonus.day >= 1 && bonus.day <= LAST_DAY)
        (this->*sheet.part)->getAnimationManager()->run(format("login%d", bonus.day));
    getAnimationManager()->run(sheet.in);
}

// Its other side has the words about tomorrow.
void CCBSceneLoginBonus::turnSheet()
{
    // Prefers "first" just as changeStateIn() does, so the words belong to the sheet that is
    // shown. One of the two is present whenever a sheet is.
    const LoginBonusElement& bonus = m_loginBonusData.first ? *m_loginBonusData.first : *m_loginBonusData.rush;
    for (const Row& row : m_rows) {
        for (TextLabel* const label : {row.label.get(), row.count.get(), row.unit.get()})
            label->setText("");
    }
    m_words->setVisible(true);
    // On the last day the first sheet replaces the server's words with a fixed text; the rush
    // sheet keeps them.
    m_words->setText(m_sheet->endsWithThanks && bonus.day == LAST_DAY ? "連続ログインボーナス" : bonus.text);
    m_sheetPage = TURNED;
    getAnimationManager()->run(m_sheet->turn);
}

// A card or an item stands for all that comes with it.
void CCBSceneLoginBonus::showTotal(const LoginBonusElement& bonus)
{
    static constexpr int ICON = 3;

    std::string message, icon;
    for (const BonusValue& value : currenciesOf(bonus)) {
        message += value.label + value.count + value.unit;
        // The currencies are joined into one text, but the icon is that of the last: 500 coin and
        // 5 stone give "資金500Gダイヤ5個" with the icon for stone.
        icon = value.icon;
    }
    if (!bonus.characters.empty()) {
        message = cardTitle(masterCard(bonus.characters.front()));
        icon = cardIcon(bonus.characters.front());
    }
    // Checked after the cards, so an item replaces both text and icon of a card. In either case
    // the first id alone is named.
    if (!bonus.items.empty()) {
        const MasterItemData item = masterItem(bonus.items.front());
        message = item.name;
        icon = itemPicture(bonus.items.front());
    }
    m_ccbTitle2Dynamic->setText(std::to_string(bonus.day));
    m_ccbTitle2Dynamic->setVisible(true);
    m_ccbTextGatItem10->setText(message + "獲得しました!");
    addIcon(ICON, icon);
    getAnimationManager()->run(TOTAL_IN);
}
