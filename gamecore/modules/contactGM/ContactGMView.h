#pragma once
#include "gamecore/common/AskOnce.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class CheckBoxButton;

/// A suggestion, a fault or a complaint, in the player's own words.
class ContactGMView : public BasePanel {
public:
    ContactGMView();
    void onEnter() override;

private:
    void selectChatType(int type);
    void send();

    Layout layout_;
    EditBox *title_, *contact_, *content_;
    CheckBoxButton* types_[3] = {};
    int selectType_ = 1;
    AskOnce ask_;
};
