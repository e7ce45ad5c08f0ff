#include "gamecore/update/Packages.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>
#include <future>

#include "engine/base/Singleton.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "gamecore/Version.h"
#include "gamecore/config/Table.h"
#include "gamecore/update/PackageArchive.h"

namespace fs = std::filesystem;

namespace {

constexpr const char *kAside = "new", *kSegments = "files";

struct State {
    std::string mounted;  // empty: the game as it was installed
    bool hasSegments = false;
    std::future<void> clearing;
};
State& state() { return singleton<State>(); }

/// The version before, without its bytes where the device can share them.
void share(const fs::path& from, const fs::path& to) {
    for (const auto& entry : fs::recursive_directory_iterator(from)) {
        const fs::path target = to / fs::relative(entry.path(), from);
        if (entry.is_directory()) {
            fs::create_directories(target);
            continue;
        }
        std::error_code cannot;
        fs::create_hard_link(entry.path(), target, cannot);
        if (cannot) fs::copy_file(entry.path(), target);
    }
}

std::string versionIn(const fs::path& folder) {
    std::ostringstream text;
    text << std::ifstream(folder / "gamecore/config/version.xml").rdbuf();
    return VersionRecord::read(text.str()).currentVersion;
}

/// A battery may end in the next moment: the rename must not reach the disk before what it names.
void settleOnDisk(const fs::path& folder) {
    const int fd = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (fd < 0) return;
    ::syncfs(fd);
    ::close(fd);
}

}  // namespace

fs::path Packages::folder() { return fs::path(Files::writable("packages/x")).parent_path(); }

fs::path Packages::segments() { return folder() / kSegments; }

std::string Packages::newestIn(const fs::path& folder) {
    std::string newest;
    std::error_code none;
    for (const auto& entry : fs::directory_iterator(folder, none))
        if (const std::string name = entry.path().filename();
            entry.is_directory() && VersionRecord::isNewer(name, newest))
            newest = name;
    return newest;
}

std::string Packages::install(const fs::path& folder, const std::string& version,
                              const std::vector<fs::path>& archives) {
    const fs::path aside = folder / kAside, target = folder / version;
    std::string why;
    try {
        fs::remove_all(aside);
        fs::create_directories(aside);
        if (const std::string before = newestIn(folder); !before.empty()) share(folder / before, aside);
        for (const fs::path& archive : archives)
            if (why.empty()) why = PackageArchive::extract(archive, aside);
        // else it would be loaded again at every start
        if (why.empty() && versionIn(aside) != version) why = "it brings another version";
        if (why.empty()) {
            settleOnDisk(aside);
            fs::rename(aside, target);
        }
    } catch (const fs::filesystem_error& e) {
        why = e.what();
    }
    std::error_code ignored;
    fs::remove_all(aside, ignored);
    return why;
}

void Packages::mount() {
    if (!std::exchange(state().hasSegments, true)) Files::addRoot(segments());  // an update wins over them
    const std::string newest = newestIn(folder());
    // an app that was installed since may be newer than what was loaded for the one before
    if (!VersionRecord::isNewer(newest, Version().currentVersion)) return;
    const std::string root = folder() / newest;
    Files::addRoot(root);
    gameconfig::addRoot(root);
    Pictures::forgetAll();
    reloadVersion();
    state().mounted = newest;
}

void Packages::forgetOlder() {
    std::vector<fs::path> old;
    std::error_code none;
    for (const auto& entry : fs::directory_iterator(fs::path(Files::profile()) / "packages", none))
        if (const std::string name = entry.path().filename(); name != state().mounted && name != kSegments)
            old.push_back(entry.path());
    if (old.empty()) return;
    state().clearing = std::async(std::launch::async, [old] {
        std::error_code ignored;
        for (const fs::path& each : old) fs::remove_all(each, ignored);
    });
}
