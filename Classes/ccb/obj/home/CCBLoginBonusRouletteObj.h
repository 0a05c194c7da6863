#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"

#include <array>
#include <picojson.h>

// The wheel of the daily roulette. Its eight fields show five keys; for each field one timeline spins to it and one
// stops there at once.
class CCBLoginBonusRouletteObj : public ScenePart {
public:
    static CCBLoginBonusRouletteObj* create();

    static bool isRouletteSequence(std::string_view timeline);
    // Keys with two fields take one or the other by the variant, 0 or 1.
    static std::string getRouletteSpinSequenceName(std::string_view key, int variant, bool stop);

    // Each field gets the picture of its key's number in that column.
    void showNumbers(const picojson::object& keys, const char* column, std::string (*pictureOf)(int number));

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, 8> m_numbers;
};
