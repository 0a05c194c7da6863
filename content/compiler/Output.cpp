/*
 * Keeps an output folder in step with what a run produces. write() notes each name and replaces
 * only files whose bytes differ; finish() compares the notes with the last run's record, removes
 * what is no longer made and writes the new record. It must follow the last write().
 */
#include "content/compiler/Output.h"

#include "content/compiler/Source.h"

#include <fstream>
#include <sstream>

namespace content {

namespace fs = std::filesystem;

Output::Output(fs::path folder, fs::path record) : m_folder(std::move(folder)), m_record(std::move(record)) {}

void Output::write(const std::string& name, std::string_view bytes)
{
    // Noted before the comparison, since finish() would otherwise remove files that merely stayed
    // the same.
    m_written.insert(name);
    const fs::path file = m_folder / name;
    if (fs::exists(file) && readFile(file) == bytes)
        return;
    writeFile(file, bytes);
    m_changed++;
}

void Output::finish()
{
    if (fs::exists(m_record)) {
        std::istringstream old(readFile(m_record));
        for (std::string name; std::getline(old, name);) {
            if (!m_written.contains(name))
                fs::remove(m_folder / name);
        }
    }
    std::string names;
    for (const std::string& name : m_written)
        names += name + "\n";
    writeFile(m_record, names);
}

void writeFile(const fs::path& file, std::string_view bytes)
{
    fs::create_directories(file.parent_path());
    // Written beside the target and renamed at the end, so a failed write leaves the old file as
    // it was.
    const fs::path temporary = file.string() + ".new";
    std::ofstream stream(temporary, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so the test has to come after it to notice a full
    // disk.
    stream.close();
    if (!stream)
        throw SourceError({file.string(), 0}, "cannot be written");
    fs::rename(temporary, file);
}

}
