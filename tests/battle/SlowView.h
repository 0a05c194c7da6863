/*
 * Drives a battle with figures and waits that end after a random number of calls, so that the game
 * logic can't lean on a fixed timing. Each figure or object it hands out is a Slow subclass that
 * lets only some updates through to its base, while effects and the busy state end by the same
 * draw, isDue(). All draws come from one generator seeded in the constructor, so the same seed
 * with the same order of calls gives the same waits.
 */
#pragma once

#include "puzzle/PuzzleEffect.h"
#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PuzzleView.h"

#include <random>
#include <utility>
#include <vector>

// A presentation without pictures that takes its time, a different one for everything.
class SlowView : public PuzzleView {
public:
    explicit SlowView(unsigned seed) : m_random(seed) {}

    engine::Ref<UnitFigure> unitFigure(Unit& unit) override { return slow<UnitFigure>(unit); }
    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override
    {
        return slow<PuzzleMyChrFigure>(member);
    }
    engine::Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar) override { return slow<PuzzleMyHpBarFigure>(bar); }
    engine::Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override
    {
        return slow<PuzzleEnemyFigure>(enemy);
    }
    engine::Ref<PuzzleObj> dropSoldier(engine::Point, int, int) override { return slow<PuzzleObj>(PuzzleObj::SOLDIER); }
    engine::Ref<PuzzleObj> attackSoldier(const PuzzleAttackOrder&) override
    {
        return slow<PuzzleObj>(PuzzleObj::SOLDIER);
    }
    engine::Ref<PuzzleObj> winSoldier(int) override { return slow<PuzzleObj>(PuzzleObj::SOLDIER); }
    engine::Ref<PuzzleObj> itemPopUp(int, const std::string&) override { return slow<PuzzleObj>(PuzzleObj::POPUP); }
    engine::Ref<PuzzleObj> cardPopUp(int, int) override { return slow<PuzzleObj>(PuzzleObj::POPUP); }
    engine::Ref<PuzzleObj> coinPopUp(int, int) override { return slow<PuzzleObj>(PuzzleObj::POPUP); }

    void showEffect(PuzzleEffect& effect) override { m_effects.push_back(&effect); }
    void playCutIn(int, const MasterSkillData&) override { m_isBusy = true; }
    void playTimeStop(bool) override { m_isBusy = true; }
    void enterWave(int, int, bool) override { m_isBusy = true; }
    void changeDeck(int) override { m_isBusy = true; }
    // Asking is what ends the wait: while busy, each call draws once and clears the flag one time
    // in six. When idle, the && stops before the draw, so it uses up no random number.
    bool isBusy() const override { return m_isBusy && (m_isBusy = !isDue()); }

    void update(PuzzleManager&, float) override
    {
        std::erase_if(m_effects, [this](const auto& effect) {
            const bool ends = isDue();
            if (ends)
                effect->setEnded();
            return ends;
        });
    }

private:
    template <class Figure>
    class Slow : public Figure {
    public:
        template <class... A>
        explicit Slow(const SlowView& view, A&&... args) : Figure(std::forward<A>(args)...),
                                                           m_view(view)
        {}
        void update(float seconds) override
        {
            // A skipped update drops its seconds instead of saving them up, so the figure lives
            // through about a sixth of the time.
            if (m_view.isDue())
                Figure::update(seconds);
        }

    private:
        // Only a reference, so the view has to outlive the figures it made.
        const SlowView& m_view;
    };
    template <class Figure, class... A>
    engine::Ref<Figure> slow(A&&... args) const
    {
        return made<Slow<Figure>>(*this, std::forward<A>(args)...);
    }
    bool isDue() const { return m_random() % 6 == 0; }

    mutable std::mt19937 m_random;
    mutable bool m_isBusy = false;
    std::vector<engine::Ref<PuzzleEffect>> m_effects;
};
