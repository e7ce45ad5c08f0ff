#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/ui/BasePanel.h"

class MultiLabel;
class TableView;

/// The panel of the map where bosses are summoned: who is there and lives, and the way to one more.
class JinJieBossFbInfoView : public BossBaseView {
public:
    JinJieBossFbInfoView();
    void onEnter() override;
    void onExit() override;

private:
    void createBossList();
    TableView* list_;
};

/// Whom one may summon today: the order of one of the advancement systems decides.
class JinJieSummonView : public BasePanel {
public:
    JinJieSummonView();
    void onEnter() override;

private:
    void updateSummonInfo();
    MultiLabel *which_, *mine_, *all_;
    TableView* list_;
};
