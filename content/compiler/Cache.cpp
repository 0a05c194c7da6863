/*
 * Keeps made results as files named by a hash of their ingredients (64-bit FNV-1a), and deletes
 * entries that were not asked for in this run.
 */
#include "content/compiler/Cache.h"

#include "content/compiler/Output.h"
#include "content/compiler/Source.h"
#include "engine/core/Text.h"

namespace content {

std::string Cache::key(std::string_view ingredients)
{
    uint64_t hash = 0xcbf29ce484222325;
    for (const char c : ingredients)
        hash = (hash ^ static_cast<uint8_t>(c)) * 0x100000001b3;
    return engine::format("%016llx", static_cast<unsigned long long>(hash));
}

std::optional<std::string> Cache::find(const std::string& key)
{
    // Noted even when the file is missing, so that a result stored afterwards under this key
    // survives forgetOthers().
    m_asked.insert(file(key));
    if (!std::filesystem::exists(file(key)))
        return {};
    return readFile(file(key));
}

void Cache::store(const std::string& key, std::string_view made)
{
    writeFile(file(key), made);
}

void Cache::forgetOthers()
{
    if (!std::filesystem::exists(m_folder))
        return;
    for (const std::filesystem::directory_entry& entry : std::filesystem::directory_iterator(m_folder)) {
        if (!m_asked.contains(entry.path()))
            std::filesystem::remove_all(entry.path());
    }
}

}
