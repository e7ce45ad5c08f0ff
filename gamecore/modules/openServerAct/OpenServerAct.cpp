// 开服活动: what a new server offers in its first seven days.
#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gamecore/common/OpenServerSchedule.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/openServerAct/OpenServerActEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/openact.h"

namespace {

constexpr int kLogin = 29, kTypes = 10000;  // a claim names type and row in one number

struct OpenServerAct : EventModel {
    void ask(int type) override { ProtoManager::send(m_open_server_act_info_tos{.type = type}); }
    void claim(int type, int id) override {
        ProtoManager::send(m_open_server_act_reward_tos{.id = type * kTypes + id});
    }
};
OpenServerAct& event() { return singleton<OpenServerAct>(); }

std::vector<const openServerActivityRow*> rowsOfToday(int type) {
    const auto& all = openServerSchedule().openServerAct;
    const auto group = all.find(type);
    auto rows = group == all.end() ? std::vector<const openServerActivityRow*>() : group->second;
    const int today = GameUtil::getFewDaysAfterOpenSever();
    std::erase_if(rows, [today](const auto* row) { return today < row->startDay || today > row->endDay; });
    return rows;
}
std::vector<Goal> goalsOfToday(int type) {
    std::vector<Goal> goals;
    for (const auto* row : rowsOfToday(type))
        goals.push_back({.id = row->id, .text = std::string(row->name), .rewards = row->reward});
    return goals;
}

std::vector<EventTab> tabsOfToday() {
    std::vector<EventTab> tabs{{.type = kLogin, .title = "登录奖励", .page = rewardPage({.goals = goalsOfToday})}};
    std::erase_if(tabs, [](const EventTab& tab) { return rowsOfToday(tab.type).empty(); });
    for (EventTab& tab : tabs) tab.rules = rowsOfToday(tab.type)[0]->desc;
    return tabs;
}
struct OpenServerActView : EventWindow {
    OpenServerActView() : EventWindow({.title = "开服活动", .event = event(), .tabs = tabsOfToday}) {}
};

void version(const m_open_server_act_version_toc& m) {
    reloadOpenServerConfig(m.version);
    event().tabsMayChange();
}
void told(const m_open_server_act_info_toc& m) {
    event().told(m.type, {Goals::of(m.list), m.start_time, m.end_time, m.total_gold});
}

}  // namespace

MODULE(openServerAct) {
    event().start("kaifuhuodong");
    PanelManager::opens<OpenServerActView>(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW);
    ProtoManager::addListenServer(version);
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer([](const m_open_server_act_fetch_toc& m) { event().setReady(m.list); });
    ProtoManager::addListenServer([](const m_open_server_act_reward_toc& m) { event().claimed(m.id / kTypes); });
}

SHOW_VIEW(OpenServerActView) {
    version({.version = 3});
    told({.type = kLogin, .list = {{1, Goal::Taken, 1, -1}, {2, Goal::Ready, 2, -1}, {3, Goal::Ready, 3, -1}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, kOpen);
}
