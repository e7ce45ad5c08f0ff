#pragma once
#include <cmath>

#include "art/sheets/ladies/Silk.h"

namespace art {

/// What tells one woman from another.
struct Lady {
    float young = 0;     // 0 a grown woman, 1 a girl
    float smile = 0.3f;  // above a half she shows her teeth
    float eyes = 1;      // how large they are
    float size = 1;
    Tint inner, robe, robeLow, band, pattern;  // of the shirt, the robe above and below, its collar, its blossoms
    Tint ribbon, gem;
    enum class Hair { Knot, Buns } hair = Hair::Knot;
};

/// How she sits, and what everybody needs who paints a part of her.
class Sitting {
public:
    Sitting(const Lady& lady, Silk& silk) : lady(lady), silk(silk) {}

protected:
    /// Of the head: 0 between the eyes, 1 at the chin.
    Spot head(Spot s) const {
        const float x = s.x * unit, y = s.y * unit;
        return {middle.x + x * std::cos(tilt) - y * std::sin(tilt), middle.y + x * std::sin(tilt) + y * std::cos(tilt)};
    }
    Way head(const Way& way) const {
        Way result;
        for (const Spot& s : way) result.push_back(head(s));
        return result;
    }
    /// Of what lies on the face, which she turns to her left; `z` how far it stands out.
    Spot on(float x, float y, float z = 0) const {
        const float round = 1 - std::sqrt(std::max(0.f, 1 - x * x * 1.6f));
        return head(Spot{x * 0.975f + turn * (1 - 0.75f * round + z), y > 0 ? y * low : y});
    }
    Way on(const Way& way, float side = 1) const {
        Way result;
        for (const Spot& s : way) result.push_back(on(side * s.x, s.y));
        return result;
    }
    Way outline() const {
        const float full = 0.025f * lady.young;  // a girl's cheeks are round, her chin short
        return head(Way{{-0.53f, -0.50f},
                        {-0.562f, -0.22f},
                        {-0.566f, 0.05f * low},
                        {-0.532f - full, 0.28f * low},
                        {-0.450f - full, 0.515f * low},
                        {-0.292f - full, 0.742f * low},
                        {-0.095f, 0.902f * low},
                        {0.100f, 0.950f * low},
                        {0.252f, 0.880f * low},
                        {0.395f + full, 0.705f * low},
                        {0.510f + full, 0.480f * low},
                        {0.568f + full, 0.28f * low},
                        {0.588f, 0.10f * low},
                        {0.565f, -0.11f},
                        {0.572f, -0.26f},
                        {0.53f, -0.50f},
                        {0.3f, -0.80f},
                        {-0.3f, -0.80f}});
    }

    const Lady& lady;
    Silk& silk;
    const float low = 0.98f - 0.045f * lady.young,  // below her eyes
        unit = 90, tilt = -0.06f, turn = 0.115f;
    const Spot middle{194, 191 + 8 * lady.young};
};

void paintFace(const Sitting& sitting);
void paintNeckAndDress(const Sitting& sitting);
void paintHairBehind(const Sitting& sitting);
void paintHair(const Sitting& sitting);

}  // namespace art
