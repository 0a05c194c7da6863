/*
 * Pairs the keys of the stored records with their fields, without reading or writing anything
 * itself. Each lambda hands its visitor a key and a reference to the field, and the visitor
 * decides the direction. The record's type is deduced, so a const record suits a writer and a
 * mutable one a reader, and one list keeps both in step. Values stored under a key can't be found
 * once that key is changed here.
 */
#pragma once

#include "save/SaveData.h"

// The keys of the save document's records, which replies use too: SAVE_CARD_KEYS(json::Reader(row), card) fills a card.

inline constexpr auto SAVE_PLAYER_KEYS = [](auto&& visit, auto& player) {
    // The visitor must accept std::string, int and int64_t fields here; the card and item lists
    // need bool as well.
    visit("usrId", player.usrId);
    visit("name", player.name);
    visit("region", player.region);
    visit("rank", player.rank);
    visit("exp", player.exp);
    visit("stamina", player.stamina);
    visit("staminaMax", player.staminaMax);
    visit("totalCost", player.totalCost);
    visit("coin", player.coin);
    visit("stone", player.stone);
    visit("teamSlot", player.teamSlot);
    visit("boxMax", player.boxMax);
    visit("friendPt", player.friendPt);
    visit("friendMax", player.friendMax);
    visit("tutorial", player.tutorial);
    visit("group", player.group);
    visit("sum_of_moeny", player.sum_of_moeny);
    visit("battle_point", player.battle_point);
    visit("battle_pointMax", player.battle_pointMax);
    visit("payment_total_flg", player.payment_total_flg);
    visit("install_time", player.install_time);
    visit("update_time", player.update_time);
    visit("review", player.review);
    visit("orb", player.orb);
    visit("orbMax", player.orbMax);
    visit("team_cnt", player.team_cnt);
    visit("ring", player.ring);
};
inline constexpr auto SAVE_CARD_KEYS = [](auto&& visit, auto& card) {
    visit("serialid", card.serialid);
    visit("lv", card.lv);
    visit("exp", card.exp);
    visit("skill_lv", card.skill_lv);
    visit("skill_exp", card.skill_exp);
    visit("hpPlus", card.hpPlus);
    visit("atkPlus", card.atkPlus);
    visit("healPlus", card.healPlus);
    visit("favorite", card.favorite);
    visit("getnew", card.getnew);
    visit("gettime", card.gettime);
    visit("limit_break", card.limit_break);
};
inline constexpr auto SAVE_ITEM_KEYS = [](auto&& visit, auto& item) {
    visit("serialid", item.serialid);
    visit("favorite", item.favorite);
    visit("getnew", item.getnew);
    visit("gettime", item.gettime);
    visit("count", item.count);
};
inline constexpr auto SAVE_TEAM_KEYS = [](auto&& visit, auto& team) {
    visit("leader", team.leader);
    visit("member1", team.member1);
    visit("member2", team.member2);
    visit("member3", team.member3);
    visit("member4", team.member4);
    visit("voice", team.voice);
};
// The mission texts are not visited, so a visitor neither fills nor writes them.
inline constexpr auto SAVE_AREA_KEYS = [](auto&& visit, auto& area) {
    visit("state", area.state);
    visit("cnt", area.cnt);
    visit("stepAnime", area.stepAnime);
};
// Serves cards and items alike, since it asks only for a member called state.
inline constexpr auto SAVE_LIBRARY_KEYS = [](auto&& visit, auto& entry) { visit("state", entry.state); };
