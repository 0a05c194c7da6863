#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/ScrollView.h"

class CCBScrollbarObj;

// The rates of GachaParcentData as a list of the game's own.
class CCBSceneGachaPercent : public FooterScreen {
public:
    // Set before opening, for a way back to the gacha of that ticket.
    static inline bool g_bReturnToGachaTicket = false;
    static inline int g_bReturnToGachaTicketGoodsId = -1;

    static CCBSceneGachaPercent* create();
    CCBSceneGachaPercent();
    ~CCBSceneGachaPercent() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onExit() override;

private:
    engine::Ref<engine::ScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
};
