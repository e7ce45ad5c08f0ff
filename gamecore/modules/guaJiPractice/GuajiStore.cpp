/*
 * Counts a store on by some seconds in one piece, without looping over the steps. The result is a
 * new value; the old store stays as it was.
 */
#include "gamecore/modules/guaJiPractice/GuajiStore.h"

#include <algorithm>

GuajiStore GuajiStore::after(int seconds, int64_t perStep, int64_t cap) const {
    if (exp >= cap || perStep <= 0) return {left, std::min(exp, cap)};
    const int before = left / kStep, now = std::max(0, left - std::max(0, seconds));
    // A step falls due when left drops below a multiple of kStep, so steps are differences of
    // quotients: from 12 to 11 is 2 - 1 = 1 step, from 11 to 6 none. The steps still needed to
    // reach the cap are rounded up.
    const int64_t steps = before - now / kStep, most = (cap - exp + perStep - 1) / perStep;
    if (steps < most) return {now, exp + steps * perStep};
    // The cap stops the clock in the very second it is reached: from 600 with 10 stored, 10 a step
    // and a cap of 35, three steps are needed, and (100 - 3 + 1) * 6 - 1 = 587 seconds stay.
    return {(before - int(most) + 1) * kStep - 1, cap};
}
