#pragma once

namespace SettingController {
/// What was changed in place goes to the server and to whoever reads it.
void finishEditing();

/// Sound effects, on this device from now on.
void setEffects(bool on);
void keepSkillSwitch(int skillId, bool on);  // of a skill that stays on until it is switched off

/// Writing to the game masters, where there is a window for it. From level 85 on the player is invited to, once.
bool canContactGM();
void contactGM();

/// Claims the reward for a downloaded segment of the game; 0 asks which are claimed.
void getPackageRewardOrQuery(int segment = 0);
}  // namespace SettingController
