// Magpies that build a bridge over the river of stars.
#include "art/sheets/kinds/Magpies.h"

#include <cairo/cairo.h>

#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Vec.h"
#include "art/figures/Light.h"
#include "art/sheets/kinds/Sitter.h"

namespace art {
namespace {

constexpr Tint kBlack{0x10131fu}, kBlue{0x2c5cc0u}, kTeal{0x2aa6a8u}, kWhite{0xf6f8ffu}, kShade{0xa9b8dcu},
    kEdge{0x05070du};

/// How a bird flies. It looks along +x, its wings reach along z, and it is seen from above.
struct Flight {
    float lift = 0.35f;  // of its wings
    float turn = 0;      // toward whoever looks
    float bank = 0;      // to its side
    // In radians: half of pi looks straight down on a level bird, 0 looks at it from the side.
    float above = 0.95f;
};

/// Draws one bird; its wings are two long.
class Bird {
public:
    Bird(cairo_t* k, const Flight& flight) : k_(k), flight_(flight) {}

    // Painted from back to front; nothing but this order hides one part behind another.
    void draw() { wing(-1), tail(), wing(1), body(); }

private:
    using Line = std::vector<Vec>;

    std::pair<double, double> seen(Vec v) const {
        // Bank comes before turn, so the bird rolls about its own length and not about the
        // picture's x axis.
        v = turned(v, {1, 0, 0}, flight_.bank);
        v = turned(v, {0, 1, 0}, -flight_.turn);
        // A parallel view with y pointing down, as in cairo, so height is subtracted. For a level
        // bird at above = 0.95, a point 1 high moves up by 0.58 and a point at z = 1 moves down by
        // 0.81.
        return {v.x, v.z * std::sin(flight_.above) - v.y * std::cos(flight_.above)};
    }
    void path(const Line& line) {
        cairo_new_path(k_);
        for (const Vec& v : line) {
            const auto [x, y] = seen(v);
            cairo_line_to(k_, x, y);
        }
        cairo_close_path(k_);
    }
    /// Colours along a way, each at its part of it.
    void fill(Vec from, Vec to, std::initializer_list<std::pair<float, Tint>> colours) {
        const auto [x0, y0] = seen(from);
        const auto [x1, y1] = seen(to);
        cairo_pattern_t* p = cairo_pattern_create_linear(x0, y0, x1, y1);
        for (const auto& [at, c] : colours) cairo_pattern_add_color_stop_rgba(p, at, c.r, c.g, c.b, c.a);
        // The path is kept for edge(), whose stroke empties it. Destroying the pattern drops just
        // this reference; the context holds its own for as long as it is the source.
        cairo_set_source(k_, p), cairo_fill_preserve(k_), cairo_pattern_destroy(p);
    }
    void edge(float width, Tint c) {
        cairo_set_source_rgba(k_, c.r, c.g, c.b, c.a), cairo_set_line_width(k_, width), cairo_stroke(k_);
    }

    /// From `root` along `way`, lifted by `on`; `bend` curves it sideways.
    template <typename On>
    Line feather(float x, float z, float angle, float length, float half, const On& on, float bend = 0,
                 float side = 1) const {
        Line left, right;
        for (int i = 0; i <= 14; ++i) {
            // The feather has 0.76 of its half width at the root, all of it about a third of the
            // way along, and 0.15 at the end. Stopping at 0.985 keeps the tip blunt and the sine
            // above 0.
            const float t = float(i) / 14, a = angle + bend * t,
                        wide = half * std::pow(std::sin(pi * std::min(0.985f, 0.22f + 0.77f * t)), 0.62f);
            // An angle of 0 points straight back and half of pi straight out; `on` then lifts this
            // flat place onto the bird's surface.
            const float cx = x - std::cos(a) * length * t, cz = z + std::sin(a) * length * t;
            left.push_back(on(cx - std::sin(a) * wide * side, cz - std::cos(a) * wide * side));
            right.push_back(on(cx + std::sin(a) * wide * side, cz + std::cos(a) * wide * side));
        }
        left.insert(left.end(), right.rbegin(), right.rend());
        return left;
    }

