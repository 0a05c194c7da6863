#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

// The gachas that count their draws, as the layouts of the home reply set them. -1 stands for nothing known.

class GachaBeginnerData {
public:
    static int count;      // draws left
    static int next_stone; // gems for the next one
    static int64_t end_time;

    static void setBeginnerData(int count, int next_stone, int64_t end_time);
    static bool isBeginnerGacha(); // still on offer
};

class GachaStepData {
public:
    static int count;      // the step
    static int draw_count; // cards of the step
    static int next_stone;
    static int step_max_count;
    static std::string step_text;
    static std::string layout_id;
    static int64_t end_time;

    static void setLoadStepData(int count, int draw_count, int next_stone, int step_max_count,
        const std::string& step_text, const std::string& layout_id, int64_t end_time);
    static void setStepData(int count, int draw_count, int next_stone, const std::string& step_text); // after a draw
    static bool isStepGacha();
};

class GachaSerialData {
public:
    static int count;
    static int next_stone;
    static int64_t end_time;

    static void setSerialData(int count, int next_stone, int64_t end_time);
    static bool isSerialGacha();
};

// The rare gacha that the player has chosen.
class GachaRareWarriorData {
public:
    static std::string layout_id;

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
    static std::string layoutId;
    static std::vector<CardData> cardList;

    static void parse(const picojson::object& config);
    static void clear();
};
