/*
 * Keeps painted pictures on disk between runs, two files for each key: a small text with caps and
 * border, and a png beside it. load needs both, and save puts the text in place last, so that a
 * text found means its picture is there. The text's time of change tells when a picture was last
 * used; load renews it and sweep goes by it. Without a usable folder all three do nothing and
 * pictures are simply painted again.
 */
#include "art/sheets/Kept.h"

#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>

namespace art::kept {
namespace fs = std::filesystem;

static const std::string& folder() {
    // Worked out on the first call and kept for the whole run, so later changes to the environment
    // have no effect.
    static const std::string at = [] {
        const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
        const std::string path = (cache  ? cache
                                  : home ? std::string(home) + "/.cache"
                                         : "/nowhere") +
                                 "/game-art/pictures/";
        std::error_code error;
        fs::create_directories(path, error);
        return error ? "" : path;
    }();
    return at;
}
static std::string fileOf(const std::string& key) { return folder() + std::to_string(std::hash<std::string>{}(key)); }

std::optional<Painted> load(const std::string& key) {
    if (folder().empty()) return {};
    const std::string file = fileOf(key);
    Painted painted;
    int border = 0;
    std::ifstream in(file);
    // A missing or broken text counts as not kept, and the caller paints anew.
    if (!(in >> painted.caps.left >> painted.caps.top >> painted.caps.right >> painted.caps.bottom >> border))
        return {};
    auto picture = Picture::load(file + ".png");
    if (!picture) return {};
    painted.picture = std::move(*picture);
    painted.border = Atlas::Border(border);
    std::error_code ignored;
    // Marks it as used, so that sweep spares it. A failure here does not matter to the caller.
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
    return painted;
}

void save(const std::string& key, const Painted& painted) {
    if (folder().empty() || painted.picture.px.empty()) return;
    // others may look for it while it is written
    const std::string file = fileOf(key), fresh = file + "." + std::to_string(::getpid());
    const auto& [left, top, right, bottom] = painted.caps;
    // The stream is a temporary and closes at the end of this line, so the text is complete before
    // it is renamed.
    std::ofstream(fresh) << left << ' ' << top << ' ' << right << ' ' << bottom << ' ' << int(painted.border) << '\n';
    std::error_code error;
    if (!painted.picture.savePng(fresh + ".png")) return;
    fs::rename(fresh + ".png", file + ".png", error);
    fs::rename(fresh, file, error);
}

void sweep() {
    if (folder().empty()) return;
    std::error_code ignored;
    const auto old = fs::file_time_type::clock::now() - std::chrono::hours(24 * 14);
    // Pictures are skipped as their own time is never renewed; each goes with its text. Leftovers
    // of a save that broke off end in a number, so they are swept in the same way.
    for (const auto& entry : fs::directory_iterator(folder(), ignored))
        if (entry.path().extension() != ".png" && entry.last_write_time(ignored) < old) {
            fs::remove(entry.path(), ignored);
            fs::remove(entry.path().string() + ".png", ignored);
        }
}

}  // namespace art::kept
