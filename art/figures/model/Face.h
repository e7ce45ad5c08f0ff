#pragma once
#include <string>

#include "art/common/Vec.h"
#include "art/figures/Light.h"

namespace art {

/// What makes one head differ from another. Measures are those of model/Head: the eyes are at height 0.
struct Features {
    bool female = false;
    float age = 0;       // 1: deep lines, sunken cheeks
    float spirit = 0;    // 1: a hero's clear skin, and bright eyes under brows like swords
    float jaw = 1;       // 0 pointed … 1.5 square
    float full = 0;      // cheeks and chin of somebody well fed
    float eyes = 1;      // how far they are open
    float tilt = 0.05f;  // their outer corners over the inner ones
    float brow = 1;      // how thick the eyebrows are
    float frown = 0;     // toward the nose they sink, negative ones rise
    float youth = 0;     // 1: little lies between eyes and chin
    float mark = 0;      // red petals painted on the forehead
    float scar = 0;      // over his left eye
    float nose = 1, lips = 1, smile = 0.3f;
    float gaze = 0;  // how far his eyes turn to the right, toward whom he speaks to
    Colour skin{0.93f, 0.74f, 0.62f}, iris{0.30f, 0.17f, 0.09f}, brows{0.10f, 0.08f, 0.08f};
    float bone = 0;  // how much of the skull is seen: sockets, cheekbones, hollows
    float hook = 0;  // of the nose: 1 has a hump and a low tip
};

/// The features of a head by name; throws std::runtime_error when nobody is called that.
const Features& featuresOf(const std::string& name);

/// How much the face is shortened at a height: nothing above the eyes.
float lower(const Features& features, float y);

/// How high an eyebrow runs, from its inner end (0) to the outer one.
float browAt(const Features& features, float along);

/// Where the surface of the head lies that way, seen from a point between the ears.
float sculpted(const Features& features, Vec way);

/// The skin at a place of that surface, with eyes, brows and lips painted on it.
Colour painted(const Features& features, Vec at);

}  // namespace art
