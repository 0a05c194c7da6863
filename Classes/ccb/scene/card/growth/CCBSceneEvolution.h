#pragma once

#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/parts/card/StatusPopUp.h"
#include "ccb/scene/card/growth/GrowthScreen.h"
#include "records/EvolutionResultData.h"

class CCBScenePartsPopItemReference;

// Shows a card beside what it will become, with the spirits and the coins that it takes, and awakens it.
class CCBSceneEvolution : public GrowthScreen, public CCBScenePartsPopStatusDelegate {
public:
    static inline int m_evomat = -1; // the card's inventory number
    static inline EvolutionResultData m_evolutionResultData;

    static CCBSceneEvolution* create();
    CCBSceneEvolution();

    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;
    void pressedBack(engine::Object* sender, unsigned event) override; // not from its warnings

    // The pop-up of a spirit can only be closed.
    void pressedButtonTop(engine::Object* sender, unsigned event) override {}
    void pressedButtonMiddle(engine::Object* sender, unsigned event) override {}
    void pressedButtonBottom(engine::Object* sender, unsigned event) override;
    void completedPopStatusAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    picojson::object requestBody() const override;
    void saveLocalData(const QNHttpResponseData& reply) override;

private:
    // The card before or after.
    struct Side {
        void bind(engine::LayoutBindings& layout, const std::string& name);
        ThumbnailSprite* show(const SaveCharacterData& record); // answers the icon

        CardFigures figures;
        engine::Ref<engine::Sprite> skill, leaderSkill;
        engine::Ref<LimitBreakCountObj> breaks;
    };

    void showAfter();
    ThumbnailSprite* createMaterial(size_t place) const;
    void pressedNext(engine::Object* sender, unsigned event);

    Side m_before, m_after;
    std::array<engine::Ref<engine::Node>, 4> m_materialNodes;
    engine::Ref<engine::Node> m_ccbTutorialArrowNode;
    engine::Ref<CCBScenePartsPopItemReference> m_ccbScenePartsPopItemStatus;
};
