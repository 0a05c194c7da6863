/*
 * Puts a whole battle on a real screen for tests that look at its nodes. SetUp loads the world and
 * start() builds the field on the stage; afterwards the helpers find nodes by their z and read the
 * labels on them. TearDown takes the field down and then looks at the error log.
 */
#pragma once

#include "engine/io/Files.h"
#include "framework/QNResourceManager.h"
#include "tests/battle/Field.h"
#include "tests/support/Errors.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

// Five heroes of the shipped world against three enemies, with pictures. Nothing may log an error.
class OnField : public testing::Test {
protected:
    void SetUp() override
    {
        if (!screen)
            GTEST_SKIP() << "needs a GL context and the packed content";
        loadShippedWorld();
        start();
    }
    void TearDown() override
    {
        // Removed first, so errors logged while the field goes down are caught as well.
        field.reset();
        EXPECT_THAT(engine::takeErrors(), testing::ElementsAre());
    }

    // Replaces a field that exists already, so references from battle() are void afterwards.
    void start(int seed = 1) { field.emplace(screen.stage(), party, seed); }
    Battle& battle() { return *field->battle; }

    std::vector<engine::Node*> nodesAt(int z) const
    {
        std::vector<engine::Node*> found;
        for (engine::Node* node : field->nodes.field->children()) {
            if (node->z() == z)
                found.push_back(node);
        }
        return found;
    }
    // What can be read on these nodes
    static std::vector<std::string> textsOn(const std::vector<engine::Node*>& nodes)
    {
        std::vector<std::string> texts;
        for (engine::Node* node : nodes) {
            if (const auto* const label = engine::as<engine::Label>(node); label && node->isShown())
                texts.push_back(label->text());
            // Children are searched whether or not the node itself is a label; a parent's text
            // comes before theirs.
            for (std::string& text : textsOn({node->children().begin(), node->children().end()}))
                texts.push_back(std::move(text));
        }
        return texts;
    }
    std::vector<std::string> textsAt(int z) const { return textsOn(nodesAt(z)); }

    engine::Screen screen;
    Party party{{{"CH23200003", 40}, {"CH12200002", 40}, {"CH33200003", 40}, {"CH53200003", 40}}, {"CH43200003", 45},
        "QS1020001", "AR10200100"};
    // Declared after screen, so it is destroyed before the stage it stands on.
    std::optional<Field> field;
};
