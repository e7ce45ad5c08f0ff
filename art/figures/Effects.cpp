// Effects of light from recipes: layers of light over each other, one entry or several to an effect.
#include "art/figures/Effects.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <optional>
#include <sstream>
#include <utility>

#include "art/common/Numbers.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Marks.h"

namespace art {
namespace {

// One row of the recipe. Its layers are painted in the order written, the first lowest. effectJobs
// fills the fields by position, so their order here must match its braces.
struct Entry {
    std::string name;
    int frames = 12, interval = 4;
    bool once = false;
    std::vector<EffectLayer> layers;
};

/// kind:colour:size[:x,y]
std::optional<EffectLayer> parseLayer(const std::string& word) {
    std::istringstream in(word);
    std::string kind, look, size, x, y;
    // Fewer than three fields make no layer, and effectJobs then leaves the word out; a size or
    // colour that doesn't begin with a number throws instead.
    if (!std::getline(in, kind, ':') || !std::getline(in, look, ':') || !std::getline(in, size, ':')) return {};
    EffectLayer layer{kind, Colour::of(uint32_t(std::stoul(look, nullptr, 16))), std::stof(size), {}};
    // The place counts only with both halves: "shade:000000:80:0,20" is 80 large at {0, 20}, while
    // a lone "10" without a comma leaves it at its default.
    if (std::getline(in, x, ',') && std::getline(in, y)) layer.at = {std::stof(x), std::stof(y)};
    return layer;
}

/// A dark edge all around: a sign is read on any ground, and so is the way of a blade.
Cel withRim(const Cel& cel, Pixel colour, float wide) {
    const int reach = int(std::ceil(wide));
    // The picture grows by `reach` on each side and its origin moves back as far, so the drawing
    // itself stays put: 2.2 wide gives a reach of 3 and a picture 6 pixels wider and higher.
    Cel rim{Picture(cel.picture.w + 2 * reach, cel.picture.h + 2 * reach), cel.x - reach, cel.y - reach};
    for (int y = 0; y < cel.picture.h; ++y)
        for (int x = 0; x < cel.picture.w; ++x) {
            const float there = float(cel.picture.at(x, y).a);
            // A clear pixel casts no edge; testing `there` here skips its whole neighbourhood.
            for (int dy = -reach; there > 0 && dy <= reach; ++dy)
                for (int dx = -reach; dx <= reach; ++dx) {
                    // Full up to half a pixel inside `wide`, gone half a pixel outside, for a
                    // smooth edge: with 2.2 a neighbour 2 pixels away gets 0.7 and one 3 away
                    // nothing.
                    const float near = std::clamp(wide + 0.5f - std::hypot(float(dx), float(dy)), 0.f, 1.f);
                    Pixel& px = rim.picture.at(x + dx + reach, y + dy + reach);
                    // The strongest neighbour decides. Were the shares added, the edge would grow
                    // harder where the drawing is thick and overflow its byte.
                    px = {colour.r, colour.g, colour.b, std::max(px.a, uint8_t(near * there))};
                }
        }
    return over(rim, cel);
}

// Paints one entry, moment by moment. The canvas is measured once for all its layers, so that
// every frame has the same room.
class EffectPainter {
public:
    explicit EffectPainter(const std::vector<EffectLayer>& layers) : layers_(layers) {
        float reach = 0;
        for (const EffectLayer& l : layers)
            reach = std::max(reach, l.size * 1.2f + std::max(std::abs(l.at.x), std::abs(l.at.y)) + 24);
        side_ = int(reach);
    }
    // Neighbouring layers of light gather on one canvas. A solid layer or a blade ends the
    // gathering: the light so far is laid down, the solid goes over it, and later light starts on
    // a fresh canvas above. Nothing is returned when a layer's kind is unknown, and paint gives up
    // on that.
    std::optional<Cel> draw(const Moment& now) const {
        std::optional<Cel> whole;
        Light light = dark();
        for (const EffectLayer& layer : layers_) {
            // An empty result from drawSolid means only that the kind is not one of its own, so
            // drawLayer gets its turn below. An empty blade was refused by drawLayer already and
            // ends there as well.
            const auto solid = layer.directional() ? drawBlade(layer, now) : drawSolid(layer, now);
            if (!solid) {
                if (!drawLayer(light, layer, now)) return {};
                continue;
            }
            whole = over(whole ? over(*whole, light.cel()) : light.cel(), *solid);
            // Without a fresh canvas the light below the solid would be laid down once more above
            // it.
            light = dark();
        }
        return whole ? over(*whole, light.cel()) : light.cel();
    }

private:
    // It begins twice as far above the origin as to the left of it. All canvases of a painter are
    // alike, whatever the layer.
    Light dark() const { return {-side_, -2 * side_, side_, side_}; }

