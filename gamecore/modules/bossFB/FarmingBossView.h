#pragma once
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/ui/BasePanel.h"

class TableView;

/// The bosses of the hunting grounds. One of them opens a page that tells of his map and leads there.
class FarmingBossView : public BasePanel {
public:
    enum class Which { Admitted, All };  // the former: of maps that the player's rebirth admits
    FarmingBossView(const char* title, Which which);
    void onEnter() override;

private:
    void refresh() override;
    void showDetail(int typeId);
    void showList();
    void enter(int mapId);

    const Which which_;
    BossFBModel::Bosses bosses_;
    TableView* list_;
    Node *none_, *detail_ = nullptr;
};

class DaBaoNpcView : public FarmingBossView {
public:
    DaBaoNpcView() : FarmingBossView("打宝地图", Which::Admitted) {}
};
class DaBaoOutlineView : public FarmingBossView {
public:
    DaBaoOutlineView() : FarmingBossView("打宝BOSS", Which::All) {}
};
