#pragma once

#include "ccb/parts/friend/RowList.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

// The row of a rival: leader, name, rank, battles, wins, and a mark while he offers a battle.
class CCBScenePartsButtonRival : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonRival* create();

    void show(const engine::Dictionary& rival, ThumbnailSprite* leader);
    ThumbnailSprite* getLeader() const;

    engine::Ref<engine::Button> m_ccbButton;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_ccbUserName;
    engine::Ref<engine::BitmapLabel> m_ccbUserRank, m_ccbBattleCount, m_ccbWinCount, m_ccbLabelPlayerTitle;
    engine::Ref<engine::Node> m_ccbThumbnail, m_ccbOfferAlert, m_ccbNodeBattleBefore, m_ccbNodeBattleAfter;
};

class CCBScenePartsListRivalDelegate : public ThumbnailSpriteDelegate {
public:
    virtual void selectRival(engine::Dictionary* rival, int tag) = 0;
};

// The rivals that its owner hands it. Nothing is reported while its touch is off.
class CCBScenePartsListRival : public RowList, public Delegating<CCBScenePartsListRivalDelegate> {
public:
    static CCBScenePartsListRival* create();
    CCBScenePartsListRival() : RowList(110) {}

    using RowList::reloadContainer;
    // Dictionaries of players with "index", "totalBattleCount", "winCount" and "battleOffer".
    void reloadContainer(engine::Array* rivals);
    void sortList(SortTargetButtonList target);
    CCBScenePartsButtonRival* getButtonTag(int tag) const { return child<CCBScenePartsButtonRival>(tag); }

    void setTouchEnabled(bool on) override;
    void myUpdate(float) {}
    void setDebug(bool); // shows seven rows, and the next time all

    void pressedListButton(CCBScenePartsListButton* row) override;

protected:
    ThumbnailSpriteDelegate* listener() const override { return m_isTouchEnabled ? m_delegate : nullptr; }
    void contentMakeData() override;
    void createAllCell() override;

private:
    static SortOrderValueButtonList calcSortOrder(
        const engine::Dictionary& rival, const CharacterParameter& leader, int tag);

    engine::Ref<engine::Array> m_rivals;
    std::vector<SortOrderValueButtonList> m_sortOrderValues;
    bool m_isDebug = false, m_isTouchEnabled = false;
};
