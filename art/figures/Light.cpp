/*
 * Adds up coloured light in floats and turns the sum into a picture. The shapes only say how
 * bright a point is; each() walks the pixels, clips to the canvas and adds, so shapes may overlap
 * in any order. They speak in coordinates of the anchor: each() takes left_ and top_ off to find a
 * pixel, and cel() hands them on as the place of the picture. Sums may pass 1 until cel() bends
 * them into colour and opacity, and it leaves the canvas as it was.
 */
#include "art/figures/Light.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Numbers.h"
#include "art/common/Vec.h"

namespace art {

Colour Colour::of(uint32_t rgb) {
    // The shift binds before the mask: 0xc08830 gives 192, 136 and 48, each divided by 255.
    const auto channel = [rgb](int shift) { return float(rgb >> shift & 255) / 255; };
    return {channel(16), channel(8), channel(0)};
}

namespace {

/// Noise that rises; at the moment 1, after so many rows, it is what it was at 0.
float rising(float x, float y, float moment, int rows, float seed) {
    const float down = y + moment * float(rows), row = std::floor(down), t = down - row;
    // Rows repeat after their count, which closes the loop. With 3 rows and y 0.5, moment 0 mixes
    // rows 0 and 1, and moment 1 mixes rows 3 and 4, which fold back to the same. Adding 8 * rows
    // keeps fmod from going negative for rows a little below zero.
    const auto at = [&](float r) { return mottle(x, std::fmod(r + 8 * float(rows), float(rows)), seed); };
    return std::lerp(at(row), at(row + 1), t * t * (3 - 2 * t));
}

}  // namespace

// The right and bottom edges lie just outside: -20 to 20 makes 40 columns. px_ is sized from
// width_ and height_, so it has to stay declared after them.
Light::Light(int left, int top, int right, int bottom)
    : left_(left), top_(top), width_(right - left), height_(bottom - top), px_(size_t(width_) * height_) {}

template <typename Fn>
void Light::each(float left, float top, float right, float bottom, Fn&& amountAt, Colour colour) {
    // int() cuts toward zero, so the box gets a margin. On a canvas that starts at -20, a left of
    // -3.7 gives column 16, which begins at -4. The box is only a bound: a shape must itself
    // return 0 beyond its reach.
    const int x0 = std::max(0, int(left) - left_ - 1), x1 = std::min(width_, int(right) - left_ + 2);
    const int y0 = std::max(0, int(top) - top_ - 1), y1 = std::min(height_, int(bottom) - top_ + 2);
    for (int y = y0; y < y1; ++y) {
        for (int x = x0; x < x1; ++x) {
            // Brightness is measured in the middle of the pixel, hence the halves.
            const float amount = amountAt(float(x + left_) + 0.5f, float(y + top_) + 0.5f);
            if (amount <= 0) continue;
            Colour& p = px_[size_t(y) * width_ + x];
            p = p + colour * amount;
        }
    }
}

void Light::glow(Spot at, float radius, Colour colour, float flat) {
    each(
        at.x - radius, at.y - radius * flat, at.x + radius, at.y + radius * flat,
        [&](float x, float y) {
            // Dividing the height by flat turns the ellipse back into a circle, so flat must not
            // be 0. With radius 10 and flat 0.5, a point 2.5 below the middle is halfway out and
            // gets 0.25.
            const float far = std::hypot(x - at.x, (y - at.y) / flat) / radius;
            return far < 1 ? (1 - far) * (1 - far) : 0;
        },
        colour);
}

void Light::line(Spot from, Spot to, float width, Colour atFrom, Colour atTo) {
    // The lower bound avoids a division by zero when both ends meet; then t stays 0 and only
    // atFrom shines.
    const float dx = to.x - from.x, dy = to.y - from.y, length2 = std::max(dx * dx + dy * dy, 1e-3f);
    const auto along = [&](float x, float y) {
        return std::clamp(((x - from.x) * dx + (y - from.y) * dy) / length2, 0.f, 1.f);
    };
    const float left = std::min(from.x, to.x) - width, right = std::max(from.x, to.x) + width;
    const float top = std::min(from.y, to.y) - width, bottom = std::max(from.y, to.y) + width;
    const auto amount = [&](float x, float y, bool end) {
        const float t = along(x, y);
        const float far = std::hypot(x - from.x - t * dx, y - from.y - t * dy) / width;
        return far < 1 ? (1 - far) * (1 - far) * (end ? t : 1 - t) : 0;
    };
    // Two passes whose weights add up to 1 blend the colours: a quarter of the way along, atFrom
    // counts 0.75 and atTo 0.25.
    each(
        left, top, right, bottom, [&](float x, float y) { return amount(x, y, false); }, atFrom);
    each(
        left, top, right, bottom, [&](float x, float y) { return amount(x, y, true); }, atTo);
}

void Light::strand(const std::vector<Knot>& knots, Colour colour) {
    // Starts inside out. Without knots the box stays that way and each() visits no pixel.
    float left = 1e6f, top = 1e6f, right = -1e6f, bottom = -1e6f;
    for (const Knot& k : knots) {
        left = std::min(left, k.at.x - k.width), right = std::max(right, k.at.x + k.width);
        top = std::min(top, k.at.y - k.width), bottom = std::max(bottom, k.at.y + k.width);
    }
    const auto amount = [&](float x, float y) {
        // The strongest stretch counts, not the sum, or the light would be brighter wherever two
        // stretches meet at a knot.
        float most = 0;
        for (size_t i = 1; i < knots.size(); ++i) {
            const Knot &a = knots[i - 1], &b = knots[i];
            const float dx = b.at.x - a.at.x, dy = b.at.y - a.at.y;
            const float t =
                std::clamp(((x - a.at.x) * dx + (y - a.at.y) * dy) / std::max(dx * dx + dy * dy, 1e-3f), 0.f, 1.f);
            const float far =
                std::hypot(x - a.at.x - t * dx, y - a.at.y - t * dy) / std::max(1.2f, std::lerp(a.width, b.width, t));
            if (far < 1) most = std::max(most, (1 - far) * (1 - far) * std::lerp(a.power, b.power, t));
        }
        return most;
    };
    // Thin stretches are widened to 1.2 above, beyond what the knots' own widths cover, so the box
    // grows as well.
    each(left - 1, top - 1, right + 1, bottom + 1, amount, colour);
}

void Light::path(const std::vector<Spot>& spots, float width, Colour colour) {
    std::vector<Knot> knots;
    for (const Spot& spot : spots) {
        // knots.size() counts the spots already taken, so five spots give 0, 0.25, 0.5, 0.75 and
        // 1. It takes two spots to make any light.
        const float u = float(knots.size()) / float(spots.size() - 1);
        knots.push_back({spot, width * u, u * u});
    }
    strand(knots, colour);
}

void Light::ring(Spot at, float radius, float flat, float width, Colour colour) {
    const float reach = radius + width;
    each(
        at.x - reach, at.y - reach * flat, at.x + reach, at.y + reach * flat,
        [&](float x, float y) {
            // The band reaches width to both sides of the radius: with radius 20 and width 4, a
            // point at 22 gets 0.25.
            const float far = std::abs(std::hypot(x - at.x, (y - at.y) / flat) - radius) / width;
            return far < 1 ? (1 - far) * (1 - far) : 0;
        },
        colour);
}

void Light::crescent(Spot at, Spot ahead, Spot across, float head, float length, Colour air, Colour edge) {
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    // The reaches are the half width and half height of the ellipse that the two arms span. area
    // is their cross product, by which the trace divides.
    const float reachX = std::hypot(ahead.x, across.x), reachY = std::hypot(ahead.y, across.y),
                radius = std::max(reachX, reachY), area = ahead.x * across.y - ahead.y * across.x;
    if (std::abs(area) < 1) return;  // seen from its edge
    const auto trace = [&](auto&& amount, Colour colour) {
        each(
            at.x - reachX, at.y - reachY, at.x + reachX, at.y + reachY,
            [&](float x, float y) {
                // Solves for the shares a and b of the two arms that lead to the point; on the rim
                // their hypot is 1. With ahead (10, 0) and across (0, 5), the point (0, 5) gives a
                // 0, b 1 and far 10, the radius.
                const float dx = x - at.x, dy = y - at.y, a = (dx * across.y - dy * across.x) / area,
                            b = (dy * ahead.x - dx * ahead.y) / area, far = std::hypot(a, b) * radius;
                if (far >= radius) return 0.f;
                // The angle behind the head is folded into one turn and measured in lengths: 0 at
                // the point, 1 at the end. The two added turns keep fmod positive for a head down
                // to minus one and a half turns.
                const float behind = std::fmod(head - std::atan2(b, a) + 2 * turn, turn) / length;
                return behind > 1 ? 0.f : amount(far, behind);
            },
            colour);
    };
    const auto ease = [](float t) { return t < 1 ? t * t * (3 - 2 * t) : 1; };
    // pointed ahead, broad behind the point, and thinner toward its end
    const auto depth = [&](float behind) {
        // With radius 100 the air is 0 deep at the point, about 46 halfway and 12 at the end.
        return radius * 0.58f * std::min(1.f, behind * 3.5f) * (1 - 0.8f * behind * behind);
    };
    // its rim fades into the air around it, and is never cut off
    const auto soft = [&](float far) { return ease((radius - far) / (radius * 0.12f)); };
    trace(
        [&](float far, float behind) {
            // 0 at the rim and 1 where the air ends inward. The bound of 1 is needed at the point,
            // where the depth is 0.
            const float in = (radius - far) / std::max(depth(behind), 1.f);
            if (in >= 1) return 0.f;
            const float left = 1 - behind,
                        threads = mottle(far * 0.28f + 40, behind * 1.5f + 9, 3);  // the air is torn along the way
            return std::pow(1 - in, 1.4f) * (0.25f + 1.1f * threads * threads) * left * left * soft(far);
        },
        air);
    // brightest at the blade, thinner and paler the longer it is gone
    trace(
        [&](float far, float behind) {
            // The edge is centred at 0.92 of the radius. Inward, where off is positive, it falls
            // off more slowly and ends at about 1.8 widths; outward it ends at one.
            const float left = 1 - behind, width = 0.8f + radius * 0.09f * ease(behind * 3.2f) * left * left,
                        off = (radius * 0.92f - far) / width, near = 1 - off * off * (off < 0 ? 1.f : 0.3f);
            return near <= 0 ? 0.f : near * near * left * left * ease(behind * 5);
        },
        edge);
}

void Light::thorn(Spot base, Spot tip, float width, Colour colour) {
    const float dx = tip.x - base.x, dy = tip.y - base.y, length = std::max(std::hypot(dx, dy), 1.f);
    each(
        std::min(base.x, tip.x) - width, std::min(base.y, tip.y) - width, std::max(base.x, tip.x) + width,
        std::max(base.y, tip.y) + width,
        [&](float x, float y) {
            // Divided by length twice: once for pixels along the thorn, once more for the share of
            // its length.
            const float along = ((x - base.x) * dx + (y - base.y) * dy) / length / length;
            if (along <= 0 || along >= 1) return 0.f;
            // Widest a quarter of the way along: a width of 8 gives 4 * 0.75 + 0.6 = 3.6 to each
            // side. The 0.6 keeps the ends from thinning to nothing.
            const float half = width / 2 * std::min(1.f, along * 4) * (1 - along) + 0.6f;
            const float across = std::abs((x - base.x) * dy - (y - base.y) * dx) / length / half;
            return across < 1 ? std::min(1.f, 2 * (1 - across)) : 0.f;
        },
        colour);
}

void Light::haze(Spot at, float radius, Colour colour, float seed, float flat) {
    each(
        at.x - radius, at.y - radius * flat, at.x + radius, at.y + radius * flat,
        [&](float x, float y) {
            const float far = std::hypot(x - at.x, (y - at.y) / flat) / radius;
            if (far >= 1) return 0.f;
            // Measured from the middle in radii, so the pattern moves and grows with the haze.
            // Coarse noise shapes it and finer noise at half strength frays it.
            const float torn = mottle((x - at.x) / radius * 3 + 40, (y - at.y) / radius * 3 + 40, seed) +
                               mottle((x - at.x) / radius * 7 + 40, (y - at.y) / radius * 7 + 40, seed) * 0.5f;
            // Taking 0.35 off tears the holes: in the middle, noise of 1 leaves 1.05, while 0.2
            // leaves nothing.
            return std::max(0.f, (1 - far * far) * torn * 1.4f - 0.35f);
        },
        colour);
}

void Light::blaze(Spot at, float width, float high, Colour colour, float moment) {
    each(
        at.x - width / 2, at.y - high, at.x + width / 2, at.y + high * 0.2f,
        [&](float x, float y) {
            const float side = std::abs(x - at.x) / width * 2, up = (at.y - y) / high, along = x / high + 60;
            const float end = std::min(1.f, (1 - side) * 3.2f), reach = end * (2 - end);
            // Below the base the light fades out at a fifth of the height, just where the box
            // ends.
            if (up < 0) return reach * std::max(0.f, 1 + up * 5);
            // Both noises run through whole cycles of their rows, 3 and 6, or the loop would jump
            // between moments 1 and 0.
            const float tongues =
                rising(along * 3.4f, up * 1.6f, moment, 3, 5) * 0.7f + rising(along * 7, up * 3, moment, 6, 8) * 0.3f;
            return std::clamp((reach * (0.25f + 1.15f * tongues) - up) * 1.9f, 0.f, 1.f) *
                   std::min(1 - up * 0.5f, 3 * (1 - up));
        },
        colour);
}

void Light::fire(Spot at, float width, float high, Colour colour, float moment) {
    each(
        at.x - width / 2, at.y - high, at.x + width / 2, at.y + high * 0.2f,
        [&](float x, float y) {
            const float side = (x - at.x) / width * 2, up = (at.y - y) / high, air = std::max(0.f, up + 0.08f);
            const float along = side * width / high + at.x * 0.37f + 300;  // fires beside each other differ
            // round below and narrow above; the higher, the more the air bends and tears it
            const float foot = std::clamp((up + 0.16f) * 3.4f, 0.f, 1.f),
                        body = std::sqrt(foot * (2 - foot)) * (1 - 0.8f * std::max(0.f, up));
            // The sway is scaled by air, so the foot stands still while the tip bends most.
            const float bent = side + (rising(along * 1.5f, up * 2.2f, moment, 3, 11) - 0.5f) * 1.9f * air;
            const float torn =
                rising(along * 3.6f, up * 3, moment, 4, 5) * 0.65f + rising(along * 8, up * 6, moment, 8, 8) * 0.35f;
            // What is left of the body's half width at this distance, less a loss that grows with
            // height and is smaller where torn is high.
            const float heat = body - std::abs(bent) - 2.7f * air * (0.82f + 0.2f * air - torn) + 0.3f * (torn - 0.5f);
            // The last factors reach 0 at the top and at both sides, so the box cuts no flame off
            // there.
            return std::clamp(heat * 2.6f, 0.f, 1.f) * std::min(1.f, 0.15f + 2 * torn * torn) *
                   std::min({1 - 0.5f * air, 3 * (1 - up), 4 * (1 - std::abs(side))});
        },
        colour);
}

void Light::shard(Spot base, Spot tip, float width, Colour colour) {
    const float dx = tip.x - base.x, dy = tip.y - base.y, length = std::max(std::hypot(dx, dy), 1.f);
    const auto amount = [&](float x, float y) {
        const float along = ((x - base.x) * dx + (y - base.y) * dy) / length / length;
        // Unlike in thorn, this keeps its sign, which tells the bright side from the dark one, and
        // is in pixels.
        const float across = ((x - base.x) * dy - (y - base.y) * dx) / length;
        // thickest at a third of its length
        const float half = width * (along < 0.33f ? 0.5f + along * 1.5f : (1 - along) * 1.5f);
        if (along < 0 || along > 1) return 0.f;
        // its rims, its ridge and its point end within a pixel: screens show it larger
        const auto soft = [](float over) { return std::clamp(over + 0.5f, 0.f, 1.f); };
        // Where the shard is thinner than half a pixel to each side, 2 * half dims it, so the
        // point fades out.
        const float inside = half - std::abs(across), cover = soft(inside) * std::min(1.f, 2 * half);
        // The positive side gets 0.9 and the other 0.38; the outer quarter of the thickness gets
        // up to 0.5 more as a bright rim.
        return cover * (std::lerp(0.38f, 0.9f, soft(across)) + 0.5f * soft(half * 0.25f - inside));
    };
    each(std::min(base.x, tip.x) - width, std::min(base.y, tip.y) - width, std::max(base.x, tip.x) + width,
         std::max(base.y, tip.y) + width, amount, colour);
}

Cel Light::cel() const {
    Cel result{Picture(width_, height_), left_, top_};
    for (size_t i = 0; i < px_.size(); ++i) {
        // Bends any sum below 1: light of 0.5 gives 0.65, 1 gives 0.88 and 2 gives 0.985.
        const auto film = [](float light) { return 1 - std::exp(-2.1f * light); };
        const Colour& light = px_[i];
        const float most = std::max({light.r, light.g, light.b}), top = film(most);
        // Dark pixels are left out before the divisions by most and top, which would be 0 where no
        // light fell.
        if (top < 0.012f) continue;
        constexpr float pale = 0.5f;  // the rest keeps the light's own colour
        // Halfway between the true ratio and the bent one. For light (2, 1, 0), green is between
        // 0.5 and 0.89, so 177 beside a red of 255; in faint light both ratios nearly agree and
        // the colour stays.
        const auto byte = [&](float v) { return uint8_t(std::lerp(v / most, film(v) / top, pale) * 255 + 0.5f); };
        result.picture.px[i] = {byte(light.r), byte(light.g), byte(light.b), uint8_t(top * 255 + 0.5f)};
    }
    return result;
}

}  // namespace art
