#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"

#include <array>

class CCBScenePartsButtonRing;

int ownedRings();

class CCBScenePartsButtonRingDelegate {
public:
    virtual ~CCBScenePartsButtonRingDelegate() = default;
    virtual void pressedTrade(CCBScenePartsButtonRing* row) = 0;
};

// The base of the rows of the ring exchange.
class CCBScenePartsButtonRing : public CCBScenePartsListButton {
public:
    virtual void createRingInfo(const engine::Dictionary& content) = 0; // its "index" is a place in RingData::cardList
    virtual void updateRingInfo() = 0;                                  // the player's rings have changed

    CCBScenePartsButtonRingDelegate* m_ringDelegate = nullptr;
    // The offer of a row that shows a card
    std::string m_itemNo, m_serialId;
    int m_ringNum = 0;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void takeOffer(const engine::Dictionary& content);
    bool enableIfAffordable(engine::Button* exchange); // dims the row when it is not

private:
    void pressedTrade(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbOffsetNode;
};

// A card in large, with what it can become.
class CCBScenePartsButtonRingRareCard : public CCBScenePartsButtonRing {
public:
    static CCBScenePartsButtonRingRareCard* create();

    void createRingInfo(const engine::Dictionary& content) override;
    void updateRingInfo() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showMarks(int rarity, int attributes);
    void showAwakenedValues();
    void showIdleFigure();

    engine::Ref<engine::Sprite> m_ccbCard, m_ccbExchangeMark, m_ccbCharaCardSmall;
    std::array<engine::Ref<engine::Sprite>, 5> m_attributeMarks;
    std::array<engine::Ref<engine::Sprite>, 3> m_rarityMarks;
    engine::Ref<engine::TextLabel> m_ccbCharacterName, m_ccbCrownName;
    std::array<engine::Ref<engine::TextLabel>, 3> m_values; // HP, attack and recovery
    engine::Ref<engine::BitmapLabel> m_ccbButtonText;
    engine::Ref<engine::Button> m_ccbButtonChallenge;
    engine::Ref<engine::Node> m_figurePlace;
};

// A card's icon and name.
class CCBScenePartsButtonRingCommonCard : public CCBScenePartsButtonRing {
public:
    static CCBScenePartsButtonRingCommonCard* create();

    void createRingInfo(const engine::Dictionary& content) override;
    void updateRingInfo() override { enableIfAffordable(m_ccbButtonChallenge); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_ccbCard;
    engine::Ref<engine::TextLabel> m_ccbCharacterName, m_ccbNumOfRingsAbleToExchange;
    engine::Ref<engine::BitmapLabel> m_ccbRingNum;
    engine::Ref<engine::Button> m_ccbButtonChallenge;
};

// The rings that the player has.
class CCBScenePartsButtonRingHeader : public CCBScenePartsButtonRing {
public:
    static CCBScenePartsButtonRingHeader* create();

    void createRingInfo(const engine::Dictionary&) override { updateRingInfo(); }
    void updateRingInfo() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbRingNum;
};

// The picture "bannerName" of the exchange's archive.
class CCBScenePartsButtonRingBanner : public CCBScenePartsButtonRing {
public:
    static CCBScenePartsButtonRingBanner* create();

    void createRingInfo(const engine::Dictionary& content) override;
    void updateRingInfo() override {}

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Node> m_ccbBannerNode;
};
