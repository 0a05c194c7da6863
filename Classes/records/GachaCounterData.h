#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

// The gachas that count their draws, as the layouts of the home reply set them. -1 stands for nothing known.

class GachaBeginnerData {
public:
    static inline int count = -1;      // draws left
    static inline int next_stone = -1; // gems for the next one
    static inline int64_t end_time = -1;

    static void setBeginnerData(int count, int next_stone, int64_t end_time);
    static bool isBeginnerGacha(); // still on offer
};

class GachaStepData {
public:
    static inline int count = -1;      // the step
    static inline int draw_count = -1; // cards of the step
    static inline int next_stone = -1;
    static inline int step_max_count = -1;
    static inline std::string step_text;
    static inline std::string layout_id;
    static inline int64_t end_time = -1;

    static void setLoadStepData(int count, int draw_count, int next_stone, int step_max_count,
        const std::string& step_text, const std::string& layout_id, int64_t end_time);
    static void setStepData(int count, int draw_count, int next_stone, const std::string& step_text); // after a draw
    static bool isStepGacha();
};

class GachaSerialData {
public:
    static inline int count = -1;
    static inline int next_stone = -1;
    static inline int64_t end_time = -1;

    static void setSerialData(int count, int next_stone, int64_t end_time);
    static bool isSerialGacha();
};

// The rare gacha that the player has chosen.
class GachaRareWarriorData {
public:
    static inline std::string layout_id;

    static void setRareWarriorData(const std::string& id) { layout_id = id; }
    static void gachaRareWarriorDataClear() { layout_id.clear(); }
};

// Cards that rings can be exchanged for.
class RingData {
public:
    struct CardData {
        std::string key;
        std::string serialid;
        int ring_num = 0;
        int view_type = 0;
    };
    static inline std::string layoutId;
    static inline std::vector<CardData> cardList;

    static void parse(const picojson::object& config);
    static void clear();
};
