#pragma once
#include "art/sheets/ladies/Sitting.h"

namespace art {

/// Locks of all kinds. `gloss` is where light lies on them, from 0 at their beginning to 1.
class Hair : public Sitting {
public:
    explicit Hair(const Sitting& sitting) : Sitting(sitting) {}

protected:
    /// Between two lines, combed from one end to the other.
    void lock(const Way& a, const Way& b, float gloss, float bright = 1, float band = 0.11f) const;
    /// The same with single locks that lie over each other.
    void fall(const Way& a, const Way& b, float gloss, int locks, float bright = 1) const;
    void tress(const Way& middle, float wide, Press press, float gloss, float bright = 1) const;
    void wisp(const Way& way, float wide = 0.8f) const;  // a few hairs
    void braid(const Way& way, float wide) const;

private:
    Tint tone(float light) const;
};

}  // namespace art
