/*
 * Gives thumbnail tests a screen, a factory and a small world of cards and items with known
 * numbers. The constructor puts master data and then save data into the shared managers, and
 * thumbnails made afterwards take their values from there by inventory number. Google Test builds
 * the fixture anew for each test, so a test may change the save data without disturbing the next.
 * As the thumbnails' delegate it writes taps and long taps into a journal, but only for thumbnails
 * that a test gives it to.
 */
#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpriteFactory.h"
#include "common/Json.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/OnScreen.h"

// A player's box on a screen with the packed pictures. Cards and items carry the numbers of these lists.
class Thumbnails : public OnScreen, public ThumbnailSpriteDelegate {
protected:
    // The values are the inventory numbers, so they must match the order of the keys in the save
    // data: NEW is "0000" and UNBREAKABLE is "0004". Items count from 0 again, so STACK and NEW
    // are the same number in different lists.
    enum Card { NEW, FULL, BROKEN, ONCE_BROKEN, UNBREAKABLE };
    enum Item { STACK, LOCKED };

    explicit Thumbnails(engine::Size pixels = {640, 960}) : OnScreen(pixels)
    {
        // CH22200002 has equal default and maximum values, so its level doesn't sway the numbers
        // that tests expect. CH31300014 is left out of the limit breaks on purpose of its role as
        // UNBREAKABLE.
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"character": {
            "character_data": {
                "CH11200001": {"no": 1, "rarity": 1, "region_1": 1, "max_level": 50, "max_hp": 99, "cost": 3},
                "CH22200002": {"no": 22, "rarity": 2, "region_1": 2, "max_level": 50, "default_hp": 1234,
                    "max_hp": 1234, "default_atk": 567, "max_atk": 567, "default_heal": 89, "max_heal": 89},
                "CH54200004": {"no": 105, "rarity": 4, "region_1": 5, "max_level": 60},
                "CH36000003": {"no": 6, "rarity": 6, "region_1": 3, "max_level": 99},
                "CH31300014": {"no": 8, "rarity": 1, "region_1": 3, "max_level": 50}},
            "limit_break_data": {
                "CH11200001": {"limit_break_flag": 1, "limit_count": 4},
                "CH22200002": {"limit_break_flag": 1, "limit_count": 4},
                "CH54200004": {"limit_break_flag": 1, "limit_count": 4},
                "CH36000003": {"limit_break_flag": 1, "limit_count": 4}},
            "composition": {
                "CH22200002": {"material_1": "IT000001", "material_2": "IT000001", "material_3": "IT000002",
                    "material_4": "null"},
                "CH11200001": {"material_1": "IT000001", "material_2": "IT000002", "material_3": "IT000002",
                    "material_4": "IT000003"}},
            "item_data": {"IT000001": {"no": 1, "price": 300}, "IT000002": {"no": 2, "price": 1200},
                "IT000003": {"no": 3}}}})");
        // The serial ids refer to the master data above. BROKEN is at level 100 over a maximum of
        // 60, with four limit breaks. The coins are one short of what the evolution of FULL costs.
        QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(R"({"player": {"coin": 14999},
            "character": {
                "0000": {"serialid": "CH11200001", "lv": 9, "skill_lv": 1, "getnew": 1},
                "0001": {"serialid": "CH22200002", "lv": 50, "hpPlus": 1, "atkPlus": 2, "healPlus": 3},
                "0002": {"serialid": "CH54200004", "lv": 100, "limit_break": 4},
                "0003": {"serialid": "CH36000003", "lv": 42, "limit_break": 1, "favorite": 1},
                "0004": {"serialid": "CH31300014", "lv": 1}},
            "item": {
                "0000": {"serialid": "IT000001", "count": 2, "getnew": 1},
                "0001": {"serialid": "IT000002", "count": 1, "favorite": 1}}})");
    }

    void thumbnailTapEvent(ThumbnailSprite*, engine::Touch*) override { heard.push_back("tap"); }
    void thumbnailLongTapEvent(ThumbnailSprite*, engine::Touch*) override { heard.push_back("long tap"); }

    ThumbnailSpriteFactory factory;
    std::vector<std::string> heard;
};
