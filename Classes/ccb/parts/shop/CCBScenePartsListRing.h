#pragma once

#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/parts/shop/CCBScenePartsButtonRing.h"

class CCBScenePartsListRingDelegate {
public:
    virtual ~CCBScenePartsListRingDelegate() = default;
    virtual void pressedTrade(CCBScenePartsButtonRing* row) = 0;
};

// The cards of RingData, a row for each, above a note on where rings come from.
class CCBScenePartsListRing : public CCBScenePartslListContainer, private CCBScenePartsButtonRingDelegate {
public:
    static CCBScenePartsListRing* create();

    void setDelegate(CCBScenePartsListRingDelegate* delegate) { m_delegate = delegate; }
    CCBScenePartsListRingDelegate* getDelegate() const { return m_delegate; }
    void setTouchButtonEnabled(bool enabled) { m_touchButtonEnabled = enabled; }

    void resetContent() { reloadContainer(); }
    void updateContent(); // the player's rings have changed

protected:
    void contentMakeData() override;
    void createAllCell() override;
    void menuSceneOutAnimetion(engine::Node* list, engine::Object* content) override;

private:
    void pressedTrade(CCBScenePartsButtonRing* row) override;
    void stackRows();

    CCBScenePartsListRingDelegate* m_delegate = nullptr;
    std::vector<engine::Ref<CCBScenePartsButtonRing>> m_rows;
    bool m_touchButtonEnabled = false;
};
