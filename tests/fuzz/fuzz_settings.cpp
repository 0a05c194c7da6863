/*
 * Reloads the settings from a file of arbitrary bytes and reads two values.
 */
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/io/Settings.h"
#include "tests/support/TemporaryRoots.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    // Made once for the whole process; each input overwrites the same settings.plist.
    static const TemporaryRoots roots;
    setLogOutput([](const LogLine&) {});
    TemporaryRoots::put(files::writableDirectory() + "settings.plist", {reinterpret_cast<const char*>(data), size});
    const PoolScope pool;
    settings::reload();
    settings::integer("HANDLERS", -1);
    settings::text("HANDLER");
    return 0;
}
