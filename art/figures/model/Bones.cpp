/*
 * Turns a pose into joint positions in one pass, from hips up through chest and neck to head, then
 * each arm and leg, later joints resting on earlier ones.
 */
#include "art/figures/model/Bones.h"

namespace art {

Bones::Bones(const Pose& pose, bool female) : astride(pose.astride) {
    hips = pose.hips;
    // `part` says how much of the pose's sway, lean and twist applies: the axes take all of it,
    // the lower spine half, so the back curves.
    const auto lean = [&](Vec v, float part) {
        return turned(turned(turned(v, {0, 0, 1}, -pose.sway * part), {1, 0, 0}, pose.lean * part), {0, 1, 0},
                      pose.twist * part);
    };
    right = lean({-1, 0, 0}, 1), up = lean({0, 1, 0}, 1), ahead = lean({0, 0, 1}, 1);
    chest = hips + lean({0, 0.22f, 0}, 0.5f) + up * 0.16f;
    neck = chest + up * 0.17f;
    const Vec nodded = turned(up, right, pose.nod + pose.lean * 0.6f);
    head = neck + nodded * (female ? 0.138f : 0.148f);
    const float wide = female ? 0.155f : 0.212f;
    for (int side = 0; side < 2; ++side) {
        const float out = side ? 1 : -1;
        shoulder[side] = chest + right * (-out * wide) + up * 0.085f;
        const Vec& reach = side ? pose.leftHand : pose.rightHand;
        hand[side] = chest + up * 0.10f + right * -reach.x + up * reach.y + ahead * reach.z;
        const float raised = side ? pose.raised : 0;
        elbow[side] = bend(
            shoulder[side], hand[side], 0.27f, 0.26f,
            right * (-out * (0.16f + 0.5f * raised)) - ahead * (0.9f * (1 - raised)) - up * (0.2f + 0.8f * raised));
        // 0.525 is just short of 0.27 + 0.26 = 0.53, so a hand asked for at 0.60 comes back along
        // the same line to where the arm can reach.
        if (const Vec way = hand[side] - shoulder[side]; way.length() > 0.525f)
            hand[side] = shoulder[side] + way.unit() * 0.525f;
        hip[side] = hips + Vec{out * 0.085f, -0.04f, 0};
        foot[side] = (side ? pose.leftFoot : pose.rightFoot) + Vec{0, 0.07f, 0};
        knee[side] = bend(hip[side], foot[side], 0.43f, 0.42f, Vec{out * (pose.stirrups ? 0.6f : 0.15f), 0, 1});
    }
}

}  // namespace art
