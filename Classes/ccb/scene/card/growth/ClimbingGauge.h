#pragma once

#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/parts/card/growth/CCBScenePartsPowerUpStage.h"
#include "ccb/scene/card/growth/Composite.h"
#include "engine/node/Label.h"

// The gauge of a presentation that counts a card's experience up level by level, with the level beside it and a banner
// for each new one.
class ClimbingGauge : public CCBScenePartsPowerUpStageDelegate {
public:
    enum class Step { done, running, levelUp };
    // The members and timelines that the layout gives it.
    struct Names {
        const char *bar, *level, *topMark, *banner, *bannerIn, *bannerOut;
    };

    explicit ClimbingGauge(Names names) : m_names(names) {}
    void bind(engine::LayoutBindings& layout);

    // The level is golden from `goldenFrom` on; without that, the top mark takes its place at the top.
    void begin(const GrowthScale& before, const GrowthScale& after, int goldenFrom = 0);
    Step step();   // to the end of this level or of the gain, or on to the next level
    void rest();   // the bar stands where the count does
    void finish(); // all the steps that are left, at once

    int levelsGained() const { return m_scale.level - m_before.level; }
    int expGained() const { return m_scale.exp - m_before.exp; }
    CCBGaugeBarObj* bar() const { return m_bar; }

private:
    void completedPPUSAnimationSequenceNamed(std::string_view timeline) override;
    int percent() const;
    void showLevel();

    const Names m_names;
    GrowthScale m_before, m_scale, m_after;
    int m_goldenFrom = 0;

    engine::Ref<CCBGaugeBarObj> m_bar;
    engine::Ref<engine::BitmapLabel> m_level, m_topMark;
    engine::Ref<CCBScenePartsPowerUpStage> m_banner;
};
