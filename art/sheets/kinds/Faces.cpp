#include "art/sheets/kinds/Faces.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <map>

#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Puppet.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// Nothing but bodies; empty when it names somebody else.
const Outfit* outfitOf(const std::string& name) {
    static const std::vector<Look> people =
                                       readLooks(std::filesystem::path(supplies().looks).replace_filename("people.txt")),
                                   players = readLooks(supplies().looks);
    for (const auto* looks : {&people, &players})
        if (const Look* look = findLook(*looks, name)) return std::get_if<Outfit>(&look->what);
    return nullptr;
}

}  // namespace

Picture faceOf(const std::string& who, int side, float span) {
    const size_t slash = who.find('/');
    const Outfit* known = outfitOf(who.substr(0, slash));
    if (!known) return {};
    Outfit outfit = *known;
    outfit.female |= slash != std::string::npos;
    outfit.close = true;
    Sculpture person = heroBody(outfit, poseOf("stand", 0));
    person.shade();
    const Vec head{0, 1.68f, 0};
    person.turn({0, 1, 0}, 0.34f, head);   // toward the words at his left
    person.turn({1, 0, 0}, -0.42f, head);  // seen from the height of his eyes, not from above
    const float pixels = float(side) / span, high = span > 0.5f ? 0.43f : 0.52f;
    const int x = -side / 2, y = int(std::lround(-head.y * 0.866f * pixels - high * float(side)));
    const Cel cel = person.draw({.direction = 4, .pixels = pixels, .part = {x, y, side, side}});
    Picture result(side, side);
    result.draw(cel.picture, cel.x - x, cel.y - y);
    return result;
}

Picture beastOf(const std::string& id, int side, const std::string& head) {
    static const auto creatures = [] {
        std::map<std::string, std::vector<std::string>> rows;
        eachRecipe(std::filesystem::path(supplies().looks).replace_filename("creatures.txt"),
                   [&](const std::vector<std::string>& row) { rows[row[0]] = row; });
        return rows;
    }();
    auto row = creatures.find("scene/monster/" + id);
    if (row != creatures.end() && row->second.at(1) == "like") row = creatures.find(row->second.at(2));
    if (row == creatures.end() || row->second.at(1) != "mesh") return {};
    const Portrait model = Puppet(supplies().packages, row->second, 2).pose("stand", 0);
    const auto seen = [&](int direction, double pixels) {
        const Picture whole = model.draw({.direction = direction, .pixels = pixels}).picture;
        return whole.cut(whole.opaqueBox());
    };
    const Picture small = seen(3, 40);
    if (int x = 0, y = 0, size = 0; std::sscanf(head.c_str(), "%d:%d:%d", &x, &y, &size) == 3 && size > 0) {
        const Picture large = seen(3, 4000. * side / (std::max(small.w, small.h) * size));
        Picture result(side, side);
        result.draw(large, side / 2 - large.w * x / 100, side / 2 - large.h * y / 100);
        return result;
    }
    const bool upright = small.h * 10 > small.w * 11;  // people and giants; beasts look to the side
    const int longest = std::max(small.w, small.h);
    const Picture large = seen(upright ? 3 : 2, 40. * side / (longest * (upright ? 0.42 : 0.62)));
    int x = large.w - side;
    if (upright) {  // below whatever is highest in the middle: the crown of the head
        double sum = 0, count = 0;
        for (int y = 0; y < std::min(side / 2, large.h); ++y)
            for (int k = 0; k < large.w; ++k)
                if (large.at(k, y).a > 128) sum += k, ++count;
        x = int(count > 0 ? sum / count : large.w / 2.) - side / 2;
    }
    Picture result(side, side);
    result.draw(large, -x, upright ? side / 12 : std::max(side / 12, (side - large.h) / 2));
    return result;
}

}  // namespace art
