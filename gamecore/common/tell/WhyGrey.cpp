#include "gamecore/common/tell/WhyGrey.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

/// The words stand beside the button, not in it: they don't turn grey with it, and a tap on them is none.
void ui::setWhyGrey(UIButton& button, bool isGrey, const std::string& why) {
    button.setGrey(isGrey);
    Node* around = button.getParent();
    const std::string name = button.getName() + "WhyGrey";
    const auto& all = around->getChildren();
    const auto it = std::ranges::find_if(all, [&](auto& node) { return node->getName() == name; });
    auto* words = it == all.end() ? nullptr : dynamic_cast<Label*>(it->get());
    if (!words) {
        words =
            around->addChild(ui::newLabel("", {.size = 17, .color = ui::color::yellow, .stroke = 1}), button.getZ());
        words->setName(name);
        words->setAnchorPoint({0.5f, 0});
    }
    const Rect place = button.getBoxInParent();
    constexpr float kGap = 3;
    words->setPosition(place.center().x, place.top() + kGap);
    words->setString(isGrey ? why : "");
}
