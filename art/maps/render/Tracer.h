#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "art/maps/render/Mesh.h"

namespace art {

/// Follows rays of light through a mesh, four at once: those of one pixel take nearly the same way.
class Tracer {
public:
    explicit Tracer(const Mesh& mesh);

    struct Hit {
        float distance = 1e9f, b = 0, c = 0;  // b, c: weights of the second and third corner
        int triangle = -1;
    };
    std::array<Hit, 4> hit(const std::array<Vec, 4>& from, Vec direction) const;

    struct Ray {
        Vec from, direction;
        float distance = -1;  // as if something stood in its way
    };
    /// One bit for each of up to 32 rays: whether something stands in its way.
    uint32_t blocked(std::span<const Ray> rays) const;

    enum class Source { Sun, Sky };
    /// The light of one source that comes from a spot that was hit toward the viewer; u and v from 0 to 1 choose the
    /// ray that has to be free for it. The sky's comes with what the spot glows by itself.
    struct Light {
        Rgb colour, glow;
        Ray ray;
        Rgb own;  // the spot's colour in white light, and where it faces: only with the sky's
        Vec normal;
        float relief = 0;
    };
    Light light(Vec from, Vec direction, const Hit& hit, Source source, float u, float v) const;
    /// What is farther away throws no shadow; how much of the sky's light comes from behind something.
    static constexpr float sunReach = 40, skyReach = 5, shadySky = 0.12f;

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
    struct Rays;
    template <bool any>
    void search(Rays& rays) const;

    const Mesh& mesh_;
    std::vector<Box> boxes_;
    std::vector<Face> faces_;
};

/// A direction around `normal`, more often near it; u and v from 0 to 1.
Vec scattered(Vec normal, float u, float v);
/// A direction toward the sun's disk.
Vec towardSun(float u, float v);

}  // namespace art
