#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
KindTable stillKinds();  // still
/// Ingots in a pile, from above: a single one to more than one can carry.
Painted hoardOf(int rank, int w, int h);
/// What stands in a still life, without its table; `lens=` takes it nearer.
Picture aloneOf(const Entry& e, int w, int h);
/// A chest on a heap of gold, without its table.
Picture gifts(int w, int h);
}  // namespace art
