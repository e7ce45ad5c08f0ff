#pragma once
#include "gamecore/common/AskOnce.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;

/// A form in which the player describes a problem, with its kind and a way to reach him.
class FeedbackPanel : public BasePanel {
public:
    FeedbackPanel();

private:
    /// Exclusive choices in a row; the chosen one is kept in `chosen`.
    void addChoices(const char* const* names, int count, const char* place, float step, int& chosen);
    void submit();

    Layout layout_;
    EditBox *problem_, *contact_;
    AskOnce ask_;
    int category_ = 0, way_ = 0;
};
