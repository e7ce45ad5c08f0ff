#pragma once
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class EditBox;
struct m_children_rename_open_toc;

/// A child gets another name: once for nothing, then at the price that the server tells.
class ChildrenChangeNameView : public BasePanel {
public:
    explicit ChildrenChangeNameView(const ChildWindow& what);
    void onEnter() override;
    void updateView(const m_children_rename_open_toc& price);

private:
    void send();

    Layout layout_;
    int64_t child_;
    std::string cost_;
    bool isFree_ = true;
    EditBox* name_ = nullptr;
};
