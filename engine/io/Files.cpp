#include "engine/io/Files.h"

#include "engine/core/Log.h"
#include "engine/io/Archive.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>

namespace engine::files {

namespace fs = std::filesystem;

namespace {

    // Never destroyed: threads may still read while the program ends.
    struct Lookup {
        std::mutex mutex;
        std::string assets, privateDirectory, writableDirectory;
        std::vector<std::string> searchPaths{""};
        std::vector<std::string> resolutionFolders{""}; // the last one is empty: the file itself
        std::map<std::string, std::string, std::less<>> hits;
        std::vector<void (*)()> forgetters;
        std::atomic<bool> noticesMissing{false};

        static Lookup& get()
        {
            static Lookup& lookup = *new Lookup;
            return lookup;
        }
    };

    std::string asFolder(std::string path)
    {
        if (!path.empty() && path.back() != '/')
            path += '/';
        return path;
    }

    std::vector<std::string> asFolders(std::vector<std::string> paths)
    {
        for (std::string& path : paths)
            path = asFolder(std::move(path));
        return paths;
    }

    bool isAbsolute(std::string_view name)
    {
        return name.starts_with('/');
    }

    bool isFile(const std::string& path)
    {
        std::error_code error;
        return fs::is_regular_file(path, error);
    }

    // The first file that the search paths have for a relative name, or nothing.
    std::string search(const Lookup& lookup, std::string_view name)
    {
        const size_t split = name.rfind('/') + 1; // 0 without a folder
        const std::string folder(name.substr(0, split)), file(name.substr(split));
        for (const std::string& searchPath : lookup.searchPaths) {
            const std::string root = isAbsolute(searchPath) ? searchPath : lookup.assets + searchPath;
            for (const std::string& resolution : lookup.resolutionFolders) {
                std::string path = root + folder + resolution + file;
                if (isFile(path))
                    return path;
            }
        }
        return {};
    }

    // Where the file of a relative name is, or nothing. Clean-ups of the device delete files at any time, so whoever
    // needs to be sure has a remembered hit checked, which costs a look at the disk.
    std::string find(std::string_view name, bool checked)
    {
        Lookup& lookup = Lookup::get();
        const std::lock_guard lock(lookup.mutex);
        const auto hit = lookup.hits.find(name);
        if (hit != lookup.hits.end() && (!checked || isFile(hit->second)))
            return hit->second;
        std::string path = search(lookup, name);
        if (!path.empty())
            lookup.hits.insert_or_assign(std::string(name), path);
        return path;
    }

    // Where the file of any name is now, or nothing.
    std::string locate(std::string_view name)
    {
        if (!isAbsolute(name))
            return find(name, true);
        std::string path(name);
        return isFile(path) ? path : std::string();
    }

    bool writeAll(int file, std::string_view bytes)
    {
        while (!bytes.empty()) {
            const ssize_t written = ::write(file, bytes.data(), bytes.size());
            if (written < 0 && errno != EINTR)
                return false;
            bytes.remove_prefix(std::max<ssize_t>(written, 0));
        }
        return true;
    }

    // Opens, writes, flushes and closes. Nothing to write flushes a folder.
    bool store(const fs::path& path, int flags, std::string_view bytes, Flush flush)
    {
        const int file = ::open(path.c_str(), flags | O_CLOEXEC, 0600);
        if (file < 0)
            return false;
        const bool stored = writeAll(file, bytes) && (flush == Flush::leftToSystem || ::fsync(file) == 0);
        return ::close(file) == 0 && stored;
    }

