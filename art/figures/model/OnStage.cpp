#include "art/figures/model/OnStage.h"

#include <cmath>

#include "art/figures/Retouch.h"

namespace art {
namespace {

Portrait::View viewOf(double pixels, float toward) {
    return {.direction = 3, .pixels = pixels, .large = true, .toward = toward};
}

/// Between its sides, where tails, weapons and horns hardly count.
float middleOf(const Cel& body) {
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
            const double dark = std::pow(shadow.picture.at(x, y).a / 255., 4);
            sum += dark * y, weight += dark;
        }
    return float(shadow.y) + (weight > 0 ? float(sum / weight) : 0);
}

}  // namespace

OnStage::OnStage(const std::vector<const Portrait*>& moments, float toward) : toward_(toward) {
    constexpr double sample = 40;
    for (const Portrait* now : moments) {
        const Portrait::View view = viewOf(sample, toward);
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
    return moved(enlargedSoftly(now.drawShadow(viewOf(pixels / soft, toward_)), soft), pixels);
}

Cel OnStage::mist(Colour colour, float moment, double pixels) const {
    const auto scale = float(pixels);
    Light light(int(-1.3f * scale), int(-0.45f * scale), int(1.3f * scale), int(0.35f * scale));
    for (int i = 0; i < 26; ++i) {
        const float age = std::fmod(moment + chance(i), 1.f), x = 2.1f * chance(i, 1) - 1.05f + 0.25f * (0.5f - age),
                    strength = std::sin(float(M_PI) * age) * (0.30f + 0.25f * chance(i, 2)) * (1 - 0.5f * x * x);
        light.haze({x * scale, (0.10f - 0.20f * chance(i, 3) - 0.10f * age) * scale},
                   scale * (0.15f + 0.13f * chance(i, 4)), colour * strength, float(i), 0.55f);
    }
    return light.cel();
}

}  // namespace art
