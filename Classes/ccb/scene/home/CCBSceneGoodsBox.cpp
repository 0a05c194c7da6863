/*
 * Lists the goods that the player holds and lets them be used. The list is requested on entry
 * while the entrance plays, and startCheck fills the screen once both are done, in whichever
 * order. A tap on a gacha ticket opens its draw; the goods in the table of explanations open a
 * dialog with a text.
 */
#include "ccb/scene/home/CCBSceneGoodsBox.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/gacha/GachaScreens.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/RewardKinds.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneGoodsBox);

// Played by startCheck when the list is filled. The constructor names it in readyAfter, so the
// screen is not ready before the goods are there.
static constexpr char VIEW_IN[] = "SceneViewIn";

// Goods that are only explained when tapped. Each row brings the name of its button, which
// answerButton looks up here, so another explanation needs no more than a row.
static constexpr struct Explanation {
    int type;
    const char *text, *button;
} EXPLANATIONS[] = {
    {REWARD_QUEST_TICKET,
        "メタルキーは\n限定クエストを解放するために\n使用します。\nメタルキーは毎週：月火木金に配布されますので\n"
        "忘れずに手紙一覧で受け取りましょう。\n \n※メタルキーは当日の４時以後に\nログインすることで配布されます。\n"
        "※メタルキーは最大５個まで所持でき、\nそれ以上受け取ることができません。",
        "_questTicketDialog_ok"},
    {REWARD_EQUIPMENT_TICKET,
        "「装備交換宝箱」は、今後実装予定の\n「装備」と交換できる精霊です。\n \n"
        "「装備」が実装された時に「装備交換宝箱」を\n使用することで、交換できるようになります。\n",
        "_equipmentTicketDialog_ok"},
};

CCBSceneGoodsBox::CCBSceneGoodsBox()
    : PageScreen({.marquee = "MQ003811", .readyAfter = {VIEW_IN}, .backTo = SCENE_MYPAGE})
{}

void CCBSceneGoodsBox::bindLayout(LayoutBindings& layout)
{
    PageScreen::bindLayout(layout);
    layout.member("m_ccbBackButton", m_ccbBackButton);
}

void CCBSceneGoodsBox::onEntry()
{
    const auto done = [this](QNHttpResponseData& reply) {
        // Stored before startCheck, which may refresh the list at once.
        GoodsListDeliverData::dataObject = json::object(reply.getBody(), "goodslist");
        m_bListLoaded = true;
        startCheck();
    };
    request({.api = "goods/getall", .done = done, .givesUp = thenLeaveFor(SCENE_MYPAGE)});
}

void CCBSceneGoodsBox::completedAnimationSequenceNamed(std::string_view timeline)
{
    PageScreen::completedAnimationSequenceNamed(timeline);

    // A screen that leads back here may begin with the idle timeline.
    const bool hasComeIn = timeline == CCB_TIMELINE_SCENEIN || timeline == CCB_TIMELINE_SCENEIDLE;
    // Only the first of these timelines counts; the exchange keeps later ones from filling the
    // list again.
    if (hasComeIn && !std::exchange(m_bSceneInDone, true))
        startCheck();
}

// Called by the reply and by the entrance. The earlier call returns here and the later one does
// the work.
void CCBSceneGoodsBox::startCheck()
{
    if (!m_bSceneInDone || !m_bListLoaded)
        return;
    auto* const list = as<CCBScenePartsListGoodsBox>(m_ccbScrollView->container());
    list->refresh(this);
    m_ccbScrollView->showBeginning();
    showScrollBar(list->getContentMax() > 0);
    run(VIEW_IN);
    if (list->getContentMax() == 0)
        showDialog(m_pEmptyDialog, ScreenNotice{"カバン", {"アイテムはありません。"}}.build(this));
}

void CCBSceneGoodsBox::setInputEnabled(bool on)
{
    PageScreen::setInputEnabled(on);
    m_ccbBackButton->setTouchEnabled(on);
}

void CCBSceneGoodsBox::onLeaving()
{
    // The dialog exists only if the list was empty.
    if (m_pEmptyDialog)
        m_pEmptyDialog->close();
}

void CCBSceneGoodsBox::pressedGet(const GoodsListData& goods)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    if (goods.type == REWARD_GACHA_TICKET) {
        // The ticket screen takes its title, its text and the id for its request from this copy,
        // so it is set before the scene changes.
        CCBSceneGachaTicket::g_nGachaTicketGoodsData = goods;
        setSceneOut(SCENE_GACHA_TICKET);
    }
    // Goods of a type without a row get the tap sound and nothing more.
    for (const auto& [type, text, button] : EXPLANATIONS) {
        if (type == goods.type)
            openOwnDialog(ScreenNotice{"", {text}, ScreenNotice::ok(button)}.leftAligned());
    }
}

void CCBSceneGoodsBox::answerButton(const std::string& name)
{
    // The explanations share one answer, which closes the dialog; other names are left alone.
    if (std::ranges::count(EXPLANATIONS, name, &Explanation::button) == 0)
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}
