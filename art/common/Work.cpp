/*
 * Decides which pictures have to be painted anew, runs the jobs and writes their files. codeText,
 * codeMark, filesMark, bareCode and follow provide text for keys; a stamp file holds the key of
 * the last success, and paintOnce compares the two under a lock. Files are written beside their
 * place and renamed, so readers meet the old or the new one whole. A missing file reads as empty
 * text, which much of this relies on.
 */
#include "art/common/Work.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cctype>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <limits>
#include <memory>
#include <set>
#include <sstream>
#include <thread>

namespace art {
namespace {

double seconds(const timespec& time) { return double(time.tv_sec) + double(time.tv_nsec) * 1e-9; }

double clockOf(clockid_t clock) {
    timespec now{};
    ::clock_gettime(clock, &now);
    return seconds(now);
}

/// When a file was written or put there last; far ahead when there is none.
double changeOf(const std::string& path) {
    // The change time also moves when a file is renamed into place or copied with its old
    // modification time.
    struct stat file {};
    return ::stat(path.c_str(), &file) == 0 ? seconds(file.st_ctim) : std::numeric_limits<double>::infinity();
}

/// When the build began that runs this program: it has all that was written before. By hand: when it was linked.
double buildBegan() {
    // Climbs from parent to parent until it meets ninja. Its start is counted in ticks since boot,
    // so the moment of boot, now minus the time since boot, is added. At 100 ticks a second, a
    // start at 5000 counts as 50.02 seconds after boot.
    for (std::string process = std::to_string(::getppid()); process != "0";) {
        // "12 (ninja) S 11 …": the parent is the second word after the name, the start, in ticks, the twentieth
        const std::string all = readText("/proc/" + process + "/stat");
        // The name may itself hold blanks and brackets, so words are counted from the last
        // bracket: words[0] is the state, words[1] the parent.
        std::istringstream in(all.substr(all.rfind(')') + 1));
        const std::vector<std::string> words{std::istream_iterator<std::string>(in), {}};
        // A process that is gone or unreadable gives no words, which ends the climb.
        if (words.size() < 20) break;
        // what is written in the very tick in which ninja starts is still seen by it
        if (all.find("(ninja") != std::string::npos)
            return clockOf(CLOCK_REALTIME) - clockOf(CLOCK_BOOTTIME) +
                   (std::stod(words[19]) + 2) / double(::sysconf(_SC_CLK_TCK));
        process = words[1];
    }
    return changeOf("/proc/self/exe");
}

}  // namespace

// Each thread takes the next number until none is left. A failed job doesn't stop the others; it
// only makes the result false.
bool inParallel(const std::vector<std::function<bool()>>& jobs) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> good = true;
    auto work = [&] {
        for (size_t i; (i = next++) < jobs.size();)
            if (!jobs[i]()) good = false;
    };
    // The calling thread works too, so one thread fewer is started. hardware_concurrency may
    // answer 0.
    const size_t helpers = std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), jobs.size());
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < helpers; ++i) threads.emplace_back(work);
    work();
    // Must come before `good` is read, as jobs may still be running in the other threads.
    threads.clear();  // joins
    return good;
}

// An empty key is never fresh; otherwise it would equal a missing or emptied stamp.
bool isFresh(const std::string& stampFile, const std::string& key) {
    return !key.empty() && readText(stampFile) == key;
}

void remember(const std::string& stampFile, const std::string& key) { writeIfChanged(stampFile, key); }

void forget(const std::string& stampFile) {
    std::error_code ignored;  // it stays, as somebody may hold it
    // Painters lock the file itself, not its name: with a new file under the same name, two could
    // hold a lock at once.
    std::filesystem::resize_file(stampFile, 0, ignored);
}

bool paintOnce(const std::string& stampFile, const std::string& key, const std::function<bool()>& paint) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(stampFile).parent_path(), ignored);
    // Opened without O_TRUNC, since the old key has to survive until the lock is held. O_CLOEXEC
    // keeps programs that the painter starts from inheriting the file and with it the lock.
    const int stamp = ::open(stampFile.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (stamp < 0) return false;
    // Closing also gives up the lock, whichever way the function ends.
    const std::unique_ptr<const int, void (*)(const int*)> closing(&stamp, [](const int* file) { ::close(*file); });
    ::flock(stamp, LOCK_EX);
    // Asked only under the lock: another painter may have finished the same work during the wait.
    if (isFresh(stampFile, key)) return true;
    // The order matters: the old key goes first, and the new one comes only after paint succeeded.
    // A stop in between leaves an empty stamp, which no key matches.
    return ::ftruncate(stamp, 0) == 0 && paint() && ::write(stamp, key.data(), key.size()) == ssize_t(key.size());
}

// A file changed at 1000 in a build begun at 990 gets "edited_1000.000000" added. A build begun at
// 1010 sees the bare text, so the key differs and the work is due again.
std::string codeText(const std::string& path) {
    static const double began = buildBegan();
    std::string text = readText(path);
    const double change = changeOf(path);
    if (!text.empty() && change > began) text += "\nedited_" + std::to_string(change);
    return text;
}

