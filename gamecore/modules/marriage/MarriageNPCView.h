#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// The envoy binds two, and parts them.
class MarriageNPCView : public BasePanel {
public:
    MarriageNPCView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_{"MarriageNPCView"};
    Node* now_ = nullptr;
};
