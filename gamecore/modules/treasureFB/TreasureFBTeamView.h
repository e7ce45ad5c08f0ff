#pragma once
#include <vector>

#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Before the demon's den: who comes along. Its leader calls the others, looks for more and leads them in.
class TreasureFBTeamView : public BasePanel {
public:
    explicit TreasureFBTeamView(const DemonTeam& where);
    void onEnter() override;

private:
    void refresh() override;
    void addPage();
    void addMembers();
    void callTeammate();
    void fireMember();
    void enterFB();

    const int64_t entrance_;
    Layout layout_{"TreasureFBTeamView"};
    Node* page_ = nullptr;
    class TableView* list_ = nullptr;  // nothing without a team
    std::vector<class UIButton*> forLeader_;
    int64_t chosen_ = 0;  // role
};
