#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "scenario/ScenarioCharacterSprite.h"
#include "scenario/ScenarioCommand.h"

// The place where a story plays.
class CCBScenePartsScenarioBG : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsScenarioBG* create();

    void reloadTexture(const std::string& file);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_ccbBg;
};

// One of a story's two figures. It comes onto the stage unseen, and stands in the middle, on the left or on the right.
class CCBScenePartsScenarioCharacter : public ScenePart {
public:
    static CCBScenePartsScenarioCharacter* create();

    void enter() override;
    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    void reloadTexture(const std::string& file);
    void setCharaPosition(ScenarioCommand::CharaPosition position);
    void playCharaAnimation(ScenarioCommand::CharaAnime anime);
    bool isPlayingCharaAnimation() const { return m_isPlayingCharaAnimation; }

    engine::Colour getCharaColor() const; // at its feet
    void setCharaColor(engine::Colour colour) { tint(colour, colour); }
    void setCharaColor(ScenarioCommand::CharaColor kind);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void tint(engine::Colour bottom, engine::Colour top);

    engine::Ref<ScenarioCharacterSprite> m_ccbCharacter;
    engine::Ref<engine::Node> m_ccbCharaL, m_ccbCharaR; // how far it is to the sides
    engine::Point m_basePosition;
    bool m_isPlayingCharaAnimation = false;
};