std::string codeMark(const std::vector<std::string>& places) {
    std::vector<std::string> files;
    for (const std::string& place : places) {
        if (!std::filesystem::is_directory(place)) {
            // Either may be missing: it then adds nothing.
            files.insert(files.end(), {place + ".cpp", place + ".h"});
            continue;
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(place))
            if (const auto type = entry.path().extension(); type == ".cpp" || type == ".h")
                files.push_back(entry.path().string());
    }
    // Directories are listed in no fixed order, but the same files must give the same mark.
    std::sort(files.begin(), files.end());
    std::string all;
    for (const std::string& file : files) all += codeText(file);
    return std::to_string(std::hash<std::string>{}(all));
}

// Looks at this folder only, not below. Names count along with contents, so renaming a file
// changes the mark; the set puts them in order.
std::string filesMark(const std::string& folder, const std::string& ending) {
    std::set<std::string> all;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (const std::string name = file.path().filename(); name.ends_with(ending))
            all.insert(name + std::to_string(std::hash<std::string>{}(readText(file.path()))));
    std::string sum;
    for (const std::string& one : all) sum += one;
    return sum;
}

// Turns "x = 1" into "x=1", but keeps a blank in "int x" and in "a + +b", which becomes "a+ +b".
// Only // comments are dropped.
std::string bareCode(const std::string& text) {
    const auto isWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    std::string bare;
    bool isParted = false;  // by blanks or a comment
    for (size_t i = 0; i < text.size();) {
        if (const size_t line = text.find('\n', i); text.compare(i, 2, "//") == 0) {
            i = std::min(line, text.size()), isParted = true;
            continue;
        }
        if (std::isspace(static_cast<unsigned char>(text[i]))) {
            ++i, isParted = true;
            continue;
        }
        // one blank is left where tokens would run together
        if (isParted && !bare.empty() && ((isWord(bare.back()) && isWord(text[i])) || bare.back() == text[i]))
            bare += ' ';
        isParted = false;
        size_t end = i + 1;
        // A quote right after a letter or digit, as in 1'000, only parts digits and opens no
        // literal. In literals, blanks and // are kept, and a backslash takes the next character
        // along.
        if (text[i] == '"' || (text[i] == '\'' && (bare.empty() || !isWord(bare.back())))) {  // as it stands
            while (end < text.size() && text[end] != text[i]) end += text[end] == '\\' ? 2 : 1;
            end = std::min(end + 1, text.size());
        }
        bare.append(text, i, end - i);
        i = end;
    }
    return bare;
}

// `known` is both result and memory: a file is entered before its includes are followed, so
// headers that include each other come to an end.
void follow(const std::string& tree, const std::string& file, std::map<std::string, std::string>& known) {
    for (const char* ending : {".h", ".cpp"}) {
        const auto [it, isNew] = known.try_emplace(file + ending);
        if (!isNew) continue;
        // The reference stays valid while the recursion adds entries, as std::map doesn't move
        // them.
        const std::string& text = it->second = codeText(tree + file + ending);
        for (size_t at = 0; (at = text.find("#include \"art/", at)) != std::string::npos;) {
            // Skips `#include "`, so that the path begins at "art/"; the ending is cut off,
            // because follow tries both.
            at += 10;
            const std::string header = text.substr(at, text.find(".h\"", at) - at);
            if (!header.starts_with("art/common/") || header == "art/common/Numbers") follow(tree, header, known);
        }
    }
}

// In the list, a line's first word is the painter, the others are patterns such as knight*; #
// begins a comment. A list without a line for this painter chooses nothing.
std::function<bool(const std::string&)> chosen(const std::string& list, const std::string& painter) {
    if (list.empty()) return [](const std::string&) { return true; };
    std::vector<std::string> names;
    std::istringstream lines(readText(list));
    for (std::string line, who, name; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        if (words >> who && who == painter)
            while (words >> name) names.push_back(name);
    }
    // The names are copied in, as the returned function outlives this call.
    return [names](const std::string& name) {
        return std::any_of(names.begin(), names.end(),
                           [&](const std::string& wanted) { return fnmatch(wanted.c_str(), name.c_str(), 0) == 0; });
    };
}

std::string readText(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    std::ostringstream text;
    if (in) text << in.rdbuf();
    return std::move(text).str();
}

// `write` must have closed or flushed its file when it returns true, as the renaming follows at
// once.
bool writeWhole(const std::string& path, const std::function<bool(const std::string& fresh)>& write) {
    std::error_code error;
    const auto folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder, error);
    // In the same folder, so that renaming stays within one file system. The process number keeps
    // programs apart, but not threads: two of them must not write the same path at once.
    const std::string fresh = path + ".new" + std::to_string(::getpid());
    if (write(fresh)) {
        std::filesystem::rename(fresh, path, error);
        if (!error) return true;
    }
    std::filesystem::remove(fresh, error);
    return false;
}

bool writeIfChanged(const std::string& path, const std::string& text) {
    std::error_code ignored;
    // Existence is asked separately, because a missing file reads like an empty one and empty text
    // would never be written. An unchanged file keeps its time, so nothing that depends on it
    // looks outdated.
    if (std::filesystem::exists(path, ignored) && readText(path) == text) return true;
    return writeWhole(path, [&](const std::string& fresh) {
        std::ofstream out(fresh, std::ios::binary | std::ios::trunc);
        out << text;
        return bool(out.flush());
    });
}

}  // namespace art
