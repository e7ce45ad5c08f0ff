/*
 * Turns a table of seven women into pictures. Each row gives her looks, a stance and a function
 * that dresses her. For the maps, inPlay builds and shades a sculpture for one moment of an
 * action, and seen draws it from a given direction. For windows, inWindow draws the stance without
 * a head and lays a photograph in its place. Both go through dressed, which sets what the costume
 * reads before the costume is made. paint writes both results, companionJobs makes one job of it
 * for each woman, and tryCompanions puts everybody on a single picture.
 */
#include "art/companions/Companions.h"

#include <cmath>
#include <optional>
#include <stdexcept>

#include "art/common/Numbers.h"
#include "art/common/Scale.h"
#include "art/common/Work.h"
#include "art/companions/Beauty.h"
#include "art/figures/Acts.h"
#include "art/figures/Retouch.h"
#include "art/sheets/ladies/Ladies.h"

namespace art {
namespace {

// The rows are filled by position, so a new field belongs at the end with a default, as plays has
// it; anywhere else each row would have to change.
struct Companion {
    std::string who;  // her portrait's name
    int picture;
    Outfit::Cut cut;
    int splendour;
    uint32_t cloth, under, metal, hair;
    std::map<std::string, std::string> ornaments;
    const char* face;
    Pose stance;
    // Read at rest; in other actions dressed mirrors the blade instead. Whoever is dressed with
    // holdFans or holdSwords needs a value other than zero here, because they make a unit vector
    // of it.
    Vec other;  // where what her left hand holds points
    School school;
    std::optional<Pixel> halo;
    // A plain pointer, so the lambdas in the table cannot capture anything: all they know of her
    // comes through w.
    void (*dress)(Beauty& w);
    // With this set, attack and magic start from her own stance and not from the acts of her
    // school.
    bool plays = false;  // an instrument is her weapon

