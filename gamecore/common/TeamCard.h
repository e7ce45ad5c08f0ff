#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
struct p_team_role;

/// Somebody of the own team: name, figure, class and level, and whether he leads.
class TeamCard : public Node {
public:
    static constexpr Size kSize{286, 348};
    TeamCard();
    void show(const p_team_role& member);

private:
    Label *name_, *facts_;
    Node *leader_, *figure_ = nullptr;
};
