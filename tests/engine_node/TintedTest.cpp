/*
 * Checks how far colour and opacity travel down a tree of nodes. A tinted node has a value of its
 * own and a displayed one, and the two differ when a parent passes its tint on. Passing on has to
 * be switched on, works for opacity without colour, and is undone when the child leaves or the
 * switch goes off.
 */
#include "engine/input/Layer.h"
#include "engine/node/Sprite.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Tinted, StaysWithItsNode)
{
    Sprite *thumbnail = Sprite::create(), *badge = Sprite::create();
    thumbnail->addChild(badge);
    thumbnail->setColor(GREY);
    thumbnail->setOpacity(10);
    EXPECT_EQ(WHITE, badge->getDisplayedColor());
    EXPECT_EQ(255, badge->getDisplayedOpacity());
}

TEST(Tinted, ReachesChildrenThatAreThereOrComeWhileItIsPassedOn)
{
    Sprite *parent = Sprite::create(), *child = Sprite::create(), *late = Sprite::create();
    Node* plain = Node::create();
    parent->addChild(child);
    // A node without a tint stands among the children, and passing the opacity on has to get past
    // it.
    parent->addChild(plain);
    parent->setOpacity(128);
    parent->setColor(GREY);
    child->setOpacity(128);

    parent->setCascadeOpacityEnabled(true);
    parent->addChild(late);
    // 128 * 128 / 255 gives 64, while the child's own value stays 128. That is what lets it return
    // to 128 once the parent stops passing its opacity on.
    EXPECT_EQ(64, child->getDisplayedOpacity());
    EXPECT_EQ(128, child->getOpacity());
    EXPECT_EQ(128, late->getDisplayedOpacity());
    EXPECT_EQ(WHITE, late->getDisplayedColor());

    parent->setOpacity(0);
    EXPECT_EQ(0, late->getDisplayedOpacity());
    late->removeFromParent();
    EXPECT_EQ(255, late->getDisplayedOpacity());
    parent->setCascadeOpacityEnabled(false);
    EXPECT_EQ(128, child->getDisplayedOpacity());
}

// As paged and banner layers do it: in their own setter, to direct children.
TEST(Tinted, ALayerGivesItsOpacityToItsChildren)
{
    // This setter hands the value over instead of keeping it. It sets the picture's own opacity,
    // which the picture doesn't pass on, so the mark below stays at 255.
    struct Banner : TintedLayer {
        void setOpacity(uint8_t opacity) override
        {
            for (const Ref<Node>& child : children())
                if (auto* tinted = as<Tinted>(child))
                    tinted->setOpacity(opacity);
        }
    };
    Node* banner = create<Banner>();
    Sprite *picture = Sprite::create(), *mark = Sprite::create();
    banner->addChild(picture);
    picture->addChild(mark);
    as<Tinted>(banner)->setOpacity(128);
    EXPECT_EQ(128, picture->getDisplayedOpacity());
    EXPECT_EQ(255, mark->getDisplayedOpacity());
}
