#pragma once
#include <string_view>
#include <vector>

/// The devices of those who make the game, each by its number of 32 hexadecimal digits (Device::facNo). They see the
/// developers' servers and enter closed ones. A build that needs some lists them here.
inline const std::vector<std::string_view> kDevelopDevices;
