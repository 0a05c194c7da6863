#pragma once

#include "engine/node/Sprite.h"

#include <array>
#include <string>

class CharacterParameter;

// Four souls in a row: the limit breaks that a card has done, those that are about to be added, and those still
// possible.
class LimitBreakCountObj : public engine::Node {
public:
    static LimitBreakCountObj* create();

    void initializeParameter(CharacterParameter* card, int added);
    void initializeParameterByAllBlank();
    static std::string getIconStr(int rarity); // of a limit break that is done
    static int getIconNumber(int rarity);      // which all pictures of limit breaks of that rarity carry

private:
    void show(int slot, const std::string& picture);

    std::array<engine::Ref<engine::Sprite>, 4> m_icons;
};
