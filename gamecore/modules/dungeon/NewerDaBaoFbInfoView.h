#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/BossFloors.h"

class TableView;

/// The panel of a hunting ground: which boss lives, and when the others return. A tap leads to one.
class NewerDaBaoFbInfoView : public BossBaseView {
public:
    NewerDaBaoFbInfoView();
    void onEnter() override;
    const BossFloor& getRow(int index) const { return rows_[size_t(index) - 1]; }

private:
    void showBosses();
    void showQuests();
    void findBoss(int index);

    std::vector<p_dabao_boss> bosses_;
    std::vector<BossFloor> rows_;
    TableView* list_;
    class UIButton *where_, *quests_;
};
