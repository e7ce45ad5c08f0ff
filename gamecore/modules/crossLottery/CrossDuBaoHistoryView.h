#pragma once
#include "gamecore/modules/crossLottery/CrossLotteryModel.h"
#include "gamecore/ui/BasePanel.h"

/// Former periods: all of them, those that the player won, and those in which he had shares.
class CrossDuBaoHistoryView : public BasePanel {
public:
    CrossDuBaoHistoryView();
    void onEnter() override;

private:
    void refresh() override;
    CrossLotteryModel::Tab tab_ = CrossLotteryModel::All;
    std::vector<p_lottery_period> periods_;
    class TableView* list_;
    Node* empty_;
};
namespace CrossLottery {
void showBuyers(const std::vector<p_lottery_buyer>& buyers);  // of the period that was asked for
}
