/*
 * Parses arbitrary bytes as a layout, checks that it survives being written, and runs its nodes
 * for three frames.
 */
#include "engine/layout/LayoutReader.h"
#include "engine/node/Action.h"

#include <cstdlib>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const PoolScope pool;
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    const auto file = LayoutFile::parse(bytes);
    // What was read once can be written and read again.
    if (file && !LayoutFile::parse(file->write()))
        std::abort();

    if (Node* root = LayoutReader::readBytes(bytes)) {
        root->enter();
        for (int frame = 0; frame < 3; ++frame)
            ActionList::shared().tick(0.1f);
        // The action list is shared between inputs, so the tree is taken down before the next one.
        root->exit();
        root->cleanUp();
    }
    return 0;
}
