#pragma once
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

/// The chat's emotes, "$01" to "$36".
namespace Emotes {
/// What an emote shows at a moment; nothing for an unknown code.
PicturePtr frame(std::string_view code, double seconds);
}  // namespace Emotes
