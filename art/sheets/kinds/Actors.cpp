#include "art/sheets/kinds/Actors.h"

#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Puppet.h"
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
    if (!person) return missing("actor " + who), Picture{};
    Sculpture body = heroBody(std::get<Outfit>(person->what), poseOf(action, moment));
    body.turn({1, 0, 0}, -0.42f);  // seen from the height of his eyes, not from above
    body.shade();
    const Picture all = body.draw({.direction = direction, .pixels = side / 1.9}).picture;
    return all.cut(all.opaqueBox());
}

Cel riderOf(const std::string& mount, const std::string& who, int direction, double pixels) {
    const Look *horse = look(mount), *person = look(who);
    if (!horse || !horse->mount() || !person) return missing("rider " + who + " on " + mount), Cel{};
    constexpr float horseBack = 0.86f;  // where figures are painted to sit
    const Puppet puppet(supplies().packages, horse->mount()->words, 0);
    const float rise = puppet.seat() - horseBack;
    Sculpture body = heroBody(std::get<Outfit>(person->what), ridingPose("stand", 0));
    body.shift({0, rise, 0});
    const auto shape = body.triangles();
    const Portrait beast = puppet.pose("stand", 0);
    body.shade();
    return over(over(beast.draw({.direction = direction, .pixels = pixels}),
                     body.draw({.direction = direction, .pixels = pixels})),
                beast.draw({.direction = direction, .pixels = pixels, .rider = &shape}));
}

}  // namespace art
