#include "engine/core/Threads.h"

#include <gmock/gmock.h>

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    engine::claimGlThread();
    return RUN_ALL_TESTS();
}
