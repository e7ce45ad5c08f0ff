#pragma once
#include <vector>

#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/ui/BaseLayer.h"

class SystemOpenTipView;
class TableView;
class TrackerTeam;
class UITabBar;
class UIButton;

/// What the player has to do, at the left edge of the main screen. A tap on a row leads there, or offers other ways to
/// get it done; the panel folds into the edge.
class MainUIMissionView : public BaseLayer {
public:
    MainUIMissionView();
    void onEnter() override;
    const TrackerRow* getRow(int index) const;  // from 1
    void choose(int index);                     // like a tap
    void showPage(int index);                   // 1 quests, 2 the team

private:
    void updateMissionListContent(bool isInit);
    void updateRow(int id);
    int indexOf(int id) const;  // 0: not there
    void follow(const TrackerRow& row);
    void showMissionTips(const TrackerRow& row);
    void onAutoDoMission();
    void showChosen();
    void showFlyShoes();
    void updateArrow();
    void onPage(int index);
    void checkShowSystemOpenTip();
    void fitBack();
    void moveAction(bool unfold);
    void showWithMainUI();
    int getNextStep() const;  // a row
    bool isInSight(int index) const;
    void guideIdle();
    void stopGuide();

    std::vector<TrackerRow> rows_;
    Node *root_, *back_, *arrow_;
    UITabBar* tabs_;
    TrackerTeam* team_;
    SystemOpenTipView* tip_;  // what opens next, in the title's place
    Ref<> tips_;
    TableView* list_;
    UIButton *unfold_, *fly_;
    bool hidden_ = false, inFuben_ = false;
    int idle_ = 0;                   // seconds the player has stood about
    std::pair<int, int> pointedAt_;  // the story's quest and its status, of a hero who knows how it goes
};
