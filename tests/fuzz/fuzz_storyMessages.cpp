#include "engine/core/Text.h"
#include "tests/fuzz/StoryReader.h"

// The same bytes serve as the player's name, which is read as a message too.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    playStory("16,a,0,0\n17\n26,b,9\n20,a,b,x,b,x\n1\n", bytes, bytes.substr(0, 27));
    ScenarioMessage::getString(bytes, ScenarioMessage::getStringLength(bytes), 1);
    return 0;
}
