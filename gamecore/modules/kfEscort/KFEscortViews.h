#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/modules/kfEscort/KFEscortEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"
#include "proto/crossescort.h"

struct cross_yabiao_rewardRow;

/// What the escort is, and the way there.
class KFEscortView : public BasePanel {
public:
    KFEscortView();
};

/// What each place brings, by the place of the camp.
class KFEscortRewardView : public BasePanel {
public:
    KFEscortRewardView();
};

class KFEscortRankInfoView : public BasePanel {
public:
    KFEscortRankInfoView();
    void onEnter() override;

private:
    void refresh() override;
    RankTable<p_escort_camp>* table_;
};

/// It is over: both places, and what was sent for them.
class KFEscortFinishView : public BasePanel {
public:
    KFEscortFinishView();
};

/// Two carts to choose from.
class KFEscortGetView : public BasePanel {
public:
    explicit KFEscortGetView(const OpenCarts& how);
    void onEnter() override;

private:
    void refresh() override;
    void addCart(int cart, Vec2 at);
    void choose(int cart);
    void start();
    Layout layout_;
    const int npc_;
    int chosen_ = 0;
    Node* cards_[2];
    class MultiLabel* left_;
};
