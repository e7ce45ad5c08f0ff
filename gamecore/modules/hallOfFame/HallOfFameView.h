#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/fame.h"

class Label;
class MultiLabel;
class RewardRow;
class TableView;
struct hallOfFameVORow;

/// The hall of fame: the way up with a boss on each place of it, and what there is to say about the chosen one.
class HallOfFameView : public BaseLayer {
public:
    explicit HallOfFameView(Size room);
    void onEnter() override;

    int getShown() const { return info_.mission_id; }
    int getReached() const { return reached_; }                                          // the place
    int getPlace(int length, int slot) const { return 2 * (lengths_ - length) + slot; }  // lengths count from above

private:
    void addFacts();
    void receive(const m_halloffame_fb_info_toc& info);
    void addWay();
    void pick(int place);
    void updateRightInfo(const hallOfFameVORow& stage);
    void showEntryButton();
    void showRecord();
    void showBloodline();
    void showHolderMenu();

    Layout layout_{"HallOfFameView"};
    m_halloffame_fb_info_toc info_;  // of the stage on show
    int reached_ = 0, lengths_ = 0;  // as it was opened: the way keeps its length
    TableView* way_ = nullptr;
    Node *page_, *details_, *emblem_ = nullptr, *cleared_, *bloodline_ = nullptr, *holder_ = nullptr;
    Label* title_;
    MultiLabel *level_, *force_, *time_, *left_;
    RewardRow* rewards_;
    Node* taken_;  // the rewards were: nothing is given twice
    UIButton* enter_;
};
