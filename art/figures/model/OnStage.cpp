/*
 * Draws a model centred over its foot point, with a blurred shadow, and the glowing ground beneath
 * it. The constructor measures small sample drawings and keeps their average offset in model
 * units; body and shadow then scale that offset to their own resolution, so the two stay in
 * register at different sizes. The ground shares none of this state: it depends on its kind,
 * colour, moment and size alone.
 */
#include "art/figures/model/OnStage.h"

#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Shapes.h"

namespace art {
namespace {

Portrait::View viewOf(double pixels, float toward) {
    return {.direction = 3, .pixels = pixels, .large = true, .toward = toward};
}

/// Between its sides, where tails, weapons and horns hardly count.
float middleOf(const Cel& body) {
    // Counts the opaque pixels of each column and takes the midpoint between the columns where 6%
    // and 94% of them are reached: of 1000 pixels, the 60th and the 940th. Thin parts that stick
    // out add few pixels, so they barely shift it. With no opaque pixel both ends are 0 and the
    // result is body.x.
    std::vector<int> columns(size_t(body.picture.w));
    int all = 0;
    for (int y = 0; y < body.picture.h; ++y)
        for (int x = 0; x < body.picture.w; ++x)
            if (body.picture.at(x, y).a > 128) ++columns[size_t(x)], ++all;
    const auto reached = [&](float share) {
        int x = 0;
        for (int sum = 0; x < body.picture.w && float(sum += columns[size_t(x)]) < share * float(all);) ++x;
        return float(x);
    };
    return float(body.x) + 0.5f * (reached(0.06f) + reached(0.94f));
}

/// How far before or behind the foot point it stands: a shadow is darkest where somebody touches the floor.
float depthOf(const Cel& shadow) {
    double sum = 0, weight = 0;
    for (int y = 0; y < shadow.picture.h; ++y)
        for (int x = 0; x < shadow.picture.w; ++x) {
            // The fourth power lets the darkest spots decide: half the alpha weighs only 1/16.
            const double dark = std::pow(shadow.picture.at(x, y).a / 255., 4);
            sum += dark * y, weight += dark;
        }
    return float(shadow.y) + (weight > 0 ? float(sum / weight) : 0);
}

/// A bed of tongues, lower toward its ends.
Cel fireAround(float moment, double pixels) {
    constexpr int count = 64;
    Still flames;
    for (int i = 0; i < count; ++i) {
        // With along between -1 and 1 the root stays at 0.1 or more; at an end wide is about 0.32,
        // which cuts the height factor from 1 to 0.52.
        const float along = 2 * (float(i) + 0.8f * chance(i)) / count - 1, wide = std::sqrt(1 - 0.9f * along * along),
                    high = (0.10f + 0.30f * std::pow(chance(i, 1), 2.f)) * (0.3f + 0.7f * wide);
        flames.add(burning(Tongue::of({0.36f * wide * (2 * chance(i, 3) - 1), 0, 1.15f * along}, {0, high, -0.05f},
                                      0.085f, moment, chance(i, 2))));
    }
    return Portrait(std::move(flames)).draw(viewOf(pixels, -0.25f));
}

}  // namespace

OnStage::OnStage(const std::vector<const Portrait*>& moments, float toward) : toward_(toward) {
    constexpr double sample = 40;
    for (const Portrait* now : moments) {
        const Portrait::View view = viewOf(sample, toward);
        // Dividing by sample turns pixels into model units, and by the count gives the mean. One
        // offset serves all frames, so movement between moments survives instead of being centred
        // away.
        middle_ = middle_ + Vec{middleOf(now->draw(view)), depthOf(now->drawShadow(view)), 0} *
                                float(1 / sample / double(moments.size()));
    }
}

Cel OnStage::moved(Cel cel, double pixels) const {
    cel.x -= int(std::lround(middle_.x * pixels)), cel.y -= int(std::lround(middle_.y * pixels));
    return cel;
}

Cel OnStage::body(const Portrait& now, double pixels) const { return moved(now.draw(viewOf(pixels, toward_)), pixels); }

Cel OnStage::shadow(const Portrait& now, double pixels) const {
    constexpr double soft = 7;  // a hall has no sun that draws an outline
    // Drawn at a seventh of the size and enlarged by 7, the shadow blurs but ends at full scale,
    // as the touch drawing and moved() need.
    const Cel around = enlargedSoftly(now.drawShadow(viewOf(pixels / soft, toward_)), soft);
    return moved(over(around, now.drawTouch(viewOf(pixels, toward_))), pixels);
}

Cel OnStage::place(const std::string& kind, Colour colour, float moment, double pixels) {
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    const auto scale = float(pixels);
    Light light(int(-1.9f * scale), int(-0.95f * scale), int(1.9f * scale), int(0.6f * scale));
    const Colour white{0.85f, 0.92f, 1};
    const auto at = [&](float x, float y) { return Spot{x * scale, y * scale}; };
    // Here y points down, so thrown spray subtracts. Each drop fades by sin(pi * age), 0 at both
    // ends of its life, so the jump of age back to 0 is not seen.
    if (kind == "wave")
        for (int i = 0; i < 60; ++i) {  // rings run outward below the spray
            const float age = std::fmod(moment + chance(i), 1.f), strength = std::sin(circle / 2 * age),
                        x = 2.4f * (chance(i, 1) - 0.5f), thrown = (0.25f + 0.45f * chance(i, 2)) * strength;
            if (i < 4)
                light.ring(at(0, 0.06f), (0.45f + 1.1f * std::fmod(moment + 0.25f * float(i), 1.f)) * scale, 0.22f,
                           0.09f * scale,
                           colour * (0.7f * std::sin(circle / 2 * std::fmod(moment + 0.25f * float(i), 1.f))));
            light.glow(at(x * (1 + 0.3f * age), 0.08f - thrown), scale * (0.03f + 0.035f * chance(i, 4)),
                       (colour + white) * (0.9f * strength));
            if (i % 3 == 0)  // sheets of water that break
                light.haze(at(x, 0.10f - 0.6f * thrown), scale * (0.12f + 0.5f * thrown),
                           (colour + white * 0.5f) * (0.5f * strength), float(i), 0.9f);
        }
    if (kind == "thunder")
        for (int i = 0; i < 7; ++i) {
            // A bolt shows for 0.55 of each cycle, two cycles per unit of moment, and its kinks
            // change eight times in that unit.
            if (std::fmod(moment * 2 + chance(i), 1.f) > 0.55f) continue;
            const float x = 2.2f * chance(i, 1) - 1.1f;
            std::vector<Knot> bolt;
            for (int k = 0; k <= 7; ++k) {
                const float t = float(k) / 7, way = i % 2 ? 1.f : -1.f;
                bolt.push_back({at(x + way * 0.75f * t + 0.12f * (chance(i * 9 + k, int(moment * 8)) - 0.5f),
                                   0.14f - 0.30f * chance(i, 3) * t - 0.22f * (chance(i * 9 + k, 5) - 0.4f)),
                                0.045f * scale * (1 - 0.8f * t), 1.2f * (1 - 0.6f * t)});
            }
            light.strand(bolt, colour * 1.2f + white * 0.3f);
        }
    const bool isCloud = kind == "cloud", isSnow = kind == "snow";
    // Runs for each kind, so mist also accompanies spray, bolts and flames, and an unknown name
    // gets mist alone.
    for (int i = 0; i < (isCloud ? 44 : 26); ++i) {
        const float age = std::fmod(moment + chance(i), 1.f),
                    x = (isCloud ? 3.0f : 2.3f) * (chance(i, 1) - 0.5f) + 0.25f * (0.5f - age),
                    strength = std::sin(circle / 2 * age) * (0.30f + 0.25f * chance(i, 2)) * (1 - 0.35f * x * x);
        if (strength <= 0) continue;
        light.haze(at(x, (isCloud ? 0.20f : 0.10f) - 0.24f * chance(i, 3) - 0.10f * age),
                   scale * (isCloud ? 0.22f + 0.16f * chance(i, 4) : 0.15f + 0.13f * chance(i, 4)),
                   (isCloud || isSnow ? colour * 0.6f + white * 0.45f : colour) * strength, float(i),
                   isCloud ? 0.7f : 0.55f);
    }
    for (int i = 0; isSnow && i < 34; ++i) {  // whirled up, and sinking again
        const float age = std::fmod(moment + chance(i, 5), 1.f);
        light.glow(at(3.2f * (chance(i, 6) - 0.5f) - 0.2f * age, 0.1f - 0.9f * chance(i, 7) * (1 - 0.4f * age)),
                   scale * (0.022f + 0.025f * chance(i, 8)), white * (1.4f * std::sin(circle / 2 * age)));
    }
    // Flames are a painted model, not light, so they are combined with the finished mist as a
    // second picture.
    return kind == "fire" ? over(light.cel(), fireAround(moment, pixels)) : light.cel();
}

}  // namespace art
