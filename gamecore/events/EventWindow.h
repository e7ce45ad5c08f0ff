#pragma once
#include "gamecore/events/EventPage.h"
#include "gamecore/ui/UITabBasePanel.h"

/// A tab of an event window. All but the first three may be left out.
struct EventTab {
    int type = 0;  // what the server, links and calls name it by
    std::string title;
    EventPage::Maker page;
    std::string rules;           // markup
    std::string banner;          // picture behind the head, 744 x 124; what it shows is at the right end
    int64_t start = 0, end = 0;  // where they are known here: else the answer tells
    std::vector<int> also;       // types that lead to this tab, too, and light its dot
    std::string undated;         // said in their place while none are known
    bool isBare = false;         // no head: the page has the whole room
};

/// Tabs with red dots, and over each page its dates, the time left and the rules. Opened with an `index` it shows the tab
/// of that *type*, wherever that stands today, or below zero the one at that place; without one the first where something
/// waits.
///     struct HarvestView : EventWindow {
///         HarvestView() : EventWindow({.title = "丰收节", .event = harvest(), .tabs = tabsOfToday}) {}
///     };
class EventWindow : public UITabBasePanel {
public:
    struct Options {
        std::string title;
        EventModel& event;
        std::function<std::vector<EventTab>()> tabs;  // asked again at midnight and whenever the event says so
        bool takesTurns = false;                      // of the holiday windows one is open
        std::string nothing = "当前没有活动";         // said when there is no tab, and was none before
    };
    explicit EventWindow(Options options);
    void onEnter() override;
    void showIndex(int type) override;
    int getType() const;  // of the tab on show

private:
    std::vector<Tab> makeTabs();
    Owned<Node> makePage(const EventTab& tab, Size room);
    const EventTab* tabOf(int index) const;
    int placeOf(int type) const;  // 0: not there today
    bool isReady(const EventTab& tab) const;
    void renewTabs();

    Options options_;
    std::vector<EventTab> tabs_;
    int wanted_ = 0;  // asked for before the server said what there is today: the former list may lack it
    Node* nothing_ = nullptr;
};
