// What no game would send, to the calls of all roads.
#include "tests/server/Visit.h"

using Bodies = Visit;

// All cases run as the same player, one after the other, so a change made by any of them shows in
// the comparison at the end.
TEST_F(Bodies, ThatAreWrongAreRefusedAndChangeNothing)
{
    // Some values are chosen for their size: 4294967296 is 2 to the power of 32 and would become 0
    // if cut to 32 bits, 1e999 is beyond the largest double, and the long name has 13 characters.
    const struct {
        std::string path, body;
        int64_t code;
    } cases[] = {
        {"load", "{'cmd': ['savedata', 'everything']}", 3},
        {"load", "{'cmd': [7]}", 3},
        {"load/topinfo", "{'info': [{}]}", 3},
        {"box/changeparty", "{'select_party': '0009', 'changeparty': {}}", 3},
        {"box/changeparty",
            R"({'select_party': '0001', 'changeparty': {'0001': {'leader': -1, 'member1': -1, 'member2': -1,
                'member3': -1, 'member4': -1}}})",
            3}, // nobody leads it
        {"box/changeparty", "{'select_party': '0000', 'changeparty': {'0000': {'leader': 99}}}", 3},
        {"box/changeparty",
            R"({'select_party': '0000', 'changeparty': {'0000': {'leader': 0, 'member1': 0, 'member2': -1,
            'member3': -1, 'member4': -1}}})",
            3},
        {"box/changeparty", "{'select_party': '0000', 'changeparty': {'0000': 'all'}}", 3},
        {"box/changeparty", R"({'select_party': '0000', 'changeparty': {'0000': {'leader': 4294967296, 'member1': -1,
            'member2': -1, 'member3': -1, 'member4': -1}}})",
            3}, // not card 0 again
        {"load", "{'count': 1e999}", 3},
        {"update/namechange", "{'name': ''}", 42},
        {"update/namechange", "{'name': 'a=b'}", 42},
        {"update/namechange", "{'name': 'じゅうもじよりながいなまえ'}", 42},
        {"update/new_player", "{'character': {'0000': {'serialid': 'CH36000003', 'lv': 99}}}", 3},
        {"campaign/exect_invite_code", "{'invite_code': 'nobody'}", 62},
        {"load/exectransition", "{'serial_code': '', 'password': ''}", 62},
        {"load/exectransition", "{'serial_code': '100000001', 'password': ''}", 62},
        {"roulette/finish", "{'challenge': false, 'session_key': 'mine'}", 20},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR99999999', 'quest_id': 'QS1000001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1010001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR10100200', 'quest_id': 'QS1010001'}}", 3}, // not open yet
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA42100200', 'quest_id': 'SQ4210001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA41100100', 'quest_id': 'SQ4110001'}}", 9}, // needs a key
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA42200100', 'quest_id': 'SQ4220001'}}", 9}, // on weekends
        {"dungeon/openticketquest", "{'serialid': 'SQ4110001'}", 89},
        {"dungeon/finish", "{'clear': 'AR10000011', 'session_key': ''}", 50},
        {"dungeon/retry", "{}", 50},
    };
    // Taken before the first case. Only the saved data is compared, not the whole reply.
    const Json before = at(ask("load", "{'cmd': ['savedata']}"), "savedata");
    for (const auto& c : cases)
        EXPECT_EQ(c.code, resultOf(c.path, c.body)) << c.path << " " << c.body;
    EXPECT_EQ(before, at(ask("load", "{'cmd': ['savedata']}"), "savedata"));
}

// The body itself is shallow, valid JSON, because the receipt is just a string in it. The depth
// appears only once the percent signs are decoded, so a limit on the body's nesting does not catch
// it.
TEST_F(Bodies, MayHideABottomlessDocumentInAReceipt)
{
    std::string receipt;
    // Each round adds 8 characters that decode to an opened object with an empty key, none of them
    // ever closed: 200,000 levels in 1.6 million characters.
    for (int depth = 0; depth < 200'000; ++depth)
        receipt += "{%22%22:";
    EXPECT_EQ(55, resultOf("payment_android/finish", "{'payment': {'payment_key': '" + receipt + "'}}"));
}
