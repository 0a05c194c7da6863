#pragma once

#include "ccb/parts/event/EventList.h"
#include "ccb/parts/event/EventPrize.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

// A reward that the player claims once he has come far enough.
struct RewardListData {
    std::string key;          // in RankingListData
    picojson::value rewardId; // a number among the classes' rewards, a text among the knight ranks'
    EventPrize prize;
    std::string name, text;
    int reaching = 0; // event points, or a knight rank
    bool received = false;
};

// Hears the rows of the reward lists. Both also come at the end of a drag that began on the row.
class EventRewardDelegate {
public:
    virtual ~EventRewardDelegate() = default;
    virtual void pressedListThumbnail(int kind, const std::string& id) = 0;
    virtual void pressedGet(const RewardListData& reward) {}
};

// The row of such a reward, with its picture and its get button.
class EventRewardRow : public engine::Node, public engine::LayoutBound, public Delegating<EventRewardDelegate> {
public:
    enum State { NOT_REACHED = 0, CAN_RECEIVE = 1, RECEIVED = 2 };

    const RewardListData& getRewardData() const { return m_rewardData; }
    virtual void setState(State state);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void show(const RewardListData& reward, int reached, bool ofKnightRank);
    void enableGetButton(bool enabled);

    engine::Ref<engine::BitmapLabel> m_ccbRewardName;
    engine::Ref<engine::Button> m_ccbGetButton;

private:
    void pressedGet(engine::Object* sender, unsigned event);
    void pressedThumbnail(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbIcon;
    engine::Ref<engine::BitmapLabel> m_ccbAfterGetText;
    RewardListData m_rewardData;
};

// For event points in one class.
class CCBScenePartsEventRewardInfo : public EventRewardRow {
public:
    static CCBScenePartsEventRewardInfo* create();

    void setInfomation(const RewardListData& reward);
    void setState(State state) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbAllPoint, m_ccbShyOfText;
    engine::Ref<engine::Node> m_ccbBeforeGetNode;
};

// For a knight rank.
class CCBScenePartsEventEiketuRewardInfo : public EventRewardRow {
public:
    static CCBScenePartsEventEiketuRewardInfo* create();

    void setInfomation(const RewardListData& reward, int index, int count);
    void setState(State state) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbRankNum;
    engine::Ref<engine::TextLabel> m_ccbRewardText;
    engine::Ref<engine::Sprite> m_ccbLine;
};

// A number with its caption, above a list.
class CCBScenePartsEventRewardPoint : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsEventRewardPoint* create();

    void setInfomation(const std::string& caption, int value);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbRankNum, m_ccbLabel;
};

// The words below the rewards of some places.
class CCBScenePartsEventRewardText : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsEventRewardText* create();

    float setText(const std::string& text); // answers how high it is

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("m_ccbRewardText", m_ccbRewardText); }

private:
    engine::Ref<engine::BitmapLabel> m_ccbRewardText;
};
