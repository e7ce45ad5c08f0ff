#pragma once
#include <string_view>

#include "engine/node/Node.h"

class DigitLabel;
class Label;
class PkModeMenu;
class ProgressBar;
class Sprite;
class UIButton;
enum class FubenPanel : uint8_t;
struct HudEntry;

/// The player: portrait, level, strength, life and mana; below him his buffs, his PK mode, the VIP and recharge
/// buttons.
class MainUIHeadLayer : public Node {
public:
    static constexpr Size kSize{272, 170};
    MainUIHeadLayer();
    void onEnter() override;
    void onExit() override;
    void closePkMenu();
    void placeNotice(bool hasFoldedRows);  // of what goes on

private:
    void addBars();
    void addSideButtons();
    void updateRole();
    void updateBars(bool moving);
    void updatePKMode(int mode);
    void updateVipLevel(int level);
    void updateOffer();
    void updateNotice(std::string_view key);
    void updateForMap();
    void updateFubenPanel(FubenPanel panel);
    void updateTimeLeft();
    void placeButtons();
    void guideToPkMode();
    void openClosePkMenu();

    Label *level_, *hpLabel_, *mpLabel_;
    ProgressBar *hpProgress_, *mpProgress_;
    DigitLabel* power_;
    Sprite *pkModeImg_, *vipLevel_;
    UIButton *pkBtn_, *vipBtn_, *rechargeBtn_, *fubenInfoBtn_, *offerBtn_ = nullptr;
    Node *timeLeft_, *gift_, *notice_;
    const HudEntry* offer_ = nullptr;
    Ref<PkModeMenu> pkMenu_;
};
