/*
 * Small helpers for text and files that a code generator builds on: reading and writing whole
 * files, cutting text into pieces and making names usable in C++. They keep no state between
 * calls. writeIfChanged goes through readFile to compare before it touches the disk, and fail ends
 * the process instead of returning an error.
 */
#include "tools/gen/Text.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

namespace gen {

void fail(const std::string& file, int line, const std::string& what) {
    std::fprintf(stderr, "%s:%d: %s\n", file.c_str(), line, what.c_str());
    std::exit(1);
}

std::string readFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    // A file that cannot be opened reads as an empty string, just like an empty one.
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

void writeIfChanged(const std::string& path, const std::string& text) {
    if (std::filesystem::exists(path) && readFile(path) == text) return;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << text;
}

// Empty parts are kept, so n separators give n + 1 parts: "a,,b" at ',' gives "a", "" and "b", and
// an empty text gives one empty part.
std::vector<std::string> split(std::string_view text, char at) {
    std::vector<std::string> parts;
    for (;;) {
        const size_t end = text.find(at);
        parts.emplace_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::vector<std::string> words(std::string_view line) {
    // Without a '#', find gives npos and substr keeps the whole line.
    line = line.substr(0, line.find('#'));
    std::vector<std::string> all;
    std::istringstream in{std::string(line)};
    for (std::string word; in >> word;) all.push_back(word);
    return all;
}

std::string stem(const std::string& path) { return std::filesystem::path(path).stem().string(); }

std::string identifier(const std::string& name) {
    // `encode` and `decode` are members of every message
    static const std::set<std::string> kReserved = {
        "auto",   "bool",    "break",  "case",     "catch",  "char",     "class",    "const",   "continue", "default",
        "delete", "do",      "double", "else",     "enum",   "export",   "extern",   "false",   "float",    "for",
        "goto",   "if",      "int",    "long",     "new",    "operator", "private",  "public",  "register", "return",
        "short",  "signed",  "sizeof", "static",   "struct", "switch",   "template", "this",    "throw",    "true",
        "try",    "typedef", "union",  "unsigned", "typeid", "typename", "using",    "virtual", "void",     "volatile",
        "while",  "encode",  "decode", "and",      "or",     "not",      "xor"};
    // Only exact matches change: `class` becomes `class_`, while `Class` stays.
    return kReserved.contains(name) ? name + "_" : name;
}

}  // namespace gen
