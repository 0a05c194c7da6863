#pragma once

#include "tests/support/Stage.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

// A new phone for each test: empty folders, the clock in the test's hand, and C++ in the place of the platform's side.
class Device {
public:
    Device();
    ~Device();

    TemporaryRoots roots;
    engine::Stage stage;
};

class OnDevice : public testing::Test, public Device {};
