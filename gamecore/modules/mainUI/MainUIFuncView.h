#pragma once
#include <map>
#include <string_view>

#include "engine/node/Node.h"

class UIButton;
struct HudEntry;

/// The bar of the game's systems along the bottom, and the arrow that opens it.
class MainUIFuncView : public Node {
public:
    explicit MainUIFuncView(float width);
    void onEnter() override;
    void updateArrow(bool expanded);
    UIButton* getFuncBtnByIndex(int index) const;  // from 1

private:
    void tapArrow();
    void tap(const HudEntry& entry, UIButton& button);
    void updateNoticeHandler(std::string_view key);

    UIButton* arrow_;
    std::vector<UIButton*> buttons_;
    std::map<std::string_view, bool> dots_;
    bool expanded_ = false;
};
