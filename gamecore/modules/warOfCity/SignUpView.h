#pragma once
#include "gamecore/ui/BasePanel.h"

class TableView;

/// The siege's envoy, who takes names, and two guards, who let people in.
class SignUpView : public BasePanel {
public:
    enum Style { GONG_CHENG_ZHAN_SHI_ZHE = 1, HUANG_GONG_SOU_WEI, JJC_SOU_WEI };
    explicit SignUpView(const OpenClose& asked);
    void onEnter() override;
};

/// The guilds that storm the city next.
class BaoMingLieBiaoView : public BasePanel {
public:
    BaoMingLieBiaoView();
    void onEnter() override;

private:
    void refresh() override;
    Node* shown_ = nullptr;
};
