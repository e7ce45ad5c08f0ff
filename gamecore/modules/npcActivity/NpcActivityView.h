#pragma once
#include "gamecore/modules/npcActivity/NpcActivityModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"

class RewardRow;
class Stage;
class TableView;
class UIButton;

/// A townsman's board: pictures of the places he knows; what the chosen one asks and gives, and the way there.
class NpcActivityView : public BasePanel {
public:
    explicit NpcActivityView(const OpenClose& what);
    void onEnter() override;
    void showIndex(int) override {}  // the index is its kind

private:
    using Kind = NpcActivityModel::Kind;
    void addDetail();
    void refresh() override;
    void choose(int index);
    void show(const NpcActivity& place);
    std::string factsOf(const NpcActivity& place) const;
    std::string factsOfDaily(const NpcActivity& place) const;
    void showCost();
    int firstChoice() const;
    void enter();
    void sweep();

    const Kind kind_;
    NpcActivity place_;  // on show
    bool isChosen_ = false;
    TableView* list_;
    Node *detail_, *facts_ = nullptr;
    Stage* stage_;
    RewardRow* rewards_;
    MultiLabel* cost_ = nullptr;
    UIButton *buy_ = nullptr, *sweep_ = nullptr, *enter_;
};
