#include "engine/files/Settings.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <future>
#include <map>
#include <utility>

#include "engine/base/Singleton.h"
#include "engine/files/Files.h"

namespace {

// One "key=value" a line; line breaks, "=" and "\" in them are escaped.
std::string escaped(std::string_view text) {
    std::string out;
    for (const char c : text) {
        if (c == '\\') out += "\\\\";
        else if (c == '\n') out += "\\n";
        else if (c == '\r') out += "\\r";
        else if (c == '=') out += "\\e";
        else out += c;
    }
    return out;
}
std::string unescaped(std::string_view text) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            out += text[i];
            continue;
        }
        const char c = text[++i];
        out += c == 'n' ? '\n' : c == 'r' ? '\r' : c == 'e' ? '=' : c;
    }
    return out;
}

/// A new file takes the old one's place once all of it is on the disk.
bool replaceFile(const std::string& file, const std::string& text) {
    const std::string fresh = file + ".new";
    const int fd = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (fd < 0) return false;
    size_t done = 0;
    while (done < text.size()) {
        const ssize_t n = ::write(fd, text.data() + done, text.size() - done);
        if (n <= 0) break;
        done += size_t(n);
    }
    const bool whole = done == text.size() && ::fsync(fd) == 0;
    ::close(fd);
    if (whole && std::rename(fresh.c_str(), file.c_str()) == 0) return true;
    std::remove(fresh.c_str());
    return false;
}

struct Store {
    std::map<std::string, std::string, std::less<>> values;
    std::string file = Files::profile() + "/settings.txt";
    bool changed = false;
    std::future<bool> writing;  // one at a time, so that an older state never comes last

    Store() {
        std::ifstream in(file, std::ios::binary);
        for (std::string line; std::getline(in, line);)
            if (const size_t at = line.find('='); at != line.npos)
                values[unescaped(std::string_view(line).substr(0, at))] =
                    unescaped(std::string_view(line).substr(at + 1));
    }
    ~Store() { flush(); }

    std::string text() const {
        std::string all;
        for (auto& [key, value] : values) all += escaped(key) + '=' + escaped(value) + '\n';
        return all;
    }
    /// What could not be written (a full disk) is tried again.
    void settle() {
        if (writing.valid() && !writing.get()) changed = true;
    }
    void flush() {
        settle();
        if (changed) changed = !replaceFile(file, text());
    }
    void save() {
        if (writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        settle();
        if (std::exchange(changed, false)) writing = std::async(std::launch::async, replaceFile, file, text());
    }
};
Store& store() { return singleton<Store>(); }

}  // namespace

std::string Settings::getText(std::string_view key, std::string_view otherwise) {
    const auto it = store().values.find(key);
    return it == store().values.end() ? std::string(otherwise) : it->second;
}
int Settings::getInt(std::string_view key, int otherwise) {
    const std::string text = getText(key);
    return text.empty() ? otherwise : std::atoi(text.c_str());
}
bool Settings::getBool(std::string_view key, bool otherwise) {
    const std::string text = getText(key);
    return text.empty() ? otherwise : text == "true";
}
void Settings::setText(std::string_view key, std::string_view value) {
    auto& values = store().values;
    const auto it = values.find(key);
    if (it != values.end() && it->second == value) return;
    values[std::string(key)] = value;
    store().changed = true;
}
void Settings::setInt(std::string_view key, int value) { setText(key, std::to_string(value)); }
void Settings::setBool(std::string_view key, bool value) { setText(key, value ? "true" : "false"); }
void Settings::remove(std::string_view key) {
    const auto it = store().values.find(key);
    if (it == store().values.end()) return;
    store().values.erase(it);
    store().changed = true;
}
void Settings::flush() { store().flush(); }
void Settings::save() { store().save(); }
