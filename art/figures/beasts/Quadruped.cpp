/*
 * Builds the sculpture of one land animal in one pose. The form's name picks its kind, its frame
 * gives the measures, and the moment gives stride, blow and fall. The constructor works out the
 * pose first: the tilt of the body, then nape and head, then skull, jaws and hinge. sculpted()
 * then adds part after part, placing each through the body, the skull or the open jaw, while the
 * feet are set apart from the body's tilt. Thin parts gather in a second sculpture, which joins
 * the main one before a fallen animal is tipped over.
 */
#include "art/figures/beasts/Body.h"
#include "art/figures/beasts/Frames.h"

namespace art::beasts {
namespace {

/// Which of them it is.
struct Kind {
    // Kinds nest: "foxsteed" is also a spirit and a fox, "firewolf" is also a wolf and a fox. So
    // isFox holds for wolves too, and later code must ask for isWolf or isSpirit first where they
    // differ. A name not listed leaves every flag false.
    explicit Kind(const std::string& form)
        : isSteed(form == "foxsteed"),
          isSpirit(isSteed || form == "ninetail"),
          burns(form == "firewolf"),
          isWolf(burns || form == "wolf"),
          isFox(isSpirit || isWolf || form == "fox"),
          isCamel(form == "camel"),
          isHippo(form == "hippo"),
          isGoat(form == "goat") {}

    // The order matters: members are initialised as declared, and isSpirit, isWolf and isFox read
    // flags that stand before them.
    bool isSteed, isSpirit, burns, isWolf, isFox, isCamel, isHippo, isGoat;
};

const Colour black{0.07f, 0.05f, 0.05f}, ivory{0.97f, 0.92f, 0.78f};

/// What grows on it, in its colours.
struct Coat : Kind {
    // dark colours socks, paws and the backs of ears. Spirits are tested before wolves and plain
    // foxes because they are foxes too; a plain fox gets 0.16 of its hide, or 0.55 if its skin
    // shines, and an animal that is no fox gets 0.40. hide and edge must stay declared before
    // dark, which reads them.
    explicit Coat(const Skin& skin)
        : Kind(skin.form),
          hide(skin.hide),
          edge(skin.edge),
          light(skin.light),
          dark(isSpirit ? skin.light * 0.75f
               : isWolf ? mixed(hide, edge, 0.55f)
                        : hide * (!isFox        ? 0.40f
                                  : skin.shines ? 0.55f
                                                : 0.16f)) {}

    /// Around a body or head; u = 0.25 is the back.
    Finish fur(float u, float v) const;
    /// Hair that runs along a limb.
    Finish limb(float u, float v) const;
    Finish neck(float u, float v) const;
    Finish face(float u, float v, float bite) const;
    /// The lower jaw, whose upper side is the mouth, so far open.
    Finish mouth(float u, float v, float open) const;
    Finish ear(float u, float v) const;
    Finish leg(float u, float v) const;

    Colour hide, edge, light, dark;
};

// Mixes belly and back colours by height around the body, with noise to fray the line between
// them. The head, the lower jaw and a hippo's neck use it as well, so a change here shows there
// too.
Finish Coat::fur(float u, float v) const {
    // top is 1 along the back and -1 under the belly. Goats and camels gain up to 1 toward the
    // front end: at the belly, past v = 0.72, border is about -1 + 1 = 0, above the -0.10 where
    // the edge colour ends, so the chest has no pale underside.
    const float top = std::sin(2 * pi * u), hair = 0.6f * mottle(u * 150, v * 46, 2) + 0.4f * mottle(u * 60, v * 18, 4),
                patch = mottle(u * 7, v * 6, 6),
                border = top + 0.35f * (patch - 0.5f) + 0.20f * (hair - 0.5f) +
                         softly(0.55f, 0.72f, v) * float(!isFox && !isHippo);
    if (isHippo) {  // bare skin in folds, rosy below and dark along the back
        // A fold lies where the noise crosses its middle value 0.5, which draws thin winding lines
        // instead of spots. The fade is 1 on the line and gone 0.10 away from it.
        const float fold = softly(0.10f, 0, std::abs(mottle(u * 5 + 9, v * 26, 5) - 0.5f)),
                    blotch = softly(0.48f, 0.66f, mottle(u * 12 + 3, v * 10, 7));
        return Finish{mixed(edge, hide, softly(-0.75f, 0.05f, border)) *
                          (0.96f + 0.22f * patch - 0.26f * fold - 0.16f * blotch - 0.26f * softly(0.2f, 1, top)),
                      0.42f, 0, 0.006f * (1 - fold)};
    }
    Colour c = mixed(edge, hide, softly(-0.55f, -0.10f, border));
    // Darkens the back on top of the first mix. Wolves start lower, at 0.45 against 0.72, and go
    // darker, so their dark saddle reaches further down the flanks.
    c = mixed(c, hide * (isWolf ? 0.42f : 0.62f), (isWolf ? 0.85f : 0.55f) * softly(isWolf ? 0.45f : 0.72f, 1, border));
    return Finish{c * (0.80f + 0.36f * hair), 0.14f, 0, 0.010f * hair};
}

Finish Coat::limb(float u, float v) const {
    const float hair = 0.6f * mottle(u * 46, v * 7, 3) + 0.4f * mottle(u * 20, v * 5, 5);
    return Finish{hide * (isHippo ? 0.94f : 0.78f + 0.38f * hair), isHippo ? 0.42f : 0.14f, 0, 0.008f * hair};
}

// A hippo takes the colour of its back all the way round, since u is held at 0.25.
Finish Coat::neck(float u, float v) const {
    Finish f = isHippo ? fur(0.25f, v) : limb(u, v);
    // The sine term equals cos(2 * pi * u), so the edge colour makes a strip around u = 0: full
    // within about 0.09 of a turn to either side, and gone beyond about 0.16.
    if (isFox) f.colour = mixed(f.colour, edge, softly(0.55f, 0.85f, std::sin(2 * pi * (u - 0.25f)) * -1));
    return f;
}

// Starts from the body's fur and repaints the colour only, so the other values of the finish stay.
// The steps build on one another, so their order counts: the fox's mask replaces the colour, and
// the spirit's marks are laid over that mask.
Finish Coat::face(float u, float v, float bite) const {
    Finish f = fur(u, v);
    const float top = std::sin(2 * pi * u);
    if (isFox)
        f.colour = mixed(edge, hide, softly(-0.25f, 0.12f, top - 0.35f * softly(0.45f, 0.8f, v))) *
                   (0.9f + 0.2f * mottle(u * 60, v * 20, 3));
    // Painted on the underside of the muzzle in proportion to the bite, so a closed mouth shows no
    // red below the snout.
    if (isSpirit)  // the roof of its mouth
        f.colour = mixed(f.colour, {0.62f, 0.16f, 0.16f}, bite * softly(-0.45f, -0.70f, top) * softly(0.52f, 0.62f, v));
    // A narrow stripe on top of the head: it fades in from v = 0.25 to 0.35 and out again from 0.5
    // to 0.7.
    if (isSpirit)
        f.colour =
            mixed(f.colour, light, 0.9f * softly(0.94f, 0.99f, top) * softly(0.25f, 0.35f, v) * softly(0.7f, 0.5f, v));
    if (isCamel) f.colour = mixed(f.colour, edge, 0.8f * softly(0.6f, 0.85f, v));
    // The last bit of the muzzle gets one flat colour, without the noise of the fur; the rosy
    // blend stops short of it.
    if (isHippo && v > 0.94f) f.colour = mixed(hide, edge, 0.45f);
    else if (isHippo)  // a rosy muzzle
        f.colour = mixed(f.colour, edge, softly(0.50f, 0.72f, v) * (0.34f + 0.36f * softly(0.7f, -0.1f, top)));
    return f;
}

// The base is the fur of the belly line, u = 0.75, for the whole jaw, with red on its upper side.
// A hippo's red fades in with the opening: at rest its gape is -0.03, which gives none, while the
// others keep theirs at any gape.
Finish Coat::mouth(float u, float v, float open) const {
    const float top = std::sin(2 * pi * u);
    Finish f = fur(0.75f, v);
    f.colour =
        mixed(f.colour, {0.72f, 0.24f, 0.22f}, softly(0.45f, 0.62f, top) * (isHippo ? softly(0, 0.25f, open) : 1));
    return f;
}

Finish Coat::ear(float u, float v) const {
    // Both tests together leave u from about 0.12 to 0.38, so the inner colour stops short of the
    // ear's rims.
    const bool inner = std::sin(2 * pi * u) > 0.1f && std::abs(std::cos(2 * pi * u)) < 0.72f;
    return Finish{inner ? mixed(edge, {0.85f, 0.5f, 0.45f}, 0.25f) * (isWolf ? 0.42f : 0.85f)
                        : mixed(hide, dark, isFox ? softly(0.45f, 0.75f, v) : 0.4f),
                  0.1f};
}

// v runs from the thigh down to the foot, so the sock deepens downward. Foxes, wolves, goats and
// camels reach a full sock at v = 0.55; spirits stop at a fifth of it, and the rest at 0.3.
Finish Coat::leg(float u, float v) const {
    Finish f = limb(u, v);
    const float sock = isSpirit                     ? 0.2f * softly(0.6f, 0.9f, v)
                       : isFox || isGoat || isCamel ? softly(0.32f, 0.55f, v)
                                                    : 0.3f * softly(0.5f, 1, v);
    f.colour = mixed(f.colour, isCamel ? edge * 0.85f : dark, sock * (isCamel ? 0.75f : 1.f));
    return f;
}

/// Animals of the land that are no oxen: they snap or bite.
class Quadruped : Kind {
public:
    // Both arguments are kept as references, so they must outlive the object.
    Quadruped(const Skin& skin, const Moment& now);
    // Call it once: it moves the finished sculpture out and leaves the object spent.
    Sculpture sculpted();

private:
    Tilt standing() const;
    // From the body's own measures to the posed body, spine and lean included. z runs from tail to
    // head and x to the sides.
    Vec at(float x, float y, float z) const;
    Vec reach() const;
    // From the head's own space, whose origin is head_, to the posed skull. Parts placed this way
    // follow each nod and thrust.
    Vec inHead(float x, float y, float z) const { return skull_.at({x, y, z}); }
    Vec inHead(Vec v) const { return skull_.at(v); }
    Vec inJaw(float x, float y, float z) const;
    Vec rump() const;

