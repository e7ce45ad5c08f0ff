#include "gamecore/update/PackageArchive.h"

#include <zip.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <vector>

namespace fs = std::filesystem;

static constexpr std::string_view kKinds[] = {".png", ".jpg", ".webp", ".atlas",  ".fig", ".mcm",       ".mp3",
                                              ".ogg", ".wav", ".tsv",  ".layout", ".xml", ".particles", ".txt"};
static constexpr uint64_t kMostBytes = 512u << 20;
static constexpr int kMostFiles = 20000;

bool PackageArchive::isAllowed(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find_first_of(std::string_view("\\:\0", 3)) != name.npos)
        return false;
    const fs::path path(name);
    if (std::any_of(path.begin(), path.end(), [](const fs::path& part) { return part == ".." || part == "."; }))
        return false;
    const std::string kind = path.extension().string();
    return std::find(std::begin(kKinds), std::end(kKinds), kind) != std::end(kKinds);
}

/// The size that the archive announces binds it.
static std::string extractAll(zip_t& archive, const fs::path& folder) {
    const zip_int64_t count = zip_get_num_entries(&archive, 0);
    if (count > kMostFiles) return "too many files";
    uint64_t total = 0;
    std::vector<char> buffer(1 << 16);
    for (zip_int64_t i = 0; i < count; ++i) {
        zip_stat_t entry;
        if (zip_stat_index(&archive, zip_uint64_t(i), 0, &entry) < 0) return "damaged";
        const std::string name = entry.name;
        if (name.ends_with('/') && PackageArchive::isAllowed(name + "x.txt")) continue;  // a folder of its own
        zip_uint8_t system = 0;
        zip_uint32_t attributes = 0;
        zip_file_get_external_attributes(&archive, zip_uint64_t(i), 0, &system, &attributes);
        constexpr uint32_t kKind = 0170000, kLink = 0120000;
        const bool isLink = system == ZIP_OPSYS_UNIX && ((attributes >> 16) & kKind) == kLink;
        if (isLink || !PackageArchive::isAllowed(name)) return "no data: " + name;
        total += entry.size;
        if (total > kMostBytes) return "too large";
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> in(zip_fopen_index(&archive, zip_uint64_t(i), 0),
                                                                    zip_fclose);
        if (!in) return "damaged: " + name;
        const fs::path file = folder / name;
        fs::create_directories(file.parent_path());
        fs::remove(file);  // it may share its bytes with the version before
        std::ofstream out(file, std::ios::binary);
        uint64_t read = 0;
        for (zip_int64_t n; (n = zip_fread(in.get(), buffer.data(), buffer.size())) != 0; read += uint64_t(n)) {
            if (n < 0 || read + uint64_t(n) > entry.size) return "damaged: " + name;
            out.write(buffer.data(), std::streamsize(n));
        }
        out.close();
        if (!out || read != entry.size) return "cannot write: " + name;
    }
    return {};
}

std::string PackageArchive::extract(const fs::path& file, const fs::path& folder) {
    const std::unique_ptr<zip_t, decltype(&zip_discard)> archive(
        zip_open(file.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, nullptr), zip_discard);
    if (!archive) return "no archive";
    try {
        return extractAll(*archive, folder);
    } catch (const fs::filesystem_error& e) {
        return e.what();
    }
}

std::string PackageArchive::unpack(const fs::path& file, const fs::path& folder) {
    const fs::path aside = folder.string() + ".new";
    std::error_code ignored;
    fs::remove_all(aside, ignored);
    std::string why = extract(file, aside);
    try {
        // what is read now stays in use until the new file takes its place
        if (why.empty() && fs::exists(aside))
            for (const auto& entry : fs::recursive_directory_iterator(aside)) {
                const fs::path target = folder / fs::relative(entry.path(), aside);
                if (entry.is_directory()) fs::create_directories(target);
                else fs::create_directories(target.parent_path()), fs::rename(entry.path(), target);
            }
    } catch (const fs::filesystem_error& e) {
        why = e.what();
    }
    fs::remove_all(aside, ignored);
    return why;
}
