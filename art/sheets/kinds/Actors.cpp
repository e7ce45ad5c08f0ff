/*
 * Finds a person by name, dresses a posed body in that outfit, tilts and shades it, and returns
 * the drawing cut to its opaque part.
 */
#include "art/sheets/kinds/Actors.h"

#include "art/figures/Wardrobe.h"
#include "art/figures/model/Pose.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

const Look* look(const std::string& name) {
    static const std::vector<Look> looks = readLooks(supplies().looks);
    return findLook(looks, name);
}

}  // namespace

Picture actorOf(const std::string& who, const std::string& action, float moment, int direction, int side) {
    const Look* person = look(who);
    // An unknown name is reported and gives an empty Picture, which callers must expect.
    if (!person) return missing("actor " + who), Picture{};
    Sculpture body = heroBody(std::get<Outfit>(person->what), poseOf(action, moment));
    body.turn({1, 0, 0}, -0.42f);  // seen from the height of his eyes, not from above
    body.shade();
    const Picture all = body.draw({.direction = direction, .pixels = side / 1.9}).picture;
    return all.cut(all.opaqueBox());
}

}  // namespace art
