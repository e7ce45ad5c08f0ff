#pragma once
#include <cstdint>
#include <vector>

#include "art/maps/render/Mesh.h"

namespace art {

/// Follows rays of light through a mesh.
class Tracer {
public:
    explicit Tracer(const Mesh& mesh);

    struct Hit {
        float distance = 1e9f, b = 0, c = 0;  // b, c: weights of the second and third corner
        int triangle = -1;
    };
    Hit hit(Vec from, Vec direction) const;
    bool isBlocked(Vec from, Vec direction, float distance) const;

    enum class Source { Sun, Sky };
    /// The light of one source that comes from a spot that was hit toward the viewer; u and v from 0 to 1 choose the
    /// ray. The sky's comes with what the spot glows by itself.
    struct Light {
        Rgb colour, glow;
    };
    Light light(Vec from, Vec direction, const Hit& hit, Source source, float u, float v) const;
    /// How much of the sky over a spot is open: 1 in that direction, 0 behind something near.
    float open(Vec from, Vec direction) const;

    Vec low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

private:
    struct Box {
        Vec low, high;
        int first, count;  // count 0: two boxes follow at `first`
    };
    struct Face {
        Vec at, b, c;
        int triangle;
        bool holes = false;
    };
    bool isHole(int triangle, float b, float c) const;
    Rgb textured(const Mesh::Triangle& triangle, float u, float v) const;
    void divide(int box, std::vector<Vec>& middles);
    template <bool any>
    bool search(Vec from, Vec direction, Hit& hit) const;

    const Mesh& mesh_;
    std::vector<Box> boxes_;
    std::vector<Face> faces_;
};

/// A direction around `normal`, more often near it; u and v from 0 to 1.
Vec scattered(Vec normal, float u, float v);
/// A direction toward the sun's disk.
Vec towardSun(float u, float v);

}  // namespace art
