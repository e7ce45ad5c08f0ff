#pragma once
#include "gamecore/events/EventPage.h"

/// What a young server offers beside its races.
namespace PassionPages {
constexpr int kWeaponPacks = 9;  // their group in the shop
EventPage::Maker login(), weapon(), castle(), contest();
}  // namespace PassionPages
