/*
 * Runs a battle with its real view on a test stage. The constructor reads the screen's layout only
 * for its nodes, moves three layers under a root of its own, and then builds the battle, whose
 * view works on those nodes. frames() leads battle and stage in step, and the waiting methods
 * build on it.
 */
#pragma once

#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "engine/layout/LayoutReader.h"
#include "puzzle/view/CCBPuzzleView.h"
#include "tests/battle/Battle.h"
#include "tests/phone/Shipped.h"
#include "tests/support/Stage.h"

// A battle with all its pictures, on the nodes of the battle screen but without the screen: a test leads it by hand.
class Field {
public:
    template <class World>
    Field(engine::Stage& stage, const World& world, int seed = 1) : m_stage(stage),
                                                                    m_root(engine::Node::create())
    {
        CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
        engine::LayoutBindings bindings(m_root);
        nodes.bind(bindings);
        bindings.member("_ccbEtoENode", nodes.front);
        assignAll(*engine::LayoutReader::read("interface/scene/CCBScenePuzzle"), bindings);
        for (engine::Node* layer : {nodes.backdrop.get(), nodes.field.get(), nodes.front.get()}) {
            layer->removeFromParent(false);
            m_root->addChild(layer);
        }
        stage.add(m_root);
        // Built only now, as the view needs the nodes that were bound above.
        battle.emplace(
            world, seed, [this](PuzzleManager& manager) { return std::make_unique<CCBPuzzleView>(manager, nodes); });
        view().arrive();
        while (!view().readAhead()) {
        }
    }
    ~Field()
    {
        // The battle's view uses the nodes, so it goes before they leave the stage.
        battle.reset();
        m_root->removeFromParent();
    }

    CCBPuzzleView& view() const { return static_cast<CCBPuzzleView&>(battle->manager->view()); }

    void frames(int count = 1)
    {
        for (; count > 0; --count) {
            battle->steps.movePazzleAction(Battle::FRAME);
            m_stage.frames();
        }
    }
    template <class Test>
    bool runUntil(Test test)
    {
        for (int frame = 0; frame < 6000 && !test(); ++frame)
            frames();
        // Asked once more, as the loop may have ended by its limit.
        return test();
    }
    bool toPlayer()
    {
        return runUntil([this] { return battle->isPlayersTurn() || battle->isOver(); });
    }

    // As if a drag had sorted the whole board into ten groups.
    void matchTenGroups()
    {
        UnitColours colours{};
        // Three tiles in a row share a colour: 0 0 0 1 1 1, then 2 2 2 3 3 3 and so on. Colours
        // return three rows higher, so equal groups do not touch.
        for (size_t i = 0; i < colours.size(); ++i)
            colours[i] = static_cast<int>(i / 3 % 6);
        battle->board().restore(colours);
        battle->manager->disEnableTouch();
        battle->steps.setStep(PuzzleSteps::BEGIN_GROUPS);
    }

    PuzzleStage nodes;
    std::optional<Battle> battle;

private:
    static void assignAll(engine::Node& node, engine::LayoutBindings& bindings)
    {
        // Nodes without a record are passed over, but their children are still searched.
        if (const engine::LayoutNode* const record = engine::Timelines::recordOf(&node))
            bindings.assign(record->member, &node);
        for (engine::Node* child : node.children())
            assignAll(*child, bindings);
    }

    engine::Stage& m_stage;
    engine::Ref<engine::Node> m_root;
};
