#pragma once

#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/shop/ShopScreen.h"
#include "engine/ui/Button.h"
#include "save/SaveData.h"

// A room of the shop that offers one thing for gems: it asks, sends one request and tells what came of it.
class GemOfferScreen : public ShopScreen {
public:
    struct Offer {
        const char *marquee, *api;
        int price;
        const char* title;
        const char* question; // with the price
        const char* buyCaption;
        const char* notNeeded;
        const char* notNeededSound;
        // The names of the dialogs' buttons
        const char *buy, *cancel, *notNeededOk, *toGemShop, *boughtOk;
    };

protected:
    explicit GemOfferScreen(const Offer& offer);

    virtual bool isNeeded(const SavePlayerData& player) const = 0;
    virtual std::string footnote(const SavePlayerData& player) const { return {}; }
    virtual void completeRequest(ScreenRequest& request) {}
    // Takes what was bought into the player's record and says it in words.
    virtual std::string receive(const picojson::object& reply, SavePlayerData& player) = 0;
    virtual const char* screenAfterwards() const { return SCENE_SHOP; }

    void tellNotNeeded();

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

    const Offer& m_offer;

private:
    void buy();
    void bought(const QNHttpResponseData& reply);
    void show(const ScreenNotice& notice);                  // the offer, beside which the player may leave
    void tell(const std::string& news, const char* button); // what became of it

    engine::Ref<engine::Button> m_ccbBackButton;
    engine::Ref<DialogObj> m_dialog;
};
