/*
 * Turns error lines of the log into test failures. The listener empties the log before a test and
 * afterwards fails it for each error that the test has not taken.
 */
#include "tests/support/Errors.h"

#include "engine/core/Log.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

    class ErrorWatch : public testing::EmptyTestEventListener {
        void OnTestStart(const testing::TestInfo&) override { clearLog(); }

        void OnTestEnd(const testing::TestInfo&) override
        {
            for (const std::string& error : takeErrors())
                ADD_FAILURE() << "unexpected error in the log: " << error;
        }
    };

}

void watchErrors()
{
    // GoogleTest owns the listener from here on and deletes it.
    testing::UnitTest::GetInstance()->listeners().Append(new ErrorWatch);
}

std::vector<std::string> takeErrors()
{
    std::vector<std::string> errors;
    for (const LogLine& line : recentLog()) {
        if (line.level == LogLevel::error)
            errors.push_back(line.text);
    }
    // Lines of other levels go too.
    clearLog();
    return errors;
}

}
