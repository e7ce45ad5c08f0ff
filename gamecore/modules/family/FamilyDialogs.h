#pragma once
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/ui/BasePanel.h"

/// A question or a small window about the own guild. It goes with the guild's window: nobody confirms what no longer
/// concerns him.
class FamilyDialog : public BasePanel {
public:
    explicit FamilyDialog(Options options) : BasePanel(std::move(options)) {}
};
namespace FamilyDialogs {
AlertView* ask(AlertView::Options question);
void closeAll();
}  // namespace FamilyDialogs
