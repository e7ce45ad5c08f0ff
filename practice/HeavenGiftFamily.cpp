// Buttons of a new server: one praises what heaven grants with the eleventh order, the other sells its packages.
#include "practice/Campaign.h"
#include "practice/World.h"

FAMILY(heavengift) {
    constexpr int kHeavenGift = 2087, kPackages = 20;
    Campaign::start(world, {.season = "opening", .icon = kHeavenGift});
    Campaign::start(world, {.season = "packages", .icon = kPackages});
}
