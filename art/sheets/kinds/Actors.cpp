#include "art/sheets/kinds/Actors.h"

#include "art/figures/Wardrobe.h"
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

Champion championOf(const std::string& who, const std::string& weapon, const Pose& pose, float turn, double pixels) {
    const Look *person = look(who), *arm = look(weapon);
    if (!person || !arm) return missing("champion " + who + " with " + weapon), Champion{};
    Outfit worn = std::get<Outfit>(person->what);
    Weapon held = std::get<Weapon>(arm->what);
    held.female = worn.female, worn.close = true;
    constexpr int front = 4;
    Sculpture body = heroBody(worn, pose), blade = heroWeapon(held, pose, front);
    body.shade();
    body.add(blade);
    const auto drawn = [&](Sculpture& model) {
        model.turn({0, 1, 0}, turn);
        model.turn({1, 0, 0}, -0.50f);  // seen from the height of the belt: taller than whoever looks
        return model.draw({.direction = front, .pixels = pixels, .portrait = true});
    };
    return {drawn(body), drawn(blade)};
}

}  // namespace art