    void wing(float k) {
        const float lift = flight_.lift;
        const auto on = [=](float x, float z) {  // the wing's surface: steep at the shoulder, flatter outside
            const float a = std::max(0.f, z);
            // The square root shortens the wing's reach as it rises, to 0.89 at a lift of 0.6.
            // lift must stay below about 1.29, or the root would be taken of a negative number.
            // Where z is below 0, as feathers spread past the shoulder, a adds no lift.
            return Vec{x, 0.05f + lift * (a - 0.28f * a * a), k * (0.07f + z * std::sqrt(1 - 0.6f * lift * lift))};
        };
        const auto lead = [](float s) { return 0.20f + 0.17f * std::sin(pi * std::min(1.f, s * 1.7f) * 0.62f); };
        const auto lay = [&](float x, float z, float angle, float length, float half, float bend,
                             std::initializer_list<std::pair<float, Tint>> colours) {
            path(feather(x, z, angle, length, half, on, bend));
            fill(on(x, z), on(x - std::cos(angle) * length, z + std::sin(angle) * length), colours);
            edge(0.010f, kEdge.with(0.75f));
        };
        // the hand: white fingers with black tips, the outermost first
        for (int i = 9; i >= 0; --i) {
            // t is 1 for the outermost finger. The angles spread from 0.16, almost straight back,
            // to 1.36, almost straight out.
            const float t = float(i) / 9, angle = 0.16f + 1.20f * std::pow(t, 1.15f),
                        length = 0.50f + 0.10f * std::sin(pi * (0.1f + 0.7f * t));
            const float x = lead(0.5f) - 0.10f + 0.08f * t, z = 0.40f + 0.13f * t;
            lay(x, z, angle, length, 0.058f, 0.10f, {{0, kBlack}, {1, kBlack}});
            // A smaller white feather on the black one: it starts a tenth of the way along and
            // ends at 0.1 + 0.76 = 0.86, so a black tip and dark margins remain.
            path(feather(x - std::cos(angle) * length * 0.1f, z + std::sin(angle) * length * 0.1f, angle,
                         length * 0.76f, 0.040f, on, 0.10f));
            fill(on(x, z), on(x - std::cos(angle) * length, z + std::sin(angle) * length),
                 {{0, kShade}, {0.35f, kWhite}, {0.8f, kWhite}});
            cairo_new_path(k_);
        }
        // the arm: blue ones, in gloss
        for (int i = 7; i >= 0; --i) {
            const float t = float(i) / 7;
            // These lie over the roots of the fingers, and the shorter, darker ones that follow
            // lie over theirs, like tiles on a roof.
            lay(lead(0.1f + 0.4f * t) - 0.12f, 0.05f + 0.40f * t, 0.02f + 0.14f * t, 0.46f + 0.05f * t, 0.050f, 0.04f,
                {{0, kBlack}, {0.55f, kBlue}, {0.85f, kTeal}, {1, kBlack}});
        }
        for (int i = 9; i >= 0; --i) {
            const float t = float(i) / 9;
            lay(lead(0.05f + 0.5f * t) - 0.04f, 0.03f + 0.50f * t, 0.02f + 0.35f * t * t, 0.25f, 0.046f, 0,
                {{0, kBlack}, {0.7f, mix(kBlack, kBlue, 0.7f)}, {1, kBlack}});
        }
        Line front;  // the dark fore edge
        for (int i = 0; i <= 20; ++i) front.push_back(on(lead(float(i) / 20 * 0.56f) + 0.012f, float(i) / 20 * 0.60f));
        for (int i = 20; i >= 0; --i)
            front.push_back(
                on(lead(float(i) / 20 * 0.56f) - 0.13f * (1 - 0.6f * float(i) / 20), float(i) / 20 * 0.56f));
        path(front);
        fill(on(0.36f, 0.2f), on(0.12f, 0.2f), {{0, mix(kBlack, kBlue, 0.45f)}, {0.6f, kBlack}});
        // the white shoulder
        path(feather(0.20f, 0.075f, 0.16f, 0.48f, 0.105f, on, 0.12f));
        fill(on(0.22f, 0.1f), on(-0.26f, 0.1f), {{0, kWhite}, {0.7f, kWhite}, {1, kShade}});
        cairo_new_path(k_);
    }

