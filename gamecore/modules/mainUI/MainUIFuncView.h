#pragma once
#include <string>
#include <string_view>
#include <vector>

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
    void arrange();
    void tapArrow();
    void tap(const HudEntry& entry, UIButton& button);
    void updateNotice(size_t index);
    void updateArrowTips(const char* text);

    Node* row_;
    UIButton* arrow_;
    std::vector<UIButton*> buttons_;
    std::vector<std::string> reasons_;  // of each button's red dot; empty: none
    Ref<> tip_;
    bool expanded_ = false;
    double built_, lastVoice_ = -100;
};
