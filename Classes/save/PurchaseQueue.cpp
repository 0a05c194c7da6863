/*
 * Keeps paid transactions in the device settings as a count and three parallel comma-separated
 * lists, with a digest over products and receipts. takeOverFromStore reads the queue, adds what
 * the platform's store reports, saves, and only then clears the store, so a crash in between
 * leaves a transaction in both places rather than in none. Each change loads the whole queue and
 * writes it back. The same index in the three lists belongs to one transaction, so they have to be
 * written together.
 */
#include "save/PurchaseQueue.h"

#include "engine/core/Log.h"
#include "engine/io/Settings.h"
#include "framework/MyStoreHandler.h"
#include "util/Crypt.h"

#include <algorithm>

using namespace engine;

// The names in the settings: how many there are, and lists with a token for each.
static constexpr char COUNT[] = "HANDLERS", PRODUCTS[] = "HANDLER", RECEIPTS[] = "TPEICER", SIGNATURES[] = "XTPEICER";
static constexpr char DIGEST[] = "EXCEPTIONS"; // of products and receipts, against changes from outside

// Empty tokens are kept so that the lists stay in step: "a,,b" gives three tokens, and an empty
// text gives one empty token.
static std::vector<std::string> splitList(const std::string& list)
{
    std::vector<std::string> tokens;
    size_t begin = 0;
    for (size_t end; (end = list.find(',', begin)) != std::string::npos; begin = end + 1)
        tokens.push_back(list.substr(begin, end - begin));
    tokens.push_back(list.substr(begin));
    return tokens;
}

static std::string digestOf(const std::string& products, const std::string& receipts)
{
    return Crypt().getSHA1(products + receipts);
}

std::vector<QueuedPurchase> purchaseQueue::load()
{
    const int count = settings::integer(COUNT, -1);
    const auto products = splitList(settings::text(PRODUCTS)), receipts = splitList(settings::text(RECEIPTS)),
               signatures = splitList(settings::text(SIGNATURES));
    // The shortest list sets the limit, because an index beyond it would lack a part of its
    // transaction.
    const int whole = static_cast<int>(std::min({products.size(), receipts.size(), signatures.size()}));
    std::vector<QueuedPurchase> queue;
    for (int i = 0; i < std::min(count, whole); ++i) {
        // An empty signature is accepted, since purchaseInStore gives one when the receipt has no
        // comma.
        if (!products[i].empty() && !receipts[i].empty())
            queue.push_back({products[i], receipts[i], signatures[i]});
    }
    if (count > static_cast<int>(queue.size())) {
        log(LogLevel::error, "purchases", "%d stored transactions are incomplete", count - whole);
        // Writes the shortened queue back at once, so that count, lists and digest agree again.
        store(queue);
    }
    return queue;
}

bool purchaseQueue::store(const std::vector<QueuedPurchase>& queue)
{
    std::string products, receipts, signatures;
    for (const QueuedPurchase& purchase : queue) {
        // Found by address, not by value, so only the first element goes without a comma.
        const char* const separator = &purchase == &queue.front() ? "" : ",";
        products += separator + purchase.product;
        receipts += separator + purchase.receipt;
        signatures += separator + purchase.signature;
    }
    settings::set(COUNT, static_cast<int>(queue.size()));
    settings::set(PRODUCTS, products);
    settings::set(RECEIPTS, receipts);
    settings::set(SIGNATURES, signatures);
    settings::set(DIGEST, digestOf(products, receipts));
    return settings::flush();
}

void purchaseQueue::remove(const QueuedPurchase& purchase)
{
    std::vector<QueuedPurchase> queue = load();
    std::erase(queue, purchase);
    store(queue);
}

static bool isUnchanged()
{
    return settings::text(DIGEST) == digestOf(settings::text(PRODUCTS), settings::text(RECEIPTS));
}

// The signature stands behind the last comma of what the store gives as receipt.
static QueuedPurchase purchaseInStore(int index)
{
    const std::string receipt = MyStoreHandler::getNotificationTransactionReciept(index);
    // "abc,def" gives the receipt "abc" and the signature "def". Without a comma, substr(0, npos)
    // keeps the whole text as receipt.
    const size_t comma = receipt.rfind(',');
    const std::string signature = comma == std::string::npos ? "" : receipt.substr(comma + 1);
    return {MyStoreHandler::getNotification(index), MyStoreHandler::urlEncode(receipt.substr(0, comma)),
        MyStoreHandler::urlEncode(signature)};
}

void purchaseQueue::takeOverFromStore()
{
    const int count = MyStoreHandler::getNotificationCount();
    if (count <= 0)
        return;
    // Has to be checked before load, which may rewrite the lists together with a new digest.
    const bool unchanged = isUnchanged();
    std::vector<QueuedPurchase> queue = load();
    if (!unchanged && !queue.empty()) {
        log(LogLevel::error, "purchases", "%zu stored transactions were changed from outside", queue.size());
        queue.clear();
    }
    for (int i = 0; i < count; ++i) {
        // The app may have been killed before the store forgot it.
        const QueuedPurchase purchase = purchaseInStore(i);
        if (std::find(queue.begin(), queue.end(), purchase) == queue.end())
            queue.push_back(purchase);
    }
    // If the settings could not be saved, the store keeps its transactions and the next call finds
    // them again.
    if (!store(queue))
        return;
    // Removes the first one each time, because the others move up. Only the number counted at the
    // start is removed, so a later arrival stays.
    for (int i = 0; i < count; ++i)
        MyStoreHandler::removeNotification(0);
}
