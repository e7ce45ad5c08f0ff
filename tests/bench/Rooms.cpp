// What the rooms measure of themselves.
#include <filesystem>

#include "gamecore/config/Table.h"
#include "gamecore/config/TableBench.h"
#include "gamecore/proto/CodecBench.h"
#include "roots.h"
#include "tests/bench/Bench.h"
#include "vuzivu/PathBench.h"

BENCH(pathSearch) {
    // Each search brings its own floor, so a line compares times from the same call.
    for (const auto& t : vuzivu::benchPathSearch())
        Bench::tell(t.name, t.milliseconds, t.floorMilliseconds, "one look at every tile");
}

BENCH(messages) {
    // Encoding and decoding are both held against the one floor that comes with this timing.
    const CodecTiming t = benchCodec();
    const std::string size = std::to_string(t.bytes / 1000) + " kB";
    Bench::tell("encoding a full sight, " + size, t.encodeMilliseconds, t.floorMilliseconds, "memcpy");
    Bench::tell("decoding it", t.decodeMilliseconds, t.floorMilliseconds, "memcpy");
}

BENCH(tables) {
    // The name is fixed, and create_directories accepts a folder that is already there.
    const auto folder = std::filesystem::temp_directory_path() / "bench-tables";
    std::filesystem::create_directories(folder);
    const gameconfig::TableTiming t = gameconfig::benchTable(folder.string());
    Bench::tell("loading 5,000 rows of 100 columns", t.milliseconds, t.floorMilliseconds, "memcpy");
    gameconfig::setRoot(SOURCE_ROOT);  // whoever runs next reads the game's own
    // Comes after the root has been set back, so the tables are not left pointing at a deleted
    // folder.
    std::filesystem::remove_all(folder);
}
