#pragma once

#include "ccb/parts/base/ListTint.h"
#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

// Small widgets for maps and their lists. Each is a handful of timelines with names for them.

class QuestWidget : public ScenePart {
protected:
    float play(std::string_view timeline); // its length in seconds
};

// ---- Buttons

// A button that is lit while its list is the one shown.
class QuestLightButton : public QuestWidget {
public:
    const std::string& getSerialId() const { return m_ccbSeriald; }
    void onLight() { restart("SceneInLight"); }
    void offLight() { restart("SceneOutLight"); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void restart(std::string_view timeline);

private:
    std::string m_ccbSeriald;
};

class CCBQuestButtonMailHistoryObj : public QuestLightButton {
public:
    static CCBQuestButtonMailHistoryObj* create();
};

class CCBQuestButtonRegionObj : public QuestLightButton {
public:
    static CCBQuestButtonRegionObj* create();

    void setStoryRelease() { restart("SceneRelease"); }
};

// The padlock on a button. It opens at once or with a show, and says how many seconds that takes.
class CCBQuestButtonLockObj : public QuestWidget {
public:
    static CCBQuestButtonLockObj* create();

    void lock();
    float unlock();
    float setStoryRelease();
    bool isLock() const { return m_isLocked; }

private:
    bool m_isLocked = false;
};

// ---- Captions

class CCBQuestAdvanceCaptionObjDelegate {
public:
    virtual ~CCBQuestAdvanceCaptionObjDelegate() = default;
    virtual void pressedChangeMode(engine::Object* sender, unsigned event) = 0;
};

// A caption that switches between the normal and the advanced quests. It does nothing until it is alive.
class CCBQuestAdvanceCaptionObj : public QuestWidget, public Delegating<CCBQuestAdvanceCaptionObjDelegate> {
public:
    static CCBQuestAdvanceCaptionObj* create();

    void setAlive(bool alive) { m_isAlive = alive; }
    void onNewIcon() { showNewIcon(true); }
    void offNewIcon() { showNewIcon(false); }

    void sceneInAnimation(bool advanced);
    void sceneOutAnimation(bool advanced);
    void sceneChangeAnimation(bool toAdvanced);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    bool isAwake() const { return m_isAlive && getAnimationManager(); }
    void showNewIcon(bool shown);
    void pressedChangeMode(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbNewIconNode;
    bool m_isAlive = false, m_isShown = false;
};

class CCBQuestLocationNameObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBQuestLocationNameObj* create();

    void setNameLabel(std::string_view name);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbNameLabel;
};

// ---- A trail: areas, the steps between them, and where the player stands

class CCBQuestAreaPointObj;
class CCBQuestAreaStepObj;

// Both hear when their widget has come to rest, which is the end of any timeline but "SceneIn".
class CCBQuestAreaPointObjDelegate {
public:
    virtual ~CCBQuestAreaPointObjDelegate() = default;
    virtual void completedAreaPoint(CCBQuestAreaPointObj* point) = 0;
};

class CCBQuestAreaStepObjDelegate {
public:
    virtual ~CCBQuestAreaStepObjDelegate() = default;
    virtual void completedAreaStep(CCBQuestAreaStepObj* step) = 0;
};

class CCBQuestAreaPointObj : public QuestWidget, public Delegating<CCBQuestAreaPointObjDelegate> {
public:
    static CCBQuestAreaPointObj* create();

    void on(bool cleared) { play(cleared ? "SceneIdleClear" : CCB_TIMELINE_SCENEIDLE); }
    void off() { play("Invisvle"); }
    void areaPointIn() { play(CCB_TIMELINE_SCENEIN); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;
};

class CCBQuestAreaStepObj : public QuestWidget, public Delegating<CCBQuestAreaStepObjDelegate> {
public:
    static CCBQuestAreaStepObj* create();

    virtual void on() { play(CCB_TIMELINE_SCENEIDLE); }
    virtual void off() { play("Invisvle"); }
    virtual void stepIn() { play(CCB_TIMELINE_SCENEIN); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;
};

// Vanishes with "SceneOut" and then stands at its new place.
class CCBQuestPositionObj : public QuestWidget {
public:
    static CCBQuestPositionObj* create();

    void enter() override;
    void setSelectPostion(engine::Point place);
    void setOutPostion() { setSelectPostion(m_home); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;

private:
    engine::Point m_home, m_target;
};

// A cursor whose picture fades. Its children take its colour and opacity, and nothing reaches it from above.
class CCBMapSelecterObj : public ListTint<engine::Node>, public engine::LayoutBound {
public:
    static CCBMapSelecterObj* create();

    void enter() override;
    void update(float seconds) override;
    void setFadeTo(float seconds, int opacity); // of the picture, from the cursor's own opacity

    engine::Colour getDisplayedColor() const override { return {0, 0, 0}; }
    uint8_t getDisplayedOpacity() const override { return 0; }
    void setOpacityModifyRGB(bool) override {}
    void setCascadeColorEnabled(bool) override {}
    void setCascadeOpacityEnabled(bool) override {}
    void updateDisplayedColor(engine::Colour) override {}
    void updateDisplayedOpacity(uint8_t) override {}

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showCursor(int opacity);

    engine::Ref<engine::Sprite> m_ccbCursorSprite;
    float m_fadeSeconds = 0, m_fadeElapsed = 0;
    int m_fadeFrom = 0, m_fadeTo = 0;
};
