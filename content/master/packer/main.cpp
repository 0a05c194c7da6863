// Packs the world: "master.bin" for the game, and for its server the same tables with those that only it may know.
#include "content/compiler/Output.h"
#include "content/master/packer/World.h"

#include <iostream>

using namespace content;

int main(int argc, char** argv)
{
    if (argc != 4) {
        std::cerr << "usage: master_packer SOURCES MASTER SERVER\n";
        return 2;
    }
    std::vector<SourceError> errors;
    picojson::object world = readWorld(argv[1], errors);
    for (const SourceError& error : errors)
        std::cerr << error.place.file << ":" << error.place.line << ": " << error.what() << "\n";
    if (!errors.empty())
        return 1;

    writeFile(argv[3], picojson::value(world).serialize());
    world.erase("server");
    writeFile(argv[2], packed(picojson::value(world).serialize()));
    return 0;
}
