#pragma once

/// Each boss hoards a third of the materials, always the same ones and three times as many: they make few piles in the
/// bag, and whoever needs one knows whom to hunt. `sort` is any number that its family chose.
inline bool hoards(int boss, int sort) { return (boss / 100 + sort) % 3 == 0; }
