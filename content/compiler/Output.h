#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>

namespace content {

// The folder that the game loads from. A file is only touched when it changes, and a file that an earlier run wrote and
// this one did not goes away; what others put there stays.
class Output {
public:
    // `record` remembers the files of the last run.
    Output(std::filesystem::path folder, std::filesystem::path record);

    void write(const std::string& name, std::string_view bytes);
    void finish();

    int changed() const { return m_changed; }

private:
    std::filesystem::path m_folder, m_record;
    std::set<std::string> m_written;
    int m_changed = 0;
};

// Whole or not at all.
void writeFile(const std::filesystem::path& file, std::string_view bytes);

}
