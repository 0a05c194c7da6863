/*
 * Builds the list of goods rows from the entries of GoodsListDeliverData and passes a pressed
 * row's record on. refresh() throws the old rows away, takes a sorted copy of the entries from
 * listedGoods() and fills a row for each. A row keeps its own copy of the record, which is what
 * the delegate receives when the button is pressed. createCaption() stands apart from this and
 * places a heading in a node of the caller's choice.
 */
#include "ccb/parts/home/CCBScenePartsListGoodsBox.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/event/CCBScenePartsListEventRanking.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "protocol/RewardKinds.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsGoodsInfo);
LAYOUT_CLASS(CCBScenePartsListGoodsBox);

// ---- A row

void CCBScenePartsGoodsInfo::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbIcon", m_ccbIcon);
    layout.member("m_ccbName", m_ccbName);
    layout.member("m_ccbCount", m_ccbCount);
    layout.member("m_ccbGetButton", m_ccbGetButton);
    layout.control("pressedGet:", &CCBScenePartsGoodsInfo::pressedGet);
}

// Meant for a fresh row: the icon is added to the holder and does not replace an earlier one. When
// no picture is found the holder stays empty, while name and count are still shown.
void CCBScenePartsGoodsInfo::setGoodsInfomation(const GoodsListData& goods)
{
    m_data = goods;
    if (Sprite* const icon = QNCommon::getGoodIdThumbnailImg(goods.type, "", false, goods.icon))
        m_ccbIcon->addChild(icon);
    m_ccbName->setText(goods.name);
    m_ccbCount->setText(std::to_string(goods.count));
    if (goods.type != REWARD_QUEST_TICKET && goods.type != REWARD_EQUIPMENT_TICKET)
        return;
    // Only the two ticket types get here; other goods keep the button picture of the layout. The
    // four states are set together, so the picture stays the same when the button is pressed or
    // disabled.
    for (const unsigned state : {STATE_NORMAL, STATE_HIGHLIGHTED, STATE_DISABLED, STATE_SELECTED})
        m_ccbGetButton->setBackground(SpriteFrame::fromFile("images/layout/panelbutton-useinfo.png"), state);
}

void CCBScenePartsGoodsInfo::pressedGet(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedGet(m_data);
}

// ---- The list

static std::vector<GoodsListData> listedGoods()
{
    std::vector<GoodsListData> listed;
    for (const auto& [key, value] : GoodsListDeliverData::dataObject) {
        if (!value.is<picojson::object>())
            continue;
        const picojson::object& row = json::object(value);
        const std::string& icon = json::text(row, "icon");
        listed.push_back({key, json::text(row, "name"), json::text(row, "text"), json::integer(row, "goods_id"),
            json::integer(row, "count"), json::integer(row, "type"), json::integer(row, "per_draw_count"),
            json::integer(row, "time"), icon == NO_ID ? "" : icon});
    }
    // Compares keys as numbers, not as text: "10" comes before "9" here, where text order would
    // reverse them. A key that does not start with a number counts as 0, and equal numbers keep
    // the order they were read in.
    std::ranges::stable_sort(listed, std::greater(),
        [](const GoodsListData& goods) { return std::strtoll(goods.key.c_str(), nullptr, 10); });
    return listed;
}

// With y at 100 and a caption 30 high, the caption is set at 85 and 30 is returned, so the caller
// can move on to 70. A caption that cannot be read takes no room and gives 0.
float CCBScenePartsListGoodsBox::createCaption(Node* node, float y, const std::string& text)
{
    Node* const caption = CCBScenePartsEventRankingCaption::readObjFile(text);
    if (!caption)
        return 0;
    caption->setPosition(0, y - caption->contentSize().height / 2);
    node->addChild(caption);
    return caption->contentSize().height;
}

void CCBScenePartsListGoodsBox::refresh(CCBScenePartsListGoodsBoxDelegate* delegate)
{
    static constexpr char ROW[] = "interface/sceneparts/CCBScenePartsGoodsInfo.ccbi";
    static constexpr float ABOVE = 10, BELOW = 20; // the rows

    removeAllChildren();
    // Rows are first laid downwards from 0, because the full height is known only at the end. Two
    // rows of 50 go to -60 and -110, the height becomes 110 + 20 = 130, and the last loop lifts
    // them to 70 and 20.
    float depth = ABOVE;
    for (const GoodsListData& goods : listedGoods()) {
        auto* const row = as<CCBScenePartsGoodsInfo>(LayoutReader::readOrEmpty(ROW));
        if (!row)
            break;
        depth += row->contentSize().height;
        row->setPosition(0, -depth);
        row->setGoodsInfomation(goods);
        row->setDelegate(delegate);
        addChild(row);
    }
    // An empty list has no margins either, so it takes no room.
    const float height = childCount() > 0 ? depth + BELOW : 0;
    setContentSize({contentSize().width, height});
    for (const Ref<Node>& row : children())
        row->setY(row->y() + height);
}