    void tail() {
        const auto on = [](float x, float z) { return Vec{x, 0.02f, z}; };
        for (const int i : {-4, 4, -3, 3, -2, 2, -1, 1, 0}) {
            // The loop goes from the outermost pair to the middle, so the middle feather, 0.90
            // long against 0.54 at the sides, ends up on top.
            const float side = float(i) / 4, length = 0.90f - 0.36f * std::abs(side), angle = 0.20f * side;
            path(feather(-0.28f, 0.025f * side, angle, length, 0.052f, on));
            fill(on(-0.28f, 0), on(-0.28f - length, 0),
                 {{0, kBlack}, {0.45f, kBlue}, {0.78f, kTeal}, {0.93f, mix(kBlue, kBlack, 0.4f)}, {1, kBlack}});
            edge(0.010f, kEdge.with(0.8f));
        }
    }

    void body() {
        const auto round = [&](float from, float to, float half, float y, float lean) {
            Line line;
            for (int i = 0; i < 40; ++i) {
                const float a = 2 * pi * float(i) / 40, c = std::cos(a);
                // A positive lean widens the end at `to` and narrows the other, which makes the
                // body fuller in front; the head's -0.12 narrows it towards the bill.
                line.push_back({(from + to) / 2 + (to - from) / 2 * c, y, half * std::sin(a) * (1 + lean * c)});
            }
            return line;
        };
        path(round(-0.42f, 0.42f, 0.135f, 0.09f, 0.25f));
        fill({0, 0.09f, -0.14f}, {0, 0.09f, 0.14f}, {{0, mix(kBlack, kBlue, 0.55f)}, {0.4f, kBlack}, {1, kEdge}});
        edge(0.008f, kEdge);
        path({{0.60f, 0.10f, -0.035f}, {0.76f, 0.07f, 0}, {0.60f, 0.10f, 0.035f}});  // bill
        fill({0.6f, 0.1f, -0.03f}, {0.6f, 0.1f, 0.03f}, {{0, Tint(0x5a6070u)}, {1, kEdge}});
        path(round(0.32f, 0.64f, 0.118f, 0.12f, -0.12f));
        fill({0.5f, 0.12f, -0.12f}, {0.45f, 0.12f, 0.12f},
             {{0, mix(kBlack, kBlue, 0.75f)}, {0.45f, kBlack}, {1, kEdge}});
        for (const float k : {-1.f, 1.f}) {
            const auto [x, y] = seen({0.54f, 0.13f, 0.075f * k});
            // fill() leaves its path in place. Without a new one, cairo would draw a line from
            // there to the circle of the eye, and fill that too.
            cairo_new_path(k_), cairo_arc(k_, x, y, 0.014, 0, 2 * pi);
            cairo_set_source_rgb(k_, 1, 0.92, 0.7), cairo_fill(k_);
        }
    }

