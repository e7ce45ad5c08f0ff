#pragma once
#include <string>
#include <vector>

#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BasePanel.h"

class BossFigure;
class HtmlLabel;
class Label;
class MultiLabel;
class RewardRow;
class TableView;
struct everyDayFBVORow;

/// A townsperson's board: what there is of one kind of activity, whom one meets there, what it gives, and the way in.
class NpcActivityView : public BasePanel {
public:
    /// Bosses behind a door, maps for hunting, bosses of gods, a hall, cross-server bosses; dungeons with entries a
    /// day; bosses in the fields. Kinds without a list yet say so.
    enum Kind { AZBOSS = 1, DBDT, SBBOSS, SWD, SJBOSS, RCFB, GUIDEBOSS };
    struct Entry {
        int foe = 0;  // whose picture it has
        int level = 0;
        std::string name;
        const everyDayFBVORow* dungeon = nullptr;
    };
    static std::vector<Entry> entriesOf(int kind);

    explicit NpcActivityView(int kind);
    void onEnter() override;
    void onExit() override { cost_.end(); }

private:
    void addDetail(Node* page);
    void refresh() override;
    void show(int index);
    void showFacts();
    std::string factsOf(const Entry& entry) const;
    void enter();

    const int kind_;
    std::vector<Entry> entries_;
    int shown_ = 0;
    Scope cost_;
    TableView* list_;
    Node* detail_ = nullptr;
    BossFigure* figure_ = nullptr;
    Label* name_ = nullptr;
    HtmlLabel* facts_ = nullptr;
    MultiLabel* scrolls_ = nullptr;
    RewardRow* rewards_ = nullptr;
    UIButton* buy_ = nullptr;
};
