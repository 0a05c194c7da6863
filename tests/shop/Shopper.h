#pragma once

#include "framework/MyStoreHandler.h"
#include "save/SaveData.h"
#include "tests/phone/Playing.h"

// A player on my page, on a phone whose store answers by itself and keeps what it has sold until the game takes it.
class Shopper : public Playing {
public:
    Shopper();

    // The server's answer to the player; nothing for a refusal.
    std::optional<server::JsonObject> ask(const std::string& path, const std::string& body);
    int resultOf(const std::string& path, const std::string& body);
    void setOnServer(const std::string& value, int number); // of the player; the game learns of it at its next load
    int onServer(const std::string& value);
    static SavePlayerData player();

    void sell(const std::string& product); // the store has taken the money

    int storeAnswer = PURCHASED;
    int sold = 0;

private:
    struct Sale {
        std::string product, receipt;
    };
    std::vector<Sale> m_waiting;
};
