#pragma once
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Farewell to a child, for whoever writes that he means it.
class ChildrenDiscardView : public BasePanel {
public:
    explicit ChildrenDiscardView(const ChildWindow& what);

private:
    Layout layout_;
    class EditBox* word_;
};
