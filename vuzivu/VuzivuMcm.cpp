/*
 * Reads a map from text: a header line, the word "grid", one line per row of tiles and, if
 * present, "things" with one line each. The lambdas in `parse` share the rest of the text, the
 * current line and its number, so each check works on the line read last. The first mismatch ends
 * the parse with a message that names the line; `load` puts the file's name before it.
 */
#include "vuzivu/VuzivuMcm.h"

#include <charconv>
#include <fstream>
#include <sstream>

namespace vuzivu {
namespace {

// The words are views into the line, so they last no longer than the text behind it.
std::vector<std::string_view> words(std::string_view line) {
    std::vector<std::string_view> found;
    for (size_t end = 0;;) {
        const size_t start = line.find_first_not_of(" \t", end);
        if (start == line.npos) return found;
        end = std::min(line.find_first_of(" \t", start), line.size());
        found.push_back(line.substr(start, end - start));
    }
}

// The whole word must be a number that fits an int: "12a", "+5" and an overflow fail, while "-3"
// is read.
bool read(std::string_view word, int& value) {
    const char* const end = word.data() + word.size();
    const auto [stop, failure] = std::from_chars(word.data(), end, value);
    return failure == std::errc() && stop == end;
}

}  // namespace

std::optional<VuzivuMcm> VuzivuMcm::load(const std::filesystem::path& file, std::string& error) {
    std::ifstream in(file, std::ios::binary);
    std::stringstream text;
    // An empty file ends here too, since inserting no characters sets the stream's failbit.
    if (!in || !(text << in.rdbuf())) {
        error = file.string() + ": cannot be read";
        return std::nullopt;
    }
    auto map = parse(text.view(), error);
    if (!map) error = file.string() + ": " + error;
    return map;
}

std::optional<VuzivuMcm> VuzivuMcm::parse(std::string_view text, std::string& error) {
    VuzivuMcm map;
    std::string_view line;
    int number = 0;
    const auto next = [&] {
        if (text.empty()) return false;
        const size_t end = std::min(text.find('\n'), text.size());
        line = text.substr(0, end);
        if (line.ends_with('\r')) line.remove_suffix(1);
        // The last line may lack its newline; then `end` is already the text's size, and the limit
        // keeps the cut inside it.
        text.remove_prefix(std::min(end + 1, text.size()));
        ++number;
        return true;
    };
    const auto nextRecord = [&] {  // past comments and empty lines
        while (next()) {
            if (!line.empty() && line[0] != '#') return true;
        }
        return false;
    };
    const auto bent = [&](const char* expected) {
        error = "line " + std::to_string(number) + ": expected " + expected;
        return std::nullopt;
    };

    if (!nextRecord()) return bent("the map's size");
    const auto size = words(line);
    if (size.size() != 7 || size[0] != "map" || !read(size[1], map.mapId) || !read(size[2], map.width) ||
        !read(size[3], map.height) || !read(size[4], map.cols) || !read(size[5], map.rows)) {
        return bent("map <id> <width> <height> <cols> <rows> <folder>");
    }
    map.mapUrl = size[6];
    if (map.width < 1 || map.height < 1 || map.cols < 1 || map.rows < 1 || map.cols > kLongestSide ||
        map.rows > kLongestSide) {
        return bent("a map of at most 255 × 255 tiles");
    }

    if (!nextRecord() || line != "grid") return bent("grid");
    map.tiles_.reserve(size_t(map.cols) * map.rows);
    for (int row = 0; row < map.rows; ++row) {
        // Read with `next` rather than `nextRecord`: a row may begin with '#', a wall, and would
        // be skipped as a comment. Within the grid there can thus be no comments or empty lines.
        if (!next() || line.size() != size_t(map.cols) || line.find_first_not_of("#.sw") != line.npos) {
            return bent("a row of tiles");
        }
        map.tiles_ += line;
    }

    // A map may end after its grid; it then has no things.
    if (!nextRecord()) return map;
    if (line != "things") return bent("things");
    while (nextRecord()) {
        const auto fields = words(line);
        MapThing thing;
        if (fields.size() != 4 || !read(fields[1], thing.x) || !read(fields[2], thing.y) ||
            !read(fields[3], thing.footY)) {
            return bent("<frame> <x> <y> <footY>");
        }
        thing.frame = fields[0];
        map.things.push_back(std::move(thing));
    }
    return map;
}

}  // namespace vuzivu
