// 充值放送: steps of all recharges while it runs; the server says which, and what they bring.
#include "engine/base/Singleton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dailyRecharge/DailyRechargeEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/dailyrecharge.h"

namespace {

constexpr int kSteps = 1;

struct RechargeFangSong : EventModel {
    void ask(int) override { ProtoManager::send(m_recharge_fangsong_info_tos{}); }
    void claim(int, int id) override { ProtoManager::send(m_recharge_fangsong_fetch_tos{.id = id}); }
    std::vector<int> asksAtLogin() const override { return {kSteps}; }
};
RechargeFangSong& event() { return singleton<RechargeFangSong>(); }

void told(int64_t gold, const std::vector<p_recharge_fangsong>& list) {
    EventRecord record{.total = gold};
    for (const auto& step : list) {
        Goal goal{.id = step.id,
                  .text = step.depict,
                  .rewards = step.items,
                  .target = step.need_gold,
                  .prize = step.libao,
                  .state = step.state == 1   ? Goal::Ready
                           : step.state == 2 ? Goal::Taken
                                             : Goal::Ahead,
                  .progress = gold};
        if (const size_t at = goal.text.find("%s"); at != std::string::npos)
            goal.text.replace(at, 2, std::to_string(step.need_gold));
        record.goals.push_back(std::move(goal));
    }
    event().told(kSteps, std::move(record));
}

std::vector<EventTab> tabs() {
    return {{.type = kSteps,
             .title = "充值放送",
             .page = rewardPage(
                 {.rows = {.ready = "领取奖励", .way = "前往充值", .go = [](const Goal&) { openRecharge(); }},
                  .deed = "充值"}),
             .isBare = true}};
}
struct RechargeFangSongView : EventWindow {
    RechargeFangSongView() : EventWindow({.title = "充值放送", .event = event(), .tabs = tabs}) {}
};

}  // namespace

MODULE(dailyRecharge) {
    event().start("rechargeFangSong");
    PanelManager::opens<RechargeFangSongView>(EventType::OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW);
    ProtoManager::addListenServer([](const m_recharge_fangsong_info_toc& m) { told(m.recharge_gold, m.list); });
    ProtoManager::addListenServer([](const m_recharge_fangsong_fetch_toc& m) {
        NotifyOnScreen::add("领取成功");
        told(m.recharge_gold, m.list);
    });
}

SHOW_VIEW(RechargeFangSongView) {
    const std::string words = "累计充值<font color='#ffdd67'>%s</font>元宝可领取";
    told(15000, {{1, 3000, 2, words, "青铜礼包", {{22700101, 5, 1}, {21000212, 3, 1}}},
                 {2, 9800, 1, words, "白银礼包", {{22700101, 15, 1}, {23500111, 10, 1}, {21000212, 10, 1}}},
                 {3, 32800, 0, words, "黄金礼包", {{22700101, 50, 1}, {23500111, 30, 1}, {20000401, 10, 1}}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW, kOpen);
}
