/*
 * Declares the panel for one activity; it holds the looked-up facts that its fact lines and ways
 * there are built from.
 */
#pragma once
#include "gamecore/modules/activityPlay/ActivityFacts.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/ui/BasePanel.h"

class MultiLabel;

/// One activity: when, for whom, for what, and the ways there.
class ActivityDetailView : public BasePanel {
public:
    explicit ActivityDetailView(const OpenActivityDetail& what);
    void onEnter() override;
    void showIndex(int) override {}

private:
    void addFacts(class LabelContentUtil& lines);
    void addWays();
    void refresh() override;
    void go(bool flies);
    void closeAll();

    // Const: the facts are read once at construction, so another activity needs another panel.
    const ActivityFacts facts_;
    MultiLabel* left_ = nullptr;
};
