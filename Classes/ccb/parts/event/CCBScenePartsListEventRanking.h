#pragma once

#include "ccb/parts/base/Labels.h"
#include "ccb/parts/event/EventList.h"
#include "engine/node/Label.h"

// The heading of a section in the events' lists.
class CCBScenePartsEventRankingCaption : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsEventRankingCaption* create();
    static CCBScenePartsEventRankingCaption* readObjFile(const std::string& text); // null when the layout is missing

    void setText(const std::string& text) { showText(m_ccbText, text); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("m_ccbText", m_ccbText); }

private:
    engine::Ref<engine::BitmapLabel> m_ccbText;
};

// One place of the ranking.
class CCBScenePartsEventRankingInfo : public engine::Node, public engine::LayoutBound {
public:
    struct RankingListData {
        std::string serialid; // of the player's leader; "null" for a place that is not tallied yet
        std::string name;
        int rank = 0, point = 0;
        bool isTop = false; // one of the first ten, which have a grade
    };

    static CCBScenePartsEventRankingInfo* create();

    void setInfomation(const RankingListData& data, int index, int count);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Node> m_ccbIcon;
    engine::Ref<engine::BitmapLabel> m_ccbRankNum, m_ccbRankAllPointNum;
    engine::Ref<engine::TextLabel> m_ccbUserName;
    engine::Ref<engine::Sprite> m_ccbLine, m_ccbIpperGramdIcon;
};

// The ranking that RankingListData holds: its top, or the places around the player.
class CCBScenePartsListEventRanking : public EventList {
public:
    enum ListType { OVERALL = 0, AROUND_PLAYER = 1 };

    static CCBScenePartsListEventRanking* create();

    ListType getListType() const { return m_listType; }
    ListType changeList(); // to the other type

protected:
    void createRows() override;

private:
    ListType m_listType = OVERALL;
};
