#include "engine/node/Node.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(Node, EqualHeightsDrawInOrderOfAddingAndTheTopGoesToWhoAsksLast)
{
    Node* parent = Node::create();
    Node *low = Node::create(), *a = Node::create(), *b = Node::create(), *older = Node::create();
    parent->addChild(older, Z_TOP);
    parent->addChild(a, 1);
    parent->addChild(b, 1);
    parent->addChild(low, INT_MIN);
    EXPECT_THAT(parent->children(), testing::ElementsAre(low, a, b, older));

    a->setZ(1);
    b->setZ(Z_TOP);
    EXPECT_THAT(parent->children(), testing::ElementsAre(low, a, older, b));
    older->setZ(Z_TOP);
    EXPECT_THAT(parent->children(), testing::ElementsAre(low, a, b, older));
}