    /// Light alone is lost on pale ground: the way of a blade has a deep edge of its own colour.
    std::optional<Cel> drawBlade(const EffectLayer& layer, const Moment& now) const {
        // Colours run from 0 to 1, so this scales them to bytes at 40 percent: a full channel
        // becomes 102.
        constexpr float deep = 0.4f * 255, wide = 3;
        Light light = dark();
        if (!drawLayer(light, layer, now)) return {};
        const Colour c = layer.colour * deep;
        return withRim(light.cel(), {uint8_t(c.r), uint8_t(c.g), uint8_t(c.b), 255}, wide);
    }

    /// What is written on a talisman: "by order" (敕令), and a flourish that winds down. Between the edges -1 and 1, from
    /// the head 0 to the end 1.
    static bool isWritten(float u, float v, float high, float half) {
        struct Stroke {
            Spot from, to;
        };
        // Asked for every pixel of the paper, so the strokes are worked out once, at the first
        // call. The language guards this start even when jobs run side by side.
        static const std::vector<Stroke> strokes = [] {
            using Lines = std::vector<std::vector<Spot>>;  // in a square of 100, as they are written
            const Lines order = {{{2, 20}, {47, 20}},
                                 {{8, 56}, {8, 36}, {42, 36}, {42, 56}, {8, 56}},
                                 {{25, 0}, {25, 100}},
                                 {{24, 60}, {14, 76}, {0, 88}},
                                 {{27, 60}, {46, 80}},
                                 {{68, 0}, {63, 18}, {53, 34}},
                                 {{63, 21}, {100, 21}},
                                 {{88, 22}, {78, 62}, {50, 100}},
                                 {{60, 38}, {76, 74}, {100, 100}}},
                        decree = {{{50, 0}, {30, 28}, {0, 48}},
                                  {{50, 0}, {70, 28}, {100, 48}},
                                  {{34, 40}, {66, 40}},
                                  {{18, 60}, {80, 60}, {54, 82}},
                                  {{38, 74}, {62, 100}}};
            std::vector<Stroke> all;
            const auto write = [&](const Lines& lines, float top, float size) {
                // From the square to the paper: x 0 to 100 becomes -0.725 to 0.725, inside the
                // frame line at 0.91; y fills `size` from `top`, so the first sign covers 0.05 to
                // 0.3 and the second 0.335 to 0.555.
                const auto at = [&](Spot s) { return Spot{0.0145f * (s.x - 50), top + 0.01f * size * s.y}; };
                for (const auto& line : lines)
                    for (size_t i = 1; i < line.size(); ++i) all.push_back({at(line[i - 1]), at(line[i])});
            };
            write(order, 0.05f, 0.25f), write(decree, 0.335f, 0.22f);
            constexpr int bends = 30;
            Spot before{0, 0.58f};
            // A sine of 11 radians, not quite two waves, runs from 0.58 down to 0.88 while its
            // swing narrows from 0.6 to 0.36. The exchange hands over the last point as the start
            // and keeps the new one for the next piece.
            for (int i = 1; i <= bends; ++i) {
                const float t = float(i) / bends, a = t * 11;
                const Spot next{0.6f * std::sin(a) * (1 - 0.4f * t), 0.58f + 0.3f * t};
                all.push_back({std::exchange(before, next), next});
            }
            return all;
        }();
        return std::any_of(strokes.begin(), strokes.end(), [&](const Stroke& s) {
            // Measured in pixels, not in u and v, since the paper is higher than wide and strokes
            // would otherwise be thicker one way. `t` is the nearest point on the stroke, held
            // between its ends. No stroke may have length zero, as its square divides.
            const float dx = (s.to.x - s.from.x) * half, dy = (s.to.y - s.from.y) * high, x = (u - s.from.x) * half,
                        y = (v - s.from.y) * high, t = std::clamp((x * dx + y * dy) / (dx * dx + dy * dy), 0.f, 1.f);
            return std::hypot(x - t * dx, y - t * dy) < high * 0.0125f;
        });
    }

