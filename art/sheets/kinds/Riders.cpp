/*
 * Seats a clothed figure on a mount and returns one flat picture, layered as mount, rider and
 * mount again.
 */
#include "art/sheets/kinds/Riders.h"

#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Puppet.h"
#include "art/sheets/paint/Brush.h"

namespace art {

Cel riderOf(const std::string& mount, const std::string& who, int direction, double pixels) {
    static const std::vector<Look> looks = readLooks(supplies().looks);
    const Look *horse = findLook(looks, mount), *person = findLook(looks, who);
    if (!horse || !horse->mount() || !person) return missing("rider " + who + " on " + mount), Cel{};
    constexpr float horseBack = 0.86f;  // where figures are painted to sit
    const Puppet puppet(supplies().packages, horse->mount()->words, 0);
    // Lifts the body by whatever the seat exceeds 0.86: a seat at 1.0 gives a rise of 0.14.
    const float rise = puppet.seat() - horseBack;
    Sculpture body = heroBody(std::get<Outfit>(person->what), ridingPose("stand", 0));
    body.shift({0, rise, 0});
    // Taken after the shift, so the mount's second drawing is given the rider where he really
    // sits.
    const auto shape = body.triangles();
    const Portrait beast = puppet.pose("stand", 0);
    body.shade();
    return over(over(beast.draw({.direction = direction, .pixels = pixels}), body.draw({.direction = direction, .pixels = pixels})),
                beast.draw({.direction = direction, .pixels = pixels, .rider = &shape}));
}

}  // namespace art
