/*
 * Keeps in RechargeModel::extras how many times its gold a package pays, apart for the carnival
 * and for merged servers. Answers to both requests become maps from package to factor, and set()
 * stores them and announces the change. The carnival's map holds only while its icon is on, so
 * ask(), told() and the icon listener each look at isOn().
 */
#include "gamecore/modules/carnival/DoublePackages.h"

#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "proto/carnival.h"

using Extra = RechargeModel::Extra;

namespace {

bool isOn() {
    const HudEntry* button = HudEntries::find("wonderful_carnival_activity");
    return button && MainUIModel::getInstance().isIconOn(button->id);
}
// An unchanged map is not announced, which spares the listeners a redraw. The new value is stored
// before the announcement, so they read it and not the old one.
void set(Extra kind, std::map<int64_t, int> packages) {
    auto& model = RechargeModel::getInstance();
    if (model.extras[kind] == packages) return;
    model.extras[kind] = std::move(packages);
    model.modelChanged(&RechargeModel::extras);
}
// Used 0 times of 1 gives factor 2, used 1 of 1 gives 1. Once the icon is off the map stays empty,
// even if an answer arrives late.
void told(const m_wonderful_double_info_toc& m) {
    std::map<int64_t, int> packages;
    for (const auto& entry : m.list)
        if (isOn()) packages[entry.pay] = entry.use_num < entry.num ? 2 : 1;
    set(Extra::Double, std::move(packages));
}
void toldMerged(const m_hefu_double_pay_info_toc& m) {
    std::map<int64_t, int> packages;
    for (const auto& entry : m.double_list) packages[entry.key] = 2;
    set(Extra::MergedDouble, std::move(packages));
}
// Gives the icon listener in start() an owner that belongs to no window, so it does not depend on
// one being open.
struct Always : Scope {};

}  // namespace

void DoublePackages::ask() {
    // With the carnival over there is nothing to ask, and clearing the map at once removes marks
    // from earlier.
    if (isOn()) ProtoManager::send(m_wonderful_double_info_tos{});
    else set(Extra::Double, {});
}

void DoublePackages::start() {
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(toldMerged);
    Dispatcher::addEventListener(EventType::REQUEST_GOLD_EXTRAS, [] {
        ask();
        ProtoManager::send(m_hefu_double_pay_info_tos{});
    });
    MainUIModel::getInstance().registerModelChanged(singleton<Always>(), &MainUIModel::icon_list, [] {
        if (!isOn()) set(Extra::Double, {});
    });
}