    /// A round part along its cuts.
    void along(const Cuts& cuts, const std::function<Vec(float y, float z)>& middle, const Tilt& turn,
               const Surface& surface);
    void tuft(Vec root, Vec way, float length, float width, Vec face, Colour colour, int luck);

    void trunk();
    void neck();
    void head();
    void jaw();
    void teeth();
    void nose();
    void eye(float side);
    void nostril(float side);
    void ear(float side);
    void whiskers(float side);
    void horns();
    void goatee();
    /// Fur that hangs or stands off around the neck.
    void ruff(int rows, int around, float from, float to, float length, Colour top, Colour low);
    void hackles();
    void pelt();
    void flames(int count, const std::function<Vec(float t, float aside)>& roots);
    void mane();
    void hump(float z);
    void fringe();
    void leg(float side, bool fore);
    void paw(Vec foot);
    std::vector<Vec> waving(Vec first, Vec then, Vec tip, float length, float wave, float late) const;
    void brush(const std::vector<Vec>& points, float wide, Colour tip, float dipped, int id);
    void spiritTail(int i);
    void tail();
    void ropeTail();

    // The fields from here to hinge_ build on one another, and they are initialised in this order.
    // standing() reads leaps_ and gallop_; at() reads body_, stretch_ and gallop_; skull_ reads
    // head_; hinge_ reads end_. Moving one above what it needs would make it read a value that is
    // not yet set.
    const Skin& skin_;
    const Moment& now_;
    const Frame& b_;
    const Coat coat_;
    const Colour hide_, edge_;
    // gait_ is 1 while it moves and 0 at rest, leaps_ scales the lunge, gallop_ is 1 for running
    // foxes and goats, and stretch_ swings from -1, paws gathered, to 1, paws flung apart.
    const float gait_, leaps_, gallop_, stretch_;
    const Tilt body_;
    // The neck runs from nape_ over bend_ to head_. bend_ is their midpoint pushed off by the
    // frame's bow, so the neck keeps its curve while the head moves.
    const Vec nape_, head_, bend_;
    const Tilt skull_;
    const float gape_;             // how far its jaws are open
    // The second cut from the end, so a frame's head needs at least two.
    const Cut end_;                // of the muzzle
    const float jawLow_, jawTip_;  // where the lower jaw lies, and how far it reaches
    const Vec hinge_;              // of the jaws
    // slight_ takes the limbs, leaves and hair, s_ the solid bodies and flames; skin.close decides
    // how slight_ is set up.
    Sculpture s_, slight_;
};

// In a blow the goat's skull turns the opposite way to the others, so that it leads with its
// horns, and its jaws do not open for it. A wolf's jaws stand at 0.24 even at rest, and a hippo's
// at -0.03, pressed shut. A full bite takes the hippo to 1.15 - 0.03 = 1.12.
Quadruped::Quadruped(const Skin& skin, const Moment& now)
    : Kind(skin.form),
      skin_(skin),
      now_(now),
      b_(frameOf(skin.form)),
      coat_(skin),
      hide_(skin.hide),
      edge_(skin.edge),
      gait_(now.moves ? 1.f : 0.f),
      leaps_(isFox ? 1.f : 0.35f),
      gallop_((isFox || isGoat) && now.runs ? 1.f : 0.f),
      stretch_(gallop_ * std::sin(now.phase)),
      body_(standing()),
      nape_(at(0, b_.neck.y, b_.neck.z)),
      head_(at(0, b_.skull.y, b_.skull.z) + reach() + Vec{0, 0.012f * std::sin(now.phase + 1), 0}),
      bend_(mix(nape_, head_, 0.5f) + body_.way(b_.bow)),
      skull_{{},
             head_,
             b_.nod + 0.10f * now.drawn -
                 (isHippo    ? 0.42f
                  : isGoat   ? -0.95f
                  : isSpirit ? 0.50f
                             : 0.16f) *
                     now.hit},
      gape_(now.hit * (isHippo    ? 1.15f
                       : isGoat   ? 0
                       : isSpirit ? 1.05f
                                  : 0.75f) +
            (isHippo  ? -0.03f
             : isWolf ? 0.24f
                      : 0.06f) +
            0.5f * now.fallen),
      end_(b_.head[b_.head.size() - 2]),
      jawLow_(isHippo ? -0.10f : -0.65f * end_.high),
      jawTip_(end_.z - (isHippo ? 0.04f : 0.05f)),
      hinge_{0, isHippo ? -0.08f : end_.y - 0.2f * end_.high, isHippo ? 0.10f : 0.06f},
      slight_(skin.close) {}

// The kinds overlap, so the order of the tests decides what an animal wears: wolves must come
// before foxes, or they would get the fox's ruff.
Sculpture Quadruped::sculpted() {
    trunk();
    neck();
    head();
    jaw();
    // Hidden while the mouth is closed, except for wolves, whose jaws are never quite shut at
    // rest.
    if (!b_.hoofed && (now_.hit > 0.05f || isWolf)) teeth();
    if (isFox) nose();
    for (const float side : {-1.f, 1.f}) {
        eye(side), nostril(side), ear(side);
        if (isFox && !isWolf) whiskers(side);
    }
    if (isGoat) horns(), goatee();
    if (isWolf) ruff(9, 28, -0.10f, 0.90f, 0.17f, hide_ * 0.80f, mixed(hide_, edge_, 0.65f)), hackles();
    else if (isFox) ruff(7, 24, 0.02f, 0.78f, 0.145f, hide_, edge_);
    if (isSpirit && !isSteed) pelt();  // a saddle lies on smooth hair
    if (isGoat) ruff(8, 26, -0.12f, 0.80f, 0.13f, hide_ * 0.85f, mixed(hide_, edge_, 0.45f));
    if (isCamel) {
        ruff(10, 22, 0.04f, 0.9f, 0.13f, hide_ * 0.85f, hide_ * 0.66f);
        hump(-0.34f), hump(0.20f), fringe();
    }
    if (burns) mane();
    for (const float side : {-1.f, 1.f})
        for (const bool fore : {true, false}) leg(side, fore);
    if (isSpirit)
        for (int i = 0; i < 9; ++i) spiritTail(i);
    else tail();
    // Must come before the fall below, or hair, neck and legs would stay upright while the body
    // tips over.
    s_.add(slight_);
    // It rolls about its long axis, around a point at ground level as far out as its legs, in step
    // with how far it has fallen.
    if (now_.fallen > 0)
        s_.turn({0, 0, 1}, 1.42f * now_.fallen, {b_.spread, 0, 0}), s_.shift({-0.2f * now_.fallen, 0.02f, 0});
    // A member is not moved by a plain return, so the move is spelled out to save a copy.
    return std::move(s_);
}

/// How it leans, draws back and leaps.
Tilt Quadruped::standing() const {
    const Moment& now = now_;
    // On the move the body bobs twice in each cycle of the phase, once for each pair of legs; at
    // rest it heaves once, and far less.
    const float bob = now.moves ? 0.035f * std::sin(2 * now.phase) : 0.012f * std::sin(now.phase);
    // The pivot lies at hip height above the hind legs. Drawing back shifts the body by -0.22 and
    // the blow carries it forward by 0.52. A goat turns the opposite way to the others when it
    // draws back, for it rears.
    return {
        {0, b_.hip, b_.hind},
        {0, bob + (isGoat ? 0 : (0.16f * now.hit - 0.10f * now.drawn) * leaps_), -0.22f * now.drawn + 0.52f * now.hit},
        (isGoat     ? 0.06f * now.hit - 0.55f * now.drawn
         : isSpirit ? 0.26f * now.drawn - 0.46f * now.hit  // with its whole body, forepaws and open jaws ahead
                    : (0.18f * now.drawn - 0.42f * now.hit) * leaps_) -
            0.10f * now.hurt + 0.13f * gallop_ * std::cos(now.phase)};
}

Vec Quadruped::at(float x, float y, float z) const {
    // foxes run with their whole spine: it arches while all paws gather below it, and stretches for the leap
    const float arch = -0.10f * stretch_ - 0.03f * gallop_, wriggle = isFox && now_.moves ? 0.03f : 0.f;
    // The sideways wave lags with z, so it travels along the body instead of shifting it as a
    // whole. Length changes by a tenth either way with the stretch.
    return body_.at(
        {x + wriggle * std::sin(now_.phase - 3 * z), y + arch * (1 - 5 * z * z), z * (1 + 0.10f * stretch_)});
}

// y counts from the hinge, but z from the head's origin like other parts of the head. With a gape
// of 0 the point is simply {x, hinge_.y + y, z}; otherwise it swings around the hinge before the
// skull places it.
Vec Quadruped::inJaw(float x, float y, float z) const {
    return inHead(hinge_ + turned({x, y, z - hinge_.z}, {1, 0, 0}, gape_));
}

/// How far its head goes ahead of the body.
Vec Quadruped::reach() const {
    return {0, (isGoat ? -0.34f : -0.06f) * now_.hit + 0.04f * now_.drawn,
            (isCamel || isGoat || isSpirit ? 0.22f : 0.08f) * now_.hit - 0.10f * now_.drawn};
}

// One leaf through three points; its tip sags by 0.12 of its length whatever the direction. luck
// is the tuft's own number and shades it between 0.80 and 1.16 of the colour, so that neighbours
// stand apart.
void Quadruped::tuft(Vec root, Vec way, float length, float width, Vec face, Colour colour, int luck) {
    const float tone = 0.80f + 0.36f * chance(luck, 11);
    slight_.leaf(
        {root, root + way * (0.55f * length), root + way * length + Vec{0, -0.12f * length, 0}},
        {0.6f * width, width, 0.002f}, face,
        [=](float, float v) {
            return Finish{colour * (tone * (0.86f + 0.22f * v)), 0.1f};
        },
        0.35f * width);
}

// Builds one ring for each cut and rounds them into a tube. Half the width lies along x and is not
// turned, because the tilts here turn about that axis; half the height is turned, so the cuts lean
// with the part. Note that middle takes y before z, while a cut holds z first.
void Quadruped::along(const Cuts& cuts, const std::function<Vec(float y, float z)>& middle, const Tilt& turn,
                      const Surface& surface) {
    std::vector<Ring> rings;
    for (const auto& [z, y, wide, high] : cuts) rings.push_back({middle(y, z), {wide, 0, 0}, turn.way({0, high, 0})});
    s_.tube(rounder(rings, 5), surface, 28, [](float u, float v) { return 0.985f + 0.03f * mottle(u * 9, v * 11, 3); });
}

// The surface holds its own copy of the coat and so does not lean on this object, which is gone
// once the sculpture is handed over. The other surfaces do the same.
void Quadruped::trunk() {
    along(
        b_.trunk, [this](float y, float z) { return at(0, y, z); }, body_,
        [c = coat_](float u, float v) { return c.fur(u, v); });
}

void Quadruped::neck() {
    // The last point lies a little below and behind the skull's origin and turns with it, so the
    // neck ends inside the head in any pose.
    slight_.limb({nape_, bend_, head_ + skull_.way({0, -0.02f, -0.04f})}, {b_.thick[0], b_.thick[1], b_.thick[2]},
                 [c = coat_](float u, float v) { return c.neck(u, v); });
}

void Quadruped::head() {
    along(
        b_.head, [this](float y, float z) { return inHead(0, y, z); }, skull_,
        [c = coat_, bite = now_.hit](float u, float v) { return c.face(u, v, bite); });
}

void Quadruped::jaw() {
    std::vector<Ring> rings;
    // The jaw's height must turn with the gape as well as with the skull, or an opened jaw would
    // look sheared.
    const Vec thick = skull_.way(turned({0, isHippo ? 0.075f : 0.55f * end_.high, 0}, {1, 0, 0}, gape_));
    for (const auto& [t, wide] : std::vector<std::pair<float, float>>{
             {0, 0.02f}, {0.06f, 0.75f}, {0.45f, isHippo ? 0.78f : 1.0f}, {0.80f, 0.95f}, {0.96f, 0.72f}, {1, 0.02f}})
        rings.push_back({inJaw(0, jawLow_, std::lerp(hinge_.z, jawTip_, t)),
                         {wide * end_.wide, 0, 0},
                         thick * std::min(1.f, 1.3f * wide)});
    s_.tube(
        rounder(rings, 4), [c = coat_, open = gape_](float u, float v) { return c.mouth(u, v, open); }, 18);
}

// Lower teeth are placed in the jaw and swing with it; upper ones are placed in the head and stay.
// The upper pair sits further in, at 0.9 of x, and further ahead, so the two pass each other when
// the mouth closes.
void Quadruped::teeth() {
    const float low = jawLow_, tip = jawTip_;
    for (const float side : {-1.f, 1.f}) {
        const float x = side * 0.72f * end_.wide, long_ = isHippo ? 0.20f : 0.055f, wide = isHippo ? 0.034f : 0.012f;
        slight_.limb({inJaw(x, low + 0.3f * long_, tip - 0.06f), inJaw(1.06f * x, low + 1.15f * long_, tip - 0.03f)},
                     {wide, 0.003f}, plain(ivory, 0.5f));
        // A second, inner pair that juts forward from the hippo's lower jaw.
        if (isHippo)
            slight_.limb({inJaw(0.4f * x, low + 0.03f, tip - 0.04f), inJaw(0.4f * x, low + 0.14f, tip + 0.04f)},
                         {0.026f, 0.010f}, plain(ivory, 0.5f));
        slight_.limb({inHead(0.9f * x, end_.y - 0.5f * end_.high, end_.z - 0.04f),
                      inHead(0.9f * x, end_.y - 0.8f * end_.high - 0.8f * long_, end_.z - 0.03f)},
                     {0.9f * wide, 0.003f}, plain(ivory, 0.5f));
    }
}

void Quadruped::nose() {
    const float broad = isWolf ? 0.036f : 0.027f;
    s_.ball(inHead(0, end_.y + 0.45f * end_.high, end_.z + 0.015f), {broad, 0.8f * broad, 0.8f * broad},
            plain(black, 0.8f));
}

// Works in the head's space and turns each axis by the skull at the end. Sizes are multiples of
// b_.eyes, so one number in the frame scales iris, pupil and the slanting lid together. out is
// where the eye looks: foxes look furthest ahead, hoofed animals mostly sideways.
void Quadruped::eye(float side) {
    const Vec eye{side * b_.eye.x, b_.eye.y, b_.eye.z},
        out = isHippo ? Vec{side * 0.78f, 0.2f, 0.3f}.unit()
                      : Vec{side, 0.25f,
                            isFox       ? 0.62f
                            : b_.hoofed ? 0.28f
                                        : 0.45f}
                            .unit(),
        along = Vec{0, 1, 0}.cross(out).unit() * side, upright = out.cross(along);
    if (isHippo)  // eyes lie in low hills
        s_.ball(inHead(eye - Vec{side * 0.010f, 0.022f, 0.006f}), {0.062f, 0.058f, 0.085f}, plain(hide_ * 0.9f, 0.4f));
    // Pushed out and ahead so that the eye stands clear of the hill around it.
    const Vec white = isHippo ? eye + out * 0.030f + Vec{0, 0, 0.018f} : eye;
    const auto lens = [&](Vec at_, float deep, float high, float wide, const Surface& surface) {
        s_.ball(inHead(at_), skull_.way(out * (deep * b_.eyes)), skull_.way(upright * (high * b_.eyes)),
                skull_.way(along * (wide * b_.eyes)), surface);
    };
    lens(white, 0.42f,
         isFox     ? 0.72f
         : isHippo ? 0.62f
                   : 0.88f,
         isHippo ? 0.80f : 0.95f,
         plain(skin_.shines && !isSpirit ? skin_.light : Colour{0.90f, 0.56f, 0.14f}, 0.7f, 0.3f));
    // The pupil is a smaller lens of the same depth, set outward and ahead. Without that shift it
    // would lie buried in the iris.
    lens(white + (out * 0.16f + Vec{0, 0, 0.26f}) * b_.eyes, 0.42f, 0.66f, 0.62f, plain(black, 0.9f));
    if (isHippo)
        slight_.limb({inHead(white + along * -0.040f), inHead(white + upright * 0.026f + out * 0.008f),
                      inHead(white + along * 0.040f)},
                     {0.008f, 0.016f, 0.008f}, plain(hide_ * 0.62f, 0.4f));
    else  // lids, lined and slanting
        slight_.limb({inHead(eye + Vec{side * 0.012f, 0.85f * b_.eyes, -1.8f * b_.eyes}),
                      inHead(eye + Vec{side * 0.008f, 1.05f * b_.eyes, 0}),
                      inHead(eye + Vec{-side * 0.012f, 0.1f * b_.eyes, 1.8f * b_.eyes})},
                     {0.004f, 0.008f, 0.003f},
                     plain(isSpirit  ? skin_.light * 0.8f
                           : isCamel ? hide_ * 0.4f
                                     : black,
                           0.2f));
}

// Foxes and wolves get none, as their nose is a ball of its own. A hippo has two balls a side: a
// rosy mound, and a black opening set higher and further ahead on it.
void Quadruped::nostril(float side) {
    if (b_.hoofed || isHippo)
        s_.ball(inHead(side * (isHippo ? 0.12f : 0.55f * end_.wide),
                       end_.y + 0.72f * end_.high + (isHippo ? 0.020f : 0), end_.z - (isHippo ? 0.03f : 0)),
                isHippo ? Vec{0.052f, 0.034f, 0.06f} : Vec{0.012f, 0.016f, 0.022f},
                isHippo ? plain(mixed(hide_, edge_, 0.42f), 0.4f) : plain(black));
    if (isHippo)
        s_.ball(inHead(side * 0.125f, end_.y + 0.80f * end_.high + 0.030f, end_.z + 0.010f), {0.022f, 0.011f, 0.020f},
                plain(black));
}

void Quadruped::ear(float side) {
    const Vec ear{side * b_.ear.x, b_.ear.y, b_.ear.z};
    const Surface outside = [c = coat_](float u, float v) { return c.ear(u, v); };
    // Used for foxes alone, and they lay their ears back when drawing back. The middle of the ear
    // takes half of it and the tip all, so the ear bends from a still root. With phase 0 and fully
    // drawn, the tip lies at -0.02 - 0.10 = -0.12.
    const float twitch = 0.02f * std::sin(3 * now_.phase) - 0.10f * now_.drawn * float(isFox);
    // The root starts 0.05 below the skull's mark for the ear, so no gap shows where the ear
    // leaves the head.
    if (isFox)
        slight_.leaf({inHead(ear - Vec{0, 0.05f, 0}), inHead(ear + Vec{side * 0.030f, 0.08f, 0.0f + 0.5f * twitch}),
                      inHead(ear + Vec{side * 0.065f, isWolf ? 0.14f : 0.22f, -0.02f + twitch})},
                     {isWolf ? 0.048f : 0.060f, isWolf ? 0.050f : 0.066f, 0.003f}, skull_.way({side * 0.35f, 0.1f, 1}),
                     outside, 0.016f);
    else {
        const float long_ = isCamel ? 0.11f : isGoat ? 0.15f : 0.09f, up = isGoat ? 0.2f : 0.7f;
        slight_.leaf({inHead(ear), inHead(ear + Vec{side * 0.6f * long_, 0.5f * up * long_, -0.01f}),
                      inHead(ear + Vec{side * long_, up * long_, -0.03f})},
                     {0.022f, isHippo ? 0.050f : 0.040f, 0.004f}, skull_.way({0, 0.4f, 1}), outside, 0.014f);
    }
}

/// Of fur, on its cheeks.
void Quadruped::whiskers(float side) {
    // They march back along the cheek in steps of 0.025, and the height cycles through three
    // levels so that they do not form a line.
    for (int i = 0; i < 7; ++i)
        tuft(inHead(side * 0.115f, -0.05f - 0.010f * float(i % 3), 0.035f - 0.025f * float(i)),
             skull_.way(Vec{side * 0.85f, -0.45f, -0.45f - 0.05f * float(i)}.unit()), 0.12f + 0.03f * chance(i, 3),
             0.026f, skull_.way({side * 0.3f, 0.5f, 1}), edge_, i);
}

/// Ringed, they sweep up and back.
void Quadruped::horns() {
    // The power 0.8 crowds the rings toward the root; 95 makes about fifteen of them.
    const Surface ringed = [light = coat_.light](float, float v) {
        const float ring = 0.5f + 0.5f * std::sin(95 * std::pow(v, 0.8f));
        return Finish{mixed(light * 0.55f, light, ring), 0.3f, 0, 0.006f * ring};
    };
    for (const float side : {-1.f, 1.f}) {
        std::vector<Vec> points;
        std::vector<float> radii;
        for (int i = 0; i <= 12; ++i) {
            // Nearly half a circle: height peaks at 0.38 a little past the middle of the horn, and
            // the tip ends low, at about 0.15, some 0.52 behind the root.
            const float t = float(i) / 12, turn = 2.9f * t;
            points.push_back(inHead(side * (0.045f + 0.17f * t), 0.08f + 0.30f * std::sin(turn),
                                    0.01f - 0.27f * (1 - std::cos(turn))));
            // Thins from 0.050 to 0.004; the added 0.004 keeps the tip from shrinking to nothing.
            radii.push_back(0.046f * std::pow(1 - t, 0.6f) + 0.004f);
        }
        slight_.limb(points, radii, ringed);
    }
}

// Roots follow the skull, but the direction does not, so the beard hangs down even when the head
// is bowed.
void Quadruped::goatee() {
    for (int i = 0; i < 12; ++i)
        tuft(inHead(0.035f * (chance(i, 1) - 0.5f), -0.11f, 0.20f + 0.07f * chance(i, 2)),
             Vec{0.3f * (chance(i, 3) - 0.5f), -1, -0.15f}.unit(), 0.15f + 0.08f * chance(i, 4), 0.020f, {0.4f, 0, 1},
             hide_ * 0.5f, i);
}

// Sets rows of tufts around the curved neck, with t = 0 at the nape, 0.5 at the bend and 1 at the
// head. A from below 0 reaches back past the nape onto the shoulders. The hairs point outward,
// back along the neck and a little down, so the rows overlap.
void Quadruped::ruff(int rows, int around, float from, float to, float length, Colour top, Colour low) {
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < around; ++i) {
            const int id = i + around * row;
            // Judged by the even angle, before any scatter, so each row keeps the same places: 11
            // of the camel's 22.
            if (isCamel && std::cos(2 * pi * float(i) / float(around)) < 0.1f) continue;  // only below its throat
            // Odd rows are turned by half a step, and chance scatters each tuft a little, so that
            // no seams run along the neck.
            const float a = 2 * pi * (float(i) + 0.5f * float(row % 2) + 0.4f * chance(id, 1)) / float(around),
                        t = std::lerp(from, to, (float(row) + 0.4f * chance(id, 2)) / float(rows));
            // out points to the throat at a = 0 and to the top of the neck at a = pi; the colours
            // below rely on this, with low on the throat and top above.
            const Vec mid = t < 0.5f ? mix(nape_, bend_, 2 * t) : mix(bend_, head_, 2 * t - 1),
                      along = (head_ - nape_).unit(), x{1, 0, 0}, y = along.cross(x) * -1,
                      out = x * std::sin(a) + y * std::cos(a);
            // The neck's own thickness at t, less 14 percent, so the roots are sunk in it and stay
            // covered.
            const float r = 0.86f * (t < 0.5f ? std::lerp(b_.thick[0], b_.thick[1], 2 * t)
                                              : std::lerp(b_.thick[1], b_.thick[2], 2 * t - 1));
            tuft(mid + out * r, (out * 0.55f - along * 0.75f + Vec{0, -0.35f, 0}).unit(),
                 length * (0.75f + 0.5f * chance(id, 3)), isWolf || isFox ? 0.024f : 0.022f, out,
                 mixed(top, low, softly(-0.3f, 0.3f, std::cos(a))), id);
        }
}

// A crest from the shoulders to the loins. It stands up to 0.07 higher over the shoulders and its
// hair shortens from 0.165 to about 0.09 toward the rear. It measures from the fourth cut of the
// trunk, so a wolf's frame needs that many.
void Quadruped::hackles() {
    for (int i = 0; i < 44; ++i) {
        const float t = float(i) / 44, x = 0.10f * (chance(i, 1) - 0.5f);
        tuft(at(x, b_.trunk[3].y + 0.17f + 0.07f * softly(0.7f, 0.1f, t) - 2 * x * x, 0.42f - 0.80f * t),
             body_.way(Vec{2 * x, 0.75f, -0.8f}.unit()), 0.15f * (1.1f - 0.5f * t), 0.024f, {0.3f, 0.5f, 1},
             hide_ * 0.45f, i);
    }
}

/// Long hair over back and flanks, in locks that hide how round it is below.
void Quadruped::pelt() {
    for (int i = 0; i < 520; ++i) {
        // The angle runs from -0.22 to 1.22 of pi: over the back and about 40 degrees below the
        // side on each flank. The belly stays bare.
        const float z = std::lerp(-0.5f, 0.42f, chance(i, 1)), a = pi * (-0.22f + 1.44f * chance(i, 2));
        // Finds the stretch between two cuts that holds z. This needs cuts that rise in z and
        // differ from each other, or the division below fails; past the last cut the final stretch
        // is simply continued.
        size_t k = 1;
        while (k + 1 < b_.trunk.size() && b_.trunk[k].z < z) ++k;
        const Cut &from = b_.trunk[k - 1], &to = b_.trunk[k];
        const float t = (z - from.z) / (to.z - from.z);
        const Vec out{std::cos(a), std::sin(a), 0};
        // Rooted at 0.97 of the trunk's size, just under its surface, so that no lock floats.
        const Vec root = at(0.97f * out.x * std::lerp(from.wide, to.wide, t),
                            std::lerp(from.y, to.y, t) + 0.97f * out.y * std::lerp(from.high, to.high, t), z);
        tuft(root, body_.way(Vec{0.45f * out.x, 0.3f * out.y - 0.32f, -0.85f}.unit()), 0.1f + 0.07f * chance(i, 3),
             0.014f, body_.way(out), mixed(edge_, hide_ * 0.82f, chance(i, 4)), i);
    }
}

/// So many tongues of fire, whose roots lie from 0 to 1 along something and a little aside.
void Quadruped::flames(int count, const std::function<Vec(float t, float aside)>& roots) {
    // One flicker for each cycle of the phase on the move, and two at rest, so that the fire stays
    // lively on a standing animal.
    const float flicker = now_.phase / ((now_.moves ? 2 : 1) * pi);
    for (int i = 0; i < count; ++i)
        s_.burn(Tongue::of(roots((float(i) + chance(i, 5)) / float(count), 0.10f * (chance(i, 1) - 0.5f)),
                           {0.10f * (chance(i, 2) - 0.5f), 0.16f + 0.14f * chance(i, 3), -0.20f}, 0.048f, flicker,
                           chance(i, 4)));
}

/// Of fire, from between its ears to the rump.
void Quadruped::mane() {
    // The height comes from the trunk's fifth cut, which a burning wolf's frame must have.
    const float back = b_.trunk[4].y + 0.20f, withers = 0.36f;
    // These flames bridge two moving parts: at t = 0 they follow the skull and at t = 1 the
    // withers, so the mane does not tear when the head thrusts. The second row goes on from there
    // to z = -0.49.
    flames(9, [&](float t, float x) { return mix(inHead(x, 0.10f, -0.06f), at(x, back, withers), t); });
    flames(21, [&](float t, float x) { return at(x, back, withers - 0.85f * t); });
}

/// With hair on its top.
void Quadruped::hump(float z) {
    const Vec top = at(0, 1.82f, z - 0.04f);
    s_.tube(
        rounder({{at(0, 1.38f, z), {0.20f, 0, 0}, body_.way({0, 0, 0.25f})},
                 {at(0, 1.56f, z), {0.165f, 0, 0}, body_.way({0, 0, 0.20f})},
                 {at(0, 1.70f, z - 0.02f), {0.130f, 0, 0}, body_.way({0, 0, 0.160f})},
                 {at(0, 1.79f, z - 0.04f), {0.075f, 0, 0}, body_.way({0, 0, 0.095f})},
                 {top, {}, {}}},
                4),
        [c = coat_](float u, float v) {
            Finish f = c.limb(u, v);
            f.colour = mixed(f.colour, c.hide * 0.55f, softly(0.45f, 0.9f, v));
            return f;
        },
        20);
    for (int i = 0; i < 26; ++i) {
        // Two rounds of 13 tufts: the first close to the top, the second 0.14 lower and 0.09 out
        // from the middle, so the lower hair hangs down the sides.
        const float a = 2 * pi * float(i) / 13, low = i < 13 ? 0 : 0.14f;
        const Vec out{std::sin(a), 0, std::cos(a)};
        tuft(top + out * (0.02f + 0.5f * low) + Vec{0, 0.01f - low, 0}, (out * 0.42f + Vec{0, -1, 0}).unit(), 0.17f,
             0.036f, out + Vec{0, 0.5f, 0}, hide_ * 0.55f, i);
    }
}

/// Between a camel's ears.
void Quadruped::fringe() {
    for (int i = 0; i < 12; ++i)
        tuft(inHead(0.05f * (chance(i, 1) - 0.5f), 0.11f, -0.10f + 0.011f * float(i)),
             skull_.way(Vec{0.8f * (chance(i, 2) - 0.5f), 0.8f, -0.5f}.unit()), 0.11f, 0.024f, {0, 0.3f, 1},
             hide_ * 0.55f, i);
}

// The root goes through at() and follows the body, while the foot is set in plain space. So the
// feet hold the ground while the body bobs and leans, and the leg between them takes up the
// difference.
void Quadruped::leg(float side, bool fore) {
    // In a gallop the forelegs go nearly together and the hind legs half a cycle later. Otherwise
    // a foreleg shares its phase with the hind leg across from it, as in a trot.
    const float phase = gallop_ > 0 ? now_.phase + (fore ? 0 : pi) + 0.35f * side
                                    : now_.phase + (fore == (side > 0) ? 0 : pi),
                z = fore ? b_.fore : b_.hind, lift = gait_ * std::max(0.f, std::cos(phase)), high = b_.hip;
    const Vec root = at(side * b_.spread, b_.hip * (fore ? 0.98f : 1.02f), z);
    Vec foot{side * (b_.spread + 0.02f),
             0.045f + (0.16f + 0.16f * gallop_) * high * lift + 0.10f * high * std::max(0.f, stretch_),
             z + (0.36f + 0.34f * gallop_) * high * gait_ * std::sin(phase) + 0.12f * now_.hit};
    if (fore)  // it leaps at its prey; a goat rears before it drives its horns home
        foot = foot + (isGoat ? Vec{0, 0.78f, 0.06f} * (now_.drawn * high)
                              : Vec{0, 0.34f, 0.50f} * (leaps_ * now_.hit * high));
    // Replaces the stride by degrees: at a full blow the foot lies exactly at this reach from the
    // shoulder, one paw further ahead than the other.
    if (fore && isSpirit)
        foot = mix(foot, root + Vec{side * 0.03f, -0.20f * high, (side > 0 ? 0.86f : 0.70f) * high}, now_.hit);
    // The joints bend off the straight line from root to foot. The hind knee goes forward and its
    // hock back, which gives the leg its zigzag; forelegs bend slightly the other way. A lifted
    // foot pulls the hock further back.
    const Vec down = foot - root, knee = root + down * 0.46f + Vec{side * 0.01f, 0, (fore ? -0.03f : 0.13f) * high},
              hock = root + down * 0.72f + Vec{0, 0, (fore ? 0.02f : -0.12f) * high - 0.10f * lift * high};
    const Surface leg = [c = coat_](float u, float v) { return c.leg(u, v); };
    const Vec thigh = knee - root, ahead = Vec{1, 0, 0}.cross(thigh.unit());
    const float wide = b_.leg * (fore ? 1.f : 1.18f);
    // The upper leg is a ball drawn along the thigh and moved inward by a quarter of its width, so
    // that it merges with the flank.
    s_.ball(root + thigh * 0.22f - Vec{side * 0.25f * wide, 0, 0}, {wide * 0.95f, 0, 0}, thigh * -0.80f,
            ahead * (1.15f * wide), [c = coat_](float u, float v) { return c.limb(u, v); });
    // Starts inside that ball, so the joint between them does not show.
    slight_.limb({root + thigh * 0.35f, knee, hock, foot + Vec{0, 0.03f, -0.01f}},
                 {0.80f * b_.leg, std::lerp(b_.leg, b_.shank, 0.62f), b_.shank * (fore ? 0.95f : 1.05f), b_.shank},
                 leg);
    paw(foot);
}

// Sits flat in plain space and does not turn with the leg. The height is capped at 0.055, so thick
// legs get broader feet but not taller ones.
void Quadruped::paw(Vec foot) {
    const Colour furry = mixed(hide_, skin_.light, 0.18f);
    const float paw = b_.shank * (isSpirit ? 1.34f : 1.22f);
    s_.ball(foot + Vec{0, -0.012f, 0.5f * paw}, {1.05f * paw, std::min(0.055f, 0.85f * paw), 1.45f * paw},
            isCamel || isHippo ? Surface([c = coat_](float u, float v) { return c.leg(u, v); })
                               : plain(b_.hoofed  ? black * 1.6f
                                       : isSpirit ? furry
                                                  : coat_.dark,
                                       0.25f));
    if (isWolf)
        for (int i = 0; i < 4; ++i) {
            const float x = float(i) - 1.5f;
            // The toes lie on an arc: the inner two reach 1.72 paw sizes ahead, the outer two
            // 1.44.
            const Vec toe = foot + Vec{0.52f * x, -0.2f, 1.75f - 0.14f * x * x} * paw;
            s_.ball(toe, Vec{0.30f, 0.36f, 0.50f} * paw, plain(coat_.dark * 0.85f, 0.2f));
            slight_.limb({toe + Vec{0, 0.05f, 0.35f} * paw, toe + Vec{0.06f * x, -0.12f, 0.95f} * paw},
                         {0.13f * paw, 0.02f * paw}, plain(black * 1.5f, 0.6f));
        }
    if (isHippo || isSpirit)
        for (int i = -1; i <= 1; ++i)
            s_.ball(foot + Vec{0.62f * paw * float(i), -0.016f, 1.75f * paw - 0.2f * paw * float(i * i)},
                    Vec{0.34f, 0.34f, 0.40f} * paw,
                    isHippo ? plain(mixed(edge_, hide_, 0.6f) * 0.9f, 0.4f)
                            : plain(isSpirit ? furry * 0.94f : coat_.dark * 0.8f, 0.3f));
}

/// Soft all over: a thick brush whose fur parts in locks at its sides and runs together at the tip.
void Quadruped::brush(const std::vector<Vec>& points, float wide, Colour tip, float dipped, int id) {
    const float shaded = isSpirit && id % 2 ? 0.80f : 1;  // every other one lies behind its neighbours
    // Shared by tube and leaves so that they match. The tip colour begins at dipped and is full
    // 0.30 further on, or at the end.
    const auto colour = [=, hide = hide_](float t) {
        return mixed(hide * (0.86f + 0.14f * t), tip, softly(dipped, std::min(1.f, dipped + 0.30f), t)) * shaded;
    };
    // Thin at the root, thickest about 0.59 of the way along, and narrow again at the tip.
    const auto thick = [=](float t) { return wide * (0.16f * (1 - t) + 0.95f * std::sin(pi * std::pow(t, 1.3f))); };
    const int last = int(points.size()) - 1;
    std::vector<Ring> rings;
    Vec side{1, 0, 0};
    for (int i = 0; i <= last; ++i) {
        // The direction comes from both neighbours; clamping the index leaves the two ends with
        // one.
        const Vec along = (points[size_t(std::min(i + 1, last))] - points[size_t(std::max(i - 1, 0))]).unit();
        // Carries the side on from ring to ring and removes what points along the tail. Choosing
        // it anew each time could twist the tube where the tail curls.
        side = (side - along * along.dot(side)).unit();
        // The last ring is set by hand, since the sine at pi is not exactly 0 and could give a
        // size below nothing.
        const float r = i == last ? 0.004f : thick(float(i) / float(last));
        rings.push_back({points[size_t(i)], side * r, along.cross(side) * r});
    }
    s_.tube(
        rounder(rings, 3),
        [=, isSpirit = isSpirit](float u, float v) {
            const float hair = mottle(u * 34 + float(id), v * 7, 2), lock = mottle(u * 9 + float(id), v * 3, 5);
            return Finish{colour(v + 0.16f * (lock - 0.5f)) * (0.80f + 0.16f * hair + 0.16f * lock), 0.08f,
                          isSpirit ? 0.07f + 0.09f * softly(dipped, 1, v) : 0, 0.010f * hair};
        },
        16, [=](float u, float v) { return 0.92f + 0.16f * mottle(u * 9 + float(id), v * 3, 5); });
    const int hairs = skin_.close ? 44 : 22;
    for (int i = 0; i < hairs; ++i) {
        // The leaves stay between 0.18 and 0.88 of the tail. The 0.999 keeps k under the last
        // index, so that k + 1 is still a point. Steps of 2.4 are close to the golden angle and
        // spread the leaves around without lining them up.
        const float t = 0.18f + 0.70f * (float(i) + 0.5f) / float(hairs), k = t * 0.999f * float(last),
                    a = 2.4f * float(i);
        // The slanted helper vector is there for tails that point straight back: crossed with a
        // plain z axis they would give no direction at all.
        const Vec from = points[size_t(k)], to = points[size_t(k) + 1], way = (to - from).unit(),
                  x = way.cross({0.3f, 0.2f, 1}).unit(), y = way.cross(x), out = x * std::cos(a) + y * std::sin(a),
                  root = mix(from, to, k - std::floor(k)) + out * (0.80f * thick(t));
        // off turns from 0.30 to -0.25 past the middle: locks stand away from the sides and then
        // lean inward, which closes the tip.
        const float long_ = wide * (1.05f + 0.4f * chance(i + 31 * id, 4)), tone = 0.94f + 0.12f * chance(i, 11),
                    off = std::lerp(0.30f, -0.25f, softly(0.5f, 1, t));
        slight_.leaf(
            {root, root + (way + out * (off + 0.12f)) * (0.5f * long_), root + (way + out * off) * long_},
            {0.15f * wide, 0.17f * wide, 0.002f}, out,
            [=, isSpirit = isSpirit](float, float v) {
                return Finish{colour(t + 0.12f * v) * tone, 0.08f, isSpirit ? 0.14f : 0.05f};
            },
            0.05f * wide);
    }
}

/// A tail leaves the rump along `first`, bends toward `then` and ends along `tip`; it waves like a ribbon, later
/// toward its end.
std::vector<Vec> Quadruped::waving(Vec first, Vec then, Vec tip, float length, float wave, float late) const {
    constexpr int count = 8;
    std::vector<Vec> points{rump()};
    for (int i = 0; i < count; ++i) {
        const float t = (float(i) + 0.5f) / count,
                    swing = wave * t * std::sin(now_.phase * (now_.moves ? 1 : 2) - 3.2f * t + late);
        Vec way = t < 0.5f ? mix(first, then, 2 * t) : mix(then, tip, 2 * t - 1);
        way = turned(turned(way.unit(), {0, 1, 0}, swing), {1, 0, 0}, 0.8f * swing);
        points.push_back(points.back() + way * (length / count));
    }
    return points;
}

/// One of nine.
void Quadruped::spiritTail(int i) {
    // The nine fan out evenly around the fifth, i = 4, which stands upright: 0.31 apart gives
    // -1.24 to 1.24. Odd ones are shorter, so the tips do not end on one line.
    const float a = (isSteed ? 0.37f : 0.31f) * (float(i) - 4), far = i % 2 ? 0.90f : 1.08f,
                fast = now_.runs    ? 1.f
                       : now_.moves ? 0.4f
                                    : 0.f,
                back = (isSteed ? 0.75f : -0.15f) + 0.5f * fast + 0.6f * now_.drawn, high = 1 - 0.35f * fast;
    const Vec out{std::sin(a), std::cos(a) * high, 0};
    // in a blow they whip forward over its head
    brush(waving(
              mix({0.35f * out.x, isSteed ? 0.25f : 0.5f, isSteed ? -0.8f : -0.5f}, {0.7f * out.x, 1, -0.5f}, now_.hit),
              mix({out.x, out.y, -back}, {1.2f * out.x, 1, 0.8f}, now_.hit),
              mix({1.25f * out.x, 0.30f * out.y - 0.15f, -0.5f - back}, {0.7f * out.x, 0.1f, 1.5f}, now_.hit),
              ((isSteed ? 1.42f : 1.16f) + 0.40f * now_.hit) * far, now_.runs ? 0.42f : 0.30f, 0.75f * float(i)),
          0.158f, skin_.light, 0.66f, i);
}

// Wolves are asked for first because they count as foxes too. Camels, hippos and unnamed forms
// fall through to the rope.
void Quadruped::tail() {
    if (isWolf) {
        const std::vector<Vec> way = waving({0, -0.1f, -1}, {0, now_.runs ? -0.2f : -1.1f, -0.8f},
                                            {0, now_.runs ? 0 : -0.7f, -1}, 0.80f, 0.28f, 0);
        brush(way, 0.110f, burns ? coat_.light : hide_ * 0.6f, 0.66f, 1);
        // Flames cover the last three of the eight steps; way[5] relies on the nine points that
        // waving() returns.
        if (burns) flames(6, [&](float t, float) { return mix(way[5], way.back(), t); });
    } else if (isFox)
        brush(waving({0, 0.1f, -1}, {0, now_.runs ? -0.05f : -0.55f, -1}, {0, now_.runs ? 0.05f : 0.35f, -1}, 0.98f,
                     0.32f, 0),
              0.150f, edge_ * 1.05f, 0.58f, 1);
    else if (isGoat)  // short and upright
        brush(waving({0, 0.5f, -0.8f}, {0, 0.9f, -0.6f}, {0, 0.6f, -0.8f}, 0.20f, 0.10f, 0), 0.055f, hide_ * 0.5f, 0.4f,
              1);
    else ropeTail();
}

// A thin limb that hangs straight down whatever the body does, swinging 0.08 to each side. The
// tufts start 0.05 above its end and so cover it.
void Quadruped::ropeTail() {
    const float wag = std::sin(now_.phase + 0.6f);
    const Vec root = rump();
    const float long_ = isCamel ? 0.55f : 0.26f;
    const Vec tip = root + Vec{0.08f * wag, -long_, -0.10f};
    slight_.limb({root, mix(root, tip, 0.4f) + Vec{0, 0, -0.06f}, tip}, {0.035f, 0.026f, 0.018f},
                 plain(hide_ * 0.8f, 0.2f));
    for (int i = 0; i < 6; ++i)
        tuft(tip + Vec{0, 0.05f, 0}, Vec{0.2f * (float(i) - 2.5f) / 3, -1, 0}.unit(), 0.14f, 0.022f, {1, 0, 0.5f},
             hide_ * 0.45f, i);
}

Vec Quadruped::rump() const {
    // The second cut, near the hind end, because the cuts run from tail to head. The root lies at
    // 0.6 of its upper half, inside the body, and passes through at(), so the tail stays attached
    // as the spine moves.
    const Cut& last = b_.trunk[1];
    return at(0, last.y + 0.6f * last.high, last.z);
}

}  // namespace

// The Quadruped lives for this one expression, so its references to skin and now cannot outlast
// them.
Sculpture quadruped(const Skin& skin, const Moment& now) { return Quadruped(skin, now).sculpted(); }

}  // namespace art::beasts
