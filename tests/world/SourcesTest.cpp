/*
 * Spoils the master sources in one place at a time and checks that reading them reports the
 * expected error with a line number. Each case works on a copy in temporary folders, so the
 * sources themselves stay as they are.
 */
#include "content/compiler/Output.h"
#include "content/master/packer/World.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace content;
using testing::HasSubstr;

// Relative, so the test has to run from the folder that holds content.
static const std::filesystem::path SOURCES = "content/master";

TEST(WorldSources, SayWhereSomethingIsWrong)
{
    // The text must stand in the file exactly as here, spaces included, so a change to the sources
    // may need one here too. The error is just a part of the message: shares of 60 and 40 changed
    // to 60 and 30 give "make 90 %".
    const struct {
        const char *file, *text, *instead, *error;
    } cases[] = {
        {"cards.yaml", "skill: 大波小波", "skill: 大波", "there is no '大波'"},
        {"cards.yaml", "crown: 川辺の槍手", "crown: 川辺の見習い", "there is another"},
        {"cards.yaml", "attribute: 闇", "attribute: 暗", "'暗' is no attribute"},
        {"cards.yaml", "rarity: 6", "rarity: 7", "no such rarity"},
        {"cards.yaml", "beyond: 潮読みの賢者オオシオ", "beyond: 誰か", "there is no '誰か'"},
        {"skills.yaml", "does: 足止め", "does: 足ぶみ", "there is no kind '足ぶみ'"},
        {"skills.yaml", "power: 8, attribute: 水}", "attribute: 水}", "'power'"},
        {"skills.yaml", "home: {どんぐり谷の大騒ぎ: 里の大歓迎}", "home: {どこか: 里の大歓迎}", "there is no 'どこか'"},
        {"growth.yaml", "max_level: rarity_most", "max_level: 0", "0 is not from 1 to 99"},
        {"growth.yaml", "cost: rarity_cost", "price_tag: 1", "no column 'price_tag'"},
        {"growth.yaml", "    cost: rarity_cost\n", "", "needs 'cost'"},
        {"quests.yaml", "{60: [水たまり兵, 水たまり兵], 40: ", "{60: [水たまり兵, 水たまり兵], 30: ", "make 90 %"},
        {"quests.yaml", "[[ぷよ草], ", "[[ぷよぷよ草], ", "there is no enemy 'ぷよぷよ草'"},
        {"quests.yaml", "id: QS1010001", "id: QS1000002", "there is another"},
        {"service.yaml", "character: 火の巻物", "character: 火の本", "there is no '火の本'"},
        {"items.yaml", "item_data:", "item_date:", "there is no table 'item_date'"},
    };
    for (const auto& c : cases) {
        TemporaryRoots roots;
        std::filesystem::copy(SOURCES, roots.folder + "master");
        std::string text = readFile(SOURCES / c.file);
        const size_t at = text.find(c.text);
        // Without a match, replace would throw for a position past the end. A failure here also
        // ends the remaining cases.
        ASSERT_NE(text.npos, at) << c.text;
        writeFile(roots.folder + "master/" + c.file, text.replace(at, std::strlen(c.text), c.instead));

        std::vector<SourceError> errors;
        readWorld(roots.folder + "master", errors);
        // Must come before errors[0] is read; later errors in the list aren't compared.
        ASSERT_FALSE(errors.empty()) << c.instead;
        EXPECT_THAT(errors[0].what(), HasSubstr(c.error));
        EXPECT_GT(errors[0].place.line, 0) << c.instead;
    }
}
