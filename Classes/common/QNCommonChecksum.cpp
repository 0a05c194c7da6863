#include "common/QNCommon.h"

#include <zlib.h>

uint32_t QNCommon::crc32(std::string_view bytes)
{
    return static_cast<uint32_t>(::crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}
