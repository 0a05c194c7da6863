#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

// The card that the my page shows next: a place of the current team, 0 to 3.
class MypageData {
public:
    static inline int character_id = 0;

    static void setMypageData(int place) { character_id = place; }
    static void characterDataClear() { character_id = 0; }
};

struct MypageBannerData {
    int id = 0;
    int priority = 0;
    int asort = 0;
    int64_t start = 0;
    int64_t end = 0;
    std::string image;
    std::string url;
};

class MypageBannerList {
public:
    static inline std::vector<MypageBannerData> mypageBannerList;

    static void parseMypageBannerData(const picojson::object& banners);
    static void clear() { mypageBannerList.clear(); }
};

// Cards for the loading picture.
class QuestStartCharacterList {
public:
    static inline std::vector<std::string> questStartCharacterList; // serial ids

    static void parseQuestStartCharacterData(const picojson::array& serialIds);
    static void clear() { questStartCharacterList.clear(); }
};
