/*
 * Shows either the mails of one type or the history of received gifts, depending on
 * m_currentMailListType. reloadContainer(type) sets the type and the room above the rows, then
 * starts the reload; contentMakeData() and createAllCell() both branch on that type, so it has to
 * be set before they run. Mail rows can later be found by tag or mail id to be marked as read or
 * protected. Touches on rows and on the button for all gifts end in the one delegate.
 */
#include "ccb/parts/friend/CCBScenePartsListFriendsMailbox.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsButtons.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/RewardKinds.h"
#include "save/CharacterParameter.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListFriendsMailbox);

static constexpr char RULES[] =
    "※手紙は200通まで所持することができます。\n200通を超えて届いた手紙はサーバーに\n保管されます。\n"
    "配信されてから14日経過した手紙は\n削除されます。\nフレンドから受け取った手紙は、削除対象外です。\n"
    "※個人情報や、公序良俗に反したコメントの\n書き込みはお控えください｡";
static constexpr char HISTORY_RULES[] =
    "※履歴は最大50件まで表示されます。 \n※履歴の表示は贈り物を受け取ってから \n14日間までです。";

// ---- The content

void CCBScenePartsListFriendsMailbox::reloadContainer(int type)
{
    // Sets the new type and keeps the one it replaces. Loading the same type twice makes both
    // equal.
    m_preMailListType = std::exchange(m_currentMailListType, type);
    const int button = type == MAIL_NOTICE ? ROW_HEIGHT : 0;
    // Notices get one more row's height above them for the button: their first row lies at 128 +
    // ROW_HEIGHT and their margin is 233 + ROW_HEIGHT. The history has 128 and 168.
    m_firstRow = 128 + button;
    m_margin = (type == HISTORY ? 168 : 233) + button;
    // The inherited reload comes last, because it has to work with the type and the measures set
    // above.
    reloadContainer();
}

// Nothing for a kind that the history does not show; empty for an unknown card or item.
static std::optional<std::string> nameOfGift(const CCBSceneFriendsMailbox::MailHistoryData& gift)
{
    // Puts name, count and unit together: 500 coins become "資金 500G".
    const auto counted = [&](const std::string& name, const char* unit) {
        return name + " " + std::to_string(gift.reward_count) + unit;
    };
    switch (gift.reward_type) {
    case REWARD_COINS:
        return counted("資金", "G");
    case REWARD_FRIEND_POINTS:
        return counted("フレンドpt", "pt");
    case REWARD_GEMS:
    case REWARD_LISTED_GEMS:
        return counted("ダイヤ", "個");
    case REWARD_CARD:
        if (const MasterCharacterData* const card = master().findCharacter(gift.reward_id))
            return counted(cardTitle(*card), "体");
        return "";
    case REWARD_ITEM:
        // The item lives in the if statement's own scope and is used only when the lookup reports
        // success.
        if (MasterItemData item; master().getItemData(gift.reward_id, &item))
            return counted(item.name, "個");
        return "";
    case REWARD_GACHA_TICKET:
        return counted(gift.reward_name, "枚");
    case REWARD_QUEST_TICKET:
    case REWARD_EQUIPMENT_TICKET:
        return counted(gift.reward_name, "個");
    default:
        return std::nullopt;
    }
}

void CCBScenePartsListFriendsMailbox::contentMakeData()
{
    if (m_currentMailListType != HISTORY) {
        for (const MailData& mail : CCBSceneFriendsMailbox::m_MailList) {
            // One list holds the mails of all types, so each is checked against the type now
            // shown.
            if (mail.type == m_currentMailListType)
                addEntry(QNCommon::convertMailData(mail));
        }
        return;
    }
    for (const CCBSceneFriendsMailbox::MailHistoryData& gift : CCBSceneFriendsMailbox::m_mailHistoryDataList) {
        // Tests whether there is a name at all, not whether it has text: an unknown card still
        // gets a row with an empty name, while a kind that is not shown gets none.
        if (const std::optional<std::string> name = nameOfGift(gift)) {
            Dictionary* const row = addEntry();
            row->set("gift", *name);
            row->set("time", gift.receive_time);
        }
    }
}

// ---- The rows

