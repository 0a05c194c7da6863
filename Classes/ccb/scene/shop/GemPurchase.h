#pragma once

#include "ccb/dialog/DialogObj.h"
#include "engine/core/Values.h"
#include "framework/MyStoreHandler.h"

#include <functional>

class CCBSceneLayer;

// One pack of gems from the player's choice to the last dialog: the server is told, the store takes the money, and the
// screen's purchase queue fetches the gems. It lies on the screen's fitted area and shows its dialogs there.
class GemPurchase : public engine::Node, public MyStoreHandler, private DialogObjDelegate {
public:
    // After `broken` the player's state has to be loaded anew.
    using Ended = std::function<void(bool broken)>;

    // A pack that would give the player more than `mostGems` is refused.
    GemPurchase(CCBSceneLayer* screen, int mostGems, Ended ended);

    void start(const engine::Dictionary& product, int ageGroup); // a row of the product list
    void tellCancelled();
    // The screen asks this before its base, which would leave for home after the gems have come.
    bool answerButton(const std::string& name);

private:
    void announce();
    void openStore();
    void callbackFunc(int result) override;
    void processPayment(float seconds);
    void scheduledTransactionCheck(float seconds);

    void tell(const char* text, const char* button);
    void pressedDialogButtonName(std::string name) override;

    CCBSceneLayer* const m_screen;
    const int m_mostGems;
    const Ended m_ended;

    std::string m_productId;
    int m_price = 0, m_volume = 0, m_ageGroup = 0;
    int m_storeResult = 0;
    engine::Ref<DialogObj> m_dialog;
};
