#include "gamecore/scene/map/Smoke.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"

Smoke::Smoke() : puff_(Pictures::find("particle/spark.png")) {}

void Smoke::draw(Painter& painter) {
    if (!puff_) return;
    constexpr int kPuffs = 70;
    constexpr double kEach = 0.1;  // seconds between two of them
    constexpr float kHigh = 560, kWind = 210;
    const double puffs = Clock::seconds() / kEach, last = std::floor(puffs);
    for (int i = kPuffs - 1; i >= 0; --i) {  // the oldest ones are farthest up, behind the others
        const float age = float(i + puffs - last) / kPuffs, own = float(std::fmod((last - i) * 2.399963, 6.283185));
        const float size = (170 + 400 * age) * (1 + 0.25f * std::sin(3 * own));
        const Vec2 at{kWind * age * age + (34 + 110 * age) * std::sin(own), kHigh * std::pow(age, 0.85f)};
        const float lit = std::max(0.f, 1 - 7 * age);  // by the fire below
        const float thick = std::min(1.f, 14 * age) * std::pow(1 - age, 0.6f);
        const auto puff = [&](Vec2 middle, float wide, Vec2 red, Vec2 green, Vec2 blue, float alpha) {
            const auto tone = [lit](Vec2 v) { return uint8_t(v.x + (v.y - v.x) * lit); };
            painter.picture(*puff_, {middle.x - wide / 2, middle.y - wide / 2, wide, wide},
                            {tone(red), tone(green), tone(blue), uint8_t(alpha * thick)});
        };
        // each billow is dark below and pale where the sky sees it; of two tones the latter is the fire's
        puff(at, size, {44, 96}, {40, 44}, {46, 26}, 255);
        puff(at + Vec2{-0.07f, 0.1f} * size, 0.55f * size, {176, 240}, {172, 150}, {184, 92}, 235);
    }
}