    // Two threads that write one file take turns.
    std::mutex& turnOf(const fs::path& path)
    {
        static std::array<std::mutex, 16>& turns = *new std::array<std::mutex, 16>;
        return turns[fs::hash_value(path) % turns.size()];
    }

}

void setRoots(Roots roots)
{
    Lookup& lookup = Lookup::get();
    {
        const std::lock_guard lock(lookup.mutex);
        lookup.assets = asFolder(std::move(roots.assets));
        lookup.privateDirectory = asFolder(std::move(roots.privateDirectory));
        lookup.writableDirectory = lookup.privateDirectory + "files/";
    }
    purgePaths();
}

const std::string& privateDirectory()
{
    return Lookup::get().privateDirectory;
}

const std::string& writableDirectory()
{
    return Lookup::get().writableDirectory;
}

void setSearchPaths(std::vector<std::string> paths)
{
    Lookup& lookup = Lookup::get();
    {
        const std::lock_guard lock(lookup.mutex);
        lookup.searchPaths = asFolders(std::move(paths));
    }
    purgePaths();
}

void setResolutionFolders(std::vector<std::string> folders)
{
    Lookup& lookup = Lookup::get();
    {
        const std::lock_guard lock(lookup.mutex);
        lookup.resolutionFolders = asFolders(std::move(folders));
        lookup.resolutionFolders.emplace_back();
    }
    purgePaths();
}

void purgePaths()
{
    Lookup& lookup = Lookup::get();
    std::vector<void (*)()> forgetters;
    {
        const std::lock_guard lock(lookup.mutex);
        lookup.hits.clear();
        forgetters = lookup.forgetters;
    }
    for (const auto forget : forgetters)
        forget();
}

void onPurge(void (*forget)())
{
    Lookup& lookup = Lookup::get();
    const std::lock_guard lock(lookup.mutex);
    lookup.forgetters.push_back(forget);
}

std::string fullPath(std::string_view name)
{
    std::string path = isAbsolute(name) ? std::string() : find(name, false);
    return path.empty() ? std::string(name) : path;
}

bool exists(std::string_view name)
{
    return !locate(name).empty();
}

static thread_local std::vector<std::string>* notedReads = nullptr;

void noteReads(std::vector<std::string>* names)
{
    notedReads = names;
}

std::optional<Bytes> read(std::string_view name)
{
    if (notedReads)
        notedReads->emplace_back(name);
    const std::string path = locate(name);
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (path.empty() || !file) {
        if (Lookup::get().noticesMissing)
            log(LogLevel::warning, "files", "%s is missing", std::string(name).c_str());
        return {};
    }
    Bytes bytes(file.tellg(), '\0');
    file.seekg(0);
    if (!file.read(bytes.data(), bytes.size()))
        return {};
    return bytes;
}

std::optional<Bytes> readZipEntry(std::string_view archive, std::string_view entry)
{
    ZipReader zip;
    for (bool more = zip.open(fullPath(archive)); more; more = zip.next()) {
        if (zip.name() != entry)
            continue;
        if (zip.size() > INFLATE_LIMIT || !zip.openEntry())
            return {};
        Bytes bytes;
        std::array<char, 1 << 16> block;
        int read = 0;
        while ((read = zip.read(block.data(), block.size())) > 0)
            bytes.append(block.data(), read);
        return read == 0 ? std::optional(std::move(bytes)) : std::nullopt;
    }
    return {};
}

bool write(const std::string& path, std::string_view bytes, Flush flush)
{
    std::error_code error;
    const fs::path target = fs::absolute(path, error).lexically_normal();
    const fs::path folder = target.parent_path();
    const fs::path fresh = target.string() + ".new";
    const std::lock_guard turn(turnOf(target));

    fs::create_directories(folder, error);
    if (store(fresh, O_WRONLY | O_CREAT | O_TRUNC, bytes, flush) && ::rename(fresh.c_str(), target.c_str()) == 0
        && store(folder, O_RDONLY | O_DIRECTORY, {}, flush))
        return true;
    log(LogLevel::warning, "files", "%s cannot be written: %s", target.c_str(),
        std::generic_category().message(errno).c_str());
    ::unlink(fresh.c_str());
    return false;
}

bool remove(const std::string& path)
{
    return ::unlink(path.c_str()) == 0;
}

void setMissingFileNotice(bool on)
{
    Lookup::get().noticesMissing = on;
}

}
