#pragma once

#include "ccb/parts/etc/EtcButtonList.h"

// The topics of the ranking event's help.
class CCBScenePartsListEventAdvice : public EtcButtonList {
public:
    static CCBScenePartsListEventAdvice* create();

protected:
    void contentMakeData() override;
    void dressRow(CCBScenePartsButtonEtc& row, const engine::Dictionary& entry) override;
};
