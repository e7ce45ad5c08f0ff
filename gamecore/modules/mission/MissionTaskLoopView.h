#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

struct missionVO;
struct starMissionRow;

/// An errand of the bounty office, several times a day: its stars decide what it brings, and can be drawn anew.
class MissionTaskLoopView : public BasePanel {
public:
    explicit MissionTaskLoopView(const MissionDialog& errand);
    void onEnter() override;

private:
    void refresh() override;
    void addErrand(const missionVO& errand, const starMissionRow& stars);
    void addButtons(const missionVO& errand, const starMissionRow& stars);
    UIButton* addButton(Owned<UIButton> button, const char* place, std::function<void()> press);
    void accepMission();
    void claim(int times);
    void send(int option);

    Layout layout_;
    const int id_;
    Node* body_ = nullptr;  // what changes with the errand
    AskOnce& ask_ = askOnceOf<MissionTaskLoopView>();
};
