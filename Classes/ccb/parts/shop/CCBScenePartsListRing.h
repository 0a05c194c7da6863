#pragma once

#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/parts/shop/CCBScenePartsButtonRing.h"
#include "util/Delegating.h"

class CCBScenePartsListRingDelegate {
public:
    virtual ~CCBScenePartsListRingDelegate() = default;
    virtual void pressedTrade(CCBScenePartsButtonRing* row) = 0;
};

// The cards of RingData, a row for each, above a note on where rings come from.
class CCBScenePartsListRing : public CCBScenePartslListContainer,
                              private CCBScenePartsButtonRingDelegate,
                              public Delegating<CCBScenePartsListRingDelegate> {
public:
    static CCBScenePartsListRing* create();

    void setTouchButtonEnabled(bool enabled) { m_touchButtonEnabled = enabled; }

    void resetContent() { reloadContainer(); }
    void updateContent(); // the player's rings have changed

protected:
    void contentMakeData() override;
    void createAllCell() override;

private:
    void pressedTrade(CCBScenePartsButtonRing* row) override;
    void stackRows();

    std::vector<engine::Ref<CCBScenePartsButtonRing>> m_rows;
    bool m_touchButtonEnabled = false;
};
