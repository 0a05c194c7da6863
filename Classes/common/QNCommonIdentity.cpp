#include "BuildSettings.h"
#include "common/QNCommon.h"
#include "common/ReadWriteBytes.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "util/QNRandom.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <filesystem>

// ---- The device and the app, as the platform describes them

static std::string askPlatform(const char* method)
{
    return engine::java::callJava<std::string>("CallLocal", method, "()S");
}

std::string QNCommon::getVersionString()
{
    return askPlatform("getVersionString");
}

std::string QNCommon::getAppliVersionString()
{
    return getVersionString();
}

std::string QNCommon::getOSVersionString()
{
    return askPlatform("getOSVersionString");
}

std::string QNCommon::getDeviceString()
{
    return askPlatform("getDeviceString");
}

std::string QNCommon::getDeviceId()
{
    return askPlatform("getDeviceId");
}

std::string QNCommon::getMacAddress()
{
    return askPlatform("getMacAddress");
}

std::string QNCommon::getSensor()
{
    return askPlatform("getSensor");
}

std::string QNCommon::getFingerprint()
{
    return askPlatform("getFingerprint");
}

std::string QNCommon::getUseragent()
{
    return askPlatform("getUseragent");
}

std::string QNCommon::generateUUID()
{
    return askPlatform("generateUUID");
}

// For the platform, which asks on threads of its own.
static std::mutex uuidMutex;
static std::string guardedUuid;

void QNCommon::setUUID(const std::string& uuid)
{
    const std::lock_guard lock(uuidMutex);
    guardedUuid = m_userKeyData.uuid = uuid;
    m_userKeyData.formerUuid.clear();
}

std::string QNCommon::copyUUID()
{
    const std::lock_guard lock(uuidMutex);
    return guardedUuid;
}

void QNCommon::calcUUID()
{
    const std::string uuid = generateUUID();
    if (!uuid.empty())
        setUUID(uuid);
}

// ---- Light scrambling: the length in four hex digits, then each byte, shifted, behind two random digits and before a
// third, then sixteen random digits.

static constexpr size_t HEAD = 4, GROUP = 4, PLACE = 2;

// From the upper bits: the lowest four come again after sixteen numbers, the length of a vector.
static uint8_t randomNibble()
{
    return QNRandom::next() >> 16 & 15;
}

static char hexDigit(uint8_t nibble)
{
    return "0123456789abcdef"[nibble];
}

std::array<uint8_t, 16> QNCommon::generateIv()
{
    std::array<uint8_t, 16> nibbles;
    std::generate(nibbles.begin(), nibbles.end(), randomNibble);
    return nibbles;
}

std::string QNCommon::generateIvString()
{
    const auto nibbles = generateIv();
    std::string digits(nibbles.size(), ' ');
    std::transform(nibbles.begin(), nibbles.end(), digits.begin(), hexDigit);
    return digits;
}

std::string QNCommon::encode(std::string_view text)
{
    std::string scrambled = engine::format("%04x", static_cast<unsigned>(text.size()));
    for (const char byte : text) {
        scrambled += hexDigit(randomNibble());
        scrambled += hexDigit(randomNibble());
        scrambled += static_cast<char>(byte + settings::ID_SCRAMBLE_SHIFT);
        scrambled += hexDigit(randomNibble());
    }
    return scrambled + generateIvString();
}

std::string QNCommon::decode(std::string_view text)
{
    size_t count = 0;
    std::from_chars(text.data(), text.data() + std::min(text.size(), HEAD), count, 16);
    std::string plain;
    for (size_t at = HEAD + PLACE; at < text.size() && plain.size() < count; at += GROUP)
        plain += static_cast<char>(text[at] - settings::ID_SCRAMBLE_SHIFT);
    return plain;
}

// ---- The user-key file: the vector's digits, then the encrypted user id and UUID, each behind its length.
// During a renewal the former UUID follows them.

static constexpr char USERID_FILENAME[] = "001.bin";
static constexpr size_t VECTOR_SIZE = 16;

static std::string userKeyFile()
{
    return engine::files::writableDirectory() + USERID_FILENAME;
}

static std::string crypt(int mode, std::string_view bytes, const std::string& key, const std::string& iv)
{
    const auto result = engine::java::callJava<std::vector<uint8_t>>(
        "CallLocal", "crypt", "(I[BSS)[B", mode, std::vector<uint8_t>(bytes.begin(), bytes.end()), key, iv);
    return {result.begin(), result.end()};
}

std::string QNCommon::AES128Encode(std::string_view bytes, const std::string& key, const std::string& iv)
{
    return crypt(0, bytes, key, iv);
}

std::string QNCommon::AES128Decode(std::string_view bytes, const std::string& key, const std::string& iv)
{
    return crypt(1, bytes, key, iv);
}

static void appendText(std::string& record, const std::string& text)
{
    ReadWriteBytes::SetIntPtrBE(&record, static_cast<int>(text.size()));
    record += text;
}

static bool readText(ByteCursor& record, std::string& text)
{
    const int length = ReadWriteBytes::GetIntPtrBE(record, -1);
    if (length < 0)
        return false;
    text = record.take(length);
    return text.size() == static_cast<size_t>(length);
}

// The stored file could not be used. It may hold somebody's account all the same.
static bool isKeyFileUnread = false;

static bool setAsideUnreadKeyFile()
{
    if (!isKeyFileUnread)
        return true;
    const std::string file = userKeyFile();
    const std::string aside = file + "." + std::to_string(engine::clock().wallMilliseconds());
    if (QNCommon::renameFileByFullPath(file, aside))
        engine::log(engine::LogLevel::warning, "identity", "%s could not be read and is kept as %s", file.c_str(),
            aside.c_str());
    else if (errno != ENOENT)
        return false;
    isKeyFileUnread = false;
    return true;
}

void QNCommon::loadUserKeyData()
{
    std::error_code error;
    isKeyFileUnread = std::filesystem::exists(userKeyFile(), error);
    const std::string file = engine::files::read(userKeyFile()).value_or("");
    if (file.size() <= VECTOR_SIZE)
        return;
    const std::string record = AES128Decode(
        std::string_view(file).substr(VECTOR_SIZE), settings::USERID_CRYPT_KEY, file.substr(0, VECTOR_SIZE));
    ByteCursor cursor(record);
    UserKeyData stored;
    if (!readText(cursor, stored.userId) || !readText(cursor, stored.uuid))
        return;
    setUserId(stored.userId);
    setUUID(stored.uuid);
    if (readText(cursor, stored.formerUuid))
        m_userKeyData.formerUuid = stored.formerUuid;
    isKeyFileUnread = false;
}

namespace {

struct NextTry : engine::Object {
    void save(float) { QNCommon::saveUserKeyData(); }
};

}

// The account is lost without its file. As long as it cannot be written, the old one stays and it is tried again.
void QNCommon::saveUserKeyData()
{
    static constexpr float PAUSE = 5;
    static NextTry& nextTry = *new NextTry;

    std::string record;
    appendText(record, m_userKeyData.userId);
    appendText(record, m_userKeyData.uuid);
    if (!m_userKeyData.formerUuid.empty())
        appendText(record, m_userKeyData.formerUuid);
    const std::string iv = generateIvString();
    const std::string encrypted = AES128Encode(record, settings::USERID_CRYPT_KEY, iv);
    if (encrypted.empty() || !setAsideUnreadKeyFile() || !engine::files::write(userKeyFile(), iv + encrypted))
        nextTry.scheduleOnce({&nextTry, &NextTry::save}, PAUSE);
}

void QNCommon::deleteUserId()
{
    engine::files::remove(userKeyFile());
}
