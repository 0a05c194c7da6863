/*
 * Plays arbitrary bytes as story commands over two fixed messages.
 */
#include "tests/fuzz/StoryReader.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    playStory({reinterpret_cast<const char*>(data), size}, "a,,one\nb,,two\n", "旅人");
    return 0;
}
