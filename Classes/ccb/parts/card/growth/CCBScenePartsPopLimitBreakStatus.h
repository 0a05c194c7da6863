#pragma once

#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/parts/card/StatusPopUp.h"

// The pop-up of a card that is to grow: with the limit breaks it has done.
class CCBScenePartsPopLimitBreakStatus : public CCBScenePartsPopStatus {
public:
    static CCBScenePartsPopLimitBreakStatus* create();
    CCBScenePartsPopLimitBreakStatus();

    void setParameter(int inventoryId) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<LimitBreakCountObj> m_limitBreakObj;
};
