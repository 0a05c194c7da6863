#pragma once

#include "content/compiler/Source.h"

namespace content {

// The property list of a particle system:
//   picture: images/effect/spark.png
//   life: [0.6, 0.2]                # a value and how far it may lie from it
//   startColour: ffcc33ff
std::string particleFile(const Source& source);

}
