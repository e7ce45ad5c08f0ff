#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;

/// A page of things that one can go to, a row each. It follows what happens while it is open and keeps its place.
class ActivityLines : public BaseLayer {
public:
    struct Line {
        std::string picture;
        int land = 0;  // behind an icon
        std::string name;
        int level = 0;
        std::string when;
        bool isOn = false;  // shines
        std::string state;  // where there is no sign for it
        Color stateColor;
        bool isOfWhen = false;  // it stands beside those words
        std::string button;
        bool isGrey = false;
        std::function<void()> press;
    };
    ActivityLines(Size room, const char* nothing);
    void onEnter() override;

protected:
    virtual std::vector<Line> getLines() const = 0;
    void refresh() override;

private:
    std::vector<Line> lines_;
    TableView* list_;
    Node* empty_;
};

/// Today's activities with their times.
class TimingActivityView : public ActivityLines {
public:
    explicit TimingActivityView(Size room) : ActivityLines(room, "今日没有定时活动") {}
    void onEnter() override;

private:
    std::vector<Line> getLines() const override;
};

/// Dungeons with entries a day.
class EveryDayFBActView : public ActivityLines {
public:
    explicit EveryDayFBActView(Size room) : ActivityLines(room, "今日没有开放的副本") {}
    void onEnter() override;

private:
    std::vector<Line> getLines() const override;
};
