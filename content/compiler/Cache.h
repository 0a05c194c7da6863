#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace content {

// What was made before, by what it was made of.
class Cache {
public:
    explicit Cache(std::filesystem::path folder) : m_folder(std::move(folder)) {}

    static std::string key(std::string_view ingredients);

    std::optional<std::string> find(const std::string& key);
    void store(const std::string& key, std::string_view made); // on any thread, for a key that was looked for
    void forgetOthers();                                       // drops what nobody looked for since the start

    std::filesystem::path file(const std::string& key) const { return m_folder / key; }

private:
    std::filesystem::path m_folder;
    std::set<std::filesystem::path> m_asked;
};

}
