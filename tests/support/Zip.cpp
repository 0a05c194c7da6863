/*
 * Writes a zip archive from a list of entries, which may claim a false size for their content.
 */
#include "tests/support/Zip.h"

#include <zip.h>

std::string makeZip(const std::string& path, const std::vector<ZipEntry>& entries)
{
    const zipFile zip = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    for (const ZipEntry& entry : entries) {
        zip_fileinfo info{};
        // The Unix mode belongs in the upper 16 bits of the external attributes.
        info.external_fa = static_cast<uLong>(entry.unixMode) << 16;
        // An entry with a claim is written raw: its bytes go in unchanged, and the size and a
        // checksum of 0 are taken as given.
        const bool claims = entry.claimedSize > 0;
        zipOpenNewFileInZip2_64(zip, entry.name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
            Z_DEFAULT_COMPRESSION, claims, claims);
        zipWriteInFileInZip(zip, entry.content.data(), entry.content.size());
        if (claims)
            zipCloseFileInZipRaw64(zip, entry.claimedSize, 0);
        else
            zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    return path;
}
