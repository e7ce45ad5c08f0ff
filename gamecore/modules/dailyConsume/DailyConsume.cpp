// 每日消费: what one spends on a day pays back, by a ladder for each weekday.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/consume_activity.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/consume.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_DAILYCONSUME_VIEW{"OPEN_CLOSE_DAILYCONSUME_VIEW"};
}

namespace {

// The event keeps a single record under this key. The tab, the answers and the claims have to use
// the same one, or the window would look in the wrong place.
constexpr int kToday = 1;

// Both requests ignore the type they are given, because there is only one tab.
struct DailyConsume : EventModel {
    void ask(int) override { ProtoManager::send(m_consume_activity_info_tos{}); }
    void claim(int, int id) override { ProtoManager::send(m_consume_activity_fetch_tos{.id = id}); }
};
DailyConsume& event() { return singleton<DailyConsume>(); }

/// "今日消费%s元宝…" with its number.
std::string withNumber(std::string words, int64_t number) {
    // Replaces the first %s only: 今日消费%s元宝 with 5001 becomes 今日消费5001元宝. Words without a %s come
    // back unchanged.
    if (const size_t at = words.find("%s"); at != words.npos) words.replace(at, 2, std::to_string(number));
    return words;
}

/// The server's thresholds and goods where it tells them, else those of the table.
void told(const m_consume_activity_info_toc& m) {
    // Built from nothing with each message, so no goal or state of an earlier answer lingers.
    EventRecord record{.total = m.consume_gold};
    // The table's rows for this weekday decide which goals exist and in what order. What the
    // server tells under an id that is not among them is passed over.
    for (const auto* row : gameconfig::consume_activity[GameUtil::getDayOfTheWeek()]) {
        const auto own = std::ranges::find(m.rewards_list, row->id, &p_consume_reward::id);
        const bool isTold = own != m.rewards_list.end();
        // Goods and threshold fall back separately. A told goal takes the server's goods as they
        // are, even an empty list, while a threshold of 0 is replaced by the table's.
        Goal goal{.id = row->id,
                  .rewards = isTold ? GoodsList(own->items) : GoodsList(row->rewards),
                  .target = isTold && own->need_gold > 0 ? own->need_gold : row->need_consume_gold,
                  .prize = std::string(row->gife_name)};
        // Uses the threshold just chosen, so that the words and the progress speak of the same
        // number.
        goal.text = withNumber(std::string(row->depict), goal.target);
        goal.progress = m.consume_gold;
        // Taken is tested first, since a claimed goal has normally been reached as well and would
        // otherwise look ready again. Reaching the target exactly is enough: 5000 of 5001 is
        // Ahead, 5001 is Ready.
        goal.state = std::ranges::count(m.fetched_list, row->id) ? Goal::Taken
                     : m.consume_gold >= goal.target             ? Goal::Ready
                                                                 : Goal::Ahead;
        record.goals.push_back(std::move(goal));
    }
    event().told(kToday, std::move(record));
}

// The window is given this function and not its result, so the end time is worked out when the
// tabs are asked for, not when the program starts.
std::vector<EventTab> tabs() {
    return {{.type = kToday,
             .title = "今日消费",
             .page = rewardPage({.deed = "消费"}),
             .rules = "（1）当天消费的元宝达到目标，即可领取对应奖励。<br/>（2）每日零点重新计算，请及时领取。",
             .end = GameUtil::daysConvertToEndSec(1)}};
}
struct DailyConsumeView : EventWindow {
    DailyConsumeView() : EventWindow({.title = "每日消费", .event = event(), .tabs = tabs}) {}
};

}  // namespace

MODULE(dailyConsume) {
    event().start("dailyconsume");
    PanelManager::opens<DailyConsumeView>(EventType::OPEN_CLOSE_DAILYCONSUME_VIEW);
    ProtoManager::addListenServer(told);
    // This message is used only for its show_n, which sets the readiness without touching the
    // goals.
    ProtoManager::addListenServer([](const m_consume_activity_info2_toc& m) { event().setReady(kToday, m.show_n); });
    ProtoManager::addListenServer([](const m_consume_activity_fetch_toc&) { event().claimed(kToday); });
}

// Calls the handler as if the server had answered, with 20000 spent and the first reward taken,
// and opens the window after that.
SHOW_VIEW(DailyConsumeView) {
    told({.fetched_list = {1}, .consume_gold = 20000});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAILYCONSUME_VIEW, kOpen);
}
