#pragma once
#include <vector>

#include "art/maps/Floors.h"

namespace art {

/// The floor of a map: grass, earth, streets, water.
class Ground {
public:
    explicit Ground(const Layout& layout) : layout_(layout) {}

    /// A part of the ground; asking it is quick, for it only knows the areas nearby.
    class Part {
    public:
        Part(const Ground& ground, float left, float back, float right, float front);
        FloorSpot at(float x, float z) const;
        bool isDeep(float x, float z) const;       // nobody can stand there
        bool isBuiltFree(float x, float z) const;  // neither water nor street
        bool isWet(float x, float z) const;        // a puddle on mud

    private:
        float toStreet(float x, float z) const;  // below 0 on it
        /// What is seen where the ground lies deep: its bottom or a bank beyond.
        FloorSpot downAt(const Layout::Area& area, float x, float z) const;

        std::vector<const Layout::Area*> areas_;
    };

private:
    const Layout& layout_;
};

}  // namespace art
