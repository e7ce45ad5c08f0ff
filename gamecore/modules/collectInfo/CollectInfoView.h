#pragma once
#include "gamecore/common/AskOnce.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class UIButton;

/// A phone number, the code that was sent to it, and what verifying it brings.
class CollectInfoView : public BasePanel {
public:
    CollectInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void updateCodeView();
    void askForCode();
    void verify();

    Layout layout_;
    EditBox *phone_, *code_;
    UIButton *get_, *verify_;
    Node *done_, *rewards_;
    AskOnce ask_;
};
