/*
 * Lists the gem packs for sale and moves their rows in and out. contentMakeData turns each product
 * into a dictionary, reloadContentSize sets the height from their number, and createAllCell places
 * the rows downwards from that height, so it needs the height first. A row keeps its dictionary as
 * user info, and that dictionary is what the delegate gets when an enabled row is pressed. Rows
 * are built hidden, and moveRow reveals a row when its animation starts.
 */
#include "ccb/parts/shop/CCBScenePartsListShopGem.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonShopGem);
LAYOUT_CLASS(CCBScenePartsListShopGem);

// ---- A row

void CCBScenePartsButtonShopGem::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbButton", m_ccbButton);
    layout.member("_ccbProdctPrice", m_ccbProdctPrice);
    layout.member("_ccbProdctUnit", m_ccbProdctUnit);
    layout.member("_ccbProdctNumber", m_ccbProdctNumber);
    layout.member("m_ccbThumbnail", m_ccbThumbnail);
    layout.member("_ccbAdditionGemSprite", m_ccbAdditionGemSprite);
    layout.member("_grayLayer", m_grayLayer);
    layout.control("pressedButton:", &CCBScenePartsButtonShopGem::pressedButton);
}

void CCBScenePartsButtonShopGem::show(Dictionary* product)
{
    setUserInfo(product);
    if (m_ccbProdctNumber && m_ccbProdctUnit) {
        m_ccbProdctNumber->setText(QNCommon::stringThousandsSeparator(product->integer("volume")));
        // The unit is put at the right end of the number, whose width depends on the text just
        // set.
        m_ccbProdctUnit->setX(m_ccbProdctNumber->x() + m_ccbProdctNumber->contentSize().width);
    }
    showText(m_ccbProdctPrice, QNCommon::stringThousandsSeparator(product->integer("price"), true));
    setAdditionGem(product->integer("free_volume"), product->integer("index"));
    setThumbnail(product->integer("index"));
    setEnableButton(product->boolean("enable"));
}

void CCBScenePartsButtonShopGem::setThumbnail(int index)
{
    // Row 0 gives shop_pd_000000_a.png and row 3 gives shop_pd_000003.png.
    const std::string picture = format("images/shop/shop_pd_%06d%s.png", index, index == 0 ? "_a" : "");
    QNCommon::reloadSpritePixelFormat(m_ccbThumbnail, picture, PixelFormat::rgba8888);
}

void CCBScenePartsButtonShopGem::setAdditionGem(int freeVolume, int index)
{
    if (!m_ccbAdditionGemSprite)
        return;
    m_ccbAdditionGemSprite->setVisible(freeVolume > 0);
    if (freeVolume > 0) {
        const std::string picture = format("images/shop/addition_gem_pd_%06d.png", index);
        QNCommon::reloadSpritePixelFormat(m_ccbAdditionGemSprite, picture, PixelFormat::rgba8888);
    }
}

// The grey cover alone depends on the argument. The button stays touchable, so that a press on a
// grey row still reaches the list, which answers it with SE_REFUSED.
void CCBScenePartsButtonShopGem::setEnableButton(bool enabled)
{
    if (m_ccbButton)
        m_ccbButton->setZoomOnTouch(false);
    showNode(m_grayLayer, !enabled);
}

void CCBScenePartsButtonShopGem::setTouchEnabled(bool enabled)
{
    if (m_ccbButton)
        m_ccbButton->setTouchEnabled(enabled);
}

// ---- The list

static constexpr float WIDTH = 320, MIDDLE = WIDTH / 2, ROW_HEIGHT = 60;

CCBScenePartsButtonShopGem* CCBScenePartsListShopGem::getButtonTag(int index) const
{
    // Gives null for an index without a row, as when a layout failed to load.
    return index >= 0 && index < std::ssize(m_rows) ? m_rows[index].get() : nullptr;
}

void CCBScenePartsListShopGem::setTouchEnabled(bool enabled)
{
    CCBScenePartslListContainer::setTouchEnabled(enabled);
    for (const auto& row : m_rows)
        row->setTouchEnabled(enabled);
}

void CCBScenePartsListShopGem::contentMakeData()
{
    std::vector<MasterProductData> products;
    master().getProducts(products);
    for (const MasterProductData& product : products) {
        Dictionary* const row = addEntry();
        row->set("name", product.name);
        row->set("product_id", product.store_product_id);
        row->set("price", product.price);
        row->set("volume", product.volume);
        row->set("free_volume", product.free_volume);
        // A pack that lands exactly on the limit is still allowed: with 4000 spent and a limit of
        // 5000, one of 1000 is enabled and one of 1001 is not. The result is fixed here, so a
        // change of age or spending shows once the entries are made again.
        row->set("enable", storedPlayer().sum_of_moeny + product.price <= mostYenAMonth(m_age));
    }
}

