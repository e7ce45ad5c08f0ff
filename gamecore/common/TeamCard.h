#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
struct p_team_role;

/// Somebody of the own team: name, figure, class and level, and whether he leads; or who is still missing.
class TeamCard : public Node {
public:
    static constexpr Size kSize{286, 348};
    TeamCard();
    void show(const p_team_role& member);
    void showFree(int category, bool invites = false);                              // a tap on the card asks somebody
    static Owned<Node> newFigure(int category, float scale, bool isOther = false);  // of a class, or of the other sex
    /// The same in the dark and without a face, as one wants to see who he will be.
    static Owned<Node> newShade(int category, float scale, const char* sign = "?", bool isOther = false);

private:
    void stand(Owned<Node> figure);
    Label *name_, *facts_;
    class Stage* hall_;
    Node *leader_, *figure_ = nullptr;
};
