#pragma once
#include "engine/draw/Font.h"

namespace Font {
/// Like `next`, as it is printed: a colon or comma after Chinese is a Chinese one, whichever was typed.
char32_t nextPrinted(std::string_view& utf8, char32_t before);
}  // namespace Font