void CCBScenePartsListShopGem::reloadContentSize()
{
    static constexpr float MARGINS = 138; // above the rows and for the notice
    // Three rows give 3 * 60 + 138 = 318.
    setHeight(ROW_HEIGHT * m_contentCount + MARGINS);
}

void CCBScenePartsListShopGem::createAllCell()
{
    static constexpr char ROW[] = "interface/sceneparts/CCBScenePartsButtonShopGem.ccbi";
    static constexpr float FIRST_ROW = 38, NOTICE_BELOW = 30;

    // The rows alone are removed, so the notice stays a child and placeNotice can move it. The
    // exchange empties m_rows first, while the temporary still holds the rows.
    for (const auto& row : std::exchange(m_rows, {}))
        removeChild(row);
    // At a height of 318 this is 280: three rows stand at 280, 220 and 160, and the notice at 280
    // - 180 - 30 = 70.
    const float top = contentSize().height - FIRST_ROW;
    for (int index = 0; index < m_contentCount; ++index) {
        auto* const row = as<CCBScenePartsButtonShopGem>(LayoutReader::readOrEmpty(ROW));
        // Stopping here, not skipping, keeps a row's place in m_rows equal to its index, on which
        // getButtonTag relies.
        if (!row)
            break;
        row->setVisible(false);
        row->setPosition(MIDDLE, top - ROW_HEIGHT * index);
        row->setDelegate(this);
        row->show(content(index));
        addChild(row, 0, index);
        m_rows.push_back(row);
    }
    placeNotice(top - ROW_HEIGHT * m_contentCount - NOTICE_BELOW);
}

void CCBScenePartsListShopGem::placeNotice(float y)
{
    static constexpr char NOTICE[] = "Google playにおけるアイテム販売価格は、\n"
                                     "Google play側が設定した独自の為替レートに\n"
                                     "より決定されます。\n"
                                     "Google play側の価格設定の変更により\n"
                                     "「ダイヤ」の販売価格に変更が生じた場合、\n"
                                     "当社では、告知やお問い合わせへの対応を\n"
                                     "致しかねる場合がございます。\n"
                                     "あらかじめご了承ください。";
    // Built on the first call; later ones just move it.
    if (!m_notice) {
        BitmapLabel* const label = BitmapLabel::create(NOTICE, FONT_WORDS_S);
        label->setAlign(Align::left);
        const float height = label->contentSize().height;
        Node* const backing = ColourLayer::create({0, 0, 0, 128}, WIDTH, height);
        backing->setPosition(-MIDDLE, -height / 2);
        m_notice = engine::create<Node>();
        m_notice->addChild(backing);
        m_notice->addChild(label);
        addChild(m_notice);
    }
    m_notice->setPosition(MIDDLE, y);
}

void CCBScenePartsListShopGem::pressedListButton(CCBScenePartsListButton* row)
{
    if (!m_delegate || isDragged())
        return;
    if (row->getUserInfo()->boolean("enable"))
        m_delegate->pressedListButton(row->getUserInfo());
    else
        playSe(SE_REFUSED);
}

// ---- Coming and going

void CCBScenePartsListShopGem::menuSceneIdleAnimetion(Node*, Object* product)
{
    moveRow(product, CCB_TIMELINE_SCENEIDLE, MIDDLE);
}

void CCBScenePartsListShopGem::menuSceneInAnimetion(Node*, Object* product)
{
    moveRow(product, CCB_TIMELINE_SCENEIN, MIDDLE);
}

void CCBScenePartsListShopGem::menuSceneOutAnimetion(Node*, Object* product)
{
    // The notice ends at 160 + 320 = 480, a full width to the right of its place.
    moveRow(product, CCB_TIMELINE_SCENEOUT, MIDDLE + WIDTH);
}

// The notice moves with the last row.
void CCBScenePartsListShopGem::moveRow(Object* product, const char* timeline, float noticeX)
{
    CCBScenePartsButtonShopGem* const row = getButtonTag(as<Dictionary>(product)->integer("index"));
    if (!row)
        return;
    row->setVisible(true);
    row->runAnimationsForSequenceNamed(timeline);
    // back() is valid because a row was found. The move lasts as long as the row's timeline, so
    // both finish together, and the height is kept.
    if (row == m_rows.back())
        m_notice->run(moveTo(Timelines::of(row)->duration(timeline), {noticeX, m_notice->y()}));
}
