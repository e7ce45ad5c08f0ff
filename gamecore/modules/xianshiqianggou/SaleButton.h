#pragma once
#include <functional>
#include <string_view>

#include "engine/node/Node.h"

class Label;
class UIButton;
struct HudEntry;

/// Leads from a page to the flash sale of what is used up there, and goes with it.
class SaleButton : public Node {
public:
    /// Nothing while that sale is not on; `key` is its button on the main screen.
    static Owned<SaleButton> newFor(std::string_view key, std::function<void()> ended = {});
    SaleButton(const HudEntry& entry, std::function<void()> ended);
    void onEnter() override;

private:
    void refresh();
    const HudEntry& entry_;
    std::function<void()> ended_;
    UIButton* button_;
    Label* left_;
};
