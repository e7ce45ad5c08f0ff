#pragma once
#include "art/maps/render/Skin.h"

namespace art::palette {

// glazed and burnt tiles
inline constexpr Rgb greenGlaze(0x3f7a5c), goldenGlaze(0xb98a35), blueGlaze(0x3f5f86), slate(0x5b666e);
// lacquer on pillars and doors, lime on the walls of halls, painted beams, gilding, signs
inline constexpr Rgb lacquer(0x9c2b1e), redWall(0xa8442f), beam(0x2f6f6a), gilding(0xc9a24a), sign(0x1f3f66);

inline const Skin stone = ashlar(Rgb(0xa39c8c)), smoothStone = plain(Rgb(0xa39d90));
inline const Skin bronze = oldBronze(Rgb(0xa8813c), Rgb(0x4f8c78));
inline const Skin wood = timber(Rgb(0x7a5233)), darkWood = timber(Rgb(0x4e3222));

}  // namespace art::palette
