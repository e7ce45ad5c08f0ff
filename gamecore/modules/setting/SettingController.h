#pragma once

namespace SettingController {
/// Sound effects, on this device from now on.
void setEffects(bool on);

/// Writing to the game masters, where there is a window for it. From level 85 on the player is invited to, once.
bool canContactGM();
void contactGM();
}  // namespace SettingController
