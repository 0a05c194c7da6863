/*
 * Lets box tests find cards and items in the grid of the open screen, read its labels, touch nodes
 * where they stand and send requests without the help of a button. The lookups ask the current
 * screen anew at each call, so they follow a change of screen, while a pointer kept by a test does
 * not. Touches and taps answer an AssertionResult, so a test can stop at the first one that fails.
 */
#pragma once

#include "ccb/scene/card/CardGridScreen.h"
#include "ccb/scene/card/LocalTeams.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

#include <gmock/gmock.h>

// A new player among his cards. Numbers 0 to 3 are his first team, 5 and 6 materials; granted ones follow 7.
class Box : public Playing {
protected:
    static constexpr int MATERIAL = 5, FREE = 7, GRANTED = 8;

    Box() { save().getSaveOptionData()->sortTarget = SortTarget::acquisition; }

    static std::vector<int> savedTeam(int slot = 0)
    {
        SaveTeamData team;
        save().getTeamDataFromSlotId(slot, &team);
        return {team.leader, team.member1, team.member2, team.member3, team.member4};
    }

    CCBScenePartsThumbnailListView* grid() const { return screenAs<CardGridScreen>()->getScrollView(); }
    ThumbnailSprite* card(int inventoryId) const { return grid()->findCard(inventoryId); }
    // Cards and items are numbered separately, so item 1 and card 1 can both be listed and the
    // kind has to be checked too. Null if there is none, which touch() reports as a failure.
    ThumbnailSprite* item(int inventoryId) const
    {
        for (ThumbnailSprite* const thumbnail : grid()->getThumbnailList()) {
            if (thumbnail->getIsItem() && thumbnail->getInventoryId() == inventoryId)
                return thumbnail;
        }
        return nullptr;
    }
    engine::Node* member(const std::string& name) const { return engine::findMember(screenAs<engine::Node>(), name); }
    std::string label(const std::string& name) const { return engine::as<engine::Label>(member(name))->text(); }

    // The finger is real; whatever it sets off has half a second.
    testing::AssertionResult touch(const engine::Node* node, const char* how = "tap", const char* rest = "")
    {
        if (!node)
            return testing::AssertionFailure() << "nothing to touch";
        // A position is relative to the parent, so the parent has to convert it.
        const engine::Point at = node->parent()->toWorld(node->position());
        return play(engine::format("%s %.0f %.0f %s\n wait 0.5", how, at.x, at.y, rest));
    }
    testing::AssertionResult hold(const engine::Node* node) { return touch(node, "hold", "0.4"); }
    testing::AssertionResult tapPlace(int place)
    {
        // Place 0 is tapped at x 61, place 2 at 61 + 132 = 193.
        return play(engine::format("tap %d 314\n wait 1", 61 + 66 * place));
    }

    // Past the screens, as a forged request would come. Answers the result code.
    int send(const std::string& path, const std::string& body)
    {
        int code = 0;
        const auto note = [&](QNHttpResponseData& reply) { code = reply.getResultCode(); };
        // Code 3, a refusal, goes to the same note, or the caller would not learn of it.
        screenAs<CCBSceneLayer>()->request({.api = path, .body = parsed(body), .done = note, .ownCodes = {{3, note}}});
        // After 600 frames without a reply the answer stays 0.
        for (int frame = 0; frame < 600 && code == 0; ++frame)
            frames(1);
        return code;
    }
};
