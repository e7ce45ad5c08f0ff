#pragma once
#include "art/sheets/ladies/Sitting.h"

namespace art {

/// What is woven, embroidered and laid about her shoulders.
class Needle : public Sitting {
public:
    explicit Needle(const Sitting& sitting) : Sitting(sitting) {}

protected:
    static constexpr float middleX = 196;
    /// On one side of her body, `x` away from its middle.
    static Spot at(float side, float x, float y) { return {middleX + side * x, y}; }
    static Way at(float side, Way way) {
        for (Spot& s : way) s.x = middleX + side * s.x;
        return way;
    }
    void stripes(float side) const;               // of simple cloth
    void embroidery(float side) const;            // sprays of blossoms climb to the shoulders
    void cape(float side) const;                  // a collar like a cloud
    void trim(const Way& way, float size) const;  // blossoms and leaves by turns, along a collar
    void bodice() const;                          // silk across her breast, as dancers wear it
};

}  // namespace art
