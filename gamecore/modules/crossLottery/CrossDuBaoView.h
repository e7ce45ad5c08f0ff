#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class MultiLabel;
struct m_cross_lottery_info_toc;

/// "跨服夺宝": the prize of this period, how many shares are left, and the player's own.
class CrossDuBaoView : public BasePanel {
public:
    CrossDuBaoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    void addNumbers(const std::vector<int32_t>& mine, int winner);
    Layout layout_;
    Node* period_ = nullptr;
    class ProgressBar* progress_;
    MultiLabel *winner_, *number_, *draw_, *next_, *sold_, *left_;
    class UIButton *records_, *buy_;
};

/// "恭喜中奖": the prize of this period is his.
class CrossDuBaoWonView : public BasePanel {
public:
    explicit CrossDuBaoWonView(const m_cross_lottery_info_toc& period);
};

/// Shares come with a recharge, each sum once.
class CrossDuBaoBuyView : public BasePanel {
public:
    CrossDuBaoBuyView();
    void onEnter() override;

private:
    void refresh() override;
    std::vector<UIButton*> buttons_;
    std::vector<class Label*> reasons_;  // why one is grey
};
