#pragma once
#include <functional>
#include <string>

#include "art/maps/render/Mesh.h"

namespace art {

/// A slab whose front, toward the viewer, bears signs of the brush face. Columns are read from the top, the right one first,
/// with a space between them. What is cut away shows `ground`. Throws when the face lacks a sign.
void carvedSlab(Mesh& mesh, Vec low, Vec high, const std::u32string& text, const Skin& skin, const Skin& ground);

/// A sign on cloth: `at` tells where each point of its square lies, from 0 to 1, to the right and down as one reads it.
void signOnCloth(Mesh& mesh, char32_t sign, const std::function<Vec(float, float)>& at, const Skin& skin);

/// How much of a place the brush face's sign covers; it fills the square from 0 to 1, seen from its front.
float inkAt(char32_t sign, float x, float y);

}  // namespace art
