// Picks cards from the open grid as a player does who looks for one, by its name or because it is of some kind.
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/card/CardGridScreen.h"
#include "ccb/scene/card/LocalTeams.h"
#include "common/MasterRows.h"
#include "desktop/game/Moves.h"
#include "desktop/play/Finder.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;
using Step = Script::Step;
using Words = Script::Words;
using Card = ThumbnailSprite;

namespace {
// Of several that fit, the one of the greatest worth is meant.
struct Kind {
    const char* name;
    bool (*fits)(const Card& card);
    int (*worth)(const Card& card);
};
}

static constexpr Kind KINDS[] = {
    {"nobody", [](const Card& card) { return card.isSlot(); }, [](const Card&) { return 0; }},
    // The rarest that no team has yet.
    {"best", [](const Card& card) { return !card.isSlot() && !card.getUsing(); },
        [](const Card& card) { return 100 * card.getRarity() + card.getLv(); }},
    // Who has the lowest level of the team in use.
    {"beginner",
        [](const Card& card) { return placeInTeam(storedTeam(storedPlayer().teamSlot), card.getInventoryId()) >= 0; },
        [](const Card& card) { return -card.getLv(); }},
};

static std::string titleOf(const Card& card)
{
    const MasterCharacterData* const row = findMasterCard(card.getSerialId());
    return row ? cardTitle(*row) : masterItem(card.getSerialId()).name;
}

// Null while the grid takes no choice, or has no such card in full colour.
static const Card* findCard(const std::string& name)
{
    auto* const screen = as<CardGridScreen>(finder::screenRoot());
    if (!screen || !screen->takesInput() || screen->getScrollView()->isGliding()
        || screen->getScrollView()->isTouchMoving())
        return nullptr;
    const auto* const kind = std::ranges::find(KINDS, name, &Kind::name);
    const Card* found = nullptr;
    for (const Card* const card : screen->getScrollView()->getThumbnailList()) {
        const bool isKind = kind != std::end(KINDS);
        if (card->getColor() != WHITE || !(isKind ? kind->fits(*card) : titleOf(*card) == name))
            continue;
        if (!found || (isKind && kind->worth(*card) > kind->worth(*found)))
            found = card;
    }
    return found;
}

// How far the grid has to move until the card lies between the screen's bars; 0 when it does.
static float wayToWindow(const Card& card)
{
    const Node* const window = finder::named("_ccbGridWindow");
    const float height = window->contentSize().height, margin = card.contentSize().height / 2;
    const float y = window->toNode(finder::middle(&card)).y;
    return y < margin || y > height - margin ? std::clamp(height / 2 - y, margin - height / 2, height / 2 - margin) : 0;
}

static Step pick(Script& script, const Words& words)
{
    const auto left = std::make_shared<int>(words.size() == 2 ? std::stoi(words[1]) : 1);
    const auto next = [&script, name = words[0], left]() -> Step {
        const Card* const card = findCard(name);
        if (!card)
            return nullptr;
        if (const float way = wayToWindow(*card); way != 0) {
            const Point middle = finder::middle(finder::named("_ccbGridWindow")), end = middle + Point{0, way};
            return script.stroke({middle, end, end}, 0.5); // It rests at the end, so that the grid does not run on.
        }
        --*left;
        return tapAndLook(script, finder::middle(card));
    };
    return Script::moves(next, [left] { return *left == 0; });
}

static const Script::Commands commands{{"pick", 1, 2, pick}};
