#pragma once
#include "engine/node/Node.h"

class UIButton;

/// In an instance "leave", "team" and "return" take the place of the activity buttons; "return" brings those back. Its
/// origin is the screen's upper right corner. How one leaves each map: modules/dungeon/WaysOut.h.
class InstanceButtons : public Node {
public:
    InstanceButtons();
    void onEnter() override;

    void showGuaJiAndMapBtn(bool inInstance);
    /// Shows these buttons, or the activity buttons in their place.
    void updateClickBtn(bool showInstanceButtons);
    bool isInstanceShown() const { return leave_ && shown_; }
    float getLeft() const;   // where they end
    bool canSwitch() const;  // not where one is on his own

    std::function<void(bool visible)> showActivities;  // the main screen's part

private:
    void showGuideLeave();
    void askToLeave();
    UIButton* add(const char* picture, const char* name, Vec2 at);

    UIButton* leave_ = nullptr;
    Ref<> question_;
    bool isOver_ = false;  // he has what he came for
    bool shown_ = false;
};
