#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// What there is to know before a child is born: six ranks of talent, and what each brings.
class ChildrenBornDescView : public BasePanel {
public:
    ChildrenBornDescView();

private:
    Layout layout_;
};
