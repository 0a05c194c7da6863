/*
 * Runs all tests once this thread is claimed for GL and the error watch is in place.
 */
#include "engine/core/Threads.h"
#include "tests/support/Errors.h"

#include <gmock/gmock.h>

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    engine::claimGlThread();
    engine::watchErrors();
    return RUN_ALL_TESTS();
}
