/*
 * Declares a window that is laid out wholly in its constructor, through layout_.
 */
#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Where children gather experience.
class ChildrenGetItemView : public BasePanel {
public:
    ChildrenGetItemView();

private:
    Layout layout_;
};
