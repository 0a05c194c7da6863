#pragma once

#include "ccb/parts/quest/QuestList.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <optional>

// One area of a quest: its name, what it costs, its battles, and a button for its stories. Its user info is a row of
// QuestData::getAreaContentData().
class CCBScenePartsButtonQuestDial : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonQuestDial* create();

    void enter() override;

    void showArea(engine::Dictionary* area, int staminaMax);
    void setContentType(const std::string& areaId, int state); // offers the stories that the player has seen
    void setState(int state, int missionState);
    void setStamina(int cost, int staminaMax, bool isEvent);
    std::string getSerialId() const;
    std::string getLocationId() const;
    bool hasSecondStory() const { return m_hasSecondStory; }

    // An area that has just opened stays hidden until its own animation shows it.
    void setStepAnimation(bool pending) { m_stepAnimation = pending; }
    bool getStepAnimeFlag() const { return m_stepAnimation; }
    void startStepAnimation();

    void setAlive(bool alive) { m_alive = alive; }
    bool getAlive() const { return m_alive; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedStoryButton(engine::Object* sender, unsigned event);
    void playOpeningSound(engine::Node* sender);

    engine::Ref<engine::Node> m_ccbOffsetNode;
    engine::Ref<engine::Button> m_ccbButton, m_ccbButtonStory;
    engine::Ref<engine::Sprite> m_ccbNewClear;
    engine::Ref<engine::BitmapLabel> m_ccbHp, m_ccbBattle;
    engine::Ref<engine::Node> m_ccbCostsStamina, m_ccbCostsKey; // the signs before it
    engine::Ref<engine::TextLabel> m_ccbAreaName;
    bool m_stepAnimation = false, m_alive = false, m_hasSecondStory = false;
};

class CCBScenePartsListQuestDialDelegate {
public:
    virtual ~CCBScenePartsListQuestDialDelegate() = default;
    virtual void selectDialMenu(CCBScenePartsListButton* row) = 0;
    virtual void selectStoryMenu(CCBScenePartsListButton* row) = 0;
    virtual void didMenuOutAnimation() = 0; // every row has gone
    virtual void didMenuInAnimation() = 0;  // every row has come, or the one that opened
};

// The areas of the quest DungeonSelect::questId, from the bottom up.
class CCBScenePartsListQuestDial : public QuestList,
                                   public CCBScenePartsListButtonDelegate,
                                   public engine::TimelineListener,
                                   public Delegating<CCBScenePartsListQuestDialDelegate> {
public:
    using Row = CCBScenePartsButtonQuestDial;

    static CCBScenePartsListQuestDial* create();

    void exit() override;

    // Where the next build looks for the quest: 0 among the normal ones of the chapter, 1 the special, else the
    // character quests.
    void setContentType(int storyType, int listKind);
    void resetContent();

    // The delegate hears of the end, also when no row moves.
    void callMenuSceneIn(int pace) override;
    void callMenuChangeIn(int pace);
    void callMenuChangeOut(int pace, int storyType);

    // Areas that have just opened, one after the other. Both name the area, if there is one.
    std::optional<std::string> startStepAnimation();
    std::optional<std::string> getTopStepAnimationSerialId() const;
    int getStepAnimationCount() const;

    // Null when there is no such row.
    Row* getOpenTopButton() const; // the last one that is not waiting to open
    Row* getButtonFromSerialId(const std::string& areaId) const;
    Row* getIndexButton(int index) const { return index < 0 ? nullptr : child<Row>(index); }

    using CCBScenePartsListButtonDelegate::pressedListButton;
    void pressedListButton(CCBScenePartsListButton* row) override;
    virtual void pressedStoryButton(CCBScenePartsListButton* row);
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* element) override;

private:
    Row* nextToOpen() const;
    void setAnimationDelegateNullButtons();
    void bringIn(engine::Object* element, std::string_view timeline);
    void menuChangeInAnimetion(engine::Node* list, engine::Object* element);
    void menuChangeOutAnimetion(engine::Node* list, engine::Object* element);
    void didMenuInAnimation();
    void didMenuOutAnimation();

    int m_storyType = 0, m_listKind = 0;
    int m_inAnimationCount = 0, m_outAnimationCount = 0; // rows that still move
};
