#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Button.h"
#include "records/GachaLayoutData.h"

class CCBGachaGiftObj;

// The road of every draw: a dialog with the offer, a question, a look whether the server is there, the draw, and on to
// the shrine. A draw is never sent twice; after a failure the home screen loads what the server has.
//
// A gacha is a row of the table of kinds, the offer that it makes and the lines that tell of it.
class GachaScreen : public FooterScreen {
public:
    void update(float seconds) override;

protected:
    // What the player can pay for now.
    struct Offer {
        bool single = false; // has the button for one draw
        int price = 0, cards = 1;
        int batch = 0; // the cards of the button for many; 0 without it
        int batchPrice = 0;
        bool batchBringsGift = false; // if the gacha has one
        std::string id = {};          // for the kinds that name their offer
    };

    explicit GachaScreen(GachaType type);
    ~GachaScreen() override;

    // Adds the lines between the title and the buttons. `funds` are in the gacha's currency.
    virtual Offer makeOffer(DialogObj& dialog, int funds) = 0;
    virtual std::string title() const;
    virtual void addClosingLines(DialogObj& dialog);
    virtual ScreenRequest drawRequest(); // its path, its body and the codes of its own
    virtual void readCounters(const picojson::object& reply) {}

    void openNotice(const std::string& title, const std::string& text, const std::string& button); // OK leads back
    bool isTutorial() const { return m_isTutorial; }

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    struct Kind;
    static const Kind& kindOf(GachaType type);

    void openOfferDialog();
    void addButtons(DialogObj& dialog);
    engine::Node* createGachaGiftObj();
    void choose(int count, int price);
    void openCautionDialog();
    void drawingGacha();
    void send(ScreenRequest request, std::function<void(const picojson::object& reply)> done);
    void takeDraw(const picojson::object& reply);
    template <int stage>
    void pressedDebug(engine::Object*, unsigned)
    {
        m_forcedStage = stage;
    }

    const Kind& m_kind;
    engine::Ref<engine::Button> m_ccbBackButton;
    engine::Ref<engine::Node> m_ccbDialogNode, m_ccbNodeTutorialArrow1;
    engine::Ref<DialogObj> m_dialog; // one at a time
    engine::Ref<CCBGachaGiftObj> m_gift;
    int64_t m_giftEnd = 0;

    Offer m_offer;
    int m_funds = 0;
    int m_count = 0, m_price = 0; // of the chosen draw
    int64_t m_triggerTime = -1;   // once it is confirmed
    int m_forcedStage = -1;
    bool m_isTutorial = false;
};
