#pragma once

#include "framework/MyStoreHandler.h"
#include "save/SaveData.h"
#include "tests/phone/Playing.h"

// A player on my page, on a phone whose store answers by itself and keeps what it has sold until the game takes it.
class Shopper : public Playing {
public:
    Shopper();

    void sell(const std::string& product); // the store has taken the money

    int storeAnswer = PURCHASED;
    int sold = 0;

private:
    struct Sale {
        std::string product, receipt;
    };
    std::vector<Sale> m_waiting;
};
