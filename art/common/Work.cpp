#include "art/common/Work.h"

#include <fnmatch.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

namespace art {

bool inParallel(const std::vector<std::function<bool()>>& jobs) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> good = true;
    auto work = [&] {
        for (size_t i; (i = next++) < jobs.size();)
            if (!jobs[i]()) good = false;
    };
    const size_t helpers = std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), jobs.size());
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < helpers; ++i) threads.emplace_back(work);
    work();
    threads.clear();  // joins
    return good;
}

bool isFresh(const std::string& stampFile, const std::string& key) {
    return !key.empty() && readText(stampFile) == key;
}

void remember(const std::string& stampFile, const std::string& key) { writeIfChanged(stampFile, key); }

std::string codeMark(const std::vector<std::string>& places) {
    std::vector<std::string> files;
    for (const std::string& place : places) {
        if (!std::filesystem::is_directory(place)) {
            files.insert(files.end(), {place + ".cpp", place + ".h"});
            continue;
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(place))
            if (const auto type = entry.path().extension(); type == ".cpp" || type == ".h")
                files.push_back(entry.path().string());
    }
    std::sort(files.begin(), files.end());
    std::string all;
    for (const std::string& file : files) all += readText(file);
    return std::to_string(std::hash<std::string>{}(all));
}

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
        if (text[i] == '"' || (text[i] == '\'' && (bare.empty() || !isWord(bare.back())))) {  // as it stands
            while (end < text.size() && text[end] != text[i]) end += text[end] == '\\' ? 2 : 1;
            end = std::min(end + 1, text.size());
        }
        bare.append(text, i, end - i);
        i = end;
    }
    return bare;
}

void follow(const std::string& tree, const std::string& file, std::map<std::string, std::string>& known) {
    for (const char* ending : {".h", ".cpp"}) {
        const auto [it, isNew] = known.try_emplace(file + ending);
        if (!isNew) continue;
        const std::string& text = it->second = readText(tree + file + ending);
        for (size_t at = 0; (at = text.find("#include \"art/", at)) != std::string::npos;) {
            at += 10;
            const std::string header = text.substr(at, text.find(".h\"", at) - at);
            if (!header.starts_with("art/common/") || header == "art/common/Numbers") follow(tree, header, known);
        }
    }
}

std::function<bool(const std::string&)> chosen(const std::string& list, const std::string& painter) {
    if (list.empty()) return [](const std::string&) { return true; };
    std::vector<std::string> names;
    std::istringstream lines(readText(list));
    for (std::string line, who, name; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        if (words >> who && who == painter)
            while (words >> name) names.push_back(name);
    }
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

bool writeWhole(const std::string& path, const std::function<bool(const std::string& fresh)>& write) {
    std::error_code error;
    const auto folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder, error);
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
    if (std::filesystem::exists(path, ignored) && readText(path) == text) return true;
    return writeWhole(path, [&](const std::string& fresh) {
        std::ofstream out(fresh, std::ios::binary | std::ios::trunc);
        out << text;
        return bool(out.flush());
    });
}

}  // namespace art
