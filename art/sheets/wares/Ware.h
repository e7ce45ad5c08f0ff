#pragma once
#include <string>

#include "art/figures/model/Sculpture.h"

namespace art {

/// Something to wear or to hold, modelled for its icon: its form tells the kind, its school the class, its metal the tier.
struct Ware {
    std::string form;  // ring, thumbring, necklace, belt …
    int school = 0;    // 0 for everybody, 1 warrior, 2 mage, 3 taoist
    int rank = 1;      // 1 to 5 adds ornaments
    int cut = 0;       // of its stone, where it may have any: 1 round, 2 square, 3 drop, 4 hexagon, 5 lozenge
    Colour metal, trim, gem, cloth;
};

/// About one unit large, turned as it shall be seen. Throws std::out_of_range when nobody makes that form.
Sculpture modelled(const Ware& ware);

}  // namespace art
