#pragma once
#include <map>
#include <string_view>

#include "engine/node/Node.h"

class CountDown;
class Label;
class Sprite;
class UIButton;
struct HudEntry;

/// The upper right corner: the map button, and rows of activity buttons that fold into a few. Its origin is the screen's
/// corner: buttons lie to the left of it and below.
class MainUIActivityView : public Node {
public:
    MainUIActivityView();
    void onEnter() override;

    void updateForClickArrow(bool fold);
    void updateForNotifySafeArea(bool safe);
    int countOpen(int floor) const;  // buttons on show in a row
    UIButton* getBtnByKey(std::string_view key) const;

private:
    void addMapButton();
    void refreshFloor(int floor);
    void addButton(int floor, int index, const HudEntry& entry);
    void addCountDown(UIButton& button, const HudEntry& entry);
    void updateNotice(std::string_view key);

    Node* floors_[7] = {};
    std::map<std::string_view, UIButton*> buttons_[7];
    Node* map_;
    Label* mapName_;
    Sprite* mapState_;
    bool folded_ = false;
};
