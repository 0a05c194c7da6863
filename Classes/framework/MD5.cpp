/*
 * Gets digests from Java, for a file by its path or for bytes held in memory.
 */
#include "framework/MD5.h"

#include "engine/java/Java.h"

using engine::java::callJava;

std::string MD5::calcFileStream(const std::string& path)
{
    return callJava<std::string>("CallLocal", "procMD5", "(S)S", path);
}

std::string MD5::calc(std::string_view bytes)
{
    // This call returns nothing; the digest is fetched by the next one, so the two belong
    // together.
    callJava("CallLocal", "procMD5", "([BI)V", std::vector<uint8_t>(bytes.begin(), bytes.end()),
        static_cast<int>(bytes.size()));
    return callJava<std::string>("CallLocal", "getMD5", "()S");
}
