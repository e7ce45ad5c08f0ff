/*
 * Paints the picture of a spell, found by its name in one of five tables. Each entry is a small
 * function that puts a few ready motifs, such as swords, arcs, flames and bolts, onto the Spell it
 * is given. The motifs are painted in the order written, also where commas join them, so the main
 * one mostly stands last. The tables never change after they are built, and everything an entry
 * produces goes into that Spell.
 */
#include "art/sheets/kinds/Spellbook.h"

#include <cmath>
#include <map>

#include "art/sheets/kinds/Actors.h"
#include "art/sheets/kinds/Faces.h"

namespace art {
namespace {

using namespace look;
using Page = std::map<std::string, void (*)(Spell&)>;

// The values are plain function pointers, so an entry can't capture anything and must work from
// its Spell and from globals. Names have to be unique within a page.
const Page warriors = {
    {"wood-sword",
     [](Spell& s) {
         s.slash(0.1f, 0.1f, 0.86f, 150, 290, 0.16f, emerald);
         s.leaf(-0.46f, -0.10f, -40, 0.40f), s.leaf(0.52f, 0.34f, 115, 0.42f), s.leaf(-0.16f, -0.62f, 20, 0.34f);
         s.sword(0.05f, -0.05f, 42, 1.78f);
     }},
    {"wood-blades",
     [](Spell& s) {
         // The angle also sets the place: 38 puts a sword at x = 0.456, y = 0.154, and 0 puts it
         // at 0, 0.04. Zero stands last so that the larger middle sword is painted after the other
         // two.
         for (const float a : {-38.f, 38.f, 0.f})
             s.sword(0.012f * a, 0.04f + 0.003f * std::abs(a), a, a ? 1.35f : 1.6f, emerald);
         s.leaf(-0.62f, 0.42f, -60, 0.36f), s.leaf(0.62f, 0.42f, 60, 0.36f), s.sparks(8, emerald);
     }},
    {"thrust",
     [](Spell& s) {
         // The middle comet runs ahead, at x = 0.50 against 0.16 for the two beside it, and is
         // twice as thick.
         for (const float y : {-0.34f, 0.34f, 0.f}) s.comet(0.50f - std::abs(y), y, y ? 0.05f : 0.10f, 90, 1.5f, ice);
         s.sword(0.08f, 0, 90, 1.62f);
     }},
    {"earth-splitter", [](Spell& s) { s.crack(0.34f, fire), s.sword(0, -0.16f, 180, 1.45f), s.sparks(7, fire); }},
    {"blade-dance",
     [](Spell& s) {
         // Each arc spans 105 degrees and the next starts 120 later, which leaves gaps of 15.
         for (int i = 0; i < 3; ++i) s.slash(0, 0, 0.86f, 120.f * float(i) - 20, 120.f * float(i) + 85, 0.22f, ice);
         s.sword(0, 0, 35, 1.15f);
     }},
    {"blade-storm",
     [](Spell& s) {
         for (int i = 0; i < 6; ++i) {
             // Sine for x and minus cosine for y start the ring at the top: 60 degrees gives 0.40,
             // -0.23. Swords take degrees, hence both `a` and `n`; the added 62 sets every blade
             // equally aslant to its radius.
             const float a = 60.f * float(i), n = a * float(M_PI) / 180;
             s.sword(0.46f * std::sin(n), -0.46f * std::cos(n), a + 62, 0.86f, i % 2 ? silver : ice);
         }
         s.slash(0, 0, 0.30f, 0, 300, 0.10f, ice);
     }},
    {"charge",
     [](Spell& s) {
         s.burst(-0.42f, 0.46f, 0.95f, 10, fire);
         s.sign("sprint", 0, 0.02f, 0.76f, &paleGold);
     }},
    {"fist",
     [](Spell& s) {
         s.burst(0, 0, 1.0f, 12, amber);
         s.sign("fist", 0, 0, 0.56f);
     }},
    {"lion-roar",
     [](Spell& s) {
         s.picture(beastOf("10004121", 260, "50:48:80:4:35"), -0.16f, 0.04f, 1.15f);
         // Centre and angles stay the same while the radius grows by 0.16, so the arcs nest like
         // waves of sound.
         for (const float far : {0.70f, 0.86f, 1.02f}) s.slash(-0.05f, 0.15f, far, -44, 34, 0.08f, amber);
     }},
    {"tiger-roar",
     [](Spell& s) {
         s.picture(beastOf("10004", 200, "80:54:58"), -0.16f, 0.04f, 0.86f, 0.3f);
         for (const float far : {0.70f, 0.86f, 1.02f}) s.slash(-0.05f, 0.15f, far, -44, 34, 0.08f, violet);
     }},
    {"thunder-body",
     [](Spell& s) {
         // Each outer bolt starts nearer the middle than it ends, 0.372 against 0.62, so the pair
         // spreads downwards.
         for (const float x : {-0.62f, 0.62f}) s.bolt(x * 0.6f, -1, x, 0.8f, 0.07f);
         s.bolt(0.06f, -1, -0.04f, 0.45f, 0.12f, 3);
         s.burst(-0.04f, 0.50f, 0.36f, 8, ice);
     }},
    {"thunder-twin",
     [](Spell& s) {
         s.picture(faceOf("warrior4", 200, 0.62f), 0, 0.20f, 0.86f, 0.7f);
         for (const float x : {-1.f, 1.f}) s.bolt(0.5f * x, -0.95f, 0.78f * x, 0.7f, 0.08f, 2);
     }},
    {"flame-sword",
     [](Spell& s) {
         s.flames(-0.12f, 0.62f, 0.85f, 1.55f), s.flames(0.36f, 0.4f, 0.5f, 1.2f);
         s.sword(0, 0, 35, 1.7f, fire);
     }},
    {"flame-ruler",
     [](Spell& s) {
         // Three arcs about one centre, from the widest inwards, make the sweep of a single blow.
         for (const float far : {0.95f, 0.66f, 0.38f}) s.slash(-0.25f, 0.45f, far, -95, 15, 0.20f, fire);
         s.sword(-0.16f, 0.12f, 48, 1.3f, fire);
     }},
};

const Page mages = {
    {"wild-thunder",
     [](Spell& s) { s.bolt(0.36f, -1, -0.24f, 0.72f, 0.16f, 3), s.burst(-0.24f, 0.66f, 0.30f, 7, ice); }},
    {"thunder-cut",
     [](Spell& s) {
         s.slash(0.55f, 0.35f, 1.25f, 170, 250, 0.26f, ice);
         s.bolt(0.65f, -0.9f, -0.5f, 0.75f, 0.09f, 3, violet);
     }},
    {"silver-shield",
     [](Spell& s) {
         s.bolt(-0.9f, -0.5f, 0.9f, 0.4f, 0.05f, 2), s.bolt(0.6f, -0.85f, -0.6f, 0.85f, 0.045f, 2);
         s.sign("tall-shield", 0, 0.02f, 0.60f);
     }},
    {"glass-body",
     [](Spell& s) {
         // The bubble comes after the figure, so that it encloses him instead of lying behind.
         s.burst(0, 0, 1.0f, 16, amber), s.picture(actorOf("warrior3", "stand", 0, 4, 220), 0, 0.30f, 1.05f, 0.95f),
             s.bubble(0, 0, 0.90f, amber);
     }},
    {"thunder-field",
     [](Spell& s) {
         for (int i = 0; i < 8; ++i) {  // to all eight sides
             // The added half step puts the first bolt at 22.5 degrees, so none runs level or
             // upright. They start 0.12 from the middle, and the burst painted afterwards covers
             // their roots.
             const float a = float(M_PI) * (float(i) + 0.5f) / 4;
             s.bolt(0.12f * std::cos(a), 0.12f * std::sin(a), 0.98f * std::cos(a), 0.98f * std::sin(a), 0.08f, 1,
                    i % 2 ? ice : violet);
         }
         s.burst(0, 0, 0.30f, 8, ice);
     }},
    {"thunder-god",
     [](Spell& s) {
         for (const float x : {-0.75f, 0.75f}) s.bolt(0.4f * x, -1, x, 0.75f, 0.09f, 2, violet);
         s.picture(faceOf("thundergod", 260, 0.66f), 0, 0.20f, 0.98f, 0.15f);
     }},
    {"fire-wall",
     [](Spell& s) {
         // From the outside inwards, so that the middle flame, the tallest, is painted last: 1.27
         // at 0.72, 1.36 at 0.36 and 1.45 at 0.
         for (const float x : {-0.72f, 0.72f, -0.36f, 0.36f, 0.f})
             s.flames(x, 0.72f, 0.42f, 1.45f - 0.25f * std::abs(x));
         for (const float y : {0.50f, 0.72f}) s.slash(0, y - 0.9f, 1.0f, 55, 125, 0.07f, ice);
     }},
    {"fire-phoenix",
     [](Spell& s) {
         for (const float x : {-0.7f, 0.7f, 0.f}) s.flames(x, 0.95f, 0.5f, 1.1f);
         s.sign("phoenix", 0, -0.08f, 0.74f);
     }},
    {"ice-spikes",
     [](Spell& s) {
         // Outer spikes first and the widest, in the middle, last, so that it stands in front of
         // the others.
         s.spike(-0.62f, 0.85f, -0.80f, -0.12f, 0.13f), s.spike(0.62f, 0.85f, 0.82f, -0.22f, 0.13f);
         s.spike(-0.32f, 0.9f, -0.42f, -0.52f, 0.17f), s.spike(0.34f, 0.9f, 0.42f, -0.42f, 0.16f),
             s.spike(0, 0.95f, 0.02f, -0.86f, 0.21f);
     }},
    {"ice-storm",
     [](Spell& s) {
         // blades fall aslant out of the wind
         for (const auto& [x, y, long_] :
              {std::tuple{-0.56f, 0.34f, 0.95f}, {0.62f, 0.40f, 0.85f}, {0.02f, 0.86f, 1.50f}}) {
             // All offsets scale with `long_`, so a longer blade has a longer trail at the same
             // slant.
             s.slash(x + 0.9f * long_, y - 0.55f * long_, 0.95f * long_, 150, 190, 0.05f, ice);
             // The offsets 0.42 and 0.91 form a vector of length 1, near enough, so `long_` is the
             // true length of the spike. The last one runs from 0.65, -0.505 to 0.02, 0.86 and is
             // 0.185 wide.
             s.spike(x + 0.42f * long_, y - 0.91f * long_, x, y, 0.11f + 0.05f * long_);
         }
         s.sparks(8, ice);
     }},
    {"thunder-ray",
     [](Spell& s) {
         s.comet(0.66f, -0.66f, 0.20f, 45, 2.2f, ice);
         s.bolt(-0.9f, 0.7f, 0.7f, -0.8f, 0.05f, 1, violet), s.bolt(-0.7f, 0.9f, 0.8f, -0.6f, 0.05f, 1, violet);
     }},
    {"five-wheels",
     [](Spell& s) {
         for (int i = 0; i < 5; ++i) {
             // Taking off a quarter turn puts the first wheel at the top, at 0, -0.50. Each arc
             // spans 300 degrees and starts 72 later than the one before, so the gap of 60 turns
             // from wheel to wheel.
             const float a = 2 * float(M_PI) * float(i) / 5 - float(M_PI) / 2;
             s.slash(0.50f * std::cos(a), 0.50f * std::sin(a), 0.30f, 72.f * float(i), 72.f * float(i) + 300, 0.12f,
                     fire);
         }
         s.burst(0, 0, 0.30f, 9, fire);
     }},
    {"meteors",
     [](Spell& s) {
         // One angle for all three keeps them falling side by side; the largest is painted last.
         s.comet(0.45f, 0.05f, 0.14f, 215, 1.0f), s.comet(-0.66f, -0.12f, 0.12f, 215, 0.9f);
         s.comet(-0.14f, 0.46f, 0.27f, 215, 1.7f);
     }},
    {"three-fires",
     [](Spell& s) {
         s.flames(0, 0.16f, 0.52f, 1.05f), s.flames(-0.45f, 0.82f, 0.52f, 1.05f, violet),
             s.flames(0.45f, 0.82f, 0.52f, 1.05f, ice);
     }},
};

const Page taoists = {
    {"fire-charm",
     [](Spell& s) { s.comet(0.30f, -0.34f, 0.34f, 40, 1.7f), s.talisman(0.12f, -0.06f, 24, 1.15f, "火"); }},
    {"fire-play",
     [](Spell& s) {
         for (int i = 0; i < 3; ++i) {
             // 2.094 is a third of a full turn in radians, and 57.3 converts to the degrees that
             // comet() takes. The first comet lies at about 0.52, 0.22 with an angle of 203, and
             // the others follow at steps of 120.
             const float a = 2.094f * float(i) + 0.4f;
             s.comet(0.56f * std::cos(a), 0.56f * std::sin(a), 0.19f, 180 + a * 57.3f, 0.9f);
         }
         s.talisman(0, 0, 0, 0.80f, "焰");
     }},
    {"puppet",
     [](Spell& s) {
         s.picture(beastOf("10145", 200, "43:20:56"), 0, 0.24f, 0.88f, 0.25f);
         // The strings start at half their lower x, so they fan out from above, and they are
         // painted after the puppet to run in front of it.
         for (const float x : {-0.62f, -0.22f, 0.22f, 0.62f})
             s.bolt(x * 0.5f, -1, x, 0.35f, 0.022f, 0, violet);  // its strings
     }},
    {"demon-puppet",
     [](Spell& s) {
         s.flames(0, 0.95f, 1.0f, 1.9f, violet), s.picture(beastOf("10004130", 200), 0, 0.22f, 0.90f, 0.25f);
     }},
    {"spring-thunder",
     [](Spell& s) {
         // Each bolt starts where the one before ended. Keeping the three points in one array
         // holds bolts and bursts together, and the bursts come last to cover the joints.
         const float at[][2] = {{-0.62f, 0.30f}, {0.02f, -0.42f}, {0.62f, 0.34f}};
         s.bolt(-0.3f, -1, at[0][0], at[0][1], 0.07f),
             s.bolt(at[0][0], at[0][1], at[1][0], at[1][1], 0.08f, 0, emerald),
             s.bolt(at[1][0], at[1][1], at[2][0], at[2][1], 0.08f, 0, emerald);
         for (const auto& p : at) s.burst(p[0], p[1], 0.26f, 7, emerald);
     }},
    {"earth-thunder",
     [](Spell& s) {
         s.crack(0.30f, ice), s.bolt(0, 0.5f, -0.65f, -0.7f, 0.08f, 2), s.bolt(0, 0.5f, 0.7f, -0.65f, 0.08f, 2),
             s.bolt(0, 0.5f, 0.05f, -0.95f, 0.10f, 2);
     }},
    {"blood-shield", [](Spell& s) { s.bubble(0, 0, 0.86f, ruby), s.sign("drop", 0, 0, 0.50f), s.sparks(7, ruby); }},
    {"blood-soul",
     [](Spell& s) {
         // The test on x picks out the middle flame, which is the tallest and the last.
         for (const float x : {-0.6f, 0.6f, 0.f}) s.flames(x, 0.95f, 0.62f, x ? 1.4f : 1.95f, ruby);
         s.sign("taotie", 0, 0.18f, 0.46f);
     }},
    {"poison-well",
     [](Spell& s) {
         // Height falls off with distance from the middle: 1.45 at 0, 1.12 at 0.3 and about 0.77
         // at 0.62, which gives the outline of a fountain.
         for (const float x : {-0.62f, 0.62f, -0.3f, 0.3f, 0.f})
             s.flames(x, 0.55f, 0.28f, 1.45f - 1.1f * std::abs(x), emerald);
         s.bubble(-0.45f, 0.55f, 0.22f, emerald), s.bubble(0.42f, 0.60f, 0.26f, emerald),
             s.bubble(0.02f, 0.66f, 0.20f, emerald), s.bubble(0.55f, -0.35f, 0.12f, emerald),
             s.bubble(-0.50f, -0.25f, 0.15f, emerald);
     }},
    {"poison-cage",
     [](Spell& s) {
         // The two bands are painted after the sign, as bars in front of it. They mirror each
         // other: the centre changes its sign and the angles move on by 180.
         s.bubble(0, 0, 0.90f, emerald), s.sign("poison", 0, -0.04f, 0.56f),
             s.slash(0, -0.75f, 1.35f, 50, 130, 0.09f, emerald), s.slash(0, 0.75f, 1.35f, 230, 310, 0.09f, emerald);
     }},
    {"healing",
     [](Spell& s) { s.burst(0, -0.30f, 0.62f, 14, amber), s.lotus(0, 0.62f, 0.98f, emerald), s.sparks(6, amber); }},
    {"revival",
     [](Spell& s) {
         s.burst(0, -0.15f, 0.95f, 16, amber), s.lotus(0, 0.70f, 0.95f, amber);
         // The comet in the middle sits higher than the two at its sides, -0.62 against -0.30.
         for (const float x : {-0.55f, 0.55f, 0.f}) s.comet(x, x ? -0.30f : -0.62f, 0.13f, 0, 0.8f, emerald);
     }},
    {"fire-blast",
     [](Spell& s) {
         s.burst(0, 0.1f, 1.0f, 13, fire), s.comet(-0.55f, -0.6f, 0.07f, 315, 0.5f),
             s.comet(0.62f, -0.5f, 0.07f, 50, 0.5f), s.comet(0.1f, -0.85f, 0.07f, 0, 0.5f), s.sparks(8, fire);
     }},
    {"all-things",
     [](Spell& s) {
         // Four comets a quarter turn apart, all 0.62 from the middle. Their angles advance by 90
         // along with their places, so they circle the sign in one direction.
         s.comet(0, -0.62f, 0.17f, 90, 0.9f, fire), s.comet(0.62f, 0, 0.17f, 180, 0.9f, emerald),
             s.comet(0, 0.62f, 0.17f, 270, 0.9f, ice), s.comet(-0.62f, 0, 0.17f, 0, 0.9f, amber);
         s.sign("yin-yang", 0, 0, 0.36f);
     }},
};

/// What mounts, wings, seals and the like can do
const Page gear = {
    {"war",
     [](Spell& s) {
         s.flames(-0.3f, 0.9f, 0.7f, 1.6f), s.flames(0.35f, 0.9f, 0.7f, 1.5f), s.sword(0, 0.05f, 42, 1.6f),
             s.sword(0, 0.05f, -42, 1.6f);
     }},
    {"upright", [](Spell& s) { s.burst(0, -0.1f, 1.0f, 14, amber), s.sword(0, 0, 0, 1.75f); }},
    {"luck", [](Spell& s) { s.burst(0, 0, 1.0f, 14, amber), s.talisman(0, 0, 0, 1.2f, "福"); }},
    {"bright-wing", [](Spell& s) { s.burst(-0.2f, 0.3f, 1.1f, 14, ice), s.sign("wing", 0.02f, 0, 0.66f); }},
    {"thunder-fire",
     [](Spell& s) {
         for (const float x : {-0.55f, 0.55f, 0.f}) s.flames(x, 0.95f, 0.6f, 1.3f);
         s.bolt(0.3f, -1, -0.1f, 0.5f, 0.14f, 3);
     }},
};

const Page companions = {
    {"sleeves",
     [](Spell& s) {
         // Each arc is 0.2 smaller than the last and starts 70 degrees later, 0.92 at 0 down to
         // 0.32 at 210, so together they wind inwards like a spiral.
         for (int i = 0; i < 4; ++i)
             s.slash(0.04f, 0.02f, 0.92f - 0.2f * float(i), 70.f * float(i), 70.f * float(i) + 220, 0.15f,
                     i % 2 ? violet : fire);
     }},
    {"binding",
     [](Spell& s) {
         // Centres lie far from the bands and the radii are large, so only shallow curves appear.
         // Shifting x by a quarter of y sets the three bands slightly askew, from -0.105 to 0.105.
         for (const float y : {-0.42f, 0.f, 0.42f})
             s.slash(0.25f * y, y - 1.1f, 1.25f, 45, 135, 0.20f, ruby),
                 s.slash(0.25f * y, y + 1.15f, 1.22f, 232, 308, 0.09f, fire);
     }},
    {"moon-falcon",
     [](Spell& s) {
         s.burst(0.10f, -0.12f, 1.0f, 16, violet);
         // The second bubble lies exactly on the first and strengthens whatever that one left
         // translucent. The falcon follows, so neither veils it.
         for (int i = 0; i < 2; ++i) s.bubble(0.10f, -0.12f, 0.70f, silver);
         s.picture(beastOf("10004119", 240, "50:50:104:3:0"), -0.02f, 0.06f, 0.90f, 0.75f);
     }},
    {"waterfall", [](Spell& s) { s.waterfall(0, -1, 0.5f, 0.44f), s.sparks(9, ice); }},
    {"flute",
     [](Spell& s) {
         // Two rings of two arcs, 5 to 85 and 185 to 265 degrees; the quarters between them stay
         // open.
         for (const float far : {0.50f, 0.78f})
             for (const float a : {0.f, 180.f}) s.slash(0, 0, far, a + 5, a + 85, 0.10f, amber);
         s.flute(0, 0, 45, 1.75f), s.sparks(6, amber);
     }},
    {"frost-blade",
     [](Spell& s) {
         s.spike(-0.5f, 0.8f, -0.6f, 0, 0.11f), s.spike(0.55f, 0.8f, 0.68f, 0.1f, 0.11f), s.sword(0, 0, 20, 1.75f, ice);
     }},
};

}  // namespace

// Pages are searched in the order listed and the first match wins, so a name repeated on a later
// page is never reached. An unknown name gives false and leaves `into` untouched. The pages are
// built during static initialisation, so this must not be called from the initialiser of a global
// elsewhere.
bool cast(Spell& into, const std::string& name) {
    for (const Page* page : {&warriors, &mages, &taoists, &gear, &companions})
        if (const auto spell = page->find(name); spell != page->end()) return spell->second(into), true;
    return false;
}

}  // namespace art
