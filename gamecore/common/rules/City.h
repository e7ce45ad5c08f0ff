#pragma once

/// The map of the capital, where nobody fights and everybody meets.
inline constexpr int kCity = 100002;
