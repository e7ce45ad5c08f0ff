#include "art/figures/Wardrobe.h"

#include <algorithm>
#include <map>

#include "art/figures/Job.h"

namespace art {
namespace {

Colour colourOf(const std::string& word) { return Colour::of(uint32_t(std::stoul(word, nullptr, 16))); }

/// body NAME cut splendour cloth under metal hair / weapon NAME kind splendour steel handle
Look parse(const std::vector<std::string>& row) {
    static const std::map<std::string, Outfit::Cut> cuts = {
        {"armour", Outfit::Cut::Armour}, {"robe", Outfit::Cut::Robe}, {"coat", Outfit::Cut::Coat}};
    static const std::map<std::string, Weapon::Kind> kinds = {
        {"sword", Weapon::Kind::Sword}, {"staff", Weapon::Kind::Staff}, {"blade", Weapon::Kind::Blade}};
    Look look{.name = row.at(1)};
    const int splendour = std::stoi(row.at(3));
    const auto colour = [&](size_t i) { return colourOf(row.at(i)); };
    if (row[0] == "weapon")
        look.weapon = {kinds.at(row[2]), splendour, colour(4), colour(5)};
    else
        look.outfit = {cuts.at(row[2]), splendour, colour(4), colour(5), colour(6), colour(7)};
    for (const std::string& word : row) {
        if (word.starts_with("halo:")) look.halo = pixelOf(nameAndColour(word).second);
        if (word == "woman" && look.outfit) look.outfit->female = true;
        if (word == "beard" && look.outfit) look.outfit->beard = true;
    }
    look.recipe = joined(row);
    return look;
}

}  // namespace

std::vector<Look> readLooks(const std::string& file) {
    std::vector<Look> looks;
    for (const auto& row : readRecipes(file)) {
        if (row[0] == "body" || row[0] == "weapon") {
            looks.push_back(parse(row));
            continue;
        }
        Look& look = *std::find_if(looks.begin(), looks.end(), [&](const Look& l) { return l.name == row[0]; });
        look.recipe += joined(row);
        for (size_t i = 1; i < row.size(); ++i) {
            const auto [ids, tint] = nameAndColour(row[i]);
            const size_t dash = ids.find('-');  // 1021003-1021005
            const int first = std::stoi(ids), last = dash == std::string::npos ? first : std::stoi(ids.substr(dash + 1));
            for (int id = first; id <= last; ++id) look.pictures.emplace_back(std::to_string(id), tint);
        }
    }
    return looks;
}

Cel Look::draw(const Pose& pose, int direction, double pixels, bool female) const {
    Cel cel;
    if (outfit) {
        Outfit worn = *outfit;
        worn.female |= female;
        cel = heroBody(worn, pose).draw({.direction = direction, .pixels = pixels});
    } else {
        static const std::map<Weapon::Kind, Outfit::Cut> bearers = {{Weapon::Kind::Sword, Outfit::Cut::Armour},
                                                                    {Weapon::Kind::Staff, Outfit::Cut::Robe},
                                                                    {Weapon::Kind::Blade, Outfit::Cut::Coat}};
        const Sculpture bearer = heroBody({.cut = bearers.at(weapon.kind), .female = female}, pose);
        Weapon held = weapon;
        held.female = female;
        cel = heroWeapon(held, pose, direction)
                  .draw({.direction = direction, .pixels = pixels, .shadow = false, .hider = &bearer});
    }
    return halo ? withHalo(cel, *halo) : cel;
}

}  // namespace art
