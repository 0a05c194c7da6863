/*
 * Declares the reward menu, its buttons and the interface through which a choice is reported. A
 * button carries the kind of list and the class that it stands for, and the menu hands both to its
 * delegate when the button is pressed.
 */
#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/event/EventList.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

// An entry of the reward menu.
class CCBScenePartsButtonEventReward : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonEventReward* create();

    void setString(const std::string& text) { showText(m_ccbButtonText, text); }
    void setNewIcon(bool isNew) { showNode(m_ccbNewIconNode, isNew); }
    void setClassId(int classId) { m_classId = classId; }
    int getClassId() const { return m_classId; }
    void setButtonType(int type) { m_buttonType = type; }
    int getButtonType() const { return m_buttonType; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbButtonText;
    engine::Ref<engine::Node> m_ccbNewIconNode;
    // Both are -1 until addEntry sets them; the class stays -1 for the entries that belong to no
    // class.
    int m_classId = -1, m_buttonType = -1;
};

// That of the knight ranks.
class CCBScenePartsButtonEventEiketu : public CCBScenePartsButtonEventReward {
public:
    // Adds nothing to its base, so addEntry can read it as a CCBScenePartsButtonEventReward and
    // fill it like the others.
    static CCBScenePartsButtonEventEiketu* create();
};

// Hears which list was chosen; the kind arrives as an int that holds a value of
// CCBScenePartsListEventReward::Kind.
class CCBScenePartsListEventRewardDelegate {
public:
    virtual ~CCBScenePartsListEventRewardDelegate() = default;
    virtual void pressedListButton(int kind, int classId) = 0; // the class is -1 but for ARRIVAL
};

// The menu of the ranking event's reward lists, with a mark where something waits.
class CCBScenePartsListEventReward : public EventList,
                                     private CCBScenePartsListButtonDelegate,
                                     public Delegating<CCBScenePartsListEventRewardDelegate> {
public:
    enum Kind { RANKING = 0, ARRIVAL = 1, KNIGHT_RANK = 2 };

    static CCBScenePartsListEventReward* create();

protected:
    void createRows() override;

private:
    void addEntry(const char* layout, const std::string& text, Kind kind, int classId, bool isNew);
    // Hears the menu's own buttons. It shares its name with the delegate's method, which takes the
    // kind and the class instead of a button.
    void pressedListButton(CCBScenePartsListButton* button) override;
};
