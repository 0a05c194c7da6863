#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "common/Json.h"
#include "engine/input/Layer.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Label.h"
#include "puzzle/view/CCBPuzzleEnemyFigure.h"
#include "puzzle/view/CCBPuzzleMyChrFigure.h"
#include "puzzle/view/CCBPuzzleMyHpBarFigure.h"
#include "puzzle/view/CCBUnitFigure.h"
#include "puzzle/view/decorate/EnemySkillDecorateFactory.h"
#include "tests/battle/Party.h"
#include "tests/battle/Player.h"
#include "tests/support/Errors.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

template <class T, class... A>
Ref<T> made(A&&... args)
{
    return Ref<T>::adopt(new T(std::forward<A>(args)...));
}

// A field with everybody's figures. What flies and counts over it ends at once.
class FieldView : public PuzzleView {
public:
    explicit FieldView(Node* field) : m_field(field), m_bodies(field)
    {
        static constexpr Point PLACES[] = {{196, 424}, {250, 450}, {196, 368}, {250, 394}, {250, 338}};
        for (size_t i = 0; i < m_places.size(); ++i) {
            m_places[i] = as<CCBPuzzleActiveUnit>(LayoutReader::read("interface/obj/CCBPuzzleActiveUnit000"));
            m_places[i]->setPosition(PLACES[i]);
            m_field->addChild(m_places[i], 580 - static_cast<int>(PLACES[i].y));
        }
        m_hpBar = as<CCBPuzzleMyHpBarObj>(LayoutReader::read("interface/obj/CCBPuzzleMyHpBarObj"));
        m_hpBar->setPosition(150, 274);
        m_field->addChild(m_hpBar, 1230);
        m_hpLabel = BitmapLabel::create("", "font/BF_UIMenuNum_S.fnt");
        m_hpLabel->setPosition(150, 274);
        m_field->addChild(m_hpLabel, 1500);
    }

    Ref<UnitFigure> unitFigure(Unit& unit) override { return made<CCBUnitFigure>(unit, m_bodies); }
    Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override
    {
        return made<CCBPuzzleMyChrFigure>(member, m_places[m_members++]);
    }
    Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar) override
    {
        return made<CCBPuzzleMyHpBarFigure>(bar, m_hpBar, m_hpLabel, m_field);
    }
    Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override
    {
        if (!m_decorations)
            m_decorations.emplace(enemy.battle(), m_field);
        return made<CCBPuzzleEnemyFigure>(enemy, m_field);
    }

    void update(PuzzleManager&, float seconds) override
    {
        m_bodies.update(seconds);
        m_decorations->update();
    }
    void loadDecoration(int type, int variation) override { m_decorations->load(type, variation); }
    void decorate(const SkillDecoration& decoration) override { m_decorations->decorate(decoration); }
    void restoreDecoration(const SkillDecoration& decoration) override { m_decorations->restore(decoration); }
    void removeDecoration(const SkillDecoration& decoration) override { m_decorations->remove(decoration); }
    void releaseDecorations() override { m_decorations->release(); }

private:
    Ref<Node> m_field;
    UnitBodies m_bodies;
    std::array<Ref<CCBPuzzleActiveUnit>, PuzzleMyTeam::MEMBERS> m_places;
    int m_members = 0;
    Ref<CCBPuzzleMyHpBarObj> m_hpBar;
    Ref<BitmapLabel> m_hpLabel;
    std::optional<EnemySkillDecorateFactory> m_decorations;
};

class FiguresOnScreen : public testing::Test {
protected:
    void SetUp() override
    {
        if (!screen)
            GTEST_SKIP() << "needs a GL context and the packed content";
        CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
        const std::string master = std::string(std::getenv("CONTENT")) + "/served/dl/master.bin";
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(*json::unpack(*files::read(master)));
        screen.stage().add(ColourLayer::create({122, 178, 116, 255}));
        field = Node::create();
        screen.stage().add(field);
        battle.emplace(party, 1, std::make_unique<FieldView>(field));
    }
    void TearDown() override
    {
        battle.reset();
        if (field)
            field->removeFromParent();
        EXPECT_THAT(takeErrors(), testing::ElementsAre());
    }

    void frames(int count)
    {
        for (; count > 0; --count) {
            screen.stage().frames();
            battle->steps.movePazzleAction(Battle::FRAME);
        }
    }
    template <class Test>
    bool runUntil(Test test)
    {
        for (int frame = 0; frame < 3000 && !test(); ++frame)
            frames(1);
        return test();
    }

    Screen screen;
    const Party party{{{"CH23200003", 40}, {"CH13200003", 40}, {"CH33200003", 40}, {"CH53200003", 40}},
        {"CH43200003", 45}, "QS1010001", "AR10100200"};
    Ref<Node> field;
    std::optional<Battle> battle;
};

}

TEST_F(FiguresOnScreen, FightATurn)
{
    ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
    frames(60);
    screen.shot("figures_turn.png");
}
