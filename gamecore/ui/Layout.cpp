/*
 * Reads the places of a view's elements from a text file and keeps open views in step with it.
 * Views of the same file share one table, which remembers the nodes it has placed. When the file
 * changes, the table is read again and those nodes move. Saving goes the other way and rewrites an
 * element's line in the file, but only for files that a view has asked for.
 */
#include "gamecore/ui/Layout.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "engine/base/Singleton.h"
#include "engine/base/Words.h"
#include "engine/files/Files.h"

struct LayoutTable {
    std::string file;
    std::map<std::string, Vec2, std::less<>> places;
    std::vector<std::pair<Ref<>, std::string>> placed;  // whom to move when the file changes

    void read();
    void forgetGone() {
        std::erase_if(placed, [](auto& p) { return !p.first; });
    }
    // Nodes that are gone must be dropped first, as the loop uses each one unchecked. An element
    // that lost its line stays where it is.
    void moveAll() {
        forgetGone();
        for (auto& [node, element] : placed)
            if (const auto it = places.find(element); it != places.end()) node->setPosition(it->second);
    }
};

namespace {
struct Tables {
    std::map<std::string, std::shared_ptr<LayoutTable>> byFile;
    std::set<std::string> used, missing;
};

// The whole word must be a number, so "12px" is refused. An empty word needs its own test: reading
// stops at its end at once, which looks like success.
bool number(std::string_view text, float& out) {
    return std::from_chars(text.data(), text.data() + text.size(), out).ptr == text.data() + text.size() &&
           !text.empty();
}
}  // namespace

void LayoutTable::read() {
    places.clear();
    const std::string text = Files::readText(file);
    for (std::string_view rest = text; !rest.empty();) {
        std::string_view line = takeLine(rest);
        const std::string_view name = takeWord(line);
        Vec2 at;
        if (name.empty() || name[0] == '#') continue;
        // The words are taken from left to right, x before y; a line without two numbers gives no
        // place. If a name comes twice, the first line counts.
        if (number(takeWord(line), at.x) && number(takeWord(line), at.y)) places.emplace(name, at);
    }
}

Layout::Layout(std::string_view view, std::source_location beside) {
    std::string file = beside.file_name();
    // "/src/gamecore/ui/Bag.cpp" with the view "Bag" becomes "gamecore/ui/Bag.layout" after the
    // next step. Without a slash, npos + 1 is 0 and the whole name goes.
    file.erase(file.rfind('/') + 1).append(view).append(".layout");
    if (const size_t room = file.rfind("gamecore/"); room != file.npos)
        file.erase(0, room);  // whatever path the compiler saw
    auto& table = singleton<Tables>().byFile[file];
    if (!table) {
        table = std::make_shared<LayoutTable>();
        table->file = file;
        table->read();
        // The callback holds the table weakly, so being registered does not keep it alive.
        Files::onChange(file, [weak = std::weak_ptr(table)] {
            if (const auto t = weak.lock()) t->read(), t->moveAll();
        });
    }
    singleton<Tables>().used.insert(file);
    table_ = table;
}

Vec2 Layout::at(std::string_view element) const {
    const auto it = table_->places.find(element);
    if (it != table_->places.end()) return it->second;
    singleton<Tables>().missing.insert(table_->file + ": " + std::string(element));
    return {};
}

void Layout::place(Node& node, std::string_view element) {
    node.setName(std::string(element));
    node.setPosition(at(element));
    auto& placed = table_->placed;
    // Cleans up just before the list would have to grow, so views opened again and again reuse the
    // room of those that are gone.
    if (placed.size() == placed.capacity()) table_->forgetGone();
    placed.emplace_back(&node, element);
}

Layout::Used Layout::takeUsed() {
    auto& t = singleton<Tables>();
    // Copied before the sets are cleared; both lists come out sorted and without duplicates.
    const Used used{{t.used.begin(), t.used.end()}, {t.missing.begin(), t.missing.end()}};
    t.used.clear(), t.missing.clear();
    return used;
}

std::vector<Layout::Placed> Layout::onScreen() {
    std::vector<Placed> all;
    for (auto& [file, table] : singleton<Tables>().byFile)
        for (auto& [node, element] : table->placed)
            if (node && node->isShown()) all.push_back({node, element, file});
    return all;
}

bool Layout::save(const std::string& file, const std::string& element, Vec2 at) {
    const auto& known = singleton<Tables>().byFile;
    const std::string path = known.contains(file) ? Files::find(file) : "";  // only what was read is written
    if (path.empty()) return false;
    const std::string text = Files::readText(file);
    char numbers[32];
    // Rounds to whole numbers and pads x to three characters, so that short columns line up: 7 and
    // 120 give "7   120".
    std::snprintf(numbers, sizeof numbers, "%-3.0f %.0f", double(at.x), double(at.y));
    std::string changed;
    bool found = false;
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view line = takeLine(rest);
        std::string_view words = line;
        const std::string_view name = takeWord(words);
        if (name != element) {
            // Each line gets its "\n" back, the last one too, so an element added at the end
            // starts on a line of its own.
            changed.append(line).append("\n");
            continue;
        }
        // numbers begin where they began, what follows them stays
        const size_t begin = line.find_first_not_of(" \t", size_t(name.data() + name.size() - line.data()));
        // Skips the two old numbers; `words` then holds what follows them.
        takeWord(words), takeWord(words);
        changed.append(line.substr(0, begin)).append(numbers).append(words).append("\n");
        found = true;
    }
    if (!found) changed.append(element).append(" ").append(numbers).append("\n");
    // beside the old one first: a full disk must not cost the places
    const std::string aside = path + ".new";
    std::ofstream out(aside, std::ios::binary);
    out << changed;
    // Closed before the check, since a failed write may show only when the buffer is flushed.
    out.close();
    std::error_code error;
    if (out) std::filesystem::rename(aside, path, error);
    // Whichever step failed, the half-done copy goes and the old file has not been touched.
    if (!out || error) return std::filesystem::remove(aside, error), false;
    return true;
}