    /// A strip of yellow paper with a red spell on it flutters as it flies, its end on fire. Where it strikes it burns
    /// up.
    static Cel charm(const EffectLayer& layer, const Moment& now) {
        constexpr int detail = 3;  // painted so much larger, for smooth edges
        constexpr float turn = 2 * std::numbers::pi_v<float>;
        // `burnt` is the share of the paper that is gone. A charm that strikes is wholly burnt
        // before t reaches 1, for 1.15 leaves room for the ragged edge; a flying one keeps the
        // same 0.08.
        const float wave = std::sin(now.t * turn), high = layer.size, half = high * (0.28f + 0.015f * wave),
                    burnt = now.once ? 1.15f * now.t : 0.08f;
        // Five pixels to spare at each side hold the flutter of up to 2.5; two are left above and
        // below.
        const int w = int(half * 2) + 10, h = int(high) + 4;
        Picture large(w * detail, h * detail);
        for (int y = 0; y < large.h; ++y)
            for (int x = 0; x < large.w; ++x) {
                // Back from the large picture to the paper: off with the margin, then each row is
                // shifted by its own part of the wave. `v` must come first, as `u` needs it.
                const float v = (float(y) / detail - 2) / high,
                            u = (float(x) / detail - float(w) / 2 - 2.5f * std::sin(v * 5 + turn * now.t)) / half;
                if (std::abs(u) > 1 || v < 0 || v > 1) continue;
                // How far this spot is from the fire, which climbs from the end to the head. Where
                // the mottle gives 0.5, a striking charm at t = 0.5 has burnt 0.575 and is gone
                // below v = 0.425.
                const float left = 1 - burnt - v + 0.16f * (mottle(u * 3 + 9, v * 5 + 9, 2) - 0.5f);
                if (left < 0) continue;
                const bool isInk = std::abs(std::abs(u) - 0.91f) < 0.045f || std::abs(v - 0.025f) < 0.011f ||
                                   isWritten(u, v, high, half);
                const float shade = 0.88f + 0.12f * std::cos(v * 5 + turn * now.t);
                Colour c = isInk ? Colour{0.78f, 0.1f, 0.04f} : layer.colour * shade;
                // Next to the gap lies char, then embers; both cover ink and paper alike.
                if (left < 0.05f) c = {0.2f, 0.06f, 0.02f};
                else if (left < 0.12f) c = {1, 0.5f, 0.08f};
                large.at(x, y) = {uint8_t(c.r * 255), uint8_t(c.g * 255), uint8_t(c.b * 255), 255};
            }
        return {large.scaled(w, h), int(layer.at.x) - w / 2, int(layer.at.y) - h / 2};
    }

    /// What is no light: burnt or dark ground, a charm, and a sign, gently moving.
    std::optional<Cel> drawSolid(const EffectLayer& layer, const Moment& now) const {
        if (layer.kind == "scar" || layer.kind == "shade") {
            Light shape = dark();
            // A scar stays whole until t = 0.375, then fades evenly: 0.4 is left at t = 0.75.
            const float left = std::min(1.f, 1.6f * (1 - now.t));
            if (layer.kind == "shade") shape.glow(layer.at, layer.size / 2, {1, 1, 1}, 0.5f);
            else shape.haze(layer.at, layer.size / 2, Colour{1, 1, 1} * (0.55f * left), 4, 0.5f);
            if (layer.kind == "scar") drawLayer(shape, {"cracks", {1, 1, 1}, layer.size, layer.at}, now);
            // The white light served only as a mask: its alpha is kept at three quarters, 200
            // becoming 150, and its colour gives way to the layer's.
            Cel soot = shape.cel();
            for (auto& px : soot.picture.px)
                px = {uint8_t(layer.colour.r * 255), uint8_t(layer.colour.g * 255), uint8_t(layer.colour.b * 255),
                      uint8_t(px.a * 0.75f)};
            return soot;
        }
        if (layer.kind == "charm") return charm(layer, now);
        if (layer.kind != "exclaim" && layer.kind != "question") return {};
        // One sway and two bobs of 3 pixels fit exactly into the effect, so the end runs into the
        // beginning without a jump.
        const float wave = std::sin(now.t * 2 * std::numbers::pi_v<float>);
        Sculpture sign = mark(layer.kind == "question", layer.colour);
        sign.turn({0, 1, 0}, 0.5f * wave);
        Cel cel = withHalo(withRim(sign.draw({.pixels = layer.size}), {58, 20, 6, 255}, 2.2f), {255, 190, 90, 255});
        cel.x += int(layer.at.x), cel.y += int(layer.at.y + 3 * std::cos(now.t * 4 * std::numbers::pi_v<float>));
        return cel;
    }

