/*
 * Turns the words of a recipe row into a function that models the named beast at a moment of an
 * action. `sculptedBeast` reads the row once: family, form, then colours and size in free order.
 * The function it returns keeps its own copies, so the row may go away, and each call builds the
 * beast anew, shades it and then scales it. An unknown family throws.
 */
#include "art/figures/beasts/Beasts.h"

#include <map>

#include "art/figures/beasts/Body.h"

namespace art {

Beast sculptedBeast(const std::vector<std::string>& row, size_t from, bool close) {
    using Make = Sculpture (*)(const beasts::Skin&, const beasts::Moment&);
    static const std::map<std::string, Make> families = {
        {"insect", beasts::insect}, {"scorpion", beasts::scorpion},   {"giant", beasts::giant},
        {"mimic", beasts::mimic},   {"golem", beasts::golem},         {"raptor", beasts::raptor},
        {"brute", beasts::brute},   {"quadruped", beasts::quadruped}, {"walrus", beasts::walrus},
        {"cart", beasts::cart},     {"tortoise", beasts::tortoise},   {"crocodile", beasts::crocodile},
        {"wader", beasts::wader},   {"mastiff", beasts::mastiff}};
    const Make make = families.at(row.at(from));
    beasts::Skin skin{.form = row.at(from + 1)};
    skin.close = close;
    float size = 1;
    for (size_t i = from + 2; i < row.size(); ++i) {
        const std::string& word = row[i];
        const auto colour = [&] {
            return Colour::of(uint32_t(std::stoul(word.substr(word.find(':') + 1), nullptr, 16)));
        };
        if (word.starts_with("hide:")) skin.hide = colour();
        if (word.starts_with("edge:")) skin.edge = colour();
        if (word.starts_with("light:")) skin.light = colour(), skin.shines = true;
        // `x1.5` makes it half as large again; the last such word counts, and without one the size
        // stays 1.
        if (word[0] == 'x') size = std::stof(word.substr(1));
    }
    return [=](const std::string& action, float moment) {
        Sculpture beast = make(skin, {action, moment});
        beast.shade();
        beast.scale({}, size);
        return beast;
    };
}

}  // namespace art
