/*
 * Checks how card lists are ordered and how a held button counts, on plain values without a scene.
 * Sort targets are written as bare numbers, so their numbering is fixed here too. For the sorting,
 * thumbnails become SortOrderValues through calcSortOrder, and one vector of these is sorted in
 * place twice, the second time from the order the first left.
 */
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/card/CardOrder.h"
#include "ccb/parts/card/ItemPopUps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Mode = SortTargetMode;

TEST(CardOrder, EachScreenStepsThroughItsOwnTargets)
{
    const struct {
        Mode mode;
        // The last target leads back to the first: for teamMember, 0 at index 7 is followed by
        // cycle[8 % 8], which is 1.
        std::vector<int> cycle;
    } cases[] = {
        {Mode::teamMember, {1, 2, 3, 4, 5, 6, 8, 0}},
        {Mode::box, {1, 2, 3, 4, 5, 6, 8, 10, 0}},
        {Mode::powerUpMaterial, {1, 2, 3, 4, 5, 6, 8, 11, 0}},
        {Mode::awakeningBase, {1, 2, 8, 12, 0}},
        {Mode::limitBreakMaterial, {1, 3, 4, 5, 13, 0}},
        {Mode::limitBreakBase, {1, 2, 3, 4, 5, 6, 8, 13, 0}},
        {Mode::selling, {1, 2, 3, 4, 5, 6, 8, 10, 14}},
    };
    for (const auto& [mode, cycle] : cases) {
        for (size_t i = 0; i < cycle.size(); ++i) {
            const auto target = static_cast<SortTarget>(cycle[i]);
            EXPECT_EQ(cycle[(i + 1) % cycle.size()], static_cast<int>(nextSortTarget(target, mode)));
            EXPECT_EQ(target, offeredSortTarget(target, mode));
        }
    }
}

TEST(CardOrder, AnotherScreensTargetGivesWay)
{
    const struct {
        Mode mode;
        // A stored target outside the mode's cycle gives way to 0, but to 1 for selling, whose
        // cycle has no 0.
        int stored, shown;
    } cases[] = {{Mode::teamMember, 10, 0}, {Mode::box, 11, 0}, {Mode::box, 14, 0}, {Mode::awakeningBase, 3, 0},
        {Mode::powerUpMaterial, 13, 0}, {Mode::selling, 0, 1}, {Mode::selling, 12, 1}};
    for (const auto& [mode, stored, shown] : cases)
        EXPECT_EQ(shown, static_cast<int>(offeredSortTarget(static_cast<SortTarget>(stored), mode))) << stored;
}

TEST(CardOrder, PinsComeBeforeKeysAndTiesGoDownTheChain)
{
    const struct {
        SortPin pin;
        int heal, gotAt, rarity;
        bool isItem = false;
    } box[] = {{SortPin::freePlace, 0, 0, 0}, {SortPin::none, 0, 1, 0, true}, {SortPin::none, -50, 2, 0},
        {SortPin::none, 900, 3, 1}, {SortPin::none, 900, 4, 2}, {SortPin::none, 900, 4, 2}, {SortPin::inUse, 1, 6, 0},
        {SortPin::inUse, 2, 7, 0}, {SortPin::removeSlot, 0, 0, 0}};
    std::vector<SortOrderValue> values;
    for (const auto& entry : box) {
        ThumbnailSprite thumbnail;
        // The tag is the index in box, so the expected lists below read as indexes.
        thumbnail.setTag(static_cast<int>(values.size()));
        thumbnail.setHeal(entry.heal);
        thumbnail.setGetTime(entry.gotAt);
        thumbnail.setRarity(entry.rarity);
        thumbnail.setIsItem(entry.isItem);
        values.push_back(calcSortOrder(thumbnail, entry.pin));
    }
    const auto sorted = [&](SortTarget target) {
        sortByTarget(values, target);
        std::vector<int> tags;
        for (const SortOrderValue& value : values)
            tags.push_back(value.tag);
        return tags;
    };
    // Pins outrank values: 7 and 6 heal only 2 and 1, yet precede 900. Entries 4 and 5 differ in
    // nothing but the tag, and the higher tag comes first. Item 1 follows card 2, although 0 is
    // more than -50.
    EXPECT_THAT(sorted(SortTarget::heal), ElementsAre(8, 7, 6, 5, 4, 3, 2, 1, 0));
    EXPECT_THAT(sorted(SortTarget::acquisition), ElementsAre(8, 6, 7, 1, 2, 3, 5, 4, 0));
}

TEST(HeldCount, StepsAtATapAndRunsEverFasterWhileHeld)
{
    HeldCount count(99);
    const auto holdFor = [&](double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame)
            count.update(1 / 60.0);
        return count.count();
    };
    count.press(1);
    // The count runs on between the calls, so it gains about 10 in the second second and 67 in the
    // third, until the limit of 99 stops it.
    EXPECT_NEAR(3, holdFor(1), 1);
    EXPECT_NEAR(13, holdFor(1), 1);
    EXPECT_NEAR(80, holdFor(1), 1);
    EXPECT_EQ(99, holdFor(1));
    count.release();

    count.press(-1);
    holdFor(0.2);
    count.release();
    // The 0.2 seconds made one step, and nothing moves after the release.
    EXPECT_EQ(98, holdFor(1));
    count.press(-1);
    // Counting down ends at 1, not at 0.
    EXPECT_EQ(1, holdFor(5));
}