    // Only a reference: the layers must outlive the painter and not change after its side is
    // measured.
    const std::vector<EffectLayer>& layers_;
    int side_ = 0;
};

// Draws all entries into one figure. A definition has one flag for directions and one detail, so a
// single blade gives every entry five directions, and a single charm doubles them all.
bool paint(const Folders& folders, const std::string& id, const std::vector<Entry>& entries) {
    bool directional = false, isWritten = false;
    for (const Entry& entry : entries)
        for (const EffectLayer& layer : entry.layers)
            directional |= layer.directional(), isWritten |= layer.kind == "charm";
    const int detail = isWritten ? 2 : 1;  // small writing is read on large screens, too
    Figure figure;
    for (const Entry& entry : entries) {
        // A copy to be scaled, as the entries belong to the job. Size and place grow together and
        // define is told the same detail, or the effect would show at the wrong size.
        std::vector<EffectLayer> layers = entry.layers;
        for (EffectLayer& layer : layers)
            layer.size *= float(detail), layer.at = {layer.at.x * float(detail), layer.at.y * float(detail)};
        const EffectPainter painter(layers);
        // Without directions only 4 is drawn, the default of a Moment.
        for (int direction = directional ? 0 : 4; direction <= 4; ++direction) {
            const std::string key = directional ? entry.name + "_d" + std::to_string(direction) : entry.name;
            for (int i = 0; i < entry.frames; ++i) {
                // `t` stops short of 1: the last of 12 frames is at 11/12, so a loop doesn't show
                // its first moment twice.
                auto cel = painter.draw({float(i) / float(entry.frames), entry.once, direction});
                if (!cel) return false;
                figure.frame(key, figure.add(std::move(*cel)), entry.interval);
            }
        }
    }
    // Sheets come first: define reads the places and names that writeSheets leaves behind.
    return figure.writeSheets(folders.assets, id) &&
           figure.define(folders.assets, id, {.directional = directional, .detail = 100 * detail});
}

}  // namespace

// Gathers the rows by ID, so that rows sharing one become entries of one figure and one job. An ID
// without a slash goes below "effect/".
std::vector<Job> effectJobs(const Folders& folders) {
    struct Effect {
        std::vector<Entry> entries;
        std::string recipe;
    };
    std::map<std::string, Effect> effects;
    eachRecipe(folders.recipes + "/effects.txt", [&](const std::vector<std::string>& row) {
        // ID entry once|loop frames interval layer…
        Effect& effect = effects[row[0].find('/') == std::string::npos ? "effect/" + row[0] : row[0]];
        // The braces are worked out from left to right, so the checked row.at(4) throws on a short
        // row before row[2] is touched. "=" names the entry after the figure.
        Entry entry{row.at(1) == "=" ? nameOf(row[0]) : row[1],
                    std::stoi(row.at(3)),
                    std::stoi(row.at(4)),
                    row[2] == "once",
                    {}};
        for (size_t i = 5; i < row.size(); ++i)
            if (auto layer = parseLayer(row[i])) entry.layers.push_back(*layer);
        effect.entries.push_back(std::move(entry));
        effect.recipe += joined(row);
    });
    std::vector<Job> jobs;
    for (const auto& [id, effect] : effects) {
        // Signs are sculpted by mark(), so their jobs name the model beside the recipe.
        const bool hasSign =
            effect.recipe.find("exclaim") != std::string::npos || effect.recipe.find("question") != std::string::npos;
        // The job is run after this function has returned and its map is gone, so it holds copies
        // of folders, ID and entries.
        jobs.push_back({id, effect.recipe, [=, entries = effect.entries] { return paint(folders, id, entries); },
                        hasSign ? std::vector<std::string>{"model/Marks"} : std::vector<std::string>{}});
    }
    return jobs;
}

}  // namespace art
