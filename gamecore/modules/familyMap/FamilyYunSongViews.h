#pragma once
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/escort/EscortPanel.h"
#include "gamecore/ui/BasePanel.h"

class Label;
class UIButton;

/// Who lends out the carts: what it costs to guard one, and what it brings.
class FamilyYunSongTaskView : public BasePanel {
public:
    FamilyYunSongTaskView();
    void onEnter() override;

private:
    void refresh() override;
    UIButton* start_;
    Label* left_;
};

/// The cart has arrived.
class FamilyYunSongTaskFinsihView : public BasePanel {
public:
    FamilyYunSongTaskFinsihView();
};

/// On the way: where the cart is, and where it has to go.
class FamilyMapYunSongTaskInfoView : public EscortPanel {
public:
    FamilyMapYunSongTaskInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick() override;
    void callBack();
    int64_t endTime() const override;
    std::string clockOf(int left) const override { return GameUtil::secondFormatTime3(left); }
    Ref<> back_;     // to the cart
    int ticks_ = 0;  // since he last went after it
};
