#pragma once

#include "ccb/scene/event/EventScreen.h"
#include "engine/ui/Button.h"

// The entrance of an event. It asks the server for the player's standing and comes in with the answer; it counts his
// orbs and his fever down, and leads to the event's areas, its lists and its help.
class EventTop : public EventScreen {
public:
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void pressedFooterMenu(engine::Object* sender) override;

protected:
    // Where the event keeps what outlasts the screen.
    struct Event {
        const char *infoApi, *marquee, *background;
        const int& road;                  // that has led here
        const std::string& chosenQuestId; // empty when the road names none
        const int64_t& feverEndTime;
        std::string& questId; // as the server names it
        bool& isFromHome;
    };
    explicit EventTop(const Event& event);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;

    virtual void showStanding(const picojson::object& info) = 0;
    virtual void showOrbs(int orbs) = 0;
    virtual void openRanking() = 0;
    virtual void openRewards() = 0;
    virtual void openHelp() = 0;
    virtual void enterQuest();

    picojson::object questBody() const; // of the event's requests
    void markEventSeen();

    std::string m_eventId;

private:
    void connectRunningInfo();
    void takeInfo(const picojson::object& info);
    void leaveForSpecialList();
    void pressedEnter(engine::Object* sender, unsigned event);
    void pressedHelp(engine::Object* sender, unsigned event);
    void pressedRanking(engine::Object* sender, unsigned event);
    void pressedReward(engine::Object* sender, unsigned event);

    const Event m_event;
    engine::Ref<engine::Button> m_ccbEnterButton;
    engine::Ref<engine::Node> m_ccbNodeChara, m_ccbNodeHelpButtonNew, m_ccbNodeOrbHealTime, m_ccbNodeFeverTime;
    engine::Ref<engine::BitmapLabel> m_ccbOrbHours, m_ccbOrbMinutes, m_ccbOrbSeconds, m_ccbLabelFeverTime;
    int m_retries = 0;
    bool m_isFromSister = false; // another screen of the event has led here
};
