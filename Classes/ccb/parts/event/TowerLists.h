#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/parts/event/EventPrize.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

// What tower points buy.
struct TowerExchangeEntry {
    int reward_id = 0;
    EventPrize prize;
    std::string name;
    int64_t num = 0; // its price
    int limit = 0, received_num = 0;
};

// What a distance brings.
struct TowerDistanceEntry {
    EventPrize prize;
    std::string text;
    int64_t reaching = 0;
    bool received = false;
};

// What the rows of both lists show: a picture, a name and a number.
struct TowerRowFace {
    void bind(engine::LayoutBindings& layout);
    void show(const EventPrize& prize, const std::string& text, int64_t value) const;

    engine::Ref<engine::Sprite> thumbnail;
    engine::Ref<engine::TextLabel> name;
    engine::Ref<engine::BitmapLabel> number;
};

// An offer: to be had, too dear, or sold out.
class CCBTowerChangeObj : public CCBScenePartsListButton {
public:
    static CCBTowerChangeObj* create();

    void show(const TowerExchangeEntry& offer, int64_t points);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    TowerRowFace m_face;
    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::Sprite> m_iconOrb;
    engine::Ref<engine::BitmapLabel> m_ccbNumExchange, m_textMoneyCount, m_textExchangeTogo, m_textExchangeTim;
    engine::Ref<engine::BitmapLabel> m_ccbAfterGetText, m_ccbShyOfText;
};

// A distance's reward, in shadow once it has been given.
class CCBTowerDistanceObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBTowerDistanceObj* create();

    void show(const TowerDistanceEntry& reward);

protected:
    void bindLayout(engine::LayoutBindings& layout) override { m_face.bind(layout); }

private:
    TowerRowFace m_face;
};

// The base of the tower's two lists: rows of one layout at a fixed pitch, tagged with their entry's index.
class TowerList : public CCBScenePartslListContainer {
protected:
    struct Rows {
        const char* layout;
        float pitch;
        float drop; // from the upper edge of a row's room to its middle
    };
    explicit TowerList(Rows rows) : m_rows(rows) {}

    virtual size_t countEntries() const = 0;
    virtual void fillRow(engine::Node* row, int index) = 0;

    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;

private:
    const Rows m_rows;
};

// The offers of CCBSceneQuestTowerChange. A pressed row tells its index as "id" of its user info.
class CCBScenePartsListTowerChange : public TowerList,
                                     private CCBScenePartsListButtonDelegate,
                                     public Delegating<CCBScenePartsListButtonDelegate> {
public:
    static CCBScenePartsListTowerChange* create();
    CCBScenePartsListTowerChange();

    void ResetButton() { createAllCell(); } // after an exchange; the list stays where it is

protected:
    size_t countEntries() const override;
    void fillRow(engine::Node* row, int index) override;

private:
    void pressedListButton(CCBScenePartsListButton* row) override;
};

// The rewards of CCBSceneQuestTowerDistance.
class CCBScenePartsListTowerDistance : public TowerList {
public:
    static CCBScenePartsListTowerDistance* create();
    CCBScenePartsListTowerDistance();

protected:
    size_t countEntries() const override;
    void fillRow(engine::Node* row, int index) override;
};
