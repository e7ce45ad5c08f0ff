#pragma once

/// A guild with the longest names, for pictures and tests; the player holds this position in it. `members`: with him.
void gatherSampleFamily(int title, int members = 76);
