#include "util/Base64.h"

#include "engine/io/Archive.h"

std::string Base64::encode(std::string_view bytes)
{
    return engine::base64Encode(bytes);
}

std::string Base64::decode(std::string_view text)
{
    return engine::base64Decode(text).value_or("").c_str();
}
