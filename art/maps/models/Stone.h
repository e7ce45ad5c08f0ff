#pragma once
#include "art/common/Numbers.h"
#include "art/maps/models/Thing.h"

namespace art {

/// What rock is made of, and what lies on it where it looks up: moss, snow, sand.
struct Stone {
    Rgb face, top;
};
Thing boulder(int variant, float size, const Stone& stone);
Thing gravel(int variant, const Stone& stone);  // one walks over it
Thing cliff(int variant, const Stone& stone);   // a stretch of rock face, about 6 long; rows of them overlap
Thing peak(int variant, const Stone& stone, const std::vector<Mesh>& trees);  // a mountain for the far edge of a map
Thing volcano();
Thing basalt(int variant, float high);  // a bundle of six-sided columns
Thing vent();                           // fire breaks out between some
Thing lavaStream(int variant);          // where a lake of lava is hottest; lies on it
Thing stalagmites(int variant);
Thing crystals(int variant, float size);  // five colours
/// One of them, its tip at the end of `way`.
void crystal(Mesh& mesh, Vec foot, Vec way, float radius, Rgb colour, Random& dice);

}  // namespace art
