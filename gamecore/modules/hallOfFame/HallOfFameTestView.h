#pragma once
#include <string>
#include <vector>

#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/ui/BasePanel.h"

class Label;
class TableView;

/// Before a challenge: what a stage recommends, which of it the hero has already, and the way to the rest.
class HallOfFameTestView : public BasePanel {
public:
    explicit HallOfFameTestView(const StageTest& what);
    HallOfFameTestView(const StageTest& what, std::vector<std::string> conditions);
    void onEnter() override;

private:
    static void addOpponent(Node& page, const struct hallOfFameVORow& stage);
    void receive(const std::vector<p_fame_condition>& answer);

    const int stage_;
    const std::vector<std::string> conditions_;
    std::vector<p_fame_condition> answer_;  // one for each; none before the server told it
    Label* tip_;
    TableView* list_ = nullptr;
};
