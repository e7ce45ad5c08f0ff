#pragma once
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class Label;

/// The rename card's window.
class ChangeNameView : public BasePanel {
public:
    ChangeNameView();
    static void init();  // listens to the server for the window that is open

private:
    void check();
    void setCoolDown(int64_t until);
    void succeeded();

    Layout layout_;
    EditBox* name_ = nullptr;
    Label *coolDown_ = nullptr, *rest_ = nullptr;
    Node* form_ = nullptr;
};
