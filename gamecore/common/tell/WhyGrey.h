#pragma once
#include <string>

class UIButton;

namespace ui {

/// Greys a button that stands in its place already, and says in a few words above it why:
///     ui::setWhyGrey(*claim_, !day, "今日已领取");
void setWhyGrey(UIButton& button, bool isGrey, const std::string& why);

}  // namespace ui
