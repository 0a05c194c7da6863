#pragma once

#include "ccb/parts/etc/EtcButtonList.h"

// The entries of the other menu that the server offers, each with its "menuIndex" and "name".
class CCBScenePartsListEtc : public EtcButtonList {
public:
    static CCBScenePartsListEtc* create();

protected:
    void contentMakeData() override;
    void dressRow(CCBScenePartsButtonEtc& row, const engine::Dictionary& entry) override;
};

// The topics of the level of the help that is on show.
class CCBScenePartsListEtcAdvice : public EtcButtonList {
public:
    static CCBScenePartsListEtcAdvice* create();

protected:
    void contentMakeData() override;
    void dressRow(CCBScenePartsButtonEtc& row, const engine::Dictionary& entry) override;
};

// Has no rows: the option screen puts its panel into it.
class CCBScenePartsListEtcOption : public CCBScenePartslListContainer {
public:
    static CCBScenePartsListEtcOption* create();

    void enter() override;
};
