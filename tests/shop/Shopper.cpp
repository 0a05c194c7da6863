#include "tests/shop/Shopper.h"

#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"
#include "framework/QNSaveDataManager.h"
#include "server/Player.h"

using namespace engine;
using Arguments = std::vector<java::Value>;

static java::Value urlEncode(const Arguments& arguments)
{
    std::string encoded;
    for (const unsigned char c : java::answerAs<std::string>(arguments.at(0)))
        encoded += std::isalnum(c) ? std::string(1, c) : format("%%%02X", c);
    return encoded;
}

Shopper::Shopper()
{
    const auto answer = [](const char* method, auto call) { java::replaceMethod("CallLocal", method, call); };
    const auto sale = [this](const Arguments& index) { return m_waiting.begin() + java::answerAs<int32_t>(index[0]); };
    answer("urlEncode", urlEncode);
    answer("getNotificationCount", [this](const Arguments&) { return static_cast<int32_t>(m_waiting.size()); });
    answer("getNotification", [=](const Arguments& index) { return sale(index)->product; });
    answer("getTransactionNotification", [=](const Arguments& index) { return sale(index)->receipt; });
    answer("removeNotification", [=, this](const Arguments& index) {
        m_waiting.erase(sale(index));
        return java::Value();
    });
    answer("purchaseItem", [this](const Arguments& product) {
        if (storeAnswer == PURCHASED)
            sell(java::answerAs<std::string>(product[0]));
        post([result = storeAnswer] { MyStoreHandler_android::getInstance()->callbackFunc(result); });
        return java::Value();
    });
}

void Shopper::sell(const std::string& product)
{
    ++sold;
    m_waiting.push_back(
        {product, format(R"({"orderId":"%d","productId":"%s"},signature-%d)", sold, product.c_str(), sold)});
}

static server::JsonObject parsed(const std::string& text)
{
    server::Json value;
    EXPECT_EQ("", picojson::parse(value, text));
    return value.get<server::JsonObject>();
}

std::optional<server::JsonObject> Shopper::ask(const std::string& path, const std::string& body)
{
    return server.act(QNCommon::getUserId(), server::allCalls().at(path), parsed(body));
}

int Shopper::resultOf(const std::string& path, const std::string& body)
{
    int code = 0;
    const auto listen = [&](server::User& user, const server::Call& call) {
        const server::JsonObject reply = server::allCalls().at(path)(user, call);
        code = reply.contains("result_code") ? static_cast<int>(server::number(reply, "result_code")) : 1;
        return reply;
    };
    server.act(QNCommon::getUserId(), listen, parsed(body));
    return code;
}

void Shopper::setOnServer(const std::string& value, int number)
{
    server.act(QNCommon::getUserId(), [&](server::User& user, const server::Call& call) {
        server::Player(user, call.world, call.now).set(value, number);
        return server::JsonObject();
    });
}

int Shopper::onServer(const std::string& value)
{
    int64_t number = 0;
    server.act(QNCommon::getUserId(), [&](server::User& user, const server::Call& call) {
        number = server::Player(user, call.world, call.now).get(value);
        return server::JsonObject();
    });
    return static_cast<int>(number);
}

SavePlayerData Shopper::player()
{
    SavePlayerData player;
    QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player);
    return player;
}
