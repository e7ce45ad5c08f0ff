/*
 * Adds townspeople to a mesh, each of them a hero body in civilian clothes. The public functions
 * choose a pose and turn the seat into a point on the floor, then hand both to person(), which
 * takes clothes and face from a fixed table, builds and darkens the body and adds it. Nothing is
 * kept between calls, and chance comes in only through the caller's dice.
 */
#include "art/maps/models/Townsfolk.h"

#include <iterator>

#include "art/common/Numbers.h"
#include "art/figures/model/Hero.h"
#include "art/maps/models/Sculpted.h"

namespace art {
namespace {

struct Person {
    Outfit::Cut cut;
    uint32_t cloth, under, hair;
    const char *face, *ornament, *kind;
};
constexpr auto robe = Outfit::Cut::Robe, coat = Outfit::Cut::Coat;
// Rows are reached by `who` modulo their number, so inserting or moving one changes the people
// callers get. A new woman's face must also be named in person().
constexpr Person people[] = {{robe, 0x2f5273, 0xd8ccb0, 0x181410, "scholar", "crown", "official"},
                             {coat, 0x7d3326, 0xcbb890, 0x181410, "peasant", "crown", "scarf"},
                             {robe, 0x5f8070, 0xe0d6c0, 0x201418, "florist", "hair", "buns"},
                             {coat, 0x8a7048, 0x4a3c30, 0x5c5650, "merchant", "crown", "none"},
                             {robe, 0x4e4163, 0xd8ccc8, 0xd0ccc4, "elder", "crown", "none"},
                             {coat, 0x3f6f6c, 0xd8d0b8, 0x181410, "soldier", "crown", "scarf"},
                             {robe, 0xa05058, 0xe8dcc8, 0x201418, "lady", "hair", "buns"},
                             {coat, 0x55683c, 0xb8a880, 0x241c14, "smith", "crown", "none"},
                             {robe, 0x8d8468, 0x6c3428, 0x181410, "veteran", "crown", "official"}};

// The hips come to lie 0.12 above the seat, since callers put the foot 0.3 below it.
Pose seatedPose() {
    return {.hips = {0, 0.42f, 0},
            .rightHand = {-0.08f, -0.36f, 0.34f},
            .leftHand = {0.1f, -0.36f, 0.34f},
            .rightFoot = {-0.13f, 0, 0.36f},
            .leftFoot = {0.13f, 0, 0.38f},
            .astride = true};  // skirts lie over both thighs
}

void person(Mesh& mesh, Vec foot, int who, const Pose& pose, float turn) {
    // 11 gives row 2, the florist. The cast keeps the index in range for a negative `who` too.
    const Person& p = people[size_t(who) % std::size(people)];
    const std::string face = p.face;
    const bool isWoman = face == "florist" || face == "lady";
    // The beard goes by `who`, not by the row: with nine rows, 0 is a scholar with a beard and 9
    // the same one without.
    Sculpture body = heroBody({.cut = p.cut,
                               .splendour = 1,
                               .cloth = Colour::of(p.cloth),
                               .under = Colour::of(p.under),
                               .metal = Colour::of(0x9c8048),
                               .hair = Colour::of(p.hair),
                               .female = isWoman,
                               .beard = !isWoman && who % 2 == 0,
                               .face = face,
                               .unarmed = true,
                               .ornaments = {{"collar", "none"}, {"cape", "none"}, {p.ornament, p.kind}}},
                              pose);
    body.paint([](Finish f) {  // figures of the game are lighter than its maps
        f.colour = f.colour * 0.72f;
        return f;
    });
    mesh.add(sculpted(body, 0.95f), foot, turn);
}

}  // namespace

void spectator(Mesh& mesh, Vec seat, int who, Random& dice) {
    Pose pose = seatedPose();
    Vec foot = seat - Vec{0, 0.3f, 0};
    const int manner = dice.below(3);
    if (manner == 1) pose.lean = 0.4f, pose.nod = -0.3f;
    if (manner == 2) {
        // Replaces the whole pose, so that nothing of the seated one remains.
        pose = {.rightHand = {-0.3f, 0.24f, 0.12f}};
        if (dice() < 0.5f) pose.leftHand = {0.32f, 0.2f, 0.14f};
        // Forward, the way the seated feet point too, to stand before the seat and not in it.
        foot = foot + Vec{0, 0, 0.26f};
    }
    // Set only now, because the pose may have been replaced above.
    pose.look = dice(-0.5f, 0.5f);
    person(mesh, foot, who, pose, dice(-0.15f, 0.15f));
}

// Draws no dice, so the figure depends on `who` alone. The left hand stays where seatedPose() put
// it.
void pupil(Mesh& mesh, Vec seat, int who) {
    Pose pose = seatedPose();
    pose.lean = 0.3f, pose.nod = 0.3f, pose.rightHand = {-0.12f, -0.3f, 0.42f};
    person(mesh, seat - Vec{0, 0.3f, 0}, who, pose, 0);
}

}  // namespace art
