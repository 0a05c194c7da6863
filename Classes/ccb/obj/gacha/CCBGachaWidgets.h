#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"

#include <array>
#include <cstdint>

// The small pieces of the gacha screens, each with a layout of its own.

// How many draws a beginner has left.
class CCBGachaBeginnerCounterObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBGachaBeginnerCounterObj* create();

    void setCount(int count);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbCountText;
};

// The badge on a draw button that brings a gift, with the time for which it does.
class CCBGachaGiftObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBGachaGiftObj* create();

    void setTimeText(int64_t seconds);
    void setGiftTexture(const std::string& serialId); // keeps its picture when the card has none

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbLabelTime;
    engine::Ref<engine::Sprite> m_ccbSpriteGift;
};

// A soul that leaps out of the shrine. Its timeline does all.
class CCBGachaSoulMoveObj : public engine::Node {
public:
    static CCBGachaSoulMoveObj* create();
};

// ---- The rows of the rate list

class CCBGachaPercentCaptionObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBGachaPercentCaptionObj* create();

    void setName(std::string_view name);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbName;
};

// A rarity and its chance.
class CCBGachaRarityPercentObj : public CCBGachaPercentCaptionObj {
public:
    static CCBGachaRarityPercentObj* create();

    void setPercent(int percent, bool isRaised);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbPer;
};

// The heading over the cards of a rarity.
class CCBGachaRarityNameObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBGachaRarityNameObj* create();

    void setRarity(int rarity);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, 8> m_ccbRarities;
};

// A card that can be drawn.
class CCBGachaWarriorListObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBGachaWarriorListObj* create();

    void setName(std::string_view name);
    void setRegion(int attribute); // from 1

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_ccbName;
    std::array<engine::Ref<engine::BitmapLabel>, 5> m_ccbRegions;
};
