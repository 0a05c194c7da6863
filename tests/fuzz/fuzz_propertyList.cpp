#include "engine/io/PropertyList.h"

#include <cstdlib>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const PoolScope pool;
    const Dictionary* list = propertyList::parse({reinterpret_cast<const char*>(data), size});
    // What was read once can be written and read again.
    if (list && !propertyList::parse(propertyList::write(*list)))
        std::abort();
    return 0;
}
