#pragma once
#include <set>

#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;

/// Takes the tracker's place in the story: one step at a time, each done when its enemy has fallen.
class FakeMissionView : public BaseLayer {
public:
    FakeMissionView();
    void onEnter() override;
    void onTouchEnded(const Touch&) override;
    void updateMissionListContent(const std::set<int>& killed);

private:
    int getTarget() const;  // of the step; 0: all are done

    int fakeMissionId_ = 1;
    HtmlLabel* text_;
};
