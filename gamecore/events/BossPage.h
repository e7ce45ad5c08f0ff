#pragma once
#include <string>

#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/events/EventPage.h"

class Label;

/// A boss on his pedestal, what he leaves behind, and the way to his land. Who knows when he comes derives from it and
/// tells that in `news`.
class BossPage : public EventPage {
public:
    struct Options {
        int monster = 0, map = 0;
        std::string title;   // none: his name
        GoodsList rewards;   // none: what he drops
        std::string closed;  // why this hero can't go there yet: the button says so
    };
    BossPage(const Place& place, const Options& options);

protected:
    void show(const EventRecord&) override {}
    Label* news;

private:
    void travel(int map);
};
EventPage::Maker bossPage(BossPage::Options options);
