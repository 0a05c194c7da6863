#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "util/Delegating.h"

#include <string>

class CCBScenePartsGachaLayout;
struct GachaLayoutElementData;

class CCBScenePartsListGachaDelegate {
public:
    virtual ~CCBScenePartsListGachaDelegate() = default;
    virtual void pressedListBanner(const char* layoutId) = 0;                // the offer's details
    virtual void pressedListGachaButoon(int type, std::string layoutId) = 0; // its draw
    virtual void pressedListOffer(int type, std::string layoutId) = 0;       // its rates
};

// One row of the gacha menu. It reports a press as {"buttonTag", "buttonType", "layoutId"}.
class CCBScenePartsGachaMenuItem : public CCBScenePartsListButton, public CCBScenePartsListButtonDelegate {
public:
    enum ButtonTag { DETAIL = 1000, DRAW = 2000, RATES = 3000 };

    static CCBScenePartsGachaMenuItem* create();

    // Its origin is its middle. An offer of an unknown type takes no room.
    void make(const GachaLayoutElementData& offer);
    void setButtonsTouchEnabled(bool enabled) { m_buttonsTouchEnabled = enabled; }
    void pressedListButton(CCBScenePartsListButton* button) override;

private:
    void setUpButtons(const CCBScenePartsGachaLayout& banner);

    int m_type = 0;
    std::string m_layoutId;
    bool m_buttonsTouchEnabled = false;
};

// The offers that are open now, one below the other; in the tutorial only its own.
class CCBScenePartsListGacha : public CCBScenePartslListContainer,
                               public CCBScenePartsListButtonDelegate,
                               public Delegating<CCBScenePartsListGachaDelegate> {
public:
    static CCBScenePartsListGacha* create();

    int getGachaMenuType() const { return 0; }                         // there is one menu
    void setTutorialFlag(bool tutorial) { m_tutorialFlag = tutorial; } // for the next reload
    void setButtonsTouchEnabled(bool enabled);

    void pressedListButton(CCBScenePartsListButton*) override {}
    void pressedListButton(engine::Dictionary* report) override;

protected:
    void contentMakeData() override;
    void createAllCell() override;

private:
    bool m_tutorialFlag = false;
};
