/*
 * Times the load of a generated table against a plain copy of its bytes: the file must stand and
 * its folder must be the root before rows() is first called, since that call starts the load.
 */
#include "gamecore/config/TableBench.h"

#include <ctime>
#include <filesystem>
#include <fstream>

#include "gamecore/config/TableLoad.h"

namespace {

struct WideRow {
    std::array<int32_t, 50> numbers;
    std::array<std::string_view, 50> texts;
    void read(Cells& cells) {
        for (size_t i = 0; i < 50; ++i) cells.read(numbers[i]), cells.read(texts[i]);
    }
};
using Wide = Table<WideRow, int32_t>;

template <class Work>
double time(Work&& work) {
    const std::clock_t start = std::clock();  // the own work, however busy the machine is
    work();
    return 1000. * double(std::clock() - start) / CLOCKS_PER_SEC;
}

}  // namespace

gameconfig::TableTiming gameconfig::benchTable(const std::string& folder) {
    std::string text = "head\n";
    for (int row = 0; row < 5000; ++row) {
        // The first number of a line is the row itself, so that the keys differ; the others are 37
        // times it: row 2 reads 2, word, 74, word and so on.
        for (int i = 0; i < 50; ++i) text += std::to_string(row * (i ? 37 : 1)) + "\tword" + (i < 49 ? "\t" : "\n");
    }
    std::filesystem::create_directories(folder + "/gamecore/config/auto");
    std::ofstream(folder + "/gamecore/config/auto/wide.tsv", std::ios::binary) << text;
    setRoot(folder);

    static const auto& tables = *new std::vector<Wide>(10, Wide("wide"));  // loaded tables stay
    TableTiming best{1e9, 1e9};
    // As long as the text from the start, so the timed copy does not allocate.
    std::string copy(text.size(), '\0');
    for (const Wide& wide : tables) {
        best.milliseconds = std::min(best.milliseconds, time([&] { wide.rows(); }));
        best.floorMilliseconds = std::min(best.floorMilliseconds, time([&] { copy.assign(text); }));
    }
    return best;
}
