#pragma once
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

/// The chat's emotes, "$01" to "$36", in the order that pickers offer them.
namespace Emotes {
inline constexpr int kCount = 36;
std::string code(int number);  // 1 → "$01"
std::string_view name(std::string_view code);
/// What an emote shows at a moment, for ever over again; nothing for an unknown code.
PicturePtr frame(std::string_view code, double seconds);
}  // namespace Emotes
