/*
 * Makes new skin textures from existing ones, pixel by pixel. One way goes through the mesh:
 * repainted walks over the faces and hands each pixel's place on the body and its colour to a
 * callback, and stripedLegs has the signature such a callback needs. The other two functions work
 * on the flat texture, where plainFur closes dark stripes with the fur around them and dyedFur
 * recolours pixels by how orange they are. The input texture or model is left as it was.
 */
#include "art/figures/model/Pelts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Raster.h"

namespace art {

std::shared_ptr<const Texture> repainted(const Still& rest, const std::function<Colour(Vec at, Colour own)>& painted) {
    constexpr int size = 1024;
    const Coat& hide = rest.coats.at(0);
    Picture picture(size, size);
    // The order matters: the doubled triangles spill over their neighbours, and the second pass,
    // at true size, paints over what they covered.
    for (const float grown : {2.f, 1.f})  // first a little over the edges of its pieces, or seams would show
        for (const auto& face : rest.faces) {
            if (face.coat != 0) continue;
            std::array<Still::Corner, 3> c;
            for (size_t i = 0; i < 3; ++i) c[i] = rest.corners[face.corners[i]];
            const float u = (c[0].u + c[1].u + c[2].u) / 3, v = (c[0].v + c[1].v + c[2].v) / 3;
            const Vec middle = (c[0].at + c[1].at + c[2].at) * (1 / 3.f);
            Corner p[3];
            for (size_t i = 0; i < 3; ++i) {
                c[i].u = std::lerp(u, c[i].u, grown), c[i].v = std::lerp(v, c[i].v, grown);
                c[i].at = mix(middle, c[i].at, grown);
                // All three corners lose the whole part of the centre's u and v, not of their own,
                // so no triangle is torn across the border: with a centre at 1.3, a corner at 1.4
                // lands on 0.4 * 1024 = 409.6.
                p[i] = {(c[i].u - std::floor(u)) * size, (c[i].v - std::floor(v)) * size, 0};
            }
            each(p, size, size, [&](size_t at, float wb, float wc) {
                const float wa = 1 - wb - wc;
                const auto between = [&](float a, float b, float d) { return a * wa + b * wb + d * wc; };
                const auto own = hide.at(between(c[0].u, c[1].u, c[2].u), between(c[0].v, c[1].v, c[2].v),
                                         between(c[0].u2, c[1].u2, c[2].u2), 0, 0);
                picture.at(int(at) % size, int(at) / size) =
                    pixelOf(painted(c[0].at * wa + c[1].at * wb + c[2].at * wc, {own.r, own.g, own.b}));
            });
        }
    return Texture::of(std::move(picture));
}

// Stripes repeat every 0.19 of distance from a point on the flank: at 0.095 wave is 0, the middle
// of a stripe, and at 0.19 it is 1. Noise bends them and varies their width. leg is a product, so
// one factor of 0 is enough to return the own colour.
Colour stripedLegs(Vec at, Colour own) {
    const float y = at.y, z = at.z, side = std::abs(at.x);
    const float leg = softly(0.45f, 0.62f, z) * softly(1.72f, 1.50f, z) * softly(2.25f, 1.75f, y);
    if (leg <= 0) return own;
    // they lie around a place on the flank: upright on the shoulder, across the leg
    const float far = std::hypot(z - 0.1f, y - 1.95f) + 0.10f * (mottle(3 * z + 9, 3 * y, 5) - 0.5f) +
                      0.04f * (mottle(11 * z, 11 * y + 5, 8) - 0.5f),
                wave = std::abs(std::fmod(far / 0.19f, 1.f) - 0.5f) * 2,  // 0 in the middle of each
        thick = 0.62f * mottle(4 * z + 2 * side, 5 * y, 11) + 0.08f, stripe = softly(thick, thick - 0.16f, wave);
    const float light = 0.3f * own.r + 0.59f * own.g + 0.11f * own.b,
                paw = softly(0.42f, 0.26f, y + 0.10f * mottle(14 * z, 9 * side, 3));
    // Gaps between toes lie where the quotient is whole: side 0.08 gives 0.18 / 0.09 = 2, so
    // between is 0.5, its highest.
    const float between = std::abs(std::fmod((side + 0.1f) / 0.09f, 1.f) - 0.5f),  // four toes
        toes = softly(0.36f, 0.5f, between) * softly(1.18f, 1.34f, z) * softly(0.02f, 0.08f, y);
    own = clay::mixed(own, Colour{0.90f, 0.86f, 0.80f} * (std::min(1.f, 0.3f + 0.9f * light) * (1 - 0.7f * toes)),
                      paw * leg);
    return clay::mixed(own, {0.11f, 0.07f, 0.07f}, stripe * leg * (1 - paw));
}

std::shared_ptr<const Texture> plainFur(const Texture& skin, Colour fur) {
    constexpr int reach = 7;
    const int w = skin.width(), h = skin.height();
    struct Tone {
        float light, white;
    };
    std::vector<Tone> tones(size_t(w) * size_t(h));
    const auto own = [&](int x, int y) { return skin.at((float(x) + 0.5f) / float(w), (float(y) + 0.5f) / float(h)); };
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const auto c = own(x, y);
            tones[size_t(y * w + x)] = {0.3f * c.r + 0.59f * c.g + 0.11f * c.b, std::min({c.r, c.g, c.b})};
        }
    // Growing and then shrinking closes dark stripes narrower than the window of 15 pixels: one of
    // 10 is covered from both sides and does not return, one of 20 shrinks to 6 and grows back to
    // 20.
    const auto spread = [&](int step, int length, bool grows) {  // the lightest or the darkest of its neighbours
        // Reads come from this copy; reading tones itself would carry a value further than reach.
        const std::vector<Tone> before = tones;
        for (int i = 0; i < w * h; ++i)
            for (int by = -reach; by <= reach; ++by) {
                const int place = i / step % length + by;
                if (place < 0 || place >= length) continue;
                const Tone& other = before[size_t(i + by * step)];
                Tone& tone = tones[size_t(i)];
                const auto pick = [&](float a, float b) { return grows ? std::max(a, b) : std::min(a, b); };
                tone = {pick(tone.light, other.light), pick(tone.white, other.white)};
            }
    };
    for (const bool grows : {true, false}) spread(1, w, grows), spread(w, h, grows);
    Picture picture(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const auto c = own(x, y);
            const float u = float(x) / float(w), v = float(y) / float(h);
            // Rises from 0 at the edge of the rectangle to 1 at 0.012 inside, so 0.006 gives 0.5.
            // A left of -1 means no fade at that border.
            const auto within = [&](float left, float top, float right, float bottom) {
                const float far = std::min({u - left, right - u, v - top, bottom - v});
                return std::clamp(far / 0.012f, 0.f, 1.f);
            };
            const float kept = std::max({within(0.800f, 0.148f, 0.872f, 0.205f), within(0.46f, 0.17f, 0.745f, 0.37f),
                                         within(0.72f, 0.262f, 0.80f, 0.36f), within(-1, 0.06f, 0.085f, 0.28f)});
            const Tone& tone = tones[size_t(y * w + x)];
            const float strand = mottle(u * 150, v * 60, 3) + 0.6f * mottle(u * 320, v * 130, 5) - 0.8f,
                        white = 0.6f * std::clamp((tone.white - 0.50f) * 3, 0.f, 1.f);
            const Colour plain = (fur * (1 - white) + Colour::of(0xf4e4c4) * white) *
                                 ((0.45f + 0.80f * tone.light * (1 - 0.35f * white)) *
                                  (0.92f + 0.40f * strand + 0.32f * (mottle(u * 14, v * 14, 9) - 0.5f)));
            Pixel& p = picture.at(x, y) = pixelOf(plain * (1 - kept) + Colour{c.r, c.g, c.b} * kept);
            p.a = uint8_t(255 * c.a + 0.5f);
        }
    return Texture::of(std::move(picture));
}

std::shared_ptr<const Texture> dyedFur(const Texture& skin, Colour fur) {
    Picture picture(skin.width(), skin.height());
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x) {
            const auto own = skin.at((float(x) + 0.5f) / float(picture.w), (float(y) + 0.5f) / float(picture.h));
            // The floor of 0.1 keeps near-black pixels from a division by zero and from counting
            // as strongly orange: red 0.04 and blue 0.02 give 0.2, not 0.5.
            const float orange = softly(0.12f, 0.45f, (own.r - own.b) / std::max(own.r, 0.1f)),
                        light = 0.3f * own.r + 0.59f * own.g + 0.11f * own.b,
                        dyed = light * (2.6f - 1.6f * light);  // pale fur must not shine
            picture.at(x, y) = pixelOf(Colour{own.r, own.g, own.b} * (1 - orange) + fur * (dyed * orange));
        }
    return Texture::of(std::move(picture));
}

}  // namespace art
