// 开服活动: what a new server offers in its first seven days.
#include "gameconfig/openServerActivity.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/openServerAct/OpenServerActEvents.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/openServerAct/OpenServerActTips.h"
#include "gamecore/modules/openServerAct/OpenServerActView.h"
#include "gamecore/modules/openServerGift/PassionServiceModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/openact.h"

namespace {

using Model = OpenServerActModel;
Model& model() { return Model::getInstance(); }

/// For whoever has grown up enough for most of it.
void openByItself() {
    constexpr int kLevel = 55;
    const auto types = Model::getTypes();
    if (myRole().attr.level < kLevel || types.empty()) return;
    // With several types the second one opens, with a single one that one: the index is the
    // comparison itself, 1 or 0. The type is fixed now, while isOpeningWeek is handed along as a
    // condition.
    Unasked::window(
        "openServerAct",
        [type = types[types.size() > 1]] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, OpenClose{.index = type});
        },
        Model::isOpeningWeek);
}

// Rebuilds the multiples by price from packages that still have uses left: 1 of 3 used stays, 3 of
// 3 drops out. Working on a copy keeps the other kinds of extras, and an empty list clears this
// kind.
void extras(const m_open_server_act_rebate_toc& m) {
    auto all = RechargeModel::getInstance().extras;
    auto& own = all[RechargeModel::Extra::Multiple];
    own.clear();
    for (const auto& package : m.list)
        if (package.use_num < package.cfg_num) own[package.pay_gold] = package.multiple;
    RechargeModel::getInstance().setModel(&RechargeModel::extras, all, true);
}
void askExtras() {
    if (Model::mayBeOn()) ProtoManager::send(m_open_server_act_rebate_tos{});
    else extras({});  // the last night of the opening ends them, too
}
// The new schedule must be loaded first, as the tabs and the types to ask for are read from it.
void version(const m_open_server_act_version_toc& m) {
    reloadOpenServerConfig(m.version);
    model().tabsMayChange();
    PassionServiceModel::getInstance().tabsMayChange();
    for (const int type : model().asksAtLogin()) model().ask(type);
    askExtras();
}
/// Some are only races, which have a window of their own.
bool isHere(int type) { return !openServerActName(type).empty(); }
/// Of some rewards there are only so many; of the others the server's number says nothing.
void countPlaces(int type, std::vector<Goal>& goals) {
    const auto rows = Model::getRows(type);
    for (Goal& goal : goals) {
        const auto row = std::ranges::find(rows, goal.id, &openServerActivityRow::id);
        // With a limit of 10 a left of -2 becomes 0, meaning none remain. Without a limit, or for
        // an id that has no row today, it becomes -1, which marks a goal that is not counted.
        goal.left = row != rows.end() && (*row)->maxFetchNum > 0 ? std::max(0, goal.left) : -1;
    }
}
void told(const m_open_server_act_info_toc& news) {
    auto m = news;
    // A claim's id is type * kOpenServerKind + id, and the remainder gives the row's id back. An
    // id that came plain stays as it is, provided it is below kOpenServerKind.
    for (auto& entry : m.list) entry.id %= kOpenServerKind;  // some come as their claims name them
    // This model is told of every type, so it comes before the return for types that have no name
    // here.
    PassionServiceModel::getInstance().told(m);
    if (!isHere(m.type)) return;
    EventRecord record{Goals::of(m.list), m.start_time, m.end_time, m.total_gold};
    countPlaces(m.type, record.goals);
    // The goals of this type share one progress, the total of gold, and differ in their targets.
    if (m.type == Model::Recharge)
        for (Goal& goal : record.goals) goal.progress = m.total_gold;
    if (m.type == Model::Castle)  // also where others were rewarded the siege is still to be seen
        for (Goal& goal : record.goals)
            if (goal.state == Goal::Gone) goal.state = Goal::Ahead;
    model().told(m.type, std::move(record));
    // Comes after the model has the record, so that the tips are worked out from the new state.
    OpenServerActTips::renew();
    if (m.type == Model::Recharge) openByItself();
}
/// The bar moves at once; which rewards can be taken says the answer that follows.
void recharged(const m_open_server_act_notify_toc& m) {
    // Before the first full answer there are no goals to move, and storing a record then would
    // pass off an empty list as known.
    if (EventRecord record = model().get(Model::Recharge); record.isKnown) {
        record.total = m.total_gold;
        for (Goal& goal : record.goals) goal.progress = m.total_gold;
        model().told(Model::Recharge, std::move(record));
    }
    OpenServerActTips::tellRecharge(m);
}
// The server names the types with something to take. PassionServiceModel gets the whole list, this
// one just those that have a name here.
void fetched(const m_open_server_act_fetch_toc& m) {
    PassionServiceModel::getInstance().waiting(m.list);
    std::vector<int> types = m.list;
    std::erase_if(types, [](int type) { return !isHere(type); });
    model().fetched(std::move(types));
    OpenServerActTips::renew();
}

}  // namespace

MODULE(openServerAct) {
    forgetWithRole(OpenServerActTips::forget);
    model().start("kaifuhuodong");
    PanelManager::opens<OpenServerActView>(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW);
    ProtoManager::addListenServer(version);
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(recharged);
    ProtoManager::addListenServer(fetched);
    ProtoManager::addListenServer(extras);
    ProtoManager::addListenServer([](const m_open_server_act_reward_toc& m) {
        NotifyOnScreen::add("成功领取奖励");
        // Undoes the numbering of OpenServerActModel::claim: the division leaves the type and
        // drops the id within it.
        model().claimed(m.id / kOpenServerKind);
    });
    ProtoManager::addListenServer([](const m_copy_open_activity_enter_toc&) {});
    Dispatcher::addEventListener(EventType::REQUEST_GOLD_EXTRAS, askExtras);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange&) { openByItself(); });
    // Marks of past days go first, so that the tips renewed at the end no longer count them.
    Dispatcher::addEventListener(EventType::NEW_DAY, [] {
        model().forgetFormerDays();
        askExtras();
        OpenServerActTips::renew();
    });
}
