#include "tests/event/Contender.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "server/event/Events.h"

using server::JsonObject;

JsonObject Contender::ask(const std::string& path, const std::string& body)
{
    JsonObject reply;
    const auto listen = [&](server::User& user, const server::Call& call) {
        return reply = server::allCalls().at(path)(user, call);
    };
    server.act(QNCommon::getUserId(), listen, json::object(json::parse(body).value()));
    return reply;
}

JsonObject Contender::win(const std::string& areaId, int turns)
{
    const auto finish = [&](server::User& user, const server::Call& call) {
        JsonObject gains;
        server::Player player(user, call.world, call.now);
        addEventGains(gains, user, player, call, areaId);
        return gains;
    };
    const JsonObject body{{"session_key", json::value(std::to_string(++m_wins))},
        {"game_result", server::Json(server::numbers({{"turn", turns}}))}};
    return server.act(QNCommon::getUserId(), finish, body).value();
}

int64_t Contender::onServer(const std::string& value)
{
    return at(ask("load", R"({"cmd": ["savedata"]})"), "savedata.player." + value);
}

void Contender::comeBackAfter(double seconds)
{
    leaveAndComeBack(seconds);
    restart();
    ASSERT_TRUE(play("home"));
}

int64_t Contender::at(const JsonObject& reply, const std::string& path)
{
    const size_t dot = path.find('.');
    return dot == std::string::npos ? json::integer64(reply, path, -1)
                                    : at(json::object(reply, path.substr(0, dot)), path.substr(dot + 1));
}
