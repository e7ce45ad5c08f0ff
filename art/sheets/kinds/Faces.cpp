#include "art/sheets/kinds/Faces.h"

#include <cmath>
#include <filesystem>

#include "art/figures/Wardrobe.h"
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

}  // namespace art
