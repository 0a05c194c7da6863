#pragma once

#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "records/GoodsListDeliverData.h"
#include "util/Delegating.h"

class CCBScenePartsListGoodsBoxDelegate {
public:
    virtual ~CCBScenePartsListGoodsBoxDelegate() = default;
    virtual void pressedGet(const GoodsListData& goods) = 0;
};

// One kind of goods: its picture, name and count, and the button that uses or explains it.
class CCBScenePartsGoodsInfo : public engine::Node,
                               public engine::LayoutBound,
                               public Delegating<CCBScenePartsListGoodsBoxDelegate> {
public:
    static CCBScenePartsGoodsInfo* create();

    void setGoodsInfomation(const GoodsListData& goods);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedGet(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbIcon;
    engine::Ref<engine::TextLabel> m_ccbName;
    engine::Ref<engine::BitmapLabel> m_ccbCount;
    engine::Ref<engine::Button> m_ccbGetButton;
    GoodsListData m_data;
};

// A row for each entry of GoodsListDeliverData, the greatest key first.
class CCBScenePartsListGoodsBox : public ListTint<engine::Layer> {
public:
    static CCBScenePartsListGoodsBox* create();

    void refresh(CCBScenePartsListGoodsBoxDelegate* delegate); // who hears the rows
    int getContentMax() const { return childCount(); }
    static float createCaption(engine::Node* node, float y, const std::string& text); // below y; answers its height
};
