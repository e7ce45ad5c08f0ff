#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/node/Node.h"

class Label;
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
    void updateArrowTips(bool pays);
    void updateQQInfo();

    Node* row_;
    UIButton* arrow_;
    Label *group_, *service_;  // whom of the publisher's people one can ask
    Node* contacts_;           // the plate under them
    std::vector<UIButton*> buttons_;
    std::vector<std::string> reasons_;  // of each button's red dot; empty: none
    Ref<> tip_;
    bool expanded_ = false;
    double shown_ = 0, lastVoice_ = -100;
};
