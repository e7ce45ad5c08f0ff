#include "art/sheets/title/Hero.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Clay.h"
#include "art/figures/model/Shapes.h"
#include "art/sheets/title/Town.h"

namespace art {
namespace {

using clay::softly;

constexpr float pi = std::numbers::pi_v<float>;
constexpr float size =
    1.82f;  // points for a hundredth of his height; he is made in those, y up, z toward whoever looks

Vec at(float x, float y, float z) { return {kHeroX + x * size, kHeroY - y * size, kBeforeAll + 100 + z * size}; }

struct Stuff {
    Colour color;
    float gloss = 0, plates = 0;  // rows of plates along a limb
};
const Stuff leather{Colour::of(0x4c3028), 0.3f}, gold{Colour::of(0xe0a040), 0.9f}, hair{Colour::of(0x1c1620), 0.5f},
    mail{Colour::of(0x465064), 0.8f, 7}, plates{Colour::of(0x566074), 0.9f, 4}, silk{Colour::of(0xb82420)};

struct Joint {
    float x, y, z, radius;
};
void addLimb(Stage& stage, std::initializer_list<Joint> joints, const Stuff& stuff) {
    std::vector<Girth> way;
    for (const Joint& joint : joints) way.push_back({at(joint.x, joint.y, joint.z), joint.radius * size});
    stage.add(barOf(way, 6, 18), [&](Seen& seen, float u, float v, Vec along) {
        seen.color = stuff.color, seen.gloss = stuff.gloss;
        if (stuff.plates == 0) return;
        const float row = v * stuff.plates, down = row - std::floor(row), plate = u * 14 + float(int(row) & 1) / 2;
        seen.color = seen.color * (0.45f + 0.55f * std::min({1.f, down * 3, std::abs(plate - std::round(plate)) * 9}));
        seen.normal = (seen.normal + along * (0.7f * (down - 0.5f))).unit();
    });
}

/// It hangs from his shoulders, and the storm takes its hem. `s` runs across, `t` down.
Vec cloakAt(float s, float t) {
    static const std::vector<Vec> left =
        smooth({{-12, 83, 0}, {-17, 74, 0}, {-25, 64, 0}, {-39, 57, 0}, {-60, 55, 0}, {-86, 52, 0}}, 12);
    static const std::vector<Vec> right =
        smooth({{11, 83, 0}, {12.5f, 70, 0}, {12, 56, 0}, {10, 42, 0}, {7, 28, 0}, {3, 13, 0}}, 12);
    const float far = t * float(left.size() - 1);
    const size_t row = std::min(size_t(far), left.size() - 2);
    const Vec edge =
        mix(mix(left[row], left[row + 1], far - float(row)), mix(right[row], right[row + 1], far - float(row)), s);
    // some folds run into each other
    const float way = 5 * s + 0.4f * std::sin(4 * t + 5 * s) + 1.5f * noise(s * 4 + 9, t * 1.7f + 9, 3.f),
                fold = std::sin(2 * pi * way) + 0.25f * std::sin(5.3f * pi * way + 2 * t),
                deep = 0.7f + 5.5f * std::pow(t, 0.8f),
                sag = (44 * s * (1 - s) + 0.8f * fold + 1.5f * std::sin(17 * s)) * t * t;
    return at(edge.x - 0.35f * sag, edge.y - sag, 9 + 5 * std::sin(pi * s) + deep * (fold + 0.25f * fold * fold));
}

void addCloak(Stage& stage) {
    constexpr uint32_t across = 150, down = 60;
    constexpr float e = 0.004f;
    Still still;
    for (uint32_t j = 0; j <= down; ++j)
        for (uint32_t i = 0; i <= across; ++i) {
            const float s = float(i) / across, t = float(j) / down;
            const Vec aside = cloakAt(std::min(1.f, s + e), t) - cloakAt(std::max(0.f, s - e), t),
                      below = cloakAt(s, std::min(1.f, t + e)) - cloakAt(s, std::max(0.f, t - e)),
                      normal = aside.cross(below).unit();
            still.corners.push_back({cloakAt(s, t), normal.z < 0 ? -normal : normal, s, t, s, t});
            if (i == across || j == down) continue;
            const uint32_t a = j * (across + 1) + i, b = a + across + 1;
            still.faces.push_back({{a, a + 1, b}, 0});
            still.faces.push_back({{a + 1, b + 1, b}, 0});
        }
    stage.add(still, [](Seen& seen, float s, float t, Vec) {
        const bool isHem = t > 0.955f || (t > 0.925f && t < 0.94f) || s < 0.012f || s > 0.985f;
        seen.color =
            isHem ? Colour::of(0xb8682c) : Colour::of(0x90181a) * (0.9f + 0.2f * noise(s * 90 + 9, t * 70 + 9, 7.f));
        seen.gloss = isHem ? 0.8f : 0.12f;
    });
}

}  // namespace

void addHero(Stage& stage) {
    for (const float k : {-1.f, 1.f}) {
        addLimb(stage, {{k * 5, 46, 0, 6.5f}, {k * 10, 27, 1, 4.6f}, {k * 12.5f, 14, 0, 4.3f}, {k * 13, 3, 0, 3}},
                leather);
        addLimb(stage, {{k * 10, 2, 1, 0.3f}, {k * 12, 2, 1, 3}, {k * 16, 1.6f, -3, 2.6f}, {k * 19, 1.4f, -5, 1.2f}},
                leather);
        // the skirts of his coat, and what covers his shoulders
        addLimb(stage, {{k * 3, 58, 0, 7}, {k * 8, 44, 0, 8}, {k * 12, 27, 0, 7}, {k * 12.5f, 25, 0, 0.5f}}, mail);
        addLimb(stage, {{k * 9, 83, 0, 2}, {k * 14, 81, 0, 6}, {k * 18, 74, 0, 6}, {k * 20, 68, 0, 4.6f}}, plates);
    }
    addLimb(stage, {{0, 50, 0, 9}, {0, 60, 0, 8.5f}, {0, 72, 0, 11.5f}, {0, 80, 0, 11}, {0, 85, 0, 4}}, mail);
    addLimb(stage, {{14, 77, 0, 4.4f}, {21.5f, 66, 0, 3.5f}, {26, 61, 0, 3}}, leather);
    addLimb(stage, {{24, 63.5f, 0, 3.5f}, {29, 57, 0, 2.8f}}, gold);  // a bracer
    addLimb(stage, {{29, 57, 0, 2}, {32, 54.5f, 0, 2.5f}, {33, 53.5f, 0, 1}}, leather);
    addLimb(stage, {{0, 83, 0, 3}, {1, 90, 0, 3}}, leather);
    addLimb(stage, {{1, 85.5f, 0, 2}, {1, 88.5f, 0, 4.6f}, {1, 93, 0, 5.3f}, {1, 97, 0, 3.4f}, {0.8f, 98, 0, 1}}, hair);
    addLimb(stage, {{0.4f, 97, 0, 1.4f}, {0.2f, 99.5f, 0, 2.6f}, {0, 102, 0, 0.6f}}, hair);  // a knot with its pin
    addLimb(stage, {{-5, 100.4f, 0, 0.5f}, {5.5f, 98.8f, 0, 0.5f}}, gold);
    for (uint32_t i = 0; i < 26; ++i) {  // two ribbons and his hair in the wind
        const bool isRibbon = i < 2;
        const float luck = dice(i * 3 + 600), y = isRibbon ? 99 : 87 + 9 * luck, wave = 4 * dice(i * 3 + 602) - 2,
                    far = isRibbon ? 42 + 6 * float(i) : 20 + 18 * dice(i * 3 + 601), thick = isRibbon ? 1.1f : 1.7f;
        addLimb(stage,
                {{-1, y, 3, thick},
                 {-1 - 0.3f * far, y + 1.5f + wave, 3, thick},
                 {-1 - 0.65f * far, y - 3 + wave, 3, 0.8f * thick},
                 {-1 - far, y - 4 - wave + 5 * luck, 3, 0.15f}},
                isRibbon ? silk : hair);
    }
    addCloak(stage);
}

void paintRock(Painting& p) {
    const auto crest = [](float x) {
        return 566 - 52 * softly(455, 350, x) * softly(130, 275, x) - 20 * softly(1080, 1400, x) +
               30 * softly(200, 0, x) + 9 * layeredNoise(x / 60, 2, 4, 300);
    };
    p.paint([&](float x, float y) {
        const float under = y - crest(x);
        if (under < 0) return Tint(0, 0, 0, 0);
        const auto high = [](float ax, float ay) {
            return std::abs(layeredNoise(ax / 90 + ay / 160, ay / 34, 5, 310));
        };
        const float lit = std::clamp((high(x, y) - high(x + 3, y - 3)) * 6 + 0.35f, 0.f, 1.f);
        const Tint rock = mix(Tint(0x0a0c14), Tint(0x2a3040), lit * softly(220, 0, under));
        return mix(rock, Tint(0xe08840), std::exp(-under / 5) * 0.8f * softly(900, 200, std::abs(x - kFireX)))
            .with(std::min(1.f, under));
    });
    p.spot(kHeroX - 20, kHeroY - 95, 210, Tint(0xffa868, 0.42f));  // the haze behind him is lit
}

void paintSword(Painting& p) {
    struct Corner {
        float along, aside;
    };
    const auto place = [](Corner c) {
        const Vec v = at(31 + 45 * c.along + 0.66f * c.aside, 55 - 34 * c.along + 0.75f * c.aside, 0);
        return std::pair{v.x, v.y};
    };
    const auto lay = [&](std::initializer_list<Corner> corners, Tint color) {
        p.lay(p.cut({kHeroX, kHeroY - 120, 160, 120},
                    [&](cairo_t* k) {
                        for (const Corner& corner : corners)
                            cairo_line_to(k, place(corner).first, place(corner).second);
                        cairo_fill(k);
                    }),
              color);
    };
    const auto shine = [&](float along, float radius, Tint color) {
        const auto [x, y] = place({along, 0});
        p.spot(x, y, radius, color);
    };
    for (float along = 0.1f; along < 1; along += 0.1f) shine(along, 17, Tint(0xff8c30, 0.30f));
    const Tint hilt(0xd89038);
    lay({{-0.16f, 0.9f}, {0.06f, 0.9f}, {0.06f, -0.9f}, {-0.16f, -0.9f}}, hilt);
    lay({{0.04f, 4}, {0.08f, 4}, {0.08f, -4}, {0.04f, -4}}, hilt);
    lay({{0.06f, 1.5f}, {0.94f, 1.1f}, {1, 0}, {0.94f, -1.1f}, {0.06f, -1.5f}}, Tint(0xc87838));
    lay({{0.06f, 1.5f}, {0.94f, 1.1f}, {1, 0}, {0.06f, 0.1f}}, Tint(0xfff4d0));
    shine(0.72f, 20, Tint(0xffe0a0, 0.9f));
}

}  // namespace art
