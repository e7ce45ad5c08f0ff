#pragma once

/// The one among those who wander about who refuses everybody.
inline constexpr const char* kProud = "听雨轩主";
