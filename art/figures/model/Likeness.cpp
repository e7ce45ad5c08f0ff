/*
 * Lays photographed skin over a sculpted head. A table ties names of faces to a picture and to the
 * places of eyes, nose, lips and chin in it; over then maps a place of the head to a place of the
 * picture by these marks and blends the two colours.
 */
#include "art/figures/model/Likeness.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "art/common/Numbers.h"

namespace art {

const Likeness* Likeness::of(const std::string& face) {
    struct Sitter {
        std::vector<const char*> faces;  // of model/Face
        Marks marks;
    };
    // Built at the first call, pictures included, and kept to the end, so the pointers handed out
    // stay good. Names that share a photograph have a Likeness each, with their own `dim`. Were a
    // name listed twice, the first would stay.
    static const std::map<std::string, Likeness> all = [] {
        std::map<std::string, Likeness> known;
        for (const Sitter& one : std::initializer_list<Sitter>{
                 {{"hero"}, {"champion", 0.432f, 0.653f, 0.768f, 0.940f, 0.151f, 0.305f, 0.19f, 0.9f}},
                 {{"mage", "scholar"}, {"scholar", 0.432f, 0.648f, 0.768f, 0.915f, 0.117f, 0.256f, 0.16f, 0.9f}},
                 {{"taoist"}, {"clerk", 0.432f, 0.667f, 0.800f, 0.960f, 0.124f, 0.270f, 0.17f, 0.9f}},
                 {{"soldier"}, {"guard", 0.429f, 0.627f, 0.723f, 0.867f, 0.135f, 0.300f, 0.17f, 0.9f}},
                 {{"veteran", "judge"}, {"general", 0.440f, 0.635f, 0.715f, 0.859f, 0.107f, 0.256f, 0.16f, 0.9f}},
                 {{"elder"}, {"elder", 0.435f, 0.645f, 0.763f, 0.907f, 0.117f, 0.280f, 0.17f, 0.9f}},
                 {{"fiend"}, {"chisha", 0.437f, 0.635f, 0.723f, 0.867f, 0.121f, 0.270f, 0.17f}},
                 {{"tyrant"}, {"palace", 0.443f, 0.648f, 0.739f, 0.885f, 0.120f, 0.253f, 0.16f}},
                 {{"assassin"}, {"archmage", 0.419f, 0.592f, 0.659f, 0.779f, 0.120f, 0.270f, 0.13f}},
                 {{"heroine", "sorceress"}, {"archmage", 0.419f, 0.592f, 0.659f, 0.779f, 0.120f, 0.270f, 0.13f, 0.72f}},
                 {{"fairy", "moonmaid", "lady", "florist", "physician"},
                  {"swordmaid", 0.419f, 0.592f, 0.680f, 0.792f, 0.116f, 0.280f, 0.13f, 0.72f}}})
            for (const char* name : one.faces) known.emplace(name, Likeness(one.marks));
        return known;
    }();
    const auto it = all.find(face);
    return it == all.end() ? nullptr : &it->second;
}

Likeness::Likeness(const Marks& marks)
    : marks_(marks), picture_(Texture::load(std::string(PHOTOGRAPHS) + "/" + marks.photograph + "-face.webp")) {}

Colour Likeness::over(Colour bare, Vec at) const {
    const Marks& m = marks_;
    // 0.33 on the head is `aside` in the picture: for the hero 0.151 / 0.33 = 0.458 picture
    // heights to one unit of the head.
    const float measure = m.aside / 0.33f, x = std::abs(at.x) * measure;
    // the same things of the sculpted face, from the forehead down
    const std::pair<float, float> rows[] = {{1.0f, m.eyes - measure}, {0, m.eyes},
                                            {-0.42f, m.nose},         {-0.66f, m.lips},
                                            {-1.06f, m.chin},         {-1.3f, m.chin + 0.24f * measure}};
    // Later rows overwrite earlier ones, and the last that begins above the place wins. For the
    // hero y = -0.54 lies halfway from nose to lips and gives 0.7105.
    float down = rows[0].second;
    for (size_t i = 1; i < std::size(rows); ++i)
        if (at.y <= rows[i - 1].first)
            down = std::lerp(rows[i - 1].second, rows[i].second,
                             std::min(1.f, (rows[i - 1].first - at.y) / (rows[i - 1].first - rows[i].first)));
    // what lies farther out than in the picture is drawn together
    const float most = std::lerp(m.cheeks, m.jaw, softly(m.nose, m.chin, down)), free = 0.6f * most,
                out = x < free ? x : free + (most - free) * (1 - std::exp((free - x) / (most - free)));
    const Texture::Texel t =
        picture_->at(0.5f + std::copysign(out, at.x) * float(picture_->height()) / float(picture_->width()), down);
    // The photograph fades out toward the back of the head and the top of the forehead, where the
    // bare colour remains.
    const float shown = softly(-0.1f, 0.25f, at.z) * softly(1.0f, 0.75f, at.y) * t.a;
    const auto mixed = [&](float own, float seen) { return std::lerp(own, std::pow(seen, m.dim), shown); };
    return {mixed(bare.r, t.r), mixed(bare.g, t.g), mixed(bare.b, t.b)};
}

}  // namespace art
