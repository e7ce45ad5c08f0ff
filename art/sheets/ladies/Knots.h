#pragma once
#include "art/sheets/ladies/Hair.h"

namespace art {

/// What is bound up on her head.
class Knots : public Hair {
public:
    explicit Knots(const Sitting& sitting) : Hair(sitting) {}

protected:
    /// Of her head, on one side of it.
    Way at(float side, Way way) const {
        for (Spot& s : way) s.x *= side;
        return head(way);
    }
    void ball(Spot middle, float size, float lean) const;
    void loops() const;  // two high ones, as fairies wear them
    void buns() const;   // with bows
    void cloud() const;  // a high one of several coils
    void tail() const;   // bound high, it falls over her shoulder
    void wound() const;
};

}  // namespace art
