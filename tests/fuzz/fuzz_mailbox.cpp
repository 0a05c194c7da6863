#include "ccb/scene/friend/MailText.h"
#include "common/Json.h"
#include "save/MailStore.h"

#include <cstdlib>

// The bytes are a mailbox file before it is inverted, a batch of the server, and a letter. What the store writes it
// must read again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string text(reinterpret_cast<const char*>(data), size);
    std::string file = text;
    for (char& byte : file)
        byte = static_cast<char>(~byte);

    MailStore store;
    store.decode(file);
    if (const std::optional<picojson::value> batch = json::parse(text))
        store.receiptLocalMailData(json::object(*batch));
    store.createPostData();
    store.readLocalMailData(store.largestMailId());
    MailStore again;
    if (again.decode(store.encode()) && again.getLocalMailDataMailCount() != store.getLocalMailDataMailCount())
        std::abort();
    store.deleteExpirationTarmLocalMailData(1'700'000'000);
    store.deleteAllReadLocalMailData(MAIL_LETTER);

    mailText::countReturns(text);
    mailText::title(text, 12);
    mailText::shown(text);
    return 0;
}
