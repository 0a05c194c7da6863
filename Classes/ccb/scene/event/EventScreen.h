#pragma once

#include "ccb/scene/base/PageScreen.h"
#include "engine/node/Label.h"

// Between the screens of the ranking event the bars stay in place.
inline constexpr char SCENE_IN_EVENT[] = "SceneInEvent", SCENE_OUT_EVENT[] = "SceneOutEvent";

// What all screens of the ranking event and the tower share: notices, which the back key closes too.
class EventScreen : public PageScreen {
public:
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    using PageScreen::PageScreen;

    void answerButton(const std::string& name) override; // closes the dialog whose button it is

    void openNotice(const std::string& text, const std::string& button); // with an OK of that name
    void openEventOver(const std::string& button) { openNotice("イベント期間が終了しました。", button); }
    // A request whose failure leaves the screen as it was: the player presses again.
    void fetch(ScreenRequest request);
    static void takeRewards(const QNHttpResponseData& reply); // of a claim or an exchange, into the save store

    template <class List>
    List* list() const
    {
        return m_ccbScrollView ? engine::as<List>(m_ccbScrollView->container()) : nullptr;
    }
    void showListFromTop();                                                     // once it is built
    bool isListLong() const { return m_ccbScrollView->smallestOffset().y < 0; } // too long for its view
};

// A list of the ranking event. It leaves for `neighbours`, and they come in, by the event's own timelines.
class ContestScreen : public EventScreen {
protected:
    ContestScreen(const char* backTo, std::vector<std::string> neighbours);

    void bindLayout(engine::LayoutBindings& layout) override;
    std::string outTimeline(std::string_view file) const override;
    void openNextScene() override;

private:
    const std::vector<std::string> m_neighbours;
};

// The player's knight rank, points and place in the ranking event, from EventQuestInfo.
struct ContestStanding {
    void bindAboveList(engine::LayoutBindings& layout);
    void show() const;

    engine::Ref<engine::BitmapLabel> rank, points, place;
    engine::Ref<engine::Node> leader; // where a list screen shows him
};

void showTeamLeader(engine::Node* place); // the thumbnail of the team in use
