#pragma once

#include "engine/core/Values.h"

// A time in seconds as an object, so that it can sit in a dictionary.
class CCTime_t : public engine::Boxed<int64_t> {
public:
    using Boxed::Boxed;
    static CCTime_t* create(int64_t seconds) { return engine::create<CCTime_t>(seconds); }
};
