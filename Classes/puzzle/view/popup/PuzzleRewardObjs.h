#pragma once

#include "engine/draw/Texture.h"
#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PlacedLayout.h"

#include <optional>

// What a beaten enemy leaves. Each shows at the enemy and delivers when the player has it. `stock` is the place of the
// treasure counter on the field.

// The soul of a card, which shines for a moment and flies to the counter.
class PuzzleCardObj : public PuzzleObj {
public:
    PuzzleCardObj(engine::Node& field, engine::Point place, int rarity, engine::Point stock);
    void update(float seconds) override;

private:
    enum class Step { appearing, shining, flying };

    void gotoStock();

    int m_number; // of its layouts
    engine::Point m_stock;
    PlacedLayout m_soul;
    std::optional<PlacedLayout> m_shine;
    Step m_step = Step::appearing;
};

// A spirit, which turns into a light and flies to the counter.
class PuzzleItemObj : public PuzzleObj {
public:
    // It stays while `held`, which outlives it, is set.
    PuzzleItemObj(
        engine::Node& field, engine::Point place, const std::string& pictureId, engine::Point stock, const bool& held);
    static engine::Texture* picture(const std::string& pictureId); // null when there is none
    void update(float seconds) override;

private:
    enum class Step { shown, leaving, flying };

    void gotoStock();

    engine::Point m_stock;
    const bool& m_held;
    PlacedLayout m_item;
    Step m_step = Step::shown;
};

// A chest with its coins.
class PuzzleTresureObj : public PuzzleObj {
public:
    PuzzleTresureObj(engine::Node& field, engine::Point place, int coins);
    void update(float seconds) override;

private:
    PlacedLayout m_chest;
    bool m_leaving = false;
};
