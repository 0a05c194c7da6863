#pragma once

#include "ccb/scene/shop/GemOfferScreen.h"

// Sells more room of one kind, up to a limit.
class ExpansionScreen : public GemOfferScreen {
public:
    struct Room {
        int SavePlayerData::*size;
        const char* sizeInReply;
        int largestToExpand;
        const char* news; // with the old size and the new
    };

protected:
    ExpansionScreen(const Offer& offer, const Room& room) : GemOfferScreen(offer), m_room(room) {}

    bool isNeeded(const SavePlayerData& player) const override { return player.*m_room.size <= m_room.largestToExpand; }
    std::string footnote(const SavePlayerData& player) const override;
    std::string receive(const picojson::object& reply, SavePlayerData& player) override;

private:
    const Room& m_room;
};

// Room for five more cards. The screen for a full box hands on where the player wanted to go.
class CCBSceneShopExpansionBox : public ExpansionScreen {
public:
    static CCBSceneShopExpansionBox* create();
    CCBSceneShopExpansionBox();

protected:
    const char* screenAfterwards() const override;
};

// One more team.
class CCBSceneShopExpansionDeck : public ExpansionScreen {
public:
    static CCBSceneShopExpansionDeck* create();
    CCBSceneShopExpansionDeck();

protected:
    std::string receive(const picojson::object& reply, SavePlayerData& player) override;
};
