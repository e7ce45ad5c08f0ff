#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class UIButton;

/// Whom, in which words, and who shall hear of it.
class MarriageProposeView : public BasePanel {
public:
    MarriageProposeView();
    void onEnter() override;

private:
    enum Way { Quietly = 1, Publicly };
    void addLovers();
    void addWay(Way way, const char* place);
    void showLeft();
    void showFriends();
    void propose(Way way);

    Layout layout_{"MarriageProposeView"};
    EditBox* vow_;
    Label *left_, *first_;
    UIButton* friend_ = nullptr;
    std::vector<UIButton*> ways_;
    int64_t chosen_ = 0;
};
