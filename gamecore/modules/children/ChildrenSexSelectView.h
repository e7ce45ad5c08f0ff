/*
 * Declares a window that is opened for one offer and reads the chosen sex from list_.
 */
#pragma once
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Boy or girl?
class ChildrenSexSelectView : public BasePanel {
public:
    explicit ChildrenSexSelectView(const ChildSexWindow& what);

private:
    Layout layout_;
    class TableView* list_;
};
