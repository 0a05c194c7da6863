/*
 * Queues callbacks under a mutex and runs them outside it, so that work may itself call add()
 * without locking itself out.
 */
#include "engine/core/Mailbox.h"

#include <utility>

namespace engine {

void Mailbox::add(std::function<void()> work)
{
    const std::lock_guard lock(m_mutex);
    m_work.push_back(std::move(work));
}

std::vector<std::function<void()>> Mailbox::take()
{
    const std::lock_guard lock(m_mutex);
    return std::exchange(m_work, {});
}

void Mailbox::run()
{
    for (const auto& work : take())
        work();
}

void Mailbox::clear()
{
    take();
}

}
