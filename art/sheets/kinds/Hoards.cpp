#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/StillLife.h"

namespace art {

/// Ingots in a pile: `rank=1` a single one to `11` more than one can carry.
static Painted hoard(const Entry& e) { return hoardOf(int(e.number("rank", 1)), e.w, e.h); }

KindTable hoardKinds() {
    KindTable all = stillKinds();
    all.emplace("hoard", hoard);
    return all;
}

}  // namespace art
