/*
 * Turns the server's reply about an invitation code into a dialog that fills this layer.
 * makeContent() builds the dialog from top to bottom, measures it and sizes the layer around it,
 * so that whatever holds the layer knows its height. The dialog reports presses back here by
 * button name, and pressedDialogButtonName() passes the two sharing buttons on to the delegate.
 */
#include "ccb/parts/friend/CCBScenePartsListInvite.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/dialog/item/DialogItemThumbnailImgGroupObj.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/RewardKinds.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListInvite);

static constexpr char LINE_BUTTON[] = "_button_inviteCodeLine", TWITTER_BUTTON[] = "_button_inviteCodeTwitter";

// Reads the numbered slots "type0" to "type2". A slot that is missing reads as -1, which is not in
// the table, and is skipped just like an unlisted kind. Cards and items show one picture per id in
// "serialid<slot>", so "12,15" gives two icons; other kinds give one icon without an id.
static std::vector<DialogThumbnailImgSeting> rewardIcons(const QNHttpResponseData& reply)
{
    static constexpr int SLOTS = 3;
    static const std::map<int, int> ICONS = {{REWARD_COINS, ICON_COIN}, {REWARD_FRIEND_POINTS, ICON_FRIEND_POINTS},
        {REWARD_LISTED_GEMS, ICON_GEM}, {REWARD_CARD, ICON_CARD}, {REWARD_ITEM, ICON_CARD}};

    std::vector<DialogThumbnailImgSeting> icons;
    for (int slot = 0; slot < SLOTS; ++slot) {
        const auto icon = ICONS.find(reply.getIntegerObject(format("type%d", slot), -1));
        if (icon == ICONS.end())
            continue;
        if (icon->second != ICON_CARD) {
            icons.push_back({icon->second, ""});
            continue;
        }
        for (const std::string& id : QNCommon::split(reply.getStringObject(format("serialid%d", slot)), ",")) {
            // A piece that is just the separator is no id and makes no icon.
            if (id != ",")
                icons.push_back({ICON_CARD, id});
        }
    }
    return icons;
}

static std::string message(const QNHttpResponseData& reply, const char* key)
{
    return withLineBreaks(reply.getStringObject(key));
}

void CCBScenePartsListInvite::makeContent(const QNHttpResponseData* reply)
{
    static constexpr int ICONS_IN_A_ROW = 5;
    static constexpr float BELOW = 10, ABOVE = 60; // where the screen's caption lies over the page

    // A second reply replaces the dialog instead of stacking another on it.
    if (m_dialog)
        m_dialog->removeFromParent();
    m_dialog = DialogObj::dialogWithFrameNode(this, DialogObj::FrameType::sharp, DialogAnimeType::slide);
    m_dialog->setDelegate(this);
    m_dialog->addItemTitleString("あなたの招待コード：" + reply->getStringObject("invite_code"), "info_4")
        ->setFontSize(14);
    m_dialog->addItemString(
        "クオルヴェリンに招待した友達が\nゲーム開始時にこの招待コードを入力し\n条件を満たすと招待報酬が届きます。",
        Align::left, DialogItemAlignment::centre, WHITE, "info_1");
    m_dialog->addItemBmpString("招待報酬", "bmp_info_1", FONT_WORDS_L);
    const std::vector<DialogThumbnailImgSeting> icons = rewardIcons(*reply);
    // The row is as wide as its icons up to five: three icons make three columns, seven make five
    // and wrap.
    m_dialog->addItemThumbnailImgGroupSetings(icons, "thumbnail", true, message(*reply, "message1"))
        ->setWidthCount(std::min<int>(std::ssize(icons), ICONS_IN_A_ROW));
    m_dialog->addItemBmpString(format("招待成功人数：%d/%d", reply->getIntegerObject("invite_code_count"),
                                   reply->getIntegerObject("max_invite_count")),
        "bmp_info_2", FONT_WORDS_L);
    m_dialog->addItemButtonGroupSetings({{"", LINE_BUTTON, "interface/dialog/CCBDialogBtnLine.ccbi"},
                                            {"", TWITTER_BUTTON, "interface/dialog/CCBDialogBtnTwitter.ccbi"}},
        "button");
    m_dialog
        ->addItemString(message(*reply, "message2"), Align::left, DialogItemAlignment::centre, INK_HIGHLIGHT, "info_3")
        ->setFontSize(10);

    // The height is read after this update, when all items are in. A frame 300 high is placed at y
    // 160, and the layer becomes 370 high: 10 below, 300, and 60 above.
    m_dialog->formationUpdate();
    const float height = m_dialog->getFrameSize().height;
    m_dialog->setPosition(160, BELOW + height / 2);
    setContentSize({contentSize().width, BELOW + height + ABOVE});
    addChild(m_dialog);
    m_dialog->open();
}

void CCBScenePartsListInvite::pressedDialogButtonName(std::string name)
{
    // The names are the constants given to the buttons in makeContent(). Other names, or a press
    // without a delegate, do nothing.
    if (m_delegate && name == LINE_BUTTON)
        m_delegate->pressedLineButton();
    else if (m_delegate && name == TWITTER_BUTTON)
        m_delegate->pressedTwitterButton();
}
