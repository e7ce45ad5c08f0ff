/*
 * Command line of the generator: main picks a mode by the first arguments and their number, and
 * hands the paths to gen::messages, gen::tables or gen::ship. The check modes call the same
 * functions with an empty output folder, on files gathered from a folder instead of named one by
 * one. Arguments that fit no mode print the usage and give exit code 2.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "tools/gen/Text.h"

static constexpr const char* kUsage =
    "gen messages OUT LOCK FILE.msg …   writes OUT/proto/*\n"
    "gen tables OUT FILE.tsv …          writes OUT/gameconfig/*\n"
    "gen check messages LOCK FOLDER     says in one line what is wrong there, and makes nothing\n"
    "gen check tables FOLDER\n"
    "gen ship LOCK FILE.msg …           keeps the ids that the messages have now for good\n";

static std::vector<std::string> filesIn(const std::string& folder, const std::string& ending) {
    std::vector<std::string> files;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == ending) files.push_back(file.path().string());
    // A directory_iterator promises no order; sorting gives the same list for the same folder on
    // every run.
    std::ranges::sort(files);
    return files;
}

int main(int argc, char** argv) {
    const std::vector<std::string> args(argv + 1, argv + argc);
    const auto from = [&](size_t i) { return std::vector(args.begin() + std::ptrdiff_t(i), args.end()); };
    if (args.size() >= 3 && args[0] == "messages") gen::messages(from(3), args[2], args[1]);
    else if (args.size() >= 2 && args[0] == "tables") gen::tables(from(2), args[1]);
    else if (args.size() == 4 && args[0] == "check" && args[1] == "messages")
        gen::messages(filesIn(args[3], ".msg"), args[2], "");
    else if (args.size() == 3 && args[0] == "check" && args[1] == "tables") gen::tables(filesIn(args[2], ".tsv"), "");
    else if (args.size() >= 2 && args[0] == "ship") gen::ship(from(2), args[1]);
    else return std::fputs(kUsage, stderr), 2;
    return 0;
}
