#pragma once
#include <functional>

#include "gamecore/events/Goal.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;

/// Goals under each other, each with what it brings and its button. Pages of an event window have them from
/// `rewardPage`; elsewhere:
///     rows_ = layout.add(this, make<RewardRows>(RewardRows::Options{.size = {876, 440}, .claim = …}), "rows");
///     rows_->show(goals);
class RewardRows : public Node {
public:
    struct Options {
        Size size{};
        std::function<void(const Goal&)> claim{};
        // words of each state
        std::string ready = "领 取", ahead = "领 取", taken = "已领取", gone = "已领完";
        std::string missing = "尚未达成";           // said at a tap on what is ahead
        std::string way{};                          // where such a tap leads instead, unless the goal says why not
        std::function<void(const Goal&)> go{};      // and how
        bool tries = false;                         // to take it: the server alone knows who may
        std::string caption{};                      // over the list, where a page has two
        std::string nothing = "暂时没有奖励";       // in place of an empty one
        std::string ground = "#events/gift.png";    // under few rows, 744 x 310
        std::string strip = "#events/strip.png";    // under those that leave less
        std::string thing = "#events/present.png";  // beside a single one, which has the whole page
        float words = 0.3f;                         // of a row's width, at most
        int columns = 1;
        bool brief = false;  // goals of few words without items: one line is enough in half a page, too
        bool sorted = true;  // what can be taken comes first; else in the order that is given
        bool guides = true;  // a hand points at the first that can be taken: at gifts, never at what costs money
    };
    explicit RewardRows(Options options);
    void show(std::vector<Goal> goals);

private:
    void makeList();
    int countRows() const;
    void guide();
    void showGround();
    Node* getButton(const Goal& goal) const;
    Options options_;
    std::vector<Goal> goals_;
    int guided_ = 0;  // the first that can be taken; a hand points at it
    bool scrolls_ = false;
    TableView* list_ = nullptr;
    Node *nothing_, *ground_ = nullptr;
    class OnlyGoal* only_ = nullptr;
    float step_;  // from row to row
};
