#pragma once
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/ui/BaseLayer.h"

class Stage;
class Label;
class MultiLabel;
class RewardRow;
class TableView;

/// The bosses that one can beat now, or all there are; the chosen one with his figure and what he drops. Reports come
/// often: they refill the rows on screen and leave place and choice as they are.
class AliveBossView : public BaseLayer {
public:
    AliveBossView(Size room, bool showAllBoss);
    void onEnter() override;

private:
    void refresh() override;
    BossFBModel::Bosses getBosses() const;
    void holdRows(const BossFBModel::Bosses& before, int top);
    void showBoss(int typeId);

    const bool showAllBoss_;
    BossFBModel::Bosses bosses_;
    int typeId_ = 0;  // chosen
    TableView* list_;
    Node *detail_, *none_;  // the latter in place of an empty list
    Stage* figure_;
    Label* name_;
    MultiLabel *level_, *interval_;
    RewardRow* drops_;
};