    cairo_t* k_;
    Flight flight_;
};

// The tail reaches 1.18 behind the bird's origin and the bill 0.76 before it, so the origin lies a
// little right of centre: 1.62 from the left and 1.38 from the right.
constexpr float kBox = 3, kMiddle = 0.54f;  // the picture's side in wings, and where in it the bird is

/// `pixels` for a wing.
Picture magpie(const Flight& flight, float pixels) {
    const int side = int(pixels * kBox);
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, side, side);
    cairo_t* k = cairo_create(surface);
    // The order matters: the shift is in pixels, and after it one unit is a wing, for line widths
    // as well.
    cairo_translate(k, side * kMiddle, side * 0.5), cairo_scale(k, pixels, pixels);
    Bird(k, flight).draw();
    cairo_destroy(k), cairo_surface_flush(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    Picture picture(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const unsigned char* p = data + y * stride + x * 4;
            // Cairo stores colours multiplied by alpha, and dividing undoes that: 64 at alpha 128
            // gives 127. Alpha 0 would divide by zero, so those pixels keep what Picture starts
            // with.
            if (const int a = p[3]) {
                const auto byte = [a](int v) { return uint8_t(std::min(255, v * 255 / a)); };
                picture.at(x, y) = {byte(p[2]), byte(p[1]), byte(p[0]), uint8_t(a)};
            }
        }
    cairo_surface_destroy(surface);
    return picture;
}

/// Places a bird by its middle; a wing is `size` long. Who flies further away is paler.
void fly(Canvas& c, const Flight& flight, float x, float y, float size, bool toLeft = false, float haze = 0) {
    // Rendered at the canvas's own pixels, so that the box of size * kBox points below needs next
    // to no scaling.
    Picture bird = magpie(flight, size * float(c.detail()));
    if (toLeft) bird = bird.mirrored();
    for (Pixel& p : bird.px) {
        const auto far = [haze](uint8_t v, int air) { return uint8_t(std::lerp(float(v), float(air), haze)); };
        p = {far(p.r, 0x74), far(p.g, 0x86), far(p.b, 0xd8), p.a};
    }
    // Mirroring moves the bird's origin from 0.54 to 0.46 of the box. left has to follow, or birds
    // of the two directions would not be placed by the same point.
    const float box = size * kBox, left = x - box * (toLeft ? 1 - kMiddle : kMiddle), top = y - box / 2;
    Picture light = bird;  // of the moon, along its upper edges: black birds fly at night
    for (Pixel& p : light.px) p = {0xc4, 0xd6, 0xff, p.a};
    // Pale outlines, one point higher, go under the bird, which leaves a thin fringe along its
    // upper edges. Haze weakens them.
    for (const float aside : {-0.8f, 0.f, 0.8f})
        c.picture(light, left + aside, top - 1, box, box, 0, 0.4f * (1 - haze));
    c.picture(bird, left, top, box, box);
}

/// A bank of cloud in the light of the moon.
Painted bank(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h();
    const Tint dark(0x4c4a98u), middle(0x9c9ee0u), bright(0xf6f4ffu);
    struct Puff {
        float x, y, r;
    };
    std::vector<Puff> puffs;
    for (int i = 0; i < 34; ++i) {
        const float t = chance(i, 71), near = std::sin(pi * (0.08f + 0.84f * t));
        puffs.push_back({w * (0.14f + 0.72f * t), h * (0.42f + 0.26f * float(i) / 34 + 0.08f * chance(i, 72)),
                         h * (0.10f + 0.17f * near * (0.5f + 0.5f * chance(i, 73)))});
    }
    c.paint([&](float x, float y) {
        // Noise moves the point before it is tested against the puffs, which gives their round
        // shapes ragged edges.
        const float wx = x + 7 * layeredNoise(x / 22, y / 22, 4, 81), wy = y + 7 * layeredNoise(x / 22, y / 22, 4, 82);
        Tint all(0, 0, 0, 0);
        for (const Puff& p : puffs) {
            const float dx = (wx - p.x) / p.r, dy = (wy - p.y) / p.r, far = dx * dx + dy * dy;
            if (far >= 1) continue;
            // far is already a square, so up is the height of a ball over this point. cover is
            // full while far is below about 0.55.
            const float cover = std::min(1.f, (1 - far) * 2.2f), up = std::sqrt(1 - far),
                        lit = std::clamp(0.42f - 0.50f * dy - 0.16f * dx + 0.22f * up, 0.f, 1.f);
            const Tint tone = lit < 0.5f ? mix(dark, middle, lit * 2) : mix(middle, bright, lit * 2 - 1);
            // Starting from the puff's own tone without alpha keeps the empty black from darkening
            // the first soft edge.
            all = mix(all.a > 0 ? all : tone.with(0), tone.with(1), cover);
        }
        return all.with(all.a * std::clamp((h - y) / (h * 0.30f), 0.f, 1.f));
    });
    return {c.finished(), {}};
}

/// The whole bridge at night, and two who meet on it: birds wing to wing carry them.
Painted meeting(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), middle = w / 2;
    const Kind river = kinds().at("milkyway");
    const Entry night{.w = e.w, .h = e.h, .values = {{"moon", "0.5"}, {"high", "0.31"}, {"size", "0.29"}}};
    c.picture(river(night).picture, 0, 0, w, h);
    const auto way = [&](float out) { return h * (0.47f + 0.11f * out * out); };
    // toward the viewer, their heads a little to the middle: so one sees both wings of each
    const auto row = [&](int count, float low, float size, float haze, int seed) {
        for (int i = count; i-- > 0;)  // the middle, where they stand, lies above the others
            for (const bool toLeft : {false, true}) {
                // Odd seeds move the birds by half a place, so the rows are staggered. The even
                // one has a bird right in the middle, and the next line keeps it from being drawn
                // twice.
                const float out = (float(i) + (seed % 2 ? 0.5f : 0.f)) / (float(count) - 0.7f);
                if (out == 0 && toLeft) continue;
                const Flight flight{.lift = 0.10f + 0.16f * chance(i, seed),
                                    .turn = 1.25f - 0.25f * out + 0.12f * (chance(i, seed + 2) - 0.5f),
                                    .bank = 0.10f * (chance(i, seed + 1) - 0.5f),
                                    .above = 0.66f};
                // Birds left of the middle look right and the others left. Both take the same
                // chances, so the two halves mirror each other.
                fly(c, flight, middle + (toLeft ? out : -out) * w * 0.54f, way(out) + h * low, size, toLeft, haze);
            }
    };
    row(5, -0.02f, 56, 0.58f, 11), row(5, 0.06f, 68, 0.30f, 22), row(5, 0.16f, 80, 0, 33);
    const std::string who = e.value("bust");
    // Two names with a comma between them. Without a comma, npos + 1 wraps to 0 and both figures
    // get the whole value.
    const size_t comma = who.find(',');
    constexpr float kTall = 1.75f, kApart = 0.72f, kTurn = 0.95f;
    // kTall and kApart are in the figures' own measure, and step is half their distance in points:
    // for h = 400 it is 0.36 / 1.75 * 208, about 43.
    const float tall = h * 0.52f, step = kApart / 2 / kTall * tall, floor = way(0) + 0.17f * h;
    c.paint([&](float x, float y) {  // where they stand
        const float aside = std::abs(x - middle) - step;
        const float far = std::hypot(aside / (0.24f * tall), (y - floor) / (0.055f * tall));
        return Tint(0x02030a, 0.85f * std::clamp(1.5f * (1 - far), 0.f, 1.f));
    });
    Sitter lovers(who.substr(0, comma), kTurn, kTurn, Sitter::Hands::Offer);  // her hands lie in his
    lovers.join(Sitter(who.substr(comma + 1), -kTurn, -kTurn, Sitter::Hands::Lay), kApart);
    // Rendered at 1.5 pixels for a point, in the same proportions as the 2 by 1.2 box below. The
    // first figure stands at the origin and the second kApart beside it, so the origin moves left
    // by step to centre the pair.
    const Picture both =
        lovers.seen(int(tall * 3), int(tall * 1.8f), tall / kTall * 1.5f, 0.5f - step / (2 * tall), 0.2f);
    c.picture(both, middle - tall, floor - tall * 1.16f, 2 * tall, tall * 1.2f);
    return {c.finished(), {}};
}

}  // namespace

Painted magpieBridge(const Entry& e) {
    // Tested in this order, bank wins over bust and bust over flat; an entry with none of them
    // gets the beating wings.
    if (e.has("bank")) return bank(e);
    if (!e.value("bust").empty()) return meeting(e);
    Canvas c(e.w, e.h, 3);
    if (e.has("flat")) {  // wings that one can walk on
        const float aside = e.step % 2 ? -1.f : 1.f;
        fly(c, {.lift = 0.03f, .turn = 0.14f * aside, .bank = 0.05f * aside, .above = 0.54f}, c.w() * 0.57f,
            c.h() * 0.51f, c.w() * 0.41f);
        return {c.finished(), {}};
    }
    // Runs from 0 to 1 over the steps, and max() keeps a single step from dividing by zero. With 5
    // steps, step 2 gives 0.5 and a lift of 0.325.
    const float beat = float(e.step) / float(std::max(1, e.steps - 1));  // back through all of them
    fly(c, {.lift = 0.05f + 0.55f * beat}, c.w() * 0.57f, c.h() * 0.53f, c.h() * 0.44f);
    return {c.finished(), {}};
}

}  // namespace art
