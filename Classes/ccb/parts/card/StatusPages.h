#pragma once

#include "engine/input/Layer.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "master/QuestData.h"

#include <array>

class CharacterParameter;

// The pages of the status screen. Each is filled once.

// The card's level and skills.
class CCBScenePartsStatus1 : public engine::Layer, public engine::LayoutBound {
public:
    static CCBScenePartsStatus1* create();

    void setCharacterParameter(const CharacterParameter& card);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showGrowth(const CharacterParameter& card);
    void showSkill(const CharacterParameter& card);

    engine::Ref<engine::Sprite> m_attribute, m_skillOn, m_levelGauge, m_skillGauge;
    engine::Ref<engine::TextLabel> m_name, m_skillName, m_skillText, m_leaderSkillName, m_leaderSkillText;
    engine::Ref<engine::BitmapLabel> m_level, m_levelMax, m_levelNext;
    engine::Ref<engine::Node> m_skillFigures; // all that a card without a skill lacks
    engine::Ref<engine::BitmapLabel> m_skillTurn, m_skillLevel, m_skillLevelMax, m_skillNext;
};

// Who the card is.
class CCBScenePartsStatus2 : public engine::Layer, public engine::LayoutBound {
public:
    static CCBScenePartsStatus2* create();

    void setCharacterParameter(const CharacterParameter& card, bool isKnown); // or dashes stand for its profile

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_name, m_profile;
    engine::Ref<engine::Node> m_figurePlace;
    engine::Ref<engine::Sprite> m_shadow;
};

class CCBScenePartsStatus3Delegate {
public:
    virtual ~CCBScenePartsStatus3Delegate() = default;
    virtual void pressedStoryButton(const QuestData::AreaListData& area) = 0;
};

// The stories of the card's own quest, as far as the player has come in it.
class CCBScenePartsStatus3 : public engine::Layer, public engine::LayoutBound {
public:
    static CCBScenePartsStatus3* create();

    void setAreas(const std::vector<QuestData::AreaListData>& areas, CCBScenePartsStatus3Delegate* delegate);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    struct Story {
        engine::Ref<engine::Node> frame;
        engine::Ref<engine::Button> button;
        engine::Ref<engine::TextLabel> title;
    };

    void pressedStoryButton(engine::Object* sender, unsigned event);

    std::array<Story, 3> m_stories;
    std::vector<QuestData::AreaListData> m_areaList;
    CCBScenePartsStatus3Delegate* m_delegate = nullptr;
};
