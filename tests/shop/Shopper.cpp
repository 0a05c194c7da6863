/*
 * Stands in for the store of the phone by replacing the Java methods the game calls. A sale goes
 * into a list of waiting purchases, which the game counts, reads by index and removes when it is
 * done with them. The result of a purchase goes back through the callback of the store handler.
 */
#include "tests/shop/Shopper.h"

#include "engine/core/Threads.h"
#include "engine/java/Java.h"

using namespace engine;
using Arguments = std::vector<java::Value>;

static java::Value urlEncode(const Arguments& arguments)
{
    std::string encoded;
    // Unsigned, because isalnum must not be given a negative number, and bytes above 127 occur in
    // UTF-8. Letters and digits stay, the rest is written in hex: a brace becomes %7B.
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
        // Later sales move up by one, so an index read before is no longer valid.
        m_waiting.erase(sale(index));
        return java::Value();
    });
    answer("purchaseItem", [this](const Arguments& product) {
        if (storeAnswer == PURCHASED)
            sell(java::answerAs<std::string>(product[0]));
        // Posted, so that the game hears the result only after purchaseItem has returned. The
        // answer is copied, as a test may change it meanwhile.
        post([result = storeAnswer] { MyStoreHandler_android::getInstance()->callbackFunc(result); });
        return java::Value();
    });
}

void Shopper::sell(const std::string& product)
{
    // Counted first, for the number goes into the order and its signature: the first sale is order
    // 1 with signature-1.
    ++sold;
    m_waiting.push_back(
        {product, format(R"({"orderId":"%d","productId":"%s"},signature-%d)", sold, product.c_str(), sold)});
}
