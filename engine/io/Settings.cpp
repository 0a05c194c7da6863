#include "engine/io/Settings.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

namespace engine::settings {

static std::string storePath()
{
    return files::writableDirectory() + "settings.plist";
}

static Ref<Dictionary> stored; // null until the first call
static bool changed = false;

static Dictionary& values()
{
    checkGlThread();
    if (stored)
        return *stored;
    if (files::exists(storePath())) {
        stored = propertyList::read(storePath());
        if (!stored)
            log(LogLevel::error, "settings", "the stored settings are damaged and begin anew");
    }
    if (!stored)
        stored = Dictionary::create();
    return *stored;
}

int integer(std::string_view key, int missing)
{
    return values().integer(key, missing);
}

std::string text(std::string_view key, std::string_view missing)
{
    return values().text(key, missing);
}

void set(std::string_view key, int value)
{
    values().set(key, value);
    changed = true;
}

void set(std::string_view key, std::string_view value)
{
    values().set(key, std::string(value));
    changed = true;
}

void erase(std::string_view key)
{
    values().remove(key);
    changed = true;
}

bool flush()
{
    const Dictionary& current = values();
    if (changed)
        changed = !files::write(storePath(), propertyList::write(current));
    return !changed;
}

void reload()
{
    stored = nullptr;
    changed = false;
}

}
