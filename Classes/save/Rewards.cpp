/*
 * Merges the server's replies into the saved game: cards, items, libraries, areas and the player's
 * totals. storeRewards looks for the same keys in the reply itself and in its "reward" and
 * "player" parts, hands each to a helper and saves once at the end. Cards and items are laid over
 * the stored record, so a reply may carry only what has changed. Keys of the box go through
 * boxKey, so that different spellings of a number meet the same record.
 */
#include "save/Rewards.h"

#include "common/Json.h"
#include "framework/QNSaveDataManager.h"
#include "save/SaveDataKeys.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <cstdlib>

template <class Record>
static Record withFlags(const picojson::object& entry, Record record)
{
    // The old flag is the default, so a reply without the key keeps it. The flags come as numbers,
    // and any but 0 means true.
    record.favorite = json::integer(entry, "favorite", record.favorite) != 0;
    record.getnew = json::integer(entry, "getnew", record.getnew) != 0;
    return record;
}

SaveCharacterData cardOfReply(const picojson::object& entry, SaveCharacterData card)
{
    const json::Reader read(entry);
    SAVE_CARD_KEYS(read, card);
    // Read after the usual keys into the same fields, so these win if a reply has both.
    read("slv", card.skill_lv); // as an awakening calls them
    read("sexp", card.skill_exp);
    return withFlags(entry, card);
}

SaveItemData itemOfReply(const picojson::object& entry, SaveItemData item)
{
    SAVE_ITEM_KEYS(json::Reader(entry), item);
    return withFlags(entry, item);
}

// Replies write numbers with four digits or with six.
static std::string boxKey(const std::string& number)
{
    // "0012" and "000012" both become 12 and so the same key.
    return QNSaveDataManager::keyOf(std::atoi(number.c_str()));
}

void raiseCardInLibrary(const std::string& serialId, SaveLibraryState state)
{
    SaveCharacterLibraryData entry;
    saveStore().getCharacterLibraryData(serialId, &entry);
    // Can only go up, so a card that is marked as owned does not fall back when a lower state is
    // reported.
    entry.state = std::max<int>(entry.state, state);
    saveStore().setCharacterLibraryData(serialId, &entry);
}

void raiseItemInLibrary(const std::string& serialId, SaveLibraryState state)
{
    SaveItemLibraryData entry;
    saveStore().getItemLibraryData(serialId, &entry);
    entry.state = std::max<int>(entry.state, state);
    saveStore().setItemLibraryData(serialId, &entry);
}

static void storeCards(const picojson::object& cards)
{
    for (const auto& [number, entry] : cards) {
        SaveCharacterData card;
        const bool isOwned = saveStore().getCharacterData(boxKey(number), &card);
        // Without a serial id, an entry for a card that is not in the box cannot tell which card
        // it is, so no record is made.
        if (!isOwned && !json::has(json::object(entry), "serialid"))
            continue;
        card = cardOfReply(json::object(entry), card);
        saveStore().setCharacterData(boxKey(number), &card);
        raiseCardInLibrary(card.serialid, LIBRARY_OWNED);
    }
}

static void storeItems(const picojson::object& items)
{
    for (const auto& [number, entry] : items) {
        SaveItemData item;
        if (!saveStore().getItemData(boxKey(number), &item)) {
            if (!json::has(json::object(entry), "serialid"))
                continue;
            // A new item counts as one unless the entry brings its own count, which is read over
            // this.
            item.count = 1;
        }
        item = itemOfReply(json::object(entry), item);
        // A count of 0 means used up: an item stored with 3 whose entry says 0 is removed, and its
        // library entry is not touched.
        if (item.count <= 0) {
            saveStore().removeItemData(boxKey(number));
            continue;
        }
        saveStore().setItemData(boxKey(number), &item);
        raiseItemInLibrary(item.serialid, LIBRARY_OWNED);
    }
}

// Writes the state as sent, without the maximum that raiseCardInLibrary applies. It runs after the
// cards and items of the same part, so the server's state has the last word there.
static void storeLibraries(const picojson::object& reply)
{
    for (const auto& [serialId, entry] : json::object(reply, "charLibrary")) {
        const SaveCharacterLibraryData library{json::integer(json::object(entry), "state")};
        saveStore().setCharacterLibraryData(serialId, &library);
    }
    for (const auto& [serialId, entry] : json::object(reply, "itemLibrary")) {
        const SaveItemLibraryData library{json::integer(json::object(entry), "state")};
        saveStore().setItemLibraryData(serialId, &library);
    }
}

static void openAreas(const picojson::array& areas)
{
    const SaveAreaData opened;
    for (const picojson::value& entry : areas) {
        const std::string& id = json::text(json::object(entry), "area");
        // An area that is already open is left alone, because the fresh record would overwrite
        // what is stored for it.
        if (!id.empty() && !saveStore().isContainsKeyFromAreas(id))
            saveStore().setAreaData(id, &opened);
    }
}

static void storeTotals(const picojson::object& totals)
{
    SavePlayerData player;
    // Without a stored player there is nothing to lay the totals over, so they are dropped.
    if (!saveStore().getPlayerData(&player))
        return;
    const json::Reader read(totals);
    read("coin", player.coin);
    // Two names for one field; "money" is read last and wins over "coin".
    read("money", player.coin);
    read("stone", player.stone);
    read("friendpt", player.friendPt);
    read("ring", player.ring);
    read("tutorial", player.tutorial);
    storePlayer(player);
}

void storeRewards(const picojson::object& reply)
{
    // Later parts are stored over earlier ones, so a total in "player" replaces the same total at
    // the top of the reply.
    for (const picojson::object* part : {&reply, &json::object(reply, "reward"), &json::object(reply, "player")}) {
        for (const char* key : {"character", "powerup", "limitbreak", "evolution"})
            storeCards(json::object(*part, key));
        for (const char* key : {"item", "item_save"})
            storeItems(json::object(*part, key));
        storeLibraries(*part);
        openAreas(json::array(*part, "areas"));
        storeTotals(*part);
    }
    saveStore().serialize();
}

// Numbers that are not strings are skipped. Unlike storeRewards, this does not call serialize
// itself.
void removeCards(const picojson::array& numbers)
{
    for (const picojson::value& number : numbers) {
        if (number.is<std::string>())
            saveStore().removeCharacterData(boxKey(json::text(number)));
    }
}
