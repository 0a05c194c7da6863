#pragma once

#include "ccb/parts/card/StatusPopUp.h"
#include "engine/ui/Slider.h"

struct MasterItemData;

// An item's name and where it is found, with a top and a bottom button.
class CCBScenePartsPopItemReference : public StatusPopUp {
public:
    static CCBScenePartsPopItemReference* create();

    void setParameter(int inventoryId);
    void setParameterFromSerialId(const std::string& serialId);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    virtual void showKind(const MasterItemData& kind);

    engine::Ref<engine::TextLabel> m_ccbLabelName, m_ccbLabelGetText;

private:
    void show(ThumbnailSprite* item);

    engine::Ref<engine::Node> m_ccbNodeThumbnailPos;
};

// A count between 1 and a maximum under a plus and a minus button. A tap steps by one; holding runs faster and faster.
class HeldCount {
public:
    explicit HeldCount(int maximum = 1) : m_maximum(std::max(maximum, 1)) {}

    int count() const { return static_cast<int>(m_value); }
    double value() const { return m_value; }
    int maximum() const { return m_maximum; }
    void set(double value) { m_value = std::clamp<double>(value, 1, m_maximum); }

    void press(int direction); // 1 or -1
    void release();
    void letGo() { m_direction = 0; } // without the step of a tap
    bool update(double seconds);      // whether it has moved

private:
    int m_maximum, m_direction = 0;
    double m_value = 1, m_heldTime = 0;
};

// Asks how many of a stack are to be sold. OK is its top button and cancel its bottom one.
class CCBScenePartsPopItemSell : public StatusPopUp {
public:
    static CCBScenePartsPopItemSell* create();
    CCBScenePartsPopItemSell() { setEnabled(false); }

    void setParameter(int inventoryId); // the count is 1
    void setTotalCount(double count);
    int getTotalCount() const { return m_count.count(); }
    void letGo() { m_count.letGo(); } // of the plus and minus buttons

    void update(float seconds) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void createSlider();
    void actionSlider(engine::Object* sender, unsigned event);
    void pressedIncreaseButton(engine::Object* sender, unsigned event) { pressedStep(1, event); }
    void pressedDecreaseButton(engine::Object* sender, unsigned event) { pressedStep(-1, event); }
    void pressedStep(int direction, unsigned event);
    void showCount();

    engine::Ref<engine::BitmapLabel> m_ccbLabelSellNumber, m_ccbSellOnePriceLabel, m_ccbSellTotalPriceLabel;
    engine::Ref<engine::Node> m_ccbSliderNode, m_ccbThubnailNode;
    engine::Ref<engine::Slider> m_slider; // made for the first item
    HeldCount m_count;
    int m_onePrice = 0;
};
