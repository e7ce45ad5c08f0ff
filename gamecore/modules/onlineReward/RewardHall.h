#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/RedPoint.h"

/// The reward hall takes its pages from whoever has something to give. A feature provides its own when it starts:
///     RewardHall::provide(RewardHall::SignIn, {.label = "每日签到", .make = [](Size room) { return make<Check_inView>(room); },
///                                              .notice = [] { return model().isNotice(); }});
/// and says when its red dot, or whether the page is there, may have changed. Both buttons of the main screen follow.
namespace RewardHall {
/// As links and quests name them; they stand in this order.
enum Place { SignIn = 1, Online, FindBack, Welfare, Packages, Code };

struct Page {
    std::string label;
    std::function<Owned<Node>(Size room)> make;
    std::function<RedMark()> notice = {};
    std::function<bool()> isThere = {};  // none: always
};
void provide(int place, Page page);
void changed();

std::vector<int> places();  // of the pages that are there now
const Page& page(int place);
RedMark notice();  // of any of them
Signal<>& onChanged();
}  // namespace RewardHall
