#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/ExitTimer.h"

struct p_dabao_boss;
struct xinghunFB_monsterRow;

/// The panel of a floor of star souls: its beast, what to mind in the fight, and the way to the next floor. After the
/// last one it leads out.
class XingHunFBMsgView : public BossBaseView {
public:
    XingHunFBMsgView();
    void onEnter() override;

private:
    void updateMonster(const p_dabao_boss& boss);
    void next();

    const xinghunFB_monsterRow* const floor_;  // nothing when there is none for heroes of his rebirth
    class HtmlLabel* target_;
    class UIButton* nextBtn_;
    bool isFallen_ = false;
    ExitTimer exit_;
};
