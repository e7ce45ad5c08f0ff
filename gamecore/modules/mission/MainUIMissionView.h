#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"

class TableView;
class UIButton;
struct missionVO;

/// The player's quests at the left edge of the main screen. A tap on one leads there; the panel folds into the edge.
class MainUIMissionView : public BaseLayer {
public:
    MainUIMissionView();
    void onEnter() override;
    const missionVO* getRow(int index) const;  // from 1

private:
    void updateMissionListContent(bool isInit);
    void onAutoDoMission();
    void showFlyShoes();
    void updateArrow();
    void moveAction(bool unfold);
    void showWithMainUI();
    void guideIdle();
    void stopGuide();

    std::vector<int> missions_;  // ids in the order of the rows
    Node *root_, *back_, *arrow_;
    TableView* list_;
    UIButton *unfold_, *fly_;
    bool hidden_ = false, inFuben_ = false;
    int idle_ = 0;  // seconds the player has stood about
};
