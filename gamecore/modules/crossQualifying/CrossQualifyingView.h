#pragma once
#include "gamecore/modules/crossQualifying/SidePanel.h"
#include "gamecore/ui/BasePanel.h"

/// "跨服排位赛": how high the player stands, what the season will bring him, and the ways to shop and opponents.
class CrossQualifyingView : public BasePanel {
public:
    CrossQualifyingView();
    void onEnter() override;

private:
    void refresh() override;
    void addTab(const std::string& name, const char* text, SidePanel::From side,
                std::function<Owned<Node>(float)> page);
    Layout layout_;
    Node* tier_ = nullptr;
    Ref<SidePanel> panel_;
};
