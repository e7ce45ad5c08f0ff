// The pond in its four states, what was caught, and who caught it.
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/fishing/FishingEvents.h"
#include "gamecore/modules/fishing/FishingHistoryView.h"
#include "gamecore/modules/fishing/FishingModel.h"
#include "gamecore/modules/fishing/FishingRewardView.h"
#include "gamecore/ui/ViewRegistry.h"

static FishingModel& model() { return FishingModel::getInstance(); }

static void fish(FishingModel::Line line) {
    // The info comes before the opening, so the view finds an end time and fills itself at once.
    // The 200000 seconds are shown as 3 days.
    model().setInfo({.daily_times = 128, .type = 1, .end_time = GameGlobal().serverTime + 200000});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FISHING_VIEW, kOpen);
    // Set in the model directly and not through the controller, so no timeout starts that would
    // take the cast out of the picture after 30 seconds.
    model().setModel(&FishingModel::line, line);
}
SHOW_VIEW(FishingView) { fish(FishingModel::Line::Idle); }
SHOW_VIEW(FishingCast) { fish(FishingModel::Line::Cast); }
SHOW_VIEW(FishingFight) { fish(FishingModel::Line::Fight); }
SHOW_VIEW(FishingRewardView) {
    fish(FishingModel::Line::Idle);
    PanelManager::push(make<FishingRewardView>(FishingRewardView::Catch{FishingRewardView::Catch::Won, 20501101, 2}));
}
SHOW_VIEW(FishingHistoryView) {
    std::vector<p_fish_record> logs;
    // Fourteen records, each 500 seconds older than the one before, with three different gifts and
    // amounts of 1 and 2. The long name comes twice as often in a row as the short one, to try the
    // width of the words.
    for (int i = 0; i < 14; ++i)
        logs.push_back(
            {i % 3 ? "倾城一笑醉红颜" : "云中君", GameGlobal().serverTime - i * 500, 20501101 + i % 3, 1 + i % 2});
    model().setHistory(logs);
    PanelManager::push(make<FishingHistoryView>());
}
