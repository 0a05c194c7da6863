#pragma once

#include "ccb/scene/gacha/GachaScreen.h"
#include "records/GoodsListDeliverData.h"

// Cards and items for friend points, up to ten at once.
class CCBSceneGachaFriend : public GachaScreen {
public:
    static CCBSceneGachaFriend* create();
    CCBSceneGachaFriend() : GachaScreen(GACHA_FRIEND) {}

protected:
    Offer makeOffer(DialogObj& dialog, int points) override;
};

// One, 11 or 22 cards for gems, as the offer of GachaRareWarriorData says. Also the tutorial's draw.
class CCBSceneGachaRareWarrior : public GachaScreen {
public:
    static CCBSceneGachaRareWarrior* create();
    CCBSceneGachaRareWarrior() : GachaScreen(GACHA_RARE) {}

protected:
    Offer makeOffer(DialogObj& dialog, int gems) override;
};

// A few cheap draws for new players.
class CCBSceneGachaBeginners : public GachaScreen {
public:
    static CCBSceneGachaBeginners* create();
    CCBSceneGachaBeginners() : GachaScreen(GACHA_BEGINNER) {}

protected:
    Offer makeOffer(DialogObj& dialog, int gems) override;
    void readCounters(const picojson::object& reply) override;
};

// The draws that a serial code has opened, free or for gems.
class CCBSceneGachaSerialCode : public GachaScreen {
public:
    static CCBSceneGachaSerialCode* create();
    CCBSceneGachaSerialCode() : GachaScreen(GACHA_SERIAL) {}

protected:
    Offer makeOffer(DialogObj& dialog, int gems) override;
    void readCounters(const picojson::object& reply) override;
};

// Price and number of cards change with each draw.
class CCBSceneGachaStep : public GachaScreen {
public:
    static CCBSceneGachaStep* create();
    CCBSceneGachaStep() : GachaScreen(GACHA_STEP) {}

protected:
    Offer makeOffer(DialogObj& dialog, int gems) override;
    void readCounters(const picojson::object& reply) override;
};

// A draw for a ticket of the present box.
class CCBSceneGachaTicket : public GachaScreen {
public:
    static inline GoodsListData g_nGachaTicketGoodsData; // set before opening

    static CCBSceneGachaTicket* create();
    CCBSceneGachaTicket() : GachaScreen(GACHA_TICKET) {}

protected:
    std::string title() const override { return g_nGachaTicketGoodsData.name; }
    Offer makeOffer(DialogObj& dialog, int) override;
    void addClosingLines(DialogObj&) override {}
    ScreenRequest drawRequest() override;
    void onExit() override { g_nGachaTicketGoodsData.goods_id = -1; }
};
