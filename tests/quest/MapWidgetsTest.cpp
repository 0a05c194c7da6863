/*
 * Tries single widgets of the quest map without the map itself. Each test reads one from its
 * layout file, puts it into the middle of the current scene, calls its methods and lets frames
 * pass, because the movements and fades take time. Positions are compared with the 160 that place
 * gives.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/obj/quest/CCBQuestObjs.h"
#include "ccb/parts/quest/CCBScenePartsAreaAdvantage.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

using namespace engine;

class MapWidgets : public Playing {
protected:
    template <class T>
    T* place(const std::string& layout)
    {
        Node* const widget = CCBSceneManager::readCCBFromFile("interface/" + layout + ".ccbi");
        widget->setPosition(160, 240);
        stage.scene()->addChild(widget);
        return as<T>(widget);
    }
};

TEST_F(MapWidgets, ThePositionMarkMovesWhenItHasVanishedAndFindsItsWayBack)
{
    auto* const mark = place<CCBQuestPositionObj>("obj/CCBQuestPositionObj");
    // The mark keeps its old place at first and jumps only once it has faded out.
    mark->setSelectPostion({10, 20});
    EXPECT_EQ(160, mark->x());
    frames(30);
    EXPECT_EQ(10, mark->x());
    mark->setOutPostion();
    frames(30);
    EXPECT_EQ(160, mark->x());
}

TEST_F(MapWidgets, TheCursorFadesToExactlyItsOpacity)
{
    auto* const cursor = place<CCBMapSelecterObj>("obj/CCBMapSelecterObj");
    const auto* const picture = findMember<Sprite>(cursor, "m_ccbCursorSprite");
    cursor->setFadeTo(0, 9);
    EXPECT_EQ(9, picture->getOpacity());
    // This fade starts from 255, not from the 9 set before: halfway to 55 is (255 + 55) / 2 = 155.
    cursor->setFadeTo(0.5f, 55);
    frames(15);
    EXPECT_NEAR(155, picture->getOpacity(), 8);
    frames(20);
    EXPECT_EQ(55, picture->getOpacity());
}

TEST_F(MapWidgets, TheAdvantagePanelOpensOnlyAliveAndForAnArea)
{
    auto* const panel = place<CCBScenePartsAreaAdvantage>("sceneparts/CCBScenePartsAreaAdvantage");
    panel->open("AR10100100");
    EXPECT_TRUE(panel->isClose());
    panel->setAlive(true);
    panel->open("");
    // Names an area without opening the panel; the tap on its button does that.
    panel->change("AR10100100");
    EXPECT_TRUE(panel->isClose());
    ASSERT_TRUE(play("tap m_ccbButtonObj\n wait 0.5"));
    EXPECT_EQ(CCBScenePartsAreaAdvantage::OPEN, panel->getNState());
    panel->change("AR10100200");
    frames(30);
    EXPECT_EQ(1, findMember(panel, "m_ccbAdvNode")->childCount());
    panel->setAlive(false);
    EXPECT_TRUE(panel->isClose());
}
