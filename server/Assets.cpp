/*
 * Lists the zip archives of a folder and cuts them into parts for download. list() tells the size
 * of a part as "splitsize" and part() cuts by the same PART_SIZE, so the two must not drift apart.
 * m_archives serves list() alone, sparing it the hashing of unchanged files; part() goes straight
 * to the disk.
 */
#include "server/Assets.h"

#include "engine/io/Files.h"
#include "server/Envelope.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace server {

namespace fs = std::filesystem;

static constexpr int PART_SIZE = 307200;
static constexpr char ARCHIVE_ENDING[] = ".zip";

// The second in which the file was written: it only grows.
static int64_t versionOf(const fs::path& file)
{
    std::error_code error;
    const auto time = fs::last_write_time(file, error);
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::file_clock::to_sys(time).time_since_epoch())
        .count();
}

JsonObject Assets::list()
{
    Json::array files;
    std::error_code error;
    // With the error code, a folder that cannot be read gives an empty list instead of an
    // exception.
    const std::set<fs::path> entries(fs::directory_iterator(m_folder, error), {}); // Each disk has an order of its own.
    for (const fs::path& entry : entries) {
        if (entry.extension() != ARCHIVE_ENDING)
            continue;
        const std::string name = entry.stem();
        Archive& archive = m_archives[name];
        // A new name starts with version 0 and so is read and hashed at its first listing.
        if (archive.version != versionOf(entry)) {
            const std::string bytes = engine::files::read(entry.string()).value_or("");
            archive = {versionOf(entry), bytes.size(), digest("MD5", bytes)};
        }
        files.emplace_back(JsonObject{{"f", Json(name)}, {"v", json(archive.version)},
            {"s", json(static_cast<int64_t>(archive.size))}, {"h", Json(archive.hash)}});
    }
    return {{"files", Json(files)}, {"metadata", Json(numbers({{"splitsize", PART_SIZE}}))}};
}

std::optional<std::string> Assets::part(const std::string& path) const
{
    // The name may hold underscores itself: "X_Y_003.zip" is part 3 of "X_Y".
    static const std::regex PART(R"(dl/\d+/a/([^/]+)_(\d{3,6})\.zip)");
    std::smatch found;
    if (!std::regex_match(path, found, PART))
        return {};
    std::ifstream archive(m_folder + "/" + found.str(1) + ARCHIVE_ENDING, std::ios::binary);
    // Parts count from one: part 3 begins at byte 2 * 307200 = 614400. When the file is missing or
    // the seek fails, the read below gets no bytes and the answer is nothing.
    archive.seekg((std::stoll(found.str(2)) - 1) * PART_SIZE);
    std::string bytes(PART_SIZE, '\0');
    archive.read(bytes.data(), PART_SIZE);
    // The last part is usually shorter than the buffer.
    bytes.resize(archive.gcount());
    return bytes.empty() ? std::nullopt : std::optional(bytes);
}

}
