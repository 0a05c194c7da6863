/*
 * Runs two item pop-ups, one that describes an item and one that picks a number to sell. In the
 * second, the slider and both buttons change one HeldCount, and showCount() writes it back to the
 * labels and the slider. A button only sets a direction on touch down; update() then moves the
 * count frame by frame while it is held. setParameter() has to come first, since it makes the
 * slider and starts the updates.
 */
#include "ccb/parts/card/ItemPopUps.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/card/CardLabels.h"
#include "common/MasterRows.h"

#include <cmath>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopItemReference);
LAYOUT_CLASS(CCBScenePartsPopItemSell);

// ---- What an item is

void CCBScenePartsPopItemReference::bindLayout(LayoutBindings& layout)
{
    StatusPopUp::bindLayout(layout);
    layout.member("_ccbLabelName", m_ccbLabelName);
    layout.member("_ccbNodeThumbnailPos", m_ccbNodeThumbnailPos);
    layout.member("_ccbLabelGetText", m_ccbLabelGetText);
    layout.optional("_ccbLabelTopButtonText", m_captions[TOP]);
    layout.optional("_ccbLabelBottomButtonText", m_captions[BOTTOM]);
    layout.control("pressedItemButtonTop:", &StatusPopUp::pressedButtonTop);
    layout.control("pressedItemButtonBottom:", &StatusPopUp::pressedButtonBottom);
}

void CCBScenePartsPopItemReference::setParameter(int inventoryId)
{
    show(ThumbnailSprite::createItemWithInventoryId(inventoryId));
}

void CCBScenePartsPopItemReference::setParameterFromSerialId(const std::string& serialId)
{
    show(ThumbnailSprite::createItemWithSerialId(serialId));
}

void CCBScenePartsPopItemReference::show(ThumbnailSprite* item)
{
    // Without an item, the texts come from this default row and the thumbnail's place is emptied.
    MasterItemData kind;
    if (item)
        master().getItemData(item->getSerialId(), &kind);
    showThumbnail(m_ccbNodeThumbnailPos, item);
    showKind(kind);
}

void CCBScenePartsPopItemReference::showKind(const MasterItemData& kind)
{
    showText(m_ccbLabelName, kind.name);
    showText(m_ccbLabelGetText, kind.get_text);
}

// ---- A count under the player's finger

static constexpr double LONGEST_TAP = 0.25; // seconds

void HeldCount::press(int direction)
{
    m_direction = direction;
    m_heldTime = 0;
}

void HeldCount::release()
{
    // update() hasn't moved the count during so short a press, so the step is made here. It starts
    // from the whole count: 4.7 goes to 5 or to 3.
    if (m_heldTime < LONGEST_TAP)
        set(count() + m_direction);
    letGo();
}

bool HeldCount::update(double seconds)
{
    static constexpr double HURRY = 2; // seconds

    m_heldTime += seconds;
    if (m_direction == 0 || m_heldTime < LONGEST_TAP)
        return false;
    // The speed grows with the time held: 5 a second after 1 second, nearly 17 just before 2, then
    // 33 at 2, where the power changes to 3, and 109 at 3.
    const double perSecond = 1 + 4 * std::pow(m_heldTime, m_heldTime < HURRY ? 2 : 3);
    set(m_value + m_direction * perSecond * seconds);
    // Also true at either end of the range, where the clamped value stays as it is.
    return true;
}

// ---- How many are sold

void CCBScenePartsPopItemSell::bindLayout(LayoutBindings& layout)
{
    StatusPopUp::bindLayout(layout);
    layout.member("_ccbLabelSellNumber", m_ccbLabelSellNumber);
    layout.member("_ccbSliderNode", m_ccbSliderNode);
    layout.member("_ccbThubnailNode", m_ccbThubnailNode);
    layout.member("_ccbSellOnePriceLabel", m_ccbSellOnePriceLabel);
    layout.member("_ccbSellTotalPriceLabel", m_ccbSellTotalPriceLabel);
    layout.member("_ccbOkButton", m_buttons[TOP]);
    layout.member("_ccbCancelButton", m_buttons[BOTTOM]);
    layout.control("pressedMinus:", &CCBScenePartsPopItemSell::pressedDecreaseButton);
    layout.control("pressedPlus:", &CCBScenePartsPopItemSell::pressedIncreaseButton);
    layout.control("pressedOK", &StatusPopUp::pressedButtonTop);
    layout.control("pressedCancel", &StatusPopUp::pressedButtonBottom);
}

void CCBScenePartsPopItemSell::setParameter(int inventoryId)
{
    ThumbnailSprite* const item = ThumbnailSprite::createItemWithInventoryId(inventoryId);
    showThumbnail(m_ccbThubnailNode, item);
    m_onePrice = item ? item->getPrice() : 0;
    // A new HeldCount starts at 1 and forgets a hold on the last item. Its maximum is at least 1,
    // even without an item.
    m_count = HeldCount(item ? item->getHavingNumber() : 1);
    if (!m_slider)
        createSlider();
    // The slider is kept from item to item, so its range is set anew each time, before showCount()
    // moves the knob.
    m_slider->setMaximum(m_count.maximum());
    showNumber(m_ccbSellOnePriceLabel, m_onePrice);
    showCount();
    scheduleUpdate();
}

void CCBScenePartsPopItemSell::createSlider()
{
    FrameCache& frames = FrameCache::shared();
    frames.addSheet("images/layout/ccbMenuPartsC.plist");
    m_slider = Slider::create(frames.frame("track2.png"), frames.frame("track1.png"), frames.frame("track_knob.png"));
    m_slider->setMinimum(1);
    m_slider->addTarget({this, &CCBScenePartsPopItemSell::actionSlider}, VALUE_CHANGED);
    // Without a node to sit in, the slider still exists, so setParameter() can go on using it.
    if (!m_ccbSliderNode)
        return;
    m_ccbSliderNode->addChild(Sprite::createWithFrameName("track_back.png"));
    m_ccbSliderNode->addChild(m_slider);
}

void CCBScenePartsPopItemSell::setTotalCount(double count)
{
    m_count.set(count);
    showCount();
}

void CCBScenePartsPopItemSell::showCount()
{
    showNumber(m_ccbLabelSellNumber, m_count.count());
    // Widened before multiplying: 100,000 pieces at 30,000 make 3,000,000,000, more than a 32-bit
    // int holds.
    showNumber(m_ccbSellTotalPriceLabel, int64_t{m_onePrice} * m_count.count());
    if (m_slider)
        m_slider->setValue(static_cast<float>(m_count.value()));
}

void CCBScenePartsPopItemSell::actionSlider(Object*, unsigned)
{
    // While the pop-up is disabled, the count stays and the knob is put back to it.
    setTotalCount(getEnabled() ? m_slider->value() : m_count.value());
}

void CCBScenePartsPopItemSell::pressedStep(int direction, unsigned event)
{
    if (!getEnabled() || event == TOUCH_CANCELLED) {
        // A cancelled touch ends the hold without the step that release() makes for a tap.
        m_count.letGo();
    } else if (event == TOUCH_DOWN) {
        playSe(SE_TAP);
        m_count.press(direction);
    } else {
        m_count.release();
        showCount();
    }
}

void CCBScenePartsPopItemSell::update(float seconds)
{
    // While the pop-up is disabled, a hold only pauses; letGo() ends it.
    if (getEnabled() && m_count.update(seconds))
        showCount();
}
