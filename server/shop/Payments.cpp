#include "server/shop/Payments.h"

#include "protocol/Gems.h"
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Envelope.h"
#include "server/Player.h"

#include <charconv>

namespace server {

static constexpr char PAYMENTS[] = "payments"; // in the user's state: the "month" that counts, and all his "orders"
static constexpr char SPENT[] = "sum_of_moeny";

static int64_t monthOf(int64_t now)
{
    return std::stoll(timeInJapan(now, "%Y%m"));
}

void beginMonth(User& user, const Call& call)
{
    const int64_t month = number(member<JsonObject>(user.state, PAYMENTS), "month");
    if (month != 0 && month != monthOf(call.now))
        Player(user, call).set(SPENT, 0);
}

// Empty when the shop has none of that id.
static JsonObject productOf(const World& world, const std::string& storeId)
{
    for (const auto& [id, row] : world.table("product_data_android")) {
        if (member<std::string>(row, "store_product_id") == storeId)
            return row;
    }
    return {};
}

// ---- Before the store asks for money

static bool maySpend(int64_t ageGroup, int64_t yenThisMonth)
{
    return ageGroup >= AGE_UNDER_16 && ageGroup <= AGE_ADULT && yenThisMonth <= mostYenAMonth(ageGroup);
}

// The game offers only what passes here, so a refusal means that it has to load anew.
static JsonObject start(User& user, const Call& call)
{
    beginMonth(user, call);
    Player player(user, call);
    const JsonObject& payment = member<JsonObject>(call.body, "payment");
    const JsonObject product = productOf(call.world, member<std::string>(payment, "product_key"));
    if (product.empty() || number(payment, "payment_money") != number(product, "price")
        || !maySpend(number(payment, "agegroup"), player.get(SPENT) + number(product, "price"))
        || player.get("stone") + number(product, "volume") > MOST_GEMS)
        return refusal(RESULT_BAD_REQUEST);
    return {};
}

// ---- After it has taken it

static std::string urlDecode(std::string_view text)
{
    std::string plain;
    for (size_t at = 0; at < text.size(); ++at) {
        const char* const digits = text.data() + at + 1;
        unsigned byte = 0;
        if (text[at] == '%' && at + 2 < text.size()
            && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            plain += static_cast<char>(byte);
            at += 2;
        } else {
            plain += text[at] == '+' ? ' ' : text[at];
        }
    }
    return plain;
}

// What the store has signed; empty when the signature is not its own. The game encodes both texts once for its queue
// and once more for the request. The store of this machine signs with the order's number.
static JsonObject receiptOf(const JsonObject& payment)
{
    const auto text = [&](const char* key) { return urlDecode(urlDecode(member<std::string>(payment, key))); };
    const JsonObject receipt = parseObject(text("payment_key")).value_or(JsonObject());
    const std::string& order = member<std::string>(receipt, "orderId");
    return !order.empty() && text("original_reciept") == "signature-" + order ? receipt : JsonObject();
}

static bool hasOrder(const User& user, const std::string& order)
{
    return member<JsonObject>(member<JsonObject>(user.state, PAYMENTS), "orders").contains(order);
}

// The receipt alone says what was bought. The money is gone by now, so no limit refuses it.
static JsonObject finish(User& user, const Call& call)
{
    const JsonObject receipt = receiptOf(member<JsonObject>(call.body, "payment"));
    const JsonObject product = productOf(call.world, member<std::string>(receipt, "productId"));
    if (product.empty())
        return refusal(RESULT_FALSE_RECEIPT);
    const std::string& order = member<std::string>(receipt, "orderId");
    if (hasOrder(user, order))
        return {}; // The game has missed the answer.
    const auto hasUsedIt = [&](const std::string& id) {
        const User* const other = call.accounts.findOther(id);
        return other && hasOrder(*other, order);
    };
    if (std::ranges::any_of(call.accounts.ids(), hasUsedIt))
        return refusal(RESULT_RECEIPT_USED);

    beginMonth(user, call);
    Player player(user, call);
    player.gain("stone", number(product, "volume"));
    user.state[BOUGHT_GEMS] =
        json(number(user.state, BOUGHT_GEMS) + number(product, "volume") - number(product, "free_volume"));
    player.set(SPENT, player.get(SPENT) + number(product, "price"));
    player.set("payment_total_flg", 1);
    JsonObject& payments = part(user.state, PAYMENTS);
    payments["month"] = json(monthOf(call.now));
    part(payments, "orders")[order] = Json(numbers({{"time", call.now}, {"price", number(product, "price")},
        {"volume", number(product, "volume")}, {"free_volume", number(product, "free_volume")}}));
    return {};
}

static const CallFamily paymentCalls{{"payment_android/start", start}, {"payment_android/finish", finish}};

}
