#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <array>

class CharacterParameter;
class ThumbnailSprite;

inline constexpr char CCB_TIMELINE_SCENEPOPIN[] = "ScenePopIn";
inline constexpr char CCB_TIMELINE_SCENEPOPIDLE[] = "ScenePopIdle";
inline constexpr char CCB_TIMELINE_SCENEPOPOUT[] = "ScenePopOut";

// The screen that owns a pop-up, of whichever kind.
class CCBScenePartsPopStatusDelegate {
public:
    virtual ~CCBScenePartsPopStatusDelegate() = default;
    virtual void completedPopStatusAnimationSequenceNamed(std::string_view timeline) = 0;
    virtual void pressedButtonTop(engine::Object* sender, unsigned event) = 0;
    virtual void pressedButtonMiddle(engine::Object* sender, unsigned event) = 0;
    virtual void pressedButtonThird(engine::Object* sender, unsigned event) {}
    virtual void pressedButtonBottom(engine::Object* sender, unsigned event) = 0;
};

// A card's icon and numbers in a pop-up; the one that compares has two of these.
class CardFigures {
public:
    // The side stands in the members' names: "_ccbLabelDstLv", "_ccbNodeThumbnailDstPos".
    void bind(engine::LayoutBindings& layout, const std::string& side = {});
    ThumbnailSprite* show(CharacterParameter& card, bool hasSkillLevel); // answers the icon
    ThumbnailSprite* show(CharacterParameter& card);
    void showMaximumLevel(const CharacterParameter& card); // as a mark in place of the number
    void showEmptyPlace();
    engine::BitmapLabel* levelLabel() const { return m_lv; }

private:
    void showSkillLevel(bool shown, bool isAtMaximum);

    engine::Ref<engine::Node> m_thumbnailPos;
    engine::Ref<engine::BitmapLabel> m_lv, m_lvMax, m_hp, m_atk, m_heal;
    engine::Ref<engine::BitmapLabel> m_skillLv, m_skillLvMax, m_skillLvLabel, m_skillLvColon;
};

// The base of the small windows that open over a list and offer a few buttons. Its screen fills it, opens and closes it
// and hears its buttons and the ends of its timelines; it never closes itself.
class StatusPopUp : public ScenePart, public Delegating<CCBScenePartsPopStatusDelegate> {
public:
    enum Place { TOP, MIDDLE, THIRD, BOTTOM, PLACES };

    void setEnabled(bool enabled); // the buttons report only while it is
    bool getEnabled() const { return m_enabled; }
    void setTutorialMode(bool on); // a finger points at the top button, and the others are off
    void runTimeline(std::string_view timeline);
    void popIn();  // with its buttons on
    void popOut(); // and off

    void setTopButtonText(const std::string& text) { setButtonText(TOP, text); }
    void setMiddleButtonText(const std::string& text) { setButtonText(MIDDLE, text); }
    void setBottomButtonText(const std::string& text) { setButtonText(BOTTOM, text); }
    void setButtonText(Place place, const std::string& text);

    void pressedButtonTop(engine::Object* sender, unsigned event);
    void pressedButtonMiddle(engine::Object* sender, unsigned event);
    void pressedButtonThird(engine::Object* sender, unsigned event);
    void pressedButtonBottom(engine::Object* sender, unsigned event);
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    // Buttons and captions are bound by their usual names, where the layout has them.
    void bindLayout(engine::LayoutBindings& layout) override;

    std::array<engine::Ref<engine::Button>, PLACES> m_buttons;
    std::array<engine::Ref<engine::BitmapLabel>, PLACES> m_captions;
    bool m_middleDisables = true; // it leads to another screen, so nothing may follow it

private:
    bool reports() const { return m_delegate && m_enabled; }

    engine::Ref<engine::Node> m_ccbTutorialArrowNode;
    bool m_enabled = true;
};

// The pop-up of one card, and the base of those that show more beside it.
class CCBScenePartsPopStatus : public StatusPopUp {
public:
    static CCBScenePartsPopStatus* create();

    virtual void setParameter(int inventoryId); // an owned card

protected:
    struct Options {
        const char* afterCrownWord = "";
        bool middleDisables = true;
        bool skillLevelByMaximum = false; // shown when the card could have one, instead of when it has one
    };
    void setOptions(const Options& options);

    void bindLayout(engine::LayoutBindings& layout) override;
    ThumbnailSprite* showCard(CharacterParameter& card); // answers the icon

    CardFigures m_figures;
    engine::Ref<engine::TextLabel> m_ccbLabelName;

private:
    Options m_options;
    engine::Ref<engine::Sprite> m_ccbSpriteSkillIcon, m_ccbSpriteLeaderSkillIcon;
};
