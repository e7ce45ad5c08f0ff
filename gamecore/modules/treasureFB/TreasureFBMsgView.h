#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/ExitTimer.h"

/// The panel of the demon's den: how long it stays open, and whether he has fallen.
class TreasureFBMsgView : public BossBaseView {
public:
    TreasureFBMsgView();
    void onEnter() override;

private:
    void refresh() override;
    void updateMonster();
    class HtmlLabel* target_;
    ExitTimer exit_;
};

/// The den closes: large digits count down to it, and go with the map.
namespace TreasureFBCountDownTimeView {
void show(int64_t end);  // server second
void clear();
}  // namespace TreasureFBCountDownTimeView
