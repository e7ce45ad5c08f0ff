/*
 * Turns animation text files and their sheet into drawings that can be asked for by action, frame
 * and direction. The text is read first, because it names the sheet's image. Reading fills one
 * shared table of actions, also from included files; after that, frames and cel only look things
 * up, and a drawing is cut from the sheet when it is asked for.
 */
#include "art/figures/SourceAnimation.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <sstream>

#include "art/common/Work.h"

namespace art {
namespace {

std::string find(const std::string& sources, const std::string& path) {
    // The first folder that has the file wins.
    for (const char* mod : {"fantasycore", "empyrean_campaign"})
        if (const std::string file = sources + "/" + mod + "/" + path; std::filesystem::exists(file)) return file;
    return {};
}

std::vector<int> numbers(std::string text) {
    std::replace(text.begin(), text.end(), ',', ' ');
    std::istringstream in(text);
    return {std::istream_iterator<int>(in), {}};
}

}  // namespace

std::optional<SourceAnimation> SourceAnimation::load(const std::string& sources, const std::string& path) {
    SourceAnimation animation;
    if (!animation.read(sources, "animations/" + path + ".txt")) return {};
    auto sheet = Picture::load(find(sources, animation.image_));
    if (!sheet) return {};
    animation.sheet_ = std::move(*sheet);
    return animation;
}

bool SourceAnimation::read(const std::string& sources, const std::string& file) {
    std::istringstream in(readText(find(sources, file)));
    Frames* frames = nullptr;
    std::vector<int> size, foot;  // of the older files, whose sheet is a plain grid
    int column = 0;
    for (std::string line; std::getline(in, line);) {
        if (line.starts_with("INCLUDE ")) {
            // The included file fills the same image_ and actions_. Its result is not needed,
            // since it may lack an image or actions that this file brings.
            read(sources, line.substr(8));
        } else if (line.starts_with('[')) {
            // A section that comes again replaces the earlier one, so a file can override what it
            // includes. The pointer stays good because a map doesn't move its entries.
            frames = &actions_[line.substr(1, line.find(']') - 1)];
            frames->clear();
        }
        const size_t equals = line.find('=');
        if (equals == std::string::npos) continue;
        const std::string key = line.substr(0, equals), value = line.substr(equals + 1);
        if (key == "image") image_ = value;
        if (key == "render_size") size = numbers(value);
        if (key == "render_offset") foot = numbers(value);
        if (key == "position") column = std::stoi(value);
        // Size, offset and position must stand above this line. With position 4 and a width of
        // 128, the first box begins at 512 and the next at 640.
        if (key == "frames" && frames && size.size() == 2 && foot.size() == 2)
            for (int i = 0; i < std::stoi(value); ++i)
                frames->push_back({{{(column + i) * size[0], 0, size[0], size[1]}, foot[0], foot[1]}});
        if (key != "frame" || !frames) continue;
        const std::vector<int> n = numbers(value);  // frame, direction, rectangle, foot point
        if (n.size() != 8 || n[0] < 0 || n[0] > 99 || n[1] < 0 || n[1] > 7) return false;
        // Frames and directions may come in any order; a frame that is skipped stays empty, and
        // cel returns an empty drawing for it.
        if (int(frames->size()) <= n[0]) frames->resize(n[0] + 1);
        auto& directions = (*frames)[n[0]];
        if (int(directions.size()) <= n[1]) directions.resize(n[1] + 1);
        directions[n[1]] = {{n[2], n[3], n[4], n[5]}, n[6], n[7]};
    }
    return !image_.empty() && !actions_.empty();
}

int SourceAnimation::frames(const std::string& action) const {
    const auto it = actions_.find(action);
    return it == actions_.end() ? 0 : int(it->second.size());
}

Cel SourceAnimation::cel(const std::string& action, int frame, int direction) const {
    // Throws for an unknown action or a frame out of range, so ask frames() first.
    const auto& directions = actions_.at(action).at(frame);
    // Up is 0 here and 2 there; left is 6 here and (6 + 2) % 8 = 0 there.
    const int theirs = (direction + 2) % 8;  // theirs begin at the left
    if (directions.empty()) return {};
    const Place& place = directions[theirs < int(directions.size()) ? theirs : 0];
    return {sheet_.cut(place.box), -place.x, -place.y};
}

}  // namespace art
