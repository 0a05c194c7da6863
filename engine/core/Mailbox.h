#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Work that any thread hands over to the one that runs it.
class Mailbox {
public:
    void add(std::function<void()> work);
    void run(); // in order of arrival; what the work adds runs the next time
    void clear();

private:
    std::vector<std::function<void()>> take();

    std::mutex m_mutex;
    std::vector<std::function<void()>> m_work;
};

}