void CCBScenePartsListFriendsMailbox::createAllCell()
{
    // The old rows go first, as the new ones are tagged by index from 0 again and would clash with
    // them.
    removeRows();
    if (m_currentMailListType == HISTORY) {
        for (int index = 0; index < getContentCount(); ++index)
            createHistoryRow(index);
        addNote(HISTORY_RULES, 0);
        return;
    }
    for (int index = 0; index < getContentCount(); ++index)
        createMailRow(index);
    // With no notices there is nothing to take, so the button is left out, though its room stays.
    if (m_currentMailListType == MAIL_NOTICE && getContentCount() > 0)
        createAllReceiveButton();
    addNote(RULES, -ROW_HEIGHT / 2);
}

void CCBScenePartsListFriendsMailbox::createMailRow(int index)
{
    auto* const row =
        as<CCBScenePartsButtonMail>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonMail.ccbi"));
    if (!row)
        return;
    // The row has to be added before the lines below, which read its entry back through
    // getUserInfo().
    addRow(row, index);
    row->setThumbnail(createThumbnail(row->getUserInfo()->dictionary("user"), index));
    row->show();
}

void CCBScenePartsListFriendsMailbox::createHistoryRow(int index)
{
    auto* const row = as<CCBScenePartsButtonMailHistory>(
        LayoutReader::read("interface/sceneparts/CCBScenePartsButtonMailHistory.ccbi"));
    if (!row)
        return;
    addRow(row, index);
    // The history passes no sender, so its rows carry the operator's sign.
    row->setThumbnail(createThumbnail(nullptr, index));
    row->show(row->getUserInfo()->text("gift"), row->getUserInfo()->text("time"));
    // A history row only informs, so its buttons are switched off.
    row->setButtonsTouchEnabled(false);
}

// The operator's sign when there is no sender.
ThumbnailSprite* CCBScenePartsListFriendsMailbox::createThumbnail(const Dictionary* sender, int index)
{
    if (sender) {
        CharacterParameter leader = leaderOf(*sender);
        return createLeader(leader, index);
    }
    ThumbnailSprite* const sign = ThumbnailSprite::createWithOfficialFile();
    // The sign carries its row's index, as a leader created with the same index does, so a tap can
    // be traced to the row.
    sign->setUserData(index);
    sign->setDelegate(this);
    return sign;
}

void CCBScenePartsListFriendsMailbox::createAllReceiveButton()
{
    auto* const button =
        as<CCBScenePartsButtonMiddle>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonMiddleStrong.ccbi"));
    // Without the layout the list still stands, only without this button.
    if (!button)
        return;
    button->setDelegate(this);
    button->setString("一括受け取り");
    button->getCCBButton()->setTouchPriority(3); // after the scroll view
    // Index -1 is the place one row above the first, for which reloadContainer(type) leaves room.
    // The tag is the largest int and so stays clear of the rows' indexes.
    addFollower(button, placeOfRow(-1).y, ALL_RECEIVE_TAG);
}

int CCBScenePartsListFriendsMailbox::getMainIndexForMailID(const std::string& mailId) const
{
    // Searches the mail rows one by one, so an id of another type is not found while this type is
    // shown.
    for (const CCBScenePartsButtonMail* const row : rows<CCBScenePartsButtonMail>()) {
        if (row->getUserInfo()->text("mail_id") == mailId)
            return row->tag();
    }
    return -1;
}

void CCBScenePartsListFriendsMailbox::readMail(int tag)
{
    // A tag without a mail row is ignored, so the -1 of getMainIndexForMailID() can be passed on
    // as long as no child bears that tag.
    if (CCBScenePartsButtonMail* const row = getButtonTag(tag))
        row->readMail();
}

void CCBScenePartsListFriendsMailbox::setProtectMail(int tag, int flag)
{
    if (CCBScenePartsButtonMail* const row = getButtonTag(tag))
        row->setProtectMail(flag);
}

// ---- Touches

void CCBScenePartsListFriendsMailbox::setButtonsTouchEnabled(bool on)
{
    for (CCBScenePartsButtonMail* const row : rows<CCBScenePartsButtonMail>())
        row->setButtonsTouchEnabled(on);
    // The button exists only above a list of notices that is not empty, so it is looked up each
    // time.
    if (auto* const button = child<CCBScenePartsButtonMiddle>(ALL_RECEIVE_TAG))
        button->getCCBButton()->setTouchEnabled(on);
}

void CCBScenePartsListFriendsMailbox::pressedListButton(CCBScenePartsListButton* row)
{
    if (m_delegate)
        m_delegate->pressedListButton(row);
}
