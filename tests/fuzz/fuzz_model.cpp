#include "ccb/obj/debug/Model.h"

#include <cstdint>

// What is accepted can be drawn: every corner has its vertex and its place in the texture.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Model model;
    qnParse3DModelAsXFILE({reinterpret_cast<const char*>(data), size}, &model);
    for (const Frame& frame : model.frames) {
        for (const Face& face : frame.mesh.faces) {
            for (const int corner : face) {
                (void)frame.mesh.vertices.at(corner);
                (void)frame.mesh.textureCoords.at(corner);
            }
        }
    }
    return 0;
}
