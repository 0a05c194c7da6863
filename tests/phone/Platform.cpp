/*
 * Replaces the Java methods that the game calls for its version, ids, encryption, digests and
 * folders with C++ that does the same work through OpenSSL and the standard library. The
 * replacements stay until they are cleared, so they have to be set again for each device.
 */
#include "tests/phone/Platform.h"

#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "server/Envelope.h"

#include <filesystem>
#include <memory>
#include <openssl/evp.h>

using namespace engine;
using java::answerAs;
using java::Value;
using Arguments = std::vector<Value>;
using Bytes8 = std::vector<uint8_t>;

// The arguments are the mode, where 0 encrypts, then the data, the key and the vector.
static Value cipher(const Arguments& arguments)
{
    const Bytes8 data = answerAs<Bytes8>(arguments[1]);
    const std::string key = answerAs<std::string>(arguments[2]), vector = answerAs<std::string>(arguments[3]);
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    EVP_CipherInit(context.get(), EVP_aes_128_cbc(), bytes(key), bytes(vector), answerAs<int32_t>(arguments[0]) == 0);
    // Padding adds at most one block, which is as long as the 16 byte key: 20 bytes of data get
    // room for 36 and become 32.
    Bytes8 result(data.size() + key.size());
    int size = 0, rest = 0;
    EVP_CipherUpdate(context.get(), result.data(), &size, data.data(), static_cast<int>(data.size()));
    // Fails when decrypted data does not end in valid padding.
    if (!EVP_CipherFinal(context.get(), result.data() + size, &rest))
        return {};
    result.resize(size + rest);
    return result;
}

void replacePlatform()
{
    // For bytes, procMD5 only stores the digest here and getMD5 fetches it; for a file, procMD5
    // returns it directly.
    static std::string digest;
    java::replaceMethod("CallLocal", "getVersionString", [](const auto&) { return std::string("1.2.10"); });
    java::replaceMethod("CallLocal", "generateUUID", [](const auto&) {
        static int count = 0;
        return format("0f8fad5b-d9cb-469f-a165-%012d", ++count);
    });
    java::replaceMethod("CallLocal", "crypt", cipher);
    java::replaceMethod("CallLocal", "procMD5", [](const Arguments& arguments) -> Value {
        if (const auto* bytes = std::get_if<Bytes8>(&arguments[0])) {
            digest = server::digest("MD5", {reinterpret_cast<const char*>(bytes->data()), bytes->size()});
            return {};
        }
        const auto file = files::read(answerAs<std::string>(arguments[0]));
        return file ? Value(server::digest("MD5", *file)) : Value();
    });
    java::replaceMethod("CallLocal", "getMD5", [](const auto&) { return digest; });
    java::replaceMethod("CallLocal", "deleteDir", [](const Arguments& arguments) -> Value {
        std::filesystem::remove_all(answerAs<std::string>(arguments[0]));
        return {};
    });
}
