#pragma once

#include "engine/core/Object.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Named messages between objects that do not know each other. Observers are not kept alive and leave with their
// destructor.
class NotificationCentre {
public:
    static NotificationCentre& shared();

    // The same target and name again changes nothing.
    void add(Selector<Object*> observer, std::string_view name);
    void remove(Object* target, std::string_view name);
    void removeAll(Object* target);

    // Calls the observers at once, in order of adding. One that is removed on the way is not called any more.
    void post(std::string_view name, Object* object = nullptr);

private:
    struct Entry {
        std::string name;
        Selector<Object*> observer; // empty once removed
    };

    void sweep();

    std::vector<Entry> m_entries;
    int m_posting = 0;
};

}
