#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class Label;
class UIButton;

/// What a streaming site gives to players: for an account there, or a code for its draws. Its web pages answer.
/// Cards of the activity hall lead here.
class BindAccountView : public BasePanel {
public:
    explicit BindAccountView(const OpenClose& what);
    void showIndex(int) override {}

private:
    void initRewardCodeContent();
    void showCode(bool shown);
    void initBindAccountContent();
    void bind();

    Layout layout_;
    EditBox* account_ = nullptr;
    Label* code_ = nullptr;
    UIButton* copy_ = nullptr;
};
