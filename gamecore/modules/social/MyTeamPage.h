#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

struct p_team_role;

/// The members of the own team side by side, or how to get one.
class MyTeamPage : public BaseLayer {
public:
    MyTeamPage(Size room, std::function<void()> look);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void showNone();
    void showMembers();
    void showDeeds();
    const p_team_role* getChosen(const char* why);  // says so when nobody is

    Layout layout_;
    std::function<void()> look_;  // for a team around
    int64_t chosen_ = 0;          // a member's id
    bool isNew_ = false;          // it was founded a moment ago
    Node *page_ = nullptr, *hint_ = nullptr;
    std::vector<class UIButton*> deeds_;  // to the chosen member
    class TableView* list_ = nullptr;
};
