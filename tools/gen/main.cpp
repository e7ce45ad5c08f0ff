#include <cstdio>

#include "tools/gen/Text.h"

static constexpr const char* kUsage =
    "gen messages OUT LOCK FILE.msg …   writes OUT/proto/*\n"
    "gen tables OUT FILE.tsv …          writes OUT/gameconfig/*\n"
    "gen ship LOCK FILE.msg …           keeps the ids that the messages have now for good\n";

int main(int argc, char** argv) {
    const std::vector<std::string> args(argv + 1, argv + argc);
    const auto from = [&](size_t i) { return std::vector(args.begin() + std::ptrdiff_t(i), args.end()); };
    if (args.size() >= 3 && args[0] == "messages") gen::messages(from(3), args[2], args[1]);
    else if (args.size() >= 2 && args[0] == "tables") gen::tables(from(2), args[1]);
    else if (args.size() >= 2 && args[0] == "ship") gen::ship(from(2), args[1]);
    else return std::fputs(kUsage, stderr), 2;
    return 0;
}
