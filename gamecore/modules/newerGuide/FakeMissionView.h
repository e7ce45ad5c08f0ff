#pragma once
#include <set>
#include <string_view>

#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;

/// Takes the tracker's place in the story: one step at a time, each done when its enemy has fallen.
class FakeMissionView : public BaseLayer {
public:
    FakeMissionView();
    void onEnter() override;
    void onTouchEnded(const Touch&) override;
    void updateMissionListContent(const std::set<int>& killed);
    bool isDone() const { return !getStepTarget(); }
    /// What is left after the steps: `target` is the enemy to whom a touch leads.
    void show(int target, std::string_view name, std::string_view verb, std::string_view whom,
              std::string_view progress);

private:
    int getStepTarget() const;  // 0: all are done

    int fakeMissionId_ = 1, target_ = 0;
    HtmlLabel* text_;
};
