#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "master/MasterCharacterData.h"

namespace engine {
class Dictionary;
}

// The entrance of a card that the player has just drawn or won. A tap leads on to its status screen.
class CCBSceneGetWarriorDirection : public FooterScreen {
public:
    // Set before opening, for a card that the player has never had: it greets whatever the options say.
    static inline bool greetVoiceFlag = false;

    // The status screen goes back to `backScene` with `timeline`; a pushed one goes back to the screens below.
    static engine::Dictionary* createParameterFromInventoryId(
        int inventoryId, const char* backScene, const char* timeline, bool sceneStatusPush);
    static CCBSceneGetWarriorDirection* create();
    CCBSceneGetWarriorDirection();
    ~CCBSceneGetWarriorDirection() override;

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void onExit() override { onLeaving(); }
    void answerButton(const std::string& name) override;

private:
    void showCard(const std::string& serialId);
    void setPlayJingle();
    void setPlayGreetVoice();
    void setRarityObj();
    void playSE_01026(engine::Node*);
    void playSE_01037(engine::Node*) {}
    void nextTap(engine::Node*) { m_nextTap = true; }
    void pressedNext(engine::Object* sender, unsigned event);
    void setTutorialStart();
    void gotoStataus();

    engine::Ref<engine::Sprite> m_ccbCharacterSprite, m_ccbCharacterSpriteEffect, m_ccbCharacterSpriteBlur;
    engine::Ref<engine::Sprite> m_ccbSpriteShadow;
    engine::Ref<engine::Node> m_ccbSoulNode, m_ccbSoulNodeBase, m_ccbParticleNode, m_ccbBgParticleNode;
    engine::Ref<engine::Node> m_ccbRarityNode, m_ccbSRParticle, m_ccbRareLight, m_ccbSRWhite;
    engine::Ref<engine::TextLabel> m_ccbCharacterName;
    engine::Ref<engine::Button> m_ccbNextButton;

    MasterCharacterData m_card;
    engine::Ref<engine::Dictionary> m_parameter;
    TutorialGuide m_guide;
    bool m_hasEntered = false; // the card stands, by the timeline or by a skip
    bool m_nextTap = false;    // and has been seen long enough
    bool m_hasPlayedJingle = false, m_hasGreeted = false;
};
