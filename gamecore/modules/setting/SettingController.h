#pragma once

namespace SettingController {
/// Sound effects, on this device from now on.
void setEffects(bool on);
}  // namespace SettingController
