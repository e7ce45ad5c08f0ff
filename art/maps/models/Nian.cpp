// The beast of the new year, which red and noise drive away: its head, made of lacquered paper, on a stage.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Feasts.h"
#include "art/maps/models/Palette.h"

namespace art {

using namespace palette;

namespace {

const Skin scarlet = plain(Rgb(0xb82a1a), 0.1f), crimson = plain(Rgb(0x7c1812), 0.05f),
           gilt = plain(Rgb(0xe8b040), 0.2f), ivory = plain(Rgb(0xf0e6cc)), dark = plain(Rgb(0x1c1010)),
           teal = plain(Rgb(0x1f7a74), 0.1f), gum = plain(Rgb(0xa83a40)), tongue = plain(Rgb(0xe0586a));
// Both the ball of the head and the roots of the mane are measured by it.
constexpr Vec skull{1.5f, 1.25f, 0.95f};  // half its axes

/// Flames in rows, each rooted in the skull; those behind are longer and fill the gaps of those before them.
void mane(Mesh& mesh) {
    // A fixed seed: the mane comes out the same each time.
    Random dice(9);
    constexpr int rows = 5;
    mesh.ball({0, 0.02f, -0.42f}, {1.56f, 1.36f, 0.62f}, crimson, 30);
    for (int row = 0; row < rows; ++row) {
        // `wide` is how much of the skull's outline is left at depth `z`. The first two rows root
        // just inside it. Further back the skull shrinks, to 0.72 at -0.66, but the crimson ball
        // behind it is still 1.44 wide there, so a root at 0.9 of 1.5, or 1.35, remains covered.
        const float z = 0.3f - 0.24f * float(row), wide = std::sqrt(1 - z * z / (skull.z * skull.z)),
                    root = row < 2 ? 0.93f * wide : 0.9f;
        const int count = 22 + 2 * row;
        for (int i = 0; i < count; ++i) {
            // Odd rows are shifted by half a step to stand in the gaps. The arc of 1.6 half turns
            // leaves the bottom free for the mouth.
            const float a = pi *
                            (-0.3f + 1.6f * (float(i) + 0.5f * float(row % 2) + dice(-0.15f, 0.15f)) / float(count)),
                        far = 0.42f + 0.13f * float(row) + dice(-0.06f, 0.1f), bend = i % 2 ? 0.1f : -0.1f;
            const Vec out{std::cos(a), std::sin(a), 0}, aside{-out.y, out.x, 0},
                from{skull.x * root * out.x, skull.y * root * out.y, z};
            // Adding `row` shifts the three colours by one from row to row, so that they don't
            // line up behind each other.
            mesh.tube({from, from + out * (0.4f * far) + aside * bend * 0.6f, from + out * (0.75f * far) + aside * bend,
                       from + out * (far + 0.12f) + Vec{0, 0.1f, 0}},
                      {0.17f, 0.16f, 0.09f, 0.01f}, (i + row) % 3 ? (i + row) % 3 == 1 ? gilt : scarlet : teal, 9);
        }
    }
}

/// The edge of its upper lip, from one corner of the mouth, -1, to the other, 1: drawn up over the fangs.
Vec lip(float t) {
    // At the middle the lip is 0.46 below the centre, halfway to a corner it rises to 0.34, at the
    // corner it drops to 0.66.
    const float t2 = t * t;
    return {1.08f * t, -0.46f + 0.13f * std::sin(pi * std::abs(t)) - 0.2f * t2 * t2, 1.26f - 0.66f * t2};
}
/// That of the lower one.
Vec chin(float t) {
    // Ends at -0.66 high and 0.60 deep like lip(), so the two edges meet at the corners; change
    // both together.
    const float t2 = t * t;
    return {1.04f * t, -1.08f + 0.42f * t2 * t2, 1.28f - 0.68f * t2};
}

// Lips, gums and teeth all follow lip() and chin(), so they move along with a change there. The
// balls behind them have places of their own.
void mouth(Mesh& mesh) {
    mesh.ball({0, -0.72f, 0.42f}, {0.98f, 0.42f, 0.42f}, dark, 24);
    mesh.ball({0, -1.17f, 0.66f}, {1.05f, 0.24f, 0.62f}, scarlet, 24);
    mesh.ball({0, -1.05f, 0.7f}, {0.86f, 0.16f, 0.5f}, gum, 20);
    mesh.ball({0, -0.93f, 0.82f}, {0.42f, 0.12f, 0.42f}, tongue, 16);
    mesh.tube({{0, -0.82f, 0.6f}, {0, -0.81f, 0.85f}, {0, -0.87f, 1.12f}}, {0.02f, 0.03f, 0.02f}, gum, 6);
    // the snout wrinkles as it snarls: folds run along the lip
    mesh.sheet(
        60, 36,
        [](float s, float t) {
            // The swelling is 0 at both ends of `t`, so the sheet stays fixed to the lip below and
            // to its upper edge, whatever happens between. In the middle it comes to 0.275, of
            // which 0.075 is the fold.
            const float x = 2 * s - 1, x2 = x * x, folds = std::abs(std::sin(3 * pi * t)),
                        swell = std::sin(pi * t) * 0.2f + 0.075f * folds * (1 - 0.4f * x2);
            const Vec low = lip(x), high{0.98f * x, 0.2f - 0.34f * x2, 0.86f - 0.3f * x2};
            return low + (high - low) * t + Vec{0.5f * x, 0.45f, 0.8f}.unit() * swell;
        },
        scarlet);
    std::vector<Vec> upper, lower, gums;
    for (int i = 0; i <= 32; ++i) {
        const float t = float(i) / 16 - 1;
        upper.push_back(lip(t)), lower.push_back(chin(t)), gums.push_back(lip(t) + Vec{0, -0.06f, -0.08f});
    }
    mesh.tube(gums, {0.09f}, gum, 8);
    mesh.tube(upper, {0.075f}, gilt, 10);
    mesh.tube(lower, {0.08f}, gilt, 10);
    for (int i = 0; i < 12; ++i) {
        // Twelve teeth from -0.83 to 0.83, evenly spread and clear of the corners.
        const float t = (float(i) - 5.5f) / 6.6f;
        // Indices that add up to 11 are mirror images. The fangs stand at 0.53 to either side, the
        // tusks below at 0.68, so they pass beside each other.
        const bool isFang = i == 2 || i == 9;
        const Vec above = lip(t) + Vec{0, -0.06f, -0.04f}, below = chin(t) + Vec{0, 0.02f, -0.09f};
        mesh.tube({above, above + Vec{0, isFang ? -0.26f : -0.1f, 0.03f}, above + Vec{0, isFang ? -0.48f : -0.19f, 0}},
                  {isFang ? 0.11f : 0.085f, isFang ? 0.08f : 0.07f, 0.012f}, ivory, 9);
        const bool isTusk = i == 1 || i == 10;
        mesh.tube({below, below + Vec{0, isTusk ? 0.36f : 0.17f, 0}}, {0.08f, 0.015f}, ivory, 8);
    }
}

void nose(Mesh& mesh) {
    mesh.ball({0, 0.08f, 1.2f}, {0.25f, 0.22f, 0.25f}, gilt, 18);
    for (const float s : {-1.f, 1.f}) {
        mesh.ball({s * 0.27f, 0.01f, 1.2f}, {0.21f, 0.17f, 0.2f}, gilt, 16);
        // The nostrils reach 1.42, the wings of the nose 1.40; any further back and they would be
        // hidden.
        mesh.ball({s * 0.25f, 0.03f, 1.36f}, {0.1f, 0.08f, 0.06f}, dark, 12);
    }
}

/// Bends from its root to its tip, thickest at a third of its length.
void flick(Mesh& mesh, Vec root, Vec bend, Vec tip, float thick, const Skin& skin) {
    std::vector<Vec> line;
    std::vector<float> wide;
    for (int i = 0; i <= 14; ++i) {
        const float t = float(i) / 14, u = 1 - t;
        // A curve that starts at `root` and ends at `tip` but is only drawn towards `bend`: its
        // middle is half `bend` and a quarter of each end.
        line.push_back(root * (u * u) + bend * (2 * t * u) + tip * (t * t));
        // The smaller of a rising and a falling line: 0.6 of `thick` at the root, about 1.02 where
        // they cross at `t` 0.35, 0.04 at the tip.
        wide.push_back(thick * std::min(0.6f + 1.2f * t, 1.5f * u + 0.04f));
    }
    mesh.tube(line, wide, skin, 12);
}

void eyes(Mesh& mesh) {
    for (const float s : {-1.f, 1.f}) {
        // Gilt, ivory, pupil and glint end at 1.18, 1.26, 1.31 and 1.33, each in front of the one
        // before.
        mesh.ball({s * 0.62f, 0.3f, 0.92f}, {0.4f, 0.38f, 0.26f}, gilt, 18);
        mesh.ball({s * 0.61f, 0.3f, 1.04f}, {0.31f, 0.3f, 0.22f}, ivory, 18);
        mesh.ball({s * 0.56f, 0.27f, 1.24f}, {0.13f, 0.15f, 0.07f}, dark, 12);
        // The 0.05 isn't multiplied by `s`: the glint sits on the same side in both eyes, as from
        // one light.
        mesh.ball({s * 0.56f - 0.05f, 0.35f, 1.3f}, {0.04f, 0.04f, 0.03f}, plain(Rgb(0xfff8ec), 0.9f), 8);
        // brows like flames
        flick(mesh, {s * 0.1f, 0.56f, 1.16f}, {s * 0.8f, 1, 1.2f}, {s * 1.55f, 1.12f, 0.5f}, 0.19f, gilt);
        // Three smaller flames above each brow, every one further out and further back.
        for (int i = 0; i < 3; ++i) {
            const float x = 0.42f + 0.27f * float(i);
            flick(mesh, {s * x, 0.72f + 0.04f * float(i), 1.04f - 0.08f * float(i)},
                  {s * (x + 0.06f), 1.02f, 1.02f - 0.1f * float(i)}, {s * (x + 0.3f), 1.2f, 0.86f - 0.12f * float(i)},
                  0.11f, gilt);
        }
    }
}

}  // namespace

Thing nianHead() {
    Thing model;
    Mesh& mesh = model.mesh;
    addSteps(mesh, 2, 0.3f, 2.9f, 0.4f, -1.4f, 1.9f, 0.45f, 0);
    // The head is built around its own centre and then lifted as a whole; its jaw, 1.41 below that
    // centre, hangs 0.79 above the ground.
    Mesh head;
    mane(head);
    head.ball({}, skull, scarlet, 30);
    head.ball({0, 0.62f, 0.55f}, {1.1f, 0.5f, 0.5f}, teal, 20);
    mouth(head);
    nose(head);
    eyes(head);
    head.tube({{0, 0.95f, 0.7f}, {0, 1.55f, 0.75f}, {0, 2, 0.45f}}, {0.24f, 0.15f, 0.02f}, gilt, 12);
    mesh.add(head, {0, 2.2f, 0});
    for (const float s : {-1.f, 1.f}) {  // bangs hang beside it: red paper and powder
        const float x = s * 2.45f;
        mesh.pillar({x, 0, 0.9f}, 3.7f, 0.07f, timber(lacquer), 8);
        mesh.tube({{x, 3.6f, 0.9f}, {x - s * 0.45f, 3.75f, 0.95f}}, {0.05f}, timber(lacquer), 7);
        // Crackers hang from 3.55 down to 1.05, turned left and right by turns, every fifth one
        // gilt.
        for (int i = 0; i < 26; ++i) {
            const Vec root{x - s * 0.42f, 3.55f - 0.1f * float(i), 0.98f};
            mesh.tube({root, root + Vec{(i % 2 ? 0.2f : -0.2f), -0.13f, 0.06f}}, {0.055f}, i % 5 ? scarlet : gilt, 7);
        }
    }
    model.blocked = {rectangle(-2.9f, -1.4f, 2.9f, 1.9f)};
    model.flames = {unseen({0, 2.2f, 2.4f}, 5, {1, 0.75f, 0.55f})};
    // All measures above are those before this scaling.
    return sized(model, 0.86f);
}

}  // namespace art
