#pragma once
#include <cmath>
#include <map>
#include <string>

#include "art/sheets/ladies/Silk.h"

namespace art {

/// What tells one woman from another.
struct Lady {
    // her face; 1 is what most have
    float wide = 1, jaw = 1, chin = 1;    // how broad her cheeks and her jaw are, how long it is below her eyes
    float eyes = 1, open = 1, slant = 1;  // outer corners of slanting eyes stand higher
    float iris = 1, gaze = 0;             // how large it is under its lid, how far she looks to her left
    float lips = 1, mouth = 1;            // how full they are, how wide it is
    float brow = 1, arch = 1;             // how strong her brows are, how much they bend
    float smile = 0.3f, rouge = 1;        // she shows her teeth above a half
    bool mark = false;                    // a red flower on her brow
    float size = 1.06f, turn = 0.115f, tilt = -0.06f;  // how she sits
    float falls = -1;                                  // the side to which her hair falls
    enum class Hair { Loops, Buns, Cloud, Ponytail, Wound, Crowned } hair = Hair::Loops;
    Tint deep = 0x0c0807, body = 0x33251e, shine = 0x8c7868;  // of her hair
    enum class Cut { Crossed, Court, Bodice } cut = Cut::Crossed;
    Tint inner, robe, robeLow, band, pattern;  // of the shirt, the robe above and below, its collar, its blossoms
    Tint ribbon, gem, metal = 0xe6b858, cape = 0xf0e8dc;
    bool plain = false;
    enum class Crown { None, Lotus, Phoenix, Sun, Pins, Peonies, Comb } crown = Crown::None;
};

/// Whoever has such a picture, by the names of the recipes.
const Lady* findLady(const std::string& who);

/// How she sits, and what everybody needs who paints a part of her.
class Sitting {
public:
    Sitting(const Lady& lady, Silk& silk) : lady(lady), silk(silk) {}

    /// Of the head: 0 between the eyes, 1 below the chin.
    Spot head(Spot s) const {
        const float x = s.x * unit, y = s.y * unit;
        return {middle.x + x * std::cos(tilt) - y * std::sin(tilt), middle.y + x * std::sin(tilt) + y * std::cos(tilt)};
    }
    Way head(const Way& way) const {
        Way result;
        for (const Spot& s : way) result.push_back(head(s));
        return result;
    }
    /// Of what lies on the face, wherever she turns it; `z` how far it stands out.
    Spot on(float x, float y, float z = 0) const {
        const float round = 1 - std::sqrt(std::max(0.f, 1 - x * x * 1.6f));
        const float far = x * turn > 0 ? 1 - 1.4f * std::abs(turn) : 1;  // that side turns away
        return head(Spot{x * far * 0.975f * lady.wide + turn * (1 - 0.75f * round + 0.45f * z), y > 0 ? y * low : y});
    }
    Way on(const Way& way, float side = 1) const {
        Way result;
        for (const Spot& s : way) result.push_back(on(side * s.x, s.y));
        return result;
    }
    bool hidesEar(float side) const { return side * turn > 0.1f; }
    /// Half the face's width from the temple to the chin, and how far it goes with the chin when she turns.
    Way outline() const {
        struct Row {
            float y, half, turned, jaw;
        };
        static constexpr Row rows[]{{-0.80f, 0.30f, 0, 0},         {-0.50f, 0.53f, 0, 0},
                                    {-0.24f, 0.565f, 0.05f, 0},    {0.06f, 0.573f, 0.10f, 0.2f},
                                    {0.28f, 0.545f, 0.16f, 0.6f},  {0.50f, 0.468f, 0.28f, 1},
                                    {0.70f, 0.356f, 0.46f, 1},     {0.84f, 0.226f, 0.66f, 0.7f},
                                    {0.925f, 0.105f, 0.82f, 0.3f}, {0.952f, 0.010f, 0.85f, 0}};
        Way left, right;
        for (const Row& r : rows) {
            const float half = r.half * lady.wide * (1 + (lady.jaw - 1) * r.jaw), y = r.y > 0 ? r.y * low : r.y,
                        x = turn * r.turned, slim = 1 - 1.1f * std::abs(turn) * r.jaw;  // of the jaw that is near
            left.push_back({x - half * (turn > 0 ? slim : 1), y});
            right.push_back({x + half * (turn < 0 ? slim : 1), y});
        }
        return head(joined(left, right));
    }

    const Lady& lady;
    Silk& silk;
    const float low = 0.875f * lady.chin, unit = 90, tilt = lady.tilt, turn = lady.turn;
    const Spot middle{196 + 62 * std::sin(tilt), 271 - 62 * std::cos(tilt)};  // she leans it from the neck
};

void paintFace(const Sitting& sitting);
void paintNeck(const Sitting& sitting);
void paintNeckAndDress(const Sitting& sitting);
void paintHairBehind(const Sitting& sitting);
void paintHair(const Sitting& sitting);
void paintCrown(const Sitting& sitting);  // what she wears in her hair

}  // namespace art
