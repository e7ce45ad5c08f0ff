#pragma once
#include <map>
#include <memory>
#include <string_view>

#include "engine/node/Node.h"

class Label;
class Sprite;
class UIButton;
struct HudEntry;
struct HudGuide;

/// The upper right corner: the map button, and rows of activity buttons that fold into a few. Its origin is the
/// screen's corner: buttons lie to the left of it and below.
class MainUIActivityView : public Node {
public:
    static constexpr float kRow = 69;
    MainUIActivityView();
    ~MainUIActivityView() override;
    void onEnter() override;

    void updateForClickArrow(bool fold);
    void updateForNotifySafeArea(bool safe, bool tells = false);
    float leftOf(int floor) const;  // where its longest row ends
    /// How far down the rows on show reach that end left of a place; 0 when none does.
    float depthAt(float x) const;
    /// How far down a row begins, from 0: below one that shows a time there is room for it.
    float topOf(int row) const { return topOf(row, folded_); }
    bool covers(Vec2 at) const;
    UIButton* getBtnByKey(std::string_view key) const;
    UIButton* getBtnByPlace(int floor, int weight) const;
    void showMapGuide(bool shown);
    void showGuideByKey(const HudGuide& guide);
    bool isCrowded() const;  // so many that one sees less of the land
    /// All but the map button: in an instance other buttons take their place.
    void setActivityFuncBtnIsVisable(bool visible);

private:
    void addMapButton();
    void showMapName();
    void refreshFloor(int floor);
    void giveWay();
    bool isOnShow(int floor) const;
    Vec2 placeOf(int floor) const;
    void placeFloor(int floor);
    void updateCountDown(UIButton& button, const HudEntry& entry);
    float topOf(int row, bool folded) const;
    bool makeRoomForTimes();
    void updateNotice(std::string_view key);

    Node* floors_[7] = {};
    std::map<std::string_view, UIButton*> buttons_[7];
    std::unique_ptr<HudEntry> more_[7];  // what a floor has no room for, behind one button
    UIButton* map_;
    Label* mapName_;
    Sprite* mapState_;
    Ref<> guided_;            // the button that a guide points at
    Ref<> light_;             // around it
    uint32_t timed_[2] = {};  // a bit for each row that needs room below, and of those that stay when folded
    bool folded_ = false, covered_ = false;
    bool practises_ = false;  // he gains experience by standing where he is
    double built_;
};
