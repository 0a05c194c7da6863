/*
 * Supplies what two shop rooms add to the flow of GemOfferScreen: more places in the box and more
 * teams. An Offer holds the texts, the request and the button names, while a Room points at the
 * field of the player's record that grows. ExpansionScreen reaches that field through the pointer
 * for the footnote, the limit and the reply, so both rooms share its code. The box adds a choice
 * of where to go next, and the teams store the new team.
 */
#include "ccb/scene/shop/CCBSceneShopExpansion.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/core/Values.h"
#include "protocol/Limits.h"
#include "save/SaveDataKeys.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneShopExpansionBox);
LAYOUT_CLASS(CCBSceneShopExpansionDeck);

std::string ExpansionScreen::footnote(const SavePlayerData& player) const
{
    return format("現在の上限 %d 枠", player.*m_room.size);
}

std::string ExpansionScreen::receive(const picojson::object& reply, SavePlayerData& player)
{
    // A reference into the record, so the old size must be copied before the assignment. The copy
    // serves the news and is the fallback for the size in the reply.
    int& size = player.*m_room.size;
    const int before = size;
    size = json::integer(json::object(reply, "player"), m_room.sizeInReply, before);
    playSe("se/se_01032");
    return format(m_room.news, before, size);
}

// ---- The box

static const GemOfferScreen::Offer BOX_OFFER{.marquee = "MQ001711",
    .api = "box/box_extend",
    .price = QNCommon::getStoneValueExpansionBox(),
    .title = "ユニット一覧拡張",
    .question = "ダイヤを%d個使用して、\nユニット･精霊一覧の上限を\n5枠拡張できます。",
    .buyCaption = "拡張する",
    .notNeeded = "これ以上ユニット･精霊一覧の\n拡張はできません。",
    .notNeededSound = SE_TAP,
    .buy = "boxShopExpansion_ok",
    .cancel = "boxShopExpansion_return",
    .notNeededOk = "boxShopBoxExpansionFull_ok",
    .toGemShop = "boxShopGoGemShop_ok",
    .boughtOk = "boxShopExpansionSuccess_ok"};

// The third value is the largest size that still has room for a whole extension. If LARGEST_BOX
// were 100 and BOX_EXTENSION 5, a box of 95 could grow to 100, but one of 96 could not. The object
// is static because ExpansionScreen keeps only a reference to it.
static constexpr ExpansionScreen::Room BOX{&SavePlayerData::boxMax, "boxMax", LARGEST_BOX - BOX_EXTENSION,
    "ユニット･精霊一覧を拡張して\n上限が %d → %d 枠になりました。"};

CCBSceneShopExpansionBox::CCBSceneShopExpansionBox() : ExpansionScreen(BOX_OFFER, BOX) {}

const char* CCBSceneShopExpansionBox::screenAfterwards() const
{
    static constexpr const char* SCREENS[] = {SCENE_SHOP, SCENE_QUEST, SCENE_GACHA, SCENE_GOODS_BOX};
    // The parameter is an index into SCREENS: 2 leads to the gacha. No parameter, 0, a negative
    // number or one from 4 up leads to the shop.
    const auto* const goal = as<Integer>(getSceneParameter());
    return goal && goal->value() > 0 && goal->value() < std::ssize(SCREENS) ? SCREENS[goal->value()] : SCENE_SHOP;
}

// ---- The teams

static const GemOfferScreen::Offer TEAM_OFFER{.marquee = "MQ004711",
    .api = "box/team_extend",
    .price = QNCommon::getStoneValueExpansionTeam(),
    .title = "部隊枠拡張",
    .question = "ダイヤを%d個使用して、\n部隊枠の上限を\n1枠拡張できます。",
    .buyCaption = "拡張する",
    .notNeeded = "これ以上部隊枠の\n拡張はできません。",
    .notNeededSound = SE_TAP,
    .buy = "teamShopExpansion_ok",
    .cancel = "teamShopExpansion_return",
    .notNeededOk = "teamShopTeamExpansionFull_ok",
    .toGemShop = "teamShopGoGemShop_ok",
    .boughtOk = "teamShopExpansionSuccess_ok"};

static constexpr ExpansionScreen::Room TEAMS{
    &SavePlayerData::team_cnt, "teamMAX", MOST_TEAMS - 1, "部隊枠を拡張して\n上限が %d → %d 枠になりました。"};

CCBSceneShopExpansionDeck::CCBSceneShopExpansionDeck() : ExpansionScreen(TEAM_OFFER, TEAMS) {}

std::string CCBSceneShopExpansionDeck::receive(const picojson::object& reply, SavePlayerData& player)
{
    // The new teams go straight into the save store, slot by slot. The base class then takes the
    // new count into the record, which GemOfferScreen stores afterwards.
    const picojson::object& added = json::object(json::object(reply, "player"), "new_team");
    for (const auto& [slot, row] : json::object(added, "team")) {
        SaveTeamData team;
        SAVE_TEAM_KEYS(json::Reader(json::object(row)), team);
        saveStore().setTeamData(slot, &team);
    }
    return ExpansionScreen::receive(reply, player);
}
