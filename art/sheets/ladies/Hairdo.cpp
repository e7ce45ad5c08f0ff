#include <algorithm>
#include <array>
#include <cmath>

#include "art/sheets/ladies/Adorn.h"
#include "art/sheets/ladies/Hair.h"

namespace art {
namespace {

class Hairdo : Hair {
public:
    explicit Hairdo(const Sitting& sitting) : Hair(sitting) {}
    void behind() {
        if (lady.hair == Lady::Hair::Knot) {
            fall(head(Way{
                     {-0.60f, -0.3f}, {-0.80f, 0.4f}, {-0.80f, 1.0f}, {-0.98f, 1.5f}, {-1.12f, 2.1f}, {-1.02f, 2.7f}}),
                 head(Way{{0.05f, -0.3f}, {0.0f, 0.5f}, {0.0f, 1.3f}, {0.0f, 2.0f}, {0.0f, 2.8f}}), 0.42f, 5, 0.6f);
            fall(head(Way{{0.05f, -0.3f}, {0.0f, 0.5f}, {0.0f, 1.3f}, {0.0f, 2.0f}, {0.0f, 2.8f}}),
                 head(Way{{0.60f, -0.3f}, {0.76f, 0.4f}, {0.74f, 1.0f}, {0.88f, 1.5f}, {1.00f, 2.1f}, {0.92f, 2.7f}}),
                 0.42f, 5, 0.6f);
        } else {
            lock(head(Way{{-0.60f, -0.3f}, {-0.66f, 0.4f}, {-0.56f, 1.0f}, {-0.45f, 1.5f}}),
                 head(Way{{0.60f, -0.3f}, {0.66f, 0.4f}, {0.56f, 1.0f}, {0.45f, 1.5f}}), 0.5f, 0.3f);
        }
    }
    void hair() {
        const Spot front{0.10f, -0.640f}, crown{0.05f, lady.hair == Lady::Hair::Buns ? -1.20f : -1.13f};
        // its shadow on the brow
        silk.within(silk.area(outline()));
        silk.glaze(silk.stroke(smooth(head(Way{{-0.60f, 0.5f},
                                               {-0.555f, 0.05f},
                                               {-0.43f, -0.36f},
                                               {-0.16f, -0.55f},
                                               front,
                                               {0.34f, -0.54f},
                                               {0.49f, -0.36f},
                                               {0.57f, 0.05f},
                                               {0.60f, 0.5f}})),
                               11, {1, 1}, 4),
                   Tint(0.78f, 0.55f, 0.50f, 0.62f));
        silk.anywhere();
        if (lady.hair == Lady::Hair::Knot) loops(), length();
        // combed from the parting over the temples, and back below the ears
        fall(
            head(Way{front, {-0.15f, -0.585f}, {-0.41f, -0.40f}, {-0.535f, -0.10f}, {-0.585f, 0.18f}, {-0.68f, 0.44f}}),
            head(Way{crown, {-0.34f, -1.13f}, {-0.68f, -0.84f}, {-0.785f, -0.36f}, {-0.755f, 0.08f}, {-0.70f, 0.46f}}),
            0.36f, 8, 1.35f);
        fall(head(Way{crown, {0.40f, -1.11f}, {0.67f, -0.84f}, {0.765f, -0.36f}, {0.725f, 0.08f}, {0.66f, 0.46f}}),
             head(Way{front, {0.33f, -0.57f}, {0.475f, -0.40f}, {0.555f, -0.12f}, {0.590f, 0.18f}, {0.63f, 0.44f}}),
             0.36f, 7, 1.5f);
        silk.line(smooth({head(front), head({0.085f, -0.80f}), head({0.07f, -0.98f})}), 1.8f,
                  Tint(0.80f, 0.60f, 0.53f, 0.8f), {1, 0, 0});
        if (lady.hair == Lady::Hair::Buns) fringe(), buns();
        // before the ears it falls free
        const float y = lady.hair == Lady::Hair::Knot ? 1 : 0.8f;
        tress(
            head(Way{
                {-0.50f, -0.30f}, {-0.585f, 0.18f * y}, {-0.49f, 0.68f * y}, {-0.58f, 1.20f * y}, {-0.47f, 1.74f * y}}),
            9.5f, {0.3f, 0, 0.35f}, 0.40f);
        tress(head(Way{
                  {-0.60f, 0.1f}, {-0.70f, 0.40f * y}, {-0.66f, 0.88f * y}, {-0.76f, 1.30f * y}, {-0.72f, 1.62f * y}}),
              5, {0.3f, 0, 0.35f}, 0.40f);
        tress(
            head(Way{{0.58f, -0.12f}, {0.65f, 0.28f * y}, {0.60f, 0.74f * y}, {0.67f, 1.18f * y}, {0.60f, 1.62f * y}}),
            8, {0.3f, 0, 0.35f}, 0.40f);
        wisp(head(Way{{-0.50f, -0.25f}, {-0.55f, 0.20f}, {-0.41f, 0.66f}, {-0.49f, 1.10f}}));
        wisp(head(Way{{0.57f, -0.2f}, {0.61f, 0.25f}, {0.54f, 0.68f}, {0.59f, 1.0f}}));
        if (lady.hair == Lady::Hair::Knot) down();
        if (lady.hair == Lady::Hair::Knot) {
            lotus();
        } else {
            braid(head(Way{{-0.62f, 0.42f}, {-0.70f, 0.85f}, {-0.74f, 1.3f}, {-0.64f, 1.75f}}), 19);
            braid(head(Way{{0.62f, 0.42f}, {0.66f, 0.80f}, {0.72f, 1.2f}, {0.66f, 1.6f}}), 17);
            peony(silk, head({-0.66f, -0.46f}), 19, lady.gem);
            peony(silk, head({-0.74f, -0.12f}), 12, lady.gem);
        }
    }

private:
    /// Where it begins, single hairs lie over the skin.
    void down() {
        const Way line = evenly(smooth(head(Way{{-0.55f, -0.02f},
                                                {-0.41f, -0.40f},
                                                {-0.15f, -0.585f},
                                                {0.10f, -0.64f},
                                                {0.33f, -0.57f},
                                                {0.475f, -0.40f},
                                                {0.56f, -0.08f}})));
        const Spot top = head({0.10f, -0.64f});
        for (int k = 0; k < 90; ++k) {
            const auto chance = [k](uint32_t which) { return dice(uint32_t(k) * 5 + which + 700); };
            const float t = 0.03f + 0.94f * chance(1), deep = 1.5f + 4.5f * chance(2) * chance(3);
            const float s = t < 0.52f ? -1.f : 1.f, along = 0.05f + 0.07f * chance(4);
            const Spot a = placeOn(line, t), b = placeOn(line, t + s * along);
            const float far = std::max(1.f, std::hypot(top.x - a.x, a.y - top.y));
            const Spot in{(top.x + 3 - a.x) / far * deep * 0.7f, deep * 0.75f};
            silk.line(smooth({{a.x, a.y - 1},
                              {(a.x + b.x) / 2 + in.x * 0.8f, (a.y + b.y) / 2 + in.y * 0.8f},
                              {b.x + in.x * 0.3f, b.y + in.y * 0.3f}}),
                      0.5f, Tint(0.12f, 0.08f, 0.08f, 0.45f), {0.6f, 0, 0.2f});
        }
        wisp(head(Way{{-0.02f, -0.62f}, {-0.22f, -0.44f}, {-0.42f, -0.14f}, {-0.46f, 0.16f}, {-0.42f, 0.34f}}), 0.9f);
        wisp(head(Way{{-0.06f, -0.61f}, {-0.28f, -0.44f}, {-0.46f, -0.14f}, {-0.50f, 0.12f}}), 0.8f);
        wisp(head(Way{{0.24f, -0.61f}, {0.42f, -0.42f}, {0.53f, -0.12f}, {0.56f, 0.14f}, {0.53f, 0.30f}}), 0.9f);
    }
    /// The long hair that lies before her shoulder.
    void length() {
        fall(head(Way{
                 {-0.74f, 0.30f}, {-0.94f, 0.85f}, {-1.04f, 1.35f}, {-0.92f, 1.85f}, {-1.02f, 2.30f}, {-0.90f, 2.80f}}),
             head(Way{
                 {-0.58f, 0.40f}, {-0.62f, 0.85f}, {-0.70f, 1.30f}, {-0.54f, 1.75f}, {-0.56f, 2.15f}, {-0.40f, 2.70f}}),
             0.30f, 6, 1.4f);
        for (const auto& [x, wide, far] :
             {std::array{-0.50f, 6.f, 2.3f}, {-0.62f, 8.f, 2.6f}, {-0.80f, 7.f, 2.7f}, {-0.96f, 5.f, 2.2f}})
            tress(head(Way{{0.35f * x - 0.42f, 0.45f},
                           {0.7f * x - 0.22f, 0.95f},
                           {x - 0.10f, 1.0f + 0.15f * far},
                           {x + 0.06f, 0.70f * far},
                           {x - 0.05f, 0.86f * far},
                           {x + 0.06f, far}}),
                  wide, {0.3f, 0, 0.5f}, 0.33f, 1.5f);
        wisp(head(Way{{-0.68f, 0.5f}, {-0.90f, 1.0f}, {-1.12f, 1.4f}, {-1.00f, 1.9f}, {-1.10f, 2.2f}}), 1);
        wisp(head(Way{{-0.60f, 0.5f}, {-0.60f, 1.0f}, {-0.66f, 1.4f}, {-0.48f, 1.8f}, {-0.50f, 2.1f}}), 1);
    }
    /// Two high loops, as fairies wear them.
    void loops() {
        fall(head(Way{{-0.30f, -1.00f}, {-0.28f, -1.24f}, {0.05f, -1.36f}, {0.36f, -1.22f}, {0.38f, -0.98f}}),
             head(Way{{-0.10f, -0.95f}, {-0.06f, -1.00f}, {0.05f, -1.02f}, {0.16f, -1.00f}, {0.20f, -0.95f}}), 0.5f, 4);
        tress(head(Way{{0.16f, -1.02f},
                       {0.44f, -1.26f},
                       {0.58f, -1.56f},
                       {0.42f, -1.74f},
                       {0.22f, -1.58f},
                       {0.14f, -1.30f},
                       {0.10f, -1.02f}}),
              21, {0.7f, 0.6f}, 0.36f, 1.7f);
        tress(head(Way{{-0.08f, -1.02f},
                       {-0.40f, -1.30f},
                       {-0.54f, -1.66f},
                       {-0.34f, -1.88f},
                       {-0.10f, -1.70f},
                       {-0.02f, -1.36f},
                       {0.02f, -1.02f}}),
              24, {0.7f, 0.6f}, 0.44f, 1.7f);
    }
    /// A silver lotus before the knot, with a pin from which pearls hang.
    void lotus() {
        const Tint dark = 0x6f8fb2, pale = 0xf4f9ff, gold = 0xe9c98a;
        const Spot c = head({0.05f, -1.02f});
        const auto toward = [&](float angle, float far) {
            return Spot{c.x + far * std::sin(angle + tilt), c.y - far * std::cos(angle + tilt)};
        };
        for (const float s : {-1.f, 1.f}) {  // the pin
            const Spot end = head({0.05f + s * 0.66f, -1.10f});
            silk.line({toward(0, 4), {(c.x + end.x) / 2, (c.y + end.y) / 2 - 1}, end}, 3.2f, 0x54688a, {1, 0.6f});
            silk.line(moved({toward(0, 4), {(c.x + end.x) / 2, (c.y + end.y) / 2 - 1}, end}, 0, -0.5f), 1.3f, pale,
                      {1, 0.6f});
            pearl(silk, end, 6, gold);
            for (int k = 0; k < 3; ++k) {
                const float x = end.x + (float(k) - 1) * 4.2f, length = k == 1 ? 40.f : 30.f;
                silk.line({{end.x, end.y + 2}, {x, end.y + 8}, {x, end.y + length}}, 0.7f, gold, {1, 1});
                for (float y = 11; y < length; y += 5.5f) pearl(silk, {x, end.y + y}, 3.4f, 0xf6f0ea);
                petal(silk, {x, end.y + length}, {x, end.y + length + 9}, 4.5f, lady.gem, pale);
            }
        }
        for (const float a : {-1.35f, 1.35f, -1.02f, 1.02f}) petal(silk, toward(a, 3), toward(a, 40), 13, dark, pale);
        for (const float a : {-0.68f, 0.68f, -0.34f, 0.34f}) petal(silk, toward(a, 3), toward(a, 44), 14, dark, pale);
        petal(silk, toward(0, 3), toward(0, 47), 15, dark, pale);
        for (const float a : {-1.15f, 1.15f, -0.75f, 0.75f, -0.36f, 0.36f, 0.f})
            petal(silk, toward(a, 0), toward(a, 25), 11, 0x8fb0cf, 0xffffff);
        for (int i = -4; i <= 4; ++i)
            pearl(silk, {c.x + 5.2f * float(i), c.y + 2.5f - 0.10f * float(i * i)}, i ? 4.4f : 8.f,
                  i ? Tint(0xf3ece6) : lady.gem);
    }
    void buns() {
        for (const float s : {-1.f, 1.f}) {
            const Spot c = head({0.05f + s * 0.56f, -1.02f});
            const float r = 27;
            const auto arc = [&](float bulge) {  // around the ball, from one side to the other
                Way way;
                for (int i = 0; i <= 16; ++i) {
                    const float a = 3.1416f * float(i) / 16, x = -r * std::cos(a), y = -r * 0.94f * bulge * std::sin(a),
                                lean = 0.5f * s + tilt;
                    way.push_back(
                        {c.x + x * std::cos(lean) - y * std::sin(lean), c.y + x * std::sin(lean) + y * std::cos(lean)});
                }
                return way;
            };
            for (const auto& [low, high] : {std::pair{-1.f, -0.45f}, {-0.62f, -0.02f}, {-0.20f, 0.46f}, {0.28f, 1.f}})
                lock(arc(high), arc(low), 0.55f, 1.1f, 0.2f);
            // a ribbon around its foot, bound in a bow whose ends hang down
            const Spot foot = head({0.05f + s * 0.44f, -0.83f});
            for (const float side : {-1.f, 1.f})
                ribbon(silk,
                       smooth({{foot.x + 2 * s, foot.y + 4},
                               {foot.x + 3 * side + 13 * s, foot.y + 26},
                               {foot.x + 6 * side + 18 * s, foot.y + 54},
                               {foot.x + 4 * side + 20 * s, foot.y + 78},
                               {foot.x + 9 * side + 24 * s, foot.y + 104 + 8 * side}}),
                       6.5f, lady.ribbon);
            ribbon(silk,
                   head(Way{{0.05f + s * 0.26f, -0.93f}, {0.05f + s * 0.42f, -0.80f}, {0.05f + s * 0.66f, -0.76f}}), 8,
                   lady.ribbon);
            for (const float side : {-1.f, 1.f}) {
                const Way loop = smooth({{foot.x, foot.y},
                                         {foot.x + side * 12, foot.y - 9},
                                         {foot.x + side * 21, foot.y - 2},
                                         {foot.x + side * 15, foot.y + 7}},
                                        true);
                silk.lay(silk.shape(loop), lady.ribbon);
                silk.glaze(silk.dot({foot.x + side * 7, foot.y + 1}, 11, 7, 2), Tint(0.45f, 0.55f, 0.60f, 0.8f));
                silk.light(silk.dot({foot.x + side * 16, foot.y - 3}, 7, 4, 1.2f), Tint(1, 1, 0.9f, 0.6f));
                silk.line(loop, 0.9f, ink.with(0.8f), {1, 1});
            }
            pearl(silk, foot, 8, 0xf3e3c0);
        }
    }
    /// Thin locks from the parting to both sides, through which the brow is seen.
    void fringe() {
        for (int k = 0; k < 10; ++k) {
            const float s = k % 2 ? 1.f : -1.f, out = (float(k / 2) + 0.5f * dice(uint32_t(k) + 40)) / 5,
                        end = std::lerp(0.20f, 0.56f, out), low = std::lerp(-0.28f, 0.20f, out * out);
            const auto at = [&](float x, float y) { return head(Spot{0.10f + s * x * (s > 0 ? 0.92f : 1.06f), y}); };
            tress({at(0.02f + 0.16f * out, -0.78f), at(0.09f + 0.26f * out, std::lerp(-0.58f, -0.56f, out)),
                   at(0.80f * end, std::lerp(-0.43f, -0.32f, out)), at(0.97f * end, std::lerp(-0.35f, -0.04f, out)),
                   at(end + 0.01f, low)},
                  2.8f + 4.0f * out, {0.8f, 0, 0.3f}, 0.42f, 1.2f);
            wisp({at(0.07f + 0.22f * out, -0.55f), at(0.70f * end, std::lerp(-0.40f, -0.24f, out)),
                  at(0.90f * end - 0.02f, low + 0.05f)},
                 0.8f);
        }
    }
};

}  // namespace

void paintHairBehind(const Sitting& sitting) { Hairdo(sitting).behind(); }
void paintHair(const Sitting& sitting) { Hairdo(sitting).hair(); }

}  // namespace art