    // Builds a new Outfit at each call, so callers may change ornaments on theirs without touching
    // the table.
    Outfit outfit() const {
        Outfit o{cut, splendour, Colour::of(cloth), Colour::of(under), Colour::of(metal), Colour::of(hair), true};
        o.face = face, o.ornaments = ornaments;
        // try_emplace leaves what the row has named: a "floating" ribbon stays, and a part that
        // was left out becomes "none". The skirt below is assigned, so no row can choose another.
        for (const char* part : {"collar", "ribbon", "crown", "shoulders"}) o.ornaments.try_emplace(part, "none");
        o.ornaments["skirt"] = "long";  // without the ends of a sash
        return o;
    }
};

// Made at the first call and kept until the program ends, so references to its rows stay good. The
// jobs of companionJobs hold such references.
const std::vector<Companion>& everybody() {
    using enum Outfit::Cut;
    // Within a stance the named fields must keep the order in which Pose declares them, as C++
    // demands; those left out take their defaults.
    static const std::vector<Companion> all{
        {"meican",
         1020031,
         Robe,
         2,
         0xe8608c,
         0xfff6f4,
         0xf4d078,
         0x241814,
         {{"gem", "ff4078"}, {"silk", "ffe8f0"}},
         "florist",
         {.hips = {0.03f, 0.94f, 0},
          .lean = 0.02f,
          .twist = 0.14f,
          .rightHand = {-0.33f, -0.20f, 0.18f},
          .leftHand = {0.19f, -0.12f, 0.26f},
          .rightFoot = {-0.08f, 0, 0.06f},
          .leftFoot = {0.12f, 0, -0.02f},
          .sway = 0.08f,
          .tilt = -0.12f,
          .wind = 0.06f,
          .raised = 0.8f},
         {},
         School::Blade,
         {},
         [](Beauty& w) {
             wearPetals(w, mixed(w.o.cloth, {1, 1, 1}, 0.55f), w.o.cloth, 0.30f, 8);
             wearSash(w, {1, 0.80f, 0.42f});
             // It hangs from her right hand, so that arm of the stance has to leave room for the
             // 0.33 the basket reaches down.
             holdBasket(w);
         }},
        {"liyan",
         1020032,
         Robe,
         2,
         0xd86420,
         0xfff4e0,
         0xf4c860,
         0x241610,
         {{"gem", "f04028"}, {"silk", "fff0d0"}},
         "lady",
         {.hips = {-0.04f, 0.93f, 0},
          .lean = -0.04f,
          .twist = -0.22f,
          .rightHand = {-0.34f, 0.22f, 0.12f},
          .leftHand = {0.40f, -0.22f, 0.20f},
          .rightFoot = {-0.05f, 0, 0.12f},
          .leftFoot = {0.12f, 0, -0.06f},
          .blade = {-0.45f, 0.9f, 0.1f},
          .sway = -0.14f,
          .tilt = 0.14f,
          .wind = 0.14f},
         {0.9f, -0.15f, 0.2f},
         School::Blade,
         {},
         [](Beauty& w) {
             wearHighSkirt(w, {1, 0.90f, 0.72f}, w.o.cloth);
             // The right fan points along .blade and the left one along the vector given after the
             // stance, so this row needs both.
             holdFans(w);
         }},
        {"liji",
         1020033,
         Coat,
         3,
         0xe8b030,
         0xa04820,
         0xf0d080,
         0x181410,
         {{"gem", "d82820"}, {"silk", "f8f4e0"}},
         "assassin",
         {.hips = {0.05f, 0.92f, 0},
          .lean = -0.05f,
          .twist = 0.20f,
          .rightHand = {-0.28f, 0.36f, 0.06f},
          .leftHand = {0.46f, 0.00f, 0.12f},
          .rightFoot = {-0.20f, 0, -0.06f},
          .leftFoot = {0.10f, 0, 0.10f},
          .blade = {-0.3f, 1, 0},
          .sway = 0.12f,
          .tilt = -0.10f,
          .wind = -0.12f},
         {},
         School::Blade,
         {},
         [](Beauty& w) {
             wearSash(w, w.gem());
             // Both hands lead the silk: moving either arm of the stance also bends the bow over
             // her head.
             swingSilk(w);
         }},
        {"qinqing",
         1020034,
         Robe,
         3,
         0x3088e0,
         0xf0faff,
         0xd8e8f8,
         0x141a28,
         {{"gem", "80e8ff"}, {"silk", "d0ecff"}, {"ribbon", "floating"}},
         "physician",
         {.hips = {-0.03f, 0.95f, 0},
          .lean = 0.02f,
          .twist = -0.16f,
          .nod = 0.10f,
          .rightHand = {-0.22f, -0.17f, 0.34f},
          .leftHand = {0.16f, -0.19f, 0.36f},
          .rightFoot = {-0.10f, 0, 0.08f},
          .leftFoot = {0.08f, 0, -0.04f},
          .sway = -0.07f,
          .tilt = 0.06f,
          .wind = 0.20f},
         {},
         School::Staff,
         {},
         [](Beauty& w) {
             wearWideSleeves(w, mixed(w.o.cloth, {1, 1, 1}, 0.6f), w.gold(), 0.42f);
             wearTrain(w, mixed(w.o.cloth, {1, 1, 1}, 0.3f), w.gold(), 0.24f);
             wearPetals(w, mixed(w.o.cloth, {1, 1, 1}, 0.5f), w.gold(), 0.46f, 7);
             wearSash(w, {0.94f, 0.98f, 1});
             // The stance holds both hands close to where the instrument lies, and the true below
             // keeps her in it when she strikes.
             playZither(w);
         },
         true},
        {"zhaoji",
         1020035,
         Robe,
         4,
         0xb01830,
         0x301018,
         0xffc850,
         0x200c10,
         {{"gem", "ff3830"}, {"silk", "ff7050"}, {"plume", "ffb040"}},
         "sorceress",
         {.hips = {0.02f, 0.86f, 0},
          .lean = 0.04f,
          .twist = -0.30f,
          .rightHand = {-0.34f, 0.32f, 0.04f},
          .leftHand = {0.42f, -0.18f, 0.26f},
          .rightFoot = {-0.28f, 0, -0.10f},
          .leftFoot = {0.26f, 0, 0.18f},
          .blade = {-0.55f, 0.85f, 0.05f},
          .sway = -0.06f,
          .tilt = 0.06f,
          .wind = 0.16f},
         {0.85f, 0.35f, 0.30f},
         School::Blade,
         {},
         [](Beauty& w) {
             wearPetals(w, w.o.cloth * 0.75f, w.gold(), 0.40f, 9);
             wearSash(w, {0.16f, 0.06f, 0.08f});
             wearFeathers(w, w.o.cloth, w.gold());
             holdSwords(w);
         }},
        {"miyue",
         1020036,
         Robe,
         5,
         0x187868,
         0xf0f8f0,
         0xf4d070,
         0x141414,
         {{"gem", "50ffd0"}, {"silk", "fff4c0"}, {"collar", "cloud"}, {"shoulders", "cloud"}},
         "moonmaid",
         {.hips = {0, 0.96f, 0},
          .lean = -0.03f,
          .twist = 0.06f,
          .rightHand = {-0.25f, -0.24f, 0.24f},
          .leftHand = {0.27f, -0.20f, 0.25f},
          .rightFoot = {-0.08f, 0, 0},
          .leftFoot = {0.08f, 0, 0.04f},
          .wind = 0.04f},
         {},
         School::Staff,
         Pixel{255, 236, 170, 255},
         [](Beauty& w) {
             wearWideSleeves(w, mixed(w.o.cloth, {1, 1, 1}, 0.12f), w.gold(), 0.62f);
             wearTrain(w, w.o.cloth, w.gold(), 0.34f);
             wearPanel(w, w.o.cloth * 0.7f, w.gold());
             wearSash(w, w.o.cloth * 0.6f);
             standBeforeMoon(w);
             if (!w.o.close) wearPhoenixCrown(w);  // from near the photographed one
         }},
        {"xishi",
         1020037,
         Robe,
         6,
         0xf8ecd8,
         0xe8a060,
         0xf8c860,
         0x2c1c14,
         {{"gem", "ff8820"}, {"silk", "fffaf0"}, {"collar", "cloud"}},
         "fairy",
         {.hips = {0.05f, 0.96f, 0},
          .lean = -0.02f,
          .twist = 0.16f,
          .rightHand = {-0.36f, -0.28f, 0.14f},
          .leftHand = {0.38f, 0.10f, 0.24f},
          .rightFoot = {-0.05f, 0, 0.06f},
          .leftFoot = {0.09f, 0, -0.04f},
          .sway = 0.10f,
          .tilt = -0.10f,
          .wind = 0.16f,
          .raised = 0.7f},
         {},
         School::Staff,
         Pixel{255, 224, 144, 255},
         [](Beauty& w) {
             wearWideSleeves(w, w.silk(), w.gold(), 0.50f);
             wearPetals(w, w.silk(), w.gold(), 0.44f, 7);
             wearSash(w, {0.98f, 0.72f, 0.40f});
             wearVeil(w, {1, 0.99f, 0.97f});
             // The brook climbs to her left hand, so that arm of the stance decides where it ends.
             standInWater(w);
         }},
    };
    return all;
}

/// Dressed, not yet drawn.
Beauty dressed(const Companion& c, const Outfit& o, const Pose& pose, const std::string& action) {
    // An attack or a spell counts as neither rest nor travel. What she carries reads these two: a
    // zither moves to her back while she travels, and a lotus opens around her while she rests.
    Beauty w{.o = o,
             .pose = pose,
             .rests = action == "stand",
             .travels = action == "walk" || action == "run" || action == "dead"};
    // The table's direction fits her stance alone. In motion the left hand gets the mirror image
    // of the right: a blade of {-0.45, 0.9, 0.1} gives {0.45, 0.9, 0.1}.
    if (w.rests) w.other = c.other;
    else w.other = {-pose.blade.x, pose.blade.y, pose.blade.z};
    w.body.add(heroBody(o, pose));
    // Must be read after the body is added and before she is dressed: it tells blow where the
    // costume begins, while heroBody has already had the pose for the body itself.
    const size_t own = w.body.count();
    c.dress(w);
    if (pose.wind != 0 || pose.drag != 0) w.body.blow(0.5f * pose.wind, w.b.waist().y, 0.05f, own, 0.5f * pose.drag);
    return w;
}

// Her own stance serves for standing, and for the strikes of one who plays; the rest comes from
// the shared acts by school. Both branches below change a copy, so the table keeps its stance.
Pose poseOf(const Companion& c, const std::string& action, float moment) {
    const bool strikes = action == "attack" || action == "magic";
    if (action != "stand" && !(strikes && c.plays)) return art::poseOf(action, moment, c.school);
    Pose pose = c.stance;
    if (strikes) {  // her hand runs over the strings, and she rises with the sound
        // The first ramp climbs from 0.25 to 0.60, the second starts to fall at 0.8 and would end
        // at 1.2. So run is full between 0.60 and 0.8 and has not quite died away at moment 1.
        const float run = softly(0.25f, 0.60f, moment) * softly(1.2f, 0.8f, moment);
        // The hand first draws back by 0.10, then sweeps 0.30 the other way, so at full run it is
        // 0.20 from where it began: x goes from -0.22 to -0.02.
        pose.rightHand.x += 0.30f * run - 0.10f * softly(0, 0.25f, moment), pose.leftHand.y += 0.22f * run;
        pose.lean += 0.14f * run, pose.twist += 0.30f * run, pose.hips.y += 0.05f * run, pose.drag = 0.14f * run;
        return pose;
    }
    // A whole sine wave is zero at moments 0 and 1, so the breathing loops without a jump. At 0.25
    // the hips are 0.006 lower and the hands 0.012 higher.
    const float breath = std::sin(2 * pi * moment);
    // The wind is multiplied, between half and one and a half times, so it keeps its side and a
    // still pose stays still.
    pose.hips.y -= 0.006f * breath, pose.wind *= 1 + 0.5f * breath;
    pose.rightHand.y += 0.012f * breath, pose.leftHand.y += 0.012f * breath;
    return pose;
}

/// Made once for all directions.
Sculpture inPlay(const Companion& c, const std::string& action, float moment) {
    Pose pose = poseOf(c, action, moment);
    // The fall is taken out of the pose so that body, costume and hair are all built upright and
    // then tipped over as one piece below.
    const float fall = std::exchange(pose.fall, 0.f);
    Outfit o = c.outfit();
    o.ornaments["hair"] = "shorn";  // it is dressed otherwise
    Beauty w = dressed(c, o, pose, action);
    dressHair(w, c.who);
    // On maps nothing has to be painted between the two sculptures, so they become one. This has
    // to come before the turn, or what is behind her would stay standing when she falls.
    w.body.add(w.behind);
    if (fall != 0) w.body.turn({1, 0, 0}, -fall * pi * 0.47f, {0, 0.06f, 0});
    w.body.shade();
    // Moved by hand, because returning a member of a local would copy it otherwise.
    return std::move(w.body);
}
// The shadow goes beneath, and the halo is given to the figure alone, so that the shadow gets no
// glow.
Cel seen(const Companion& c, const Sculpture& body, int direction, double pixels) {
    const Sculpture::View view{.direction = direction, .pixels = pixels};
    const Cel cel = body.draw(view);
    return over(body.drawShadow(view), c.halo ? withHalo(cel, *c.halo) : cel);
}

/// The floor is dark around her feet.
Cel footing(double pixels) {
    constexpr int w = 9, h = 5;
    // The offsets put the middle of the small picture at the origin, which is where she stands.
    Cel small{Picture(2 * w, 2 * h), -w, -h};
    // Darkness falls off evenly from the middle to the rim of an ellipse. The pixel at (8, 4) gets
    // 132 of the 150; in the corners the formula goes below zero, and max stops it there, since a
    // negative number must not be turned into uint8_t.
    for (int y = 0; y < 2 * h; ++y)
        for (int x = 0; x < 2 * w; ++x)
            small.picture.at(x, y) = {
                12, 7, 5, uint8_t(150 * std::max(0., 1 - std::hypot((x + 0.5) / w - 1, (y + 0.5) / h - 1)))};
    return enlargedSoftly(small, 0.45 * pixels / w);
}

// Also read by companionJobs, so the picture that is painted and the one that marks the job are
// the same file.
std::string photographOf(const Folders& folders, const std::string& who) {
    return folders.recipes + "/../heroes/photographs/" + who + "-near.webp";
}

/// Her face and what she wears in her hair, as photographed for her portrait, down to where her collar begins. `unit` is
/// half of her face's height.
Cel photographed(const std::string& file, float unit) {
    const auto photograph = Picture::load(file);
    if (!photograph) throw std::runtime_error("missing " + file);
    constexpr float span = 5.2f, eyesX = 0.597f, eyesY = 0.403f;  // the same in all photographs
    // The photograph is 5.2 units wide. For a unit of 100 it becomes 520 pixels a side, with the
    // eyes at (310, 209), and the cel is returned at (-310, -237), the last 28 being the neck.
    const int side = int(span * unit), x = int(eyesX * span * unit), y = int(eyesY * span * unit);
    Picture head = photograph->scaled(side, side);
    for (int row = 0; row < side; ++row)
        for (int i = 0; i < side; ++i) {
            // Measured from the eyes in units: low grows downwards, across to the right of the
            // picture.
            const float low = float(row - y) / unit, across = float(i - x) / unit, aside = std::abs(across);
            Pixel& p = head.at(i, row);
            // her locks fall over what she wears, each to an end of its own
            const float end = std::lerp(2.0f, 1.2f, softly(0.30f, 0.45f, across)) + 0.5f * noise(9 * across, 0.f, 5u),
                        lock = softly(60, 38, float(std::max(p.r, p.g))) * softly(end, end - 0.5f, low),
                        chin = std::lerp(1.02f, 0.90f, softly(0.35f, 0.60f, aside));
            // Two things keep a pixel: lying above the chin line, or being dark like hair and
            // above the end of its lock. So skin 1.1 units below the eyes vanishes while a dark
            // lock there may stay. Beyond 2.0 units to either side everything fades, and is gone
            // at 2.4. Multiplying keeps what the photograph already had transparent.
            p.a = uint8_t(float(p.a) * std::max(lock, softly(chin, chin - 0.1f, low)) * softly(2.4f, 2.0f, aside));
        }
    return {std::move(head), -x, -y - int(0.28f * unit)};  // a slender neck
}

/// Her shoulders are as narrow as on maps, where heads are large: in windows she would be a doll.
Vec broader(Vec at, const Bones& b) {
    // Points are measured from her chest along her own axes. High ones move as shoulders do, and
    // those far to the side move too, however low, so that a hanging arm goes along with its
    // shoulder.
    const Vec off = at - b.chest;
    const float side = off.dot(b.right), high = off.dot(b.up),
                arm = std::max(softly(-0.26f, 0.02f, high), softly(0.20f, 0.32f, std::abs(side)));
    // The push fades out towards the middle, which keeps neck and breast in place. At shoulder
    // height a point 0.20 to the side goes to 0.235, and copysign sends one at -0.20 to -0.235.
    return at + b.right * std::copysign(0.035f * arm * softly(0.04f, 0.17f, std::abs(side)), side);
}

/// Between her collar and her photographed chin.
void addNeck(Beauty& w) {
    const Bones& b = w.b;
    const Vec chin = b.head - b.up * 0.04f - b.ahead * 0.01f;
    // v runs from the base of the neck up to the chin, so the upper end gets down to 0.70 of the
    // colour.
    const Surface skin = [](float, float v) {  // her chin shades it
        return Finish{Colour{0.92f, 0.76f, 0.65f} * (1 - 0.30f * softly(0.35f, 0.75f, v)), 0.1f, 0, -1, true};
    };
    w.body.limb({b.neck - b.up * 0.06f, b.neck - b.up * 0.01f, mix(b.neck, chin, 0.35f), chin},
                {0.066f, 0.057f, 0.045f, 0.047f}, skin);
    // A collar covers this place; without one the skin goes on below.
    if (!w.o.wears("collar").empty()) return;
    const auto at = [&](float low, float front) { return b.neck - b.up * low + b.ahead * front; };
    // From just above the base of the neck down and forward over the breast, narrowing to 0.004:
    // the skin shown by an open neckline.
    w.body.leaf({at(-0.04f, 0.020f), at(-0.015f, 0.040f), at(0.012f, 0.062f), at(0.040f, 0.077f), at(0.075f, 0.092f),
                 at(0.105f, 0.100f)},
                {0.030f, 0.040f, 0.048f, 0.042f, 0.024f, 0.004f}, b.ahead + b.up * 0.4f, skin, 0.012f);
}

/// Long hair behind her back, where one would look between its photographed ends and her neck.
void addLooseHair(Beauty& w) {
    const Bones& b = w.b;
    const Surface hair = [](float u, float v) {
        const float strand = std::abs(std::sin(u * 40 + 3 * v));
        return Finish{.colour = Colour{0.045f, 0.022f, 0.016f} * (0.8f + 0.4f * strand), .matt = true};
    };
    // Put into behind, so it is painted beneath body and head. It has to be added before inWindow
    // reshapes and turns that part.
    w.behind.limb({b.head - b.ahead * 0.06f, b.neck + b.right * 0.105f - b.ahead * 0.10f, b.at(-0.13f, 0.04f, -0.15f),
                   b.at(-0.06f, -0.16f, -0.15f)},
                  {0.08f, 0.105f, 0.110f, 0.06f}, hair);
}

/// What falls from her head is cut for the large ones of the maps, too.
Vec veiled(Vec at, const Bones& b) {
    // Within 0.25 of her head things shrink to three quarters of their distance, and beyond 0.50
    // they stay. A point 0.20 away comes to 0.15, and the ramp between leaves no step in a veil.
    const Vec off = at - b.head;
    return b.head + off * (1 - 0.25f * softly(0.50f, 0.25f, off.length()));
}

/// As in windows: seen from the height of her eyes. What falls behind her is painted by hand.
Cel inWindow(const Folders& folders, const Companion& c, double pixels) {
    constexpr float level = -0.30f;
    const Pose pose = c.stance;
    Outfit o = c.outfit();
    o.ornaments["hands"] = "open";  // no light of a mage's over them
    // Set before dressed, since body and costume read them while they are built: close asks for
    // finer shapes, headless leaves room for the photograph.
    o.close = o.headless = true;
    Beauty w = dressed(c, o, pose, "stand");
    const Sculpture::View view{.pixels = pixels, .portrait = true};
    addNeck(w);
    if (c.who == "liyan") addLooseHair(w);
    // Neck and loose hair are in by now, so they change with the rest. Reshaping comes before
    // turning, because the bones in w.b describe her upright.
    for (Sculpture* part : {&w.body, &w.behind}) {
        part->reshape([&](Vec at) { return broader(at, w.b); });
        if (part == &w.behind) part->reshape([&](Vec at) { return veiled(at, w.b); });
        part->shade(0.4f), part->turn({1, 0, 0}, level, {});
    }
    // Turning the sculptures does not touch the bones, so the head's place is turned by itself to
    // match.
    const Vec at = turned(w.b.head, {1, 0, 0}, level);
    const float unit = float(0.132 * pixels);
    // The hair behind is kept from here, while the front is replaced by the photograph.
    LooseHead head = looseHead(c.who, unit);
    head.before = photographed(photographOf(folders, c.who), unit);
    // Both move to where the head is seen. Rows count downwards: at 100 pixels, a point 1 high and
    // 0 deep lands 87 rows above the origin.
    for (Cel* part : {&head.behind, &head.before})
        part->x += int(std::lround(at.x * pixels)), part->y += int(std::lround((at.z * 0.5f - at.y * 0.866f) * pixels));
    // Painted from back to front: hair behind, body, face. What hangs behind her then goes beneath
    // them all, and the floor, which takes no part in the halo, comes last and lowest.
    Cel all = over(head.behind, over(w.body.draw(view), head.before));
    if (w.behind.count()) all = over(w.behind.draw(view), all);
    return over(footing(pixels), c.halo ? withHalo(all, *c.halo) : all);
}

// In hundredths of the usual size: 120 makes her figure on maps 1.2 times heroPixels.
constexpr int detail = 200, detailOnMap = 120;
constexpr double large = 0.0282 * detail * heroPixels;

bool paint(const Folders& folders, const Companion& c) {
    Sculpture now;
    Figure small = perform(actsOnFoot(), [&](const Action& action, float moment, int direction) {
        // The sculpture is built at direction 0 and kept in now for the others. This needs perform
        // to begin each moment with direction 0 and finish it before the next, or a direction
        // would show an older body.
        if (direction == 0) now = inPlay(c, action.name, moment);
        return seen(c, now, direction, heroPixels * detailOnMap / 100);
    });
    Figure front;
    front.frame("", front.add(inWindow(folders, c, large)), 60);
    const std::vector<Look::Shown> shown{{std::to_string(c.picture)}};
    // The second sheet is written if the first one succeeded, and the answer is true when both
    // did.
    return write(folders, std::move(small), shown,
                 {.sheet = "scene/player/" + c.who + "_", .before = "scene/player/2", .detail = detailOnMap}) &&
           write(folders, std::move(front), shown,
                 {.sheet = "effect/" + c.who + "_",
                  .before = "effect/2",
                  .after = "_1",
                  .directional = false,
                  .detail = detail});
}

}  // namespace

bool tryCompanions(const Folders& folders, const std::string& file) {
    constexpr int w = 480, h = 960;
    const auto& all = everybody();
    Picture sheet(w * int(all.size()), h);
    for (Pixel& p : sheet.px) p = {74, 62, 56, 255};
    // Each job draws into a picture of its own, so the jobs share nothing they write to and need
    // no lock.
    std::vector<Picture> pictures(all.size(), Picture(w, h));
    std::vector<std::function<bool()>> jobs;
    // i is captured by value because the loop goes on changing it; the rest is captured by
    // reference and has to outlive inParallel.
    for (size_t i = 0; i < all.size(); ++i)
        jobs.push_back([&, i] {
            const auto put = [&](const Cel& cel, int x, int y) { pictures[i].draw(cel.picture, x + cel.x, y + cel.y); };
            put(inWindow(folders, all[i], large), w / 2, 640);
            constexpr const char* actions[] = {"stand", "stand", "stand", "stand", "run", "attack", "magic", "run"};
            // Two rows of four, at x 60, 180, 300 and 420 and y 790 and 930. The first row stands
            // in directions 4 to 1 at moment 0, the second acts at 0.55 in directions 3 and 2 by
            // turns.
            for (int k = 0; k < 8; ++k)
                put(seen(all[i], inPlay(all[i], actions[k], k < 4 ? 0 : 0.55f), k < 4 ? 4 - k : 3 - k % 2,
                         1.3 * heroPixels),
                    w / 4 * (k % 4) + w / 8, 790 + k / 4 * 140);
            return true;
        });
    if (!inParallel(jobs)) return false;
    for (size_t i = 0; i < all.size(); ++i) sheet.draw(pictures[i], int(i) * w, 0);
    return sheet.savePng(file);
}

std::vector<Job> companionJobs(const Folders& folders) {
    std::vector<std::string> code;
    for (const char* file : {"Companions", "Clothes", "Hair", "Things"})
        code.push_back(std::string("../companions/") + file);
    for (const char* file : {"Companions", "Women", "Face", "Hairdo", "Crown", "Dress"})
        code.push_back(std::string("../sheets/ladies/") + file);
    std::vector<Job> jobs;
    // The hash is made from the content of her photograph, so a new picture under the same name
    // changes the job. folders is copied into the lambda, as the caller's may be gone when the job
    // runs.
    for (const Companion& c : everybody())
        jobs.push_back({"companion " + c.who,
                        std::to_string(std::hash<std::string>{}(readText(photographOf(folders, c.who)))),
                        [=, &c] { return paint(folders, c); }, code});
    return jobs;
}

}  // namespace art
