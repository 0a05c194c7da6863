#pragma once

#include "BuildSettings.h"
#include "engine/core/Text.h"
#include "server/Envelope.h"
#include "server/Server.h"
#include "tests/support/Content.h"
#include "tests/support/Documents.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>
#include <httplib.h>

// A device's id as the game hides it.
inline std::string scramble(const std::string& plain)
{
    std::string text = engine::format("%04x", static_cast<unsigned>(plain.size()));
    for (const char byte : plain)
        text += std::string("a7") + static_cast<char>(byte + settings::ID_SCRAMBLE_SHIFT) + "0";
    return text + "0123456789abcdef";
}

// Waits as long for a reply as the server does for a request: a busy machine takes its time.
inline httplib::Client clientOf(const server::Server& server)
{
    httplib::Client client("127.0.0.1", server.port());
    client.set_read_timeout(60);
    return client;
}

// Signed as the game does it. Without a user's id the device speaks for itself.
inline httplib::Result signedPost(const server::Server& to, const std::string& path, const std::string& body,
    const std::string& userId, const std::string& device, httplib::Headers headers = {})
{
    const std::string url = "http://" + to.address() + "/" + path;
    headers.emplace("Http-Vantrel-Id", userId.empty() ? scramble(device) : userId);
    headers.emplace("Http-Vantrel-Param", "=====" + server::signature(device, url, body, userId));
    return clientOf(to).Post("/" + path, headers, body, "application/json; charset=utf-8");
}

// The server with the packed world, and a player's device that speaks to it as the game does.
class Visit : public testing::Test {
protected:
    using Json = server::Json;
    using JsonObject = server::JsonObject;

    static constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
    static constexpr int64_t MONDAY = 1'743'375'600; // 31 March 2025, 08:00 in Japan

    Visit() { open(false); }

    void open(bool tutorial)
    {
        server.reset();
        server = std::make_unique<server::Server>(server::Server::Options{
            roots.folder + "server", inContent("served"), 0, inContent("world.json"), tutorial, 1});
        setTime(MONDAY);
        signUp();
    }
    void signUp()
    {
        user.clear();
        user = server::member<std::string>(ask("tool/signup"), "usrId");
    }
    void setTime(int64_t seconds) { server->setTime(seconds * 1000); }

    // Single quotes stand for double ones.
    JsonObject ask(const std::string& path, std::string body = "{}")
    {
        std::ranges::replace(body, '\'', '"');
        const httplib::Result result = signedPost(*server, path, body, user, device);
        Json reply;
        if (!result || !picojson::parse(reply, result->body).empty() || !reply.is<JsonObject>())
            throw std::runtime_error(path + " has no answer");
        return reply.get<JsonObject>();
    }
    int64_t resultOf(const std::string& path, const std::string& body = "{}")
    {
        return server::number(ask(path, body), "result_code");
    }
    int64_t onServer(const std::string& value)
    {
        return numberAt(ask("load", "{'cmd': ['savedata']}"), "savedata.player." + value);
    }

    TemporaryRoots roots;
    std::unique_ptr<server::Server> server;
    std::string user, device = "0f8fad5b-d9cb-469f-a165-70867728950e";
};
