#pragma once
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class MultiLabel;

/// The rename card's window.
class ChangeNameView : public BasePanel {
public:
    ChangeNameView();
    static void init();  // listens to the server for the window that is open

private:
    void setCoolDown(int64_t until);
    void succeeded();

    Layout layout_;
    EditBox* name_ = nullptr;
    MultiLabel* coolDown_ = nullptr;
    Node* form_ = nullptr;
};
