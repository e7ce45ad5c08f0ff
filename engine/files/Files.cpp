#include "engine/files/Files.h"

#include <sys/stat.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <vector>

#include "engine/base/Singleton.h"

namespace {
struct Watched {
    std::string name, path;
    int64_t time;
    std::function<void()> changed;
};
std::vector<Watched>& watched() { return singleton<std::vector<Watched>>(); }
std::vector<std::string>& roots() {
    static std::vector<std::string> all;
    return all;
}
std::string& profileFolder() {
    static std::string folder;
    return folder;
}
/// Names come from tables and servers, too: they never lead out of a root.
bool staysInside(std::string_view name) {
    if (name.empty() || name[0] == '/' || name.find('\0') != name.npos) return false;
    const std::string slashed = '/' + std::string(name) + '/';
    return slashed.find("/../") == slashed.npos;
}
int64_t writtenAt(const std::string& path) {
    struct stat s {};
    return stat(path.c_str(), &s) == 0 ? int64_t(s.st_mtim.tv_sec) * 1000000000 + s.st_mtim.tv_nsec : 0;
}
}  // namespace

void Files::addRoot(const std::string& folder) { roots().push_back(folder.ends_with('/') ? folder : folder + '/'); }
void Files::clearRoots() { roots().clear(); }

std::string Files::find(std::string_view name) {
    if (!staysInside(name)) return {};
    for (size_t i = roots().size(); i > 0; --i) {
        std::string path = roots()[i - 1] + std::string(name);
        struct stat s {};
        if (stat(path.c_str(), &s) == 0 && S_ISREG(s.st_mode)) return path;
    }
    return {};
}

std::string Files::readText(std::string_view name) {
    const std::string path = find(name);
    if (path.empty()) return {};
    std::ifstream in(path, std::ios::binary | std::ios::ate);
    std::string text(size_t(std::max<std::streamoff>(in.tellg(), 0)), '\0');
    in.seekg(0);
    in.read(text.data(), std::streamsize(text.size()));
    return text;
}

void Files::setProfile(const std::string& folder) {
    profileFolder() = folder;
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
}
const std::string& Files::profile() {
    if (profileFolder().empty()) {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        setProfile(data && *data ? std::string(data) + "/arpg" : std::string(home ? home : ".") + "/.local/share/arpg");
    }
    return profileFolder();
}
std::string Files::writable(std::string_view name) {
    if (!staysInside(name)) return {};
    const std::filesystem::path path = std::filesystem::path(profile()) / name;
    std::error_code ignored;
    std::filesystem::create_directories(path.parent_path(), ignored);
    return path.string();
}

void Files::onChange(const std::string& name, std::function<void()> changed) {
    const std::string path = find(name);
    if (!path.empty()) watched().push_back({name, path, writtenAt(path), std::move(changed)});
}
void Files::checkChanges() {
    auto& files = watched();
    for (size_t i = 0; i < files.size(); ++i) {
        const int64_t now = writtenAt(files[i].path);
        if (now == 0 || now == files[i].time) continue;
        files[i].time = now;
        const auto changed = files[i].changed;
        changed();
    }
}
