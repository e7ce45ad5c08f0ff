#include <gtest/gtest.h>
#include <zip.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "gamecore/modules/segLoad/PackageArchive.h"

namespace fs = std::filesystem;

TEST(PackageArchive, HoldsDataOnlyAndStaysInItsFolder) {
    const fs::path root = testing::TempDir() + "packages", archive = root / "a.zip", folder = root / "files";
    const struct {
        const char* name;
        bool taken;
        bool isLink = false;
    } cases[] = {{"art/new.txt", true},   {"../x.txt", false},  {"art/../../x.txt", false}, {"/tmp/x.txt", false},
                 {"art\\x.txt", false},   {"run.so", false},    {"art/run", false},         {"art/link.txt", false, true}};
    for (const auto& c : cases) {
        fs::remove_all(root);
        fs::create_directories(folder);
        std::ofstream(folder / "old.txt") << "old";
        zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
        for (const char* name : {"old.txt", c.name}) {
            const auto at = zip_file_add(zip, name, zip_source_buffer(zip, "new", 3, 0), ZIP_FL_ENC_UTF_8);
            if (c.isLink && name == c.name)
                zip_file_set_external_attributes(zip, zip_uint64_t(at), 0, ZIP_OPSYS_UNIX, 0120777u << 16);
        }
        zip_close(zip);
        EXPECT_EQ(PackageArchive::unpack(archive, folder).empty(), c.taken) << c.name;
        std::ostringstream old;
        old << std::ifstream(folder / "old.txt").rdbuf();
        EXPECT_EQ(old.str(), c.taken ? "new" : "old") << "all of " << c.name << " or nothing";
        EXPECT_FALSE(fs::exists(root / "x.txt"));
    }
    std::ofstream(archive) << "cut short";
    EXPECT_FALSE(PackageArchive::unpack(archive, folder).empty());
    fs::remove_all(root);
}
