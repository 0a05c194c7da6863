#pragma once

#include "desktop/play/Script.h"
#include "protocol/ResultCodes.h"
#include "save/StoredPlayer.h"
#include "server/Player.h"
#include "tests/phone/Road.h"
#include "tests/phone/Troubles.h"
#include "tests/support/Documents.h"

// A new player on my page, with the shipped world, who does what the lines of a play file say:
//
//   EXPECT_TRUE(play("grant gems 5\n open CCBSceneShop\n tap \"AP回復\"\n expect synced"));
class Playing : public Road, Script::Host {
public:
    explicit Playing(bool tutorial = false); // with it he is still at the terms

    testing::AssertionResult play(const std::string& lines);
    void restart(); // killed, and launched again

    // ---- What the game has stored

    static QNSaveDataManager& save() { return *QNSaveDataManager::sharedSaveDataManager(); }
    static SavePlayerData player() { return storedPlayer(); }
    static void changePlayer(int SavePlayerData::*value, int to);

    // ---- On the server, behind the game's back. The game learns of changes at its next load.

    // The answer to a request of the player or of another user, a refusal too. The body is read by parsed().
    server::JsonObject ask(const std::string& path, const std::string& body = "{}", const std::string& userId = {});
    int resultOf(const std::string& path, const std::string& body = "{}", const std::string& userId = {});
    void actOnServer(const std::function<void(server::User&, const server::Call&)>& work);
    void changeOnServer(const std::function<void(server::Player&)>& change);
    int64_t onServer(const std::string& value); // of the "player" block
    void setOnServer(const std::string& value, int64_t number);
    std::string addNeighbour(); // a second new player, called "となり"; answers his id
    void reload();              // the save document alone

    // From now on the server answers the path with this, and does nothing.
    void answerWith(const std::string& path, const std::string& reply);

    // ---- Troubles

    // A road from my page, which can be walked again and again: it grants what it uses up.
    struct Walk {
        std::string lines;
        std::vector<std::string> paths; // of its requests
        std::string before = {};        // lines that no trouble befalls
    };
    // Walks it once for each path and each thing that can happen to that reply, a kill included. Every time the player
    // must be told, must get home, and must agree with the server, which has acted no more often than without trouble.
    void survivesTroubles(const Walk& walk);
    // One round of that, for a test that checks the outcome itself. The lines send the request.
    testing::AssertionResult getsHomeThrough(const Trouble& trouble, const std::string& path, const std::string& lines);
    // Presses the OK of every connection error. Ends early when `stops` holds, and quietly when the way has changed.
    void playThroughErrors(const std::string& lines, const std::function<bool()>& stops);

private:
    void touch(engine::TouchPhase phase, int finger, engine::Point point) override;
    void back() override;
    bool type(const std::string& text) override;
    void stayAway(double seconds) override;
    void savePicture(const std::string& file) override;
    server::Server* localServer() override { return &server; }
    long seed() const override { return 1; }
};
