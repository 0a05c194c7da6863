#pragma once

#include "common/Json.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "save/StoredPlayer.h"
#include "server/Grants.h"
#include "tests/phone/Playing.h"

// A player before the gachas.
class Drawing : public Playing {
public:
    static picojson::object parsed(const std::string& text) { return json::object(json::parse(text).value()); }
    static QNSaveDataManager& save() { return *QNSaveDataManager::sharedSaveDataManager(); }

    void have(const std::string& kind, int had, int wanted)
    {
        ASSERT_TRUE(play("grant " + kind + " " + std::to_string(wanted - had)));
    }
    void haveGems(int gems) { have("gems", storedPlayer().stone, gems); }
    void havePoints(int points) { have("friend-points", storedPlayer().friendPt, points); }
    void reloadOffers() { ASSERT_TRUE(play("open CCBSceneHome\n home")); }

    // The server answers the path with this, and does nothing.
    void answerWith(const std::string& path, const std::string& reply)
    {
        server.answer(path, [reply](server::User&, const server::Call&) { return parsed(reply); });
    }
    // What the server's own handler says to a body; nothing when it refuses.
    std::optional<server::JsonObject> ask(const std::string& path, const std::string& body)
    {
        return server.act(QNCommon::getUserId(), server::allCalls().at(path), parsed(body));
    }
};
