/*
 * Starts a server in temporary folders and sends it signed requests over HTTP. Opening it sets the
 * clock to a fixed Monday and signs up a player, whose id then goes into the headers and signature
 * of later calls. Replies come back as JSON objects, from which values are read by dotted paths.
 */
#pragma once

#include "common/QNCommon.h"
#include "server/Envelope.h"
#include "server/Server.h"
#include "server/Values.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>
#include <httplib.h>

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
        // CONTENT must be set in the environment, as a string can't be made from null.
        const std::string content = std::getenv("CONTENT");
        // Assignment alone would destroy the old server after the new one had started in the same
        // folder.
        server.reset();
        server = std::make_unique<server::Server>(server::Server::Options{
            roots.folder + "server", content + "/served", 0, content + "/world.json", tutorial, 1});
        setTime(MONDAY);
        signUp();
    }
    void signUp()
    {
        // With no id, the call identifies itself by the encoded device instead.
        user.clear();
        user = server::member<std::string>(call("tool/signup"), "usrId");
    }
    void setTime(int64_t seconds) { server->setTime(seconds * 1000); }

    // Single quotes stand for double ones.
    JsonObject call(const std::string& path, std::string body = "{}")
    {
        // Done before signing, so that the signature covers the body as sent.
        std::ranges::replace(body, '\'', '"');
        const std::string url = "http://" + server->address() + "/" + path;
        httplib::Client client("127.0.0.1", server->port());
        const httplib::Headers headers = {{"Http-Vantrel-Id", user.empty() ? QNCommon::encode(device) : user},
            {"Http-Vantrel-Param", "=====" + server::signature(device, url, body, user)}};
        const httplib::Result result = client.Post("/" + path, headers, body, "application/json; charset=utf-8");
        Json reply;
        // The parser returns an error text, empty on success. The HTTP status isn't checked.
        if (!result || !picojson::parse(reply, result->body).empty() || !reply.is<JsonObject>())
            throw std::runtime_error(path + " has no answer");
        return reply.get<JsonObject>();
    }
    int64_t resultCode(const std::string& path, const std::string& body = "{}")
    {
        return server::number(call(path, body), "result_code");
    }

    // A value in the reply or below: at(reply, "savedata.player.coin").
    static const Json& at(const JsonObject& reply, const std::string& way)
    {
        // Static, so that a reference to it stays valid after the return.
        static const Json none;
        const size_t dot = way.find('.');
        const auto found = reply.find(way.substr(0, dot));
        if (found == reply.end() || dot == std::string::npos)
            return found == reply.end() ? none : found->second;
        // For "savedata.player.coin" this looks in savedata for "player.coin".
        return found->second.is<JsonObject>() ? at(found->second.get<JsonObject>(), way.substr(dot + 1)) : none;
    }
    static int64_t numberAt(const JsonObject& reply, const std::string& way)
    {
        const Json& value = at(reply, way);
        // Fractions are cut off; a missing value and a real -1 look the same.
        return value.is<double>() ? static_cast<int64_t>(value.get<double>()) : -1;
    }
    int64_t player(const std::string& value)
    {
        return numberAt(call("load", "{'cmd': ['savedata']}"), "savedata.player." + value);
    }

    // Declared before the server and so destroyed after it.
    TemporaryRoots roots;
    std::unique_ptr<server::Server> server;
    std::string user, device = "0f8fad5b-d9cb-469f-a165-70867728950e";
};
