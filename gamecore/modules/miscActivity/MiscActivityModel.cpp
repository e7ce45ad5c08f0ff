/*
 * Keeps what the server last told of the fair and turns it into red dots and news for the windows.
 * Requests leave through ask and claim. The replies are handed out as references that can be
 * written to, so whoever changes one must call feastChanged or prayerChanged afterwards, or dots
 * and windows stay as they were. Dots also depend on the list of activities: what is not in it
 * counts as closed.
 */
#include "gamecore/modules/miscActivity/MiscActivityModel.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/OfRole.h"

namespace {

constexpr int kDay = 86400;

struct Told {
    std::vector<p_jieri> list;
    std::map<int, MiscActivityModel::Door> doors;
    m_jieri_qifu_info_toc prayer;
    m_jieri_jidc_info_toc feast;
    m_jieri_bhxq_info_toc hunt;
};
Told& facts() { return ofRole<Told>(); }

}  // namespace

MiscActivityModel& MiscActivityModel::getInstance() { return singleton<MiscActivityModel>(); }

void MiscActivityModel::askList() { ProtoManager::send(m_jieri_desc_tos{}); }

// Flowers and Feast have no request here; they fall through to the default like an unknown number
// and send nothing.
void MiscActivityModel::ask(int activity) {
    switch (activity) {
        case Recharge:
            return void(ProtoManager::send(m_jieri_recharge_tos{}));
        case Prayer:
            return void(ProtoManager::send(m_jieri_qifu_info_tos{}));
        case Hunt:
            return void(ProtoManager::send(m_jieri_bhxq_info_tos{}));
        case BigBoss:
            return void(ProtoManager::send(m_jieri_dkwm_info_tos{}));
        case PrayerGifts:
            return void(ProtoManager::send(m_jieri_qxjf_info_tos{}));
        case Login:
            return void(ProtoManager::send(m_jieri_denglu_info_tos{}));
        case Fireworks:
            return void(ProtoManager::send(m_jieri_xqyh_info_tos{}));
        case Rabbits:
            return void(ProtoManager::send(m_jieri_tylx_info_tos{}));
        default:
            return;
    }
}
// The id means something different for each: the type of a recharge reward, or the number of days
// for a login reward. For other activities nothing is sent.
void MiscActivityModel::claim(int activity, int id) {
    if (activity == Recharge) ProtoManager::send(m_jieri_recharge_fetch_tos{.type = id});
    if (activity == Login) ProtoManager::send(m_jieri_denglu_fetch_tos{.days = id});
}

void MiscActivityModel::setOpenActList(std::vector<p_jieri> list) {
    // Stable, so activities with an equal sort value keep the order in which they were sent.
    std::ranges::stable_sort(list, {}, &p_jieri::sort);
    // what a window shows of it; its dots follow by themselves
    const auto pages = [](const std::vector<p_jieri>& all) {
        // is_reward is blanked in a copy, so two lists that differ in nothing else compare as
        // equal and the tabs are left alone.
        std::vector<p_jieri> same = all;
        for (p_jieri& one : same) one.is_reward = false;
        return same;
    };
    // Has to be compared before the move below replaces the old list.
    const bool isNew = pages(list) != pages(facts().list);
    facts().list = std::move(list);
    // Gathered after the new list is stored, because isActOpened looks there; with the old one, an
    // activity that has just opened would get no dot.
    std::vector<int> waiting;
    for (const p_jieri& one : facts().list)
        if (one.is_reward && isActOpened(one.id)) waiting.push_back(one.id);
    setReady(waiting);
    if (isNew) tabsMayChange();
}
const std::vector<p_jieri>& MiscActivityModel::getOpenActInfo() { return facts().list; }
bool MiscActivityModel::isActOpened(int activity) {
    const auto it = std::ranges::find(facts().list, activity, &p_jieri::id);
    // One day is added to end_time: with an end_time of 1000000 the activity is open while the
    // server time is below 1086400.
    return it != facts().list.end() && GameGlobal().serverTime < it->end_time + kDay;
}
bool MiscActivityModel::isNotice() const {
    return std::ranges::any_of(facts().list, [this](const p_jieri& one) {
        // Open is asked again although the dot was set with the same test, since an activity may
        // have ended in the meantime.
        return one.id != Flowers && isReady(one.id) && isActOpened(one.id);
    });
}

// The first look at an activity creates an empty door with start and end at 0. References stay
// valid when more are added, as a map does not move its entries.
MiscActivityModel::Door& MiscActivityModel::door(int activity) { return facts().doors[activity]; }
m_jieri_qifu_info_toc& MiscActivityModel::getQueQiaoHuiInfo() { return facts().prayer; }
m_jieri_jidc_info_toc& MiscActivityModel::getDacanInfo() { return facts().feast; }
m_jieri_bhxq_info_toc& MiscActivityModel::getHuntInfo() { return facts().hunt; }

void MiscActivityModel::feastChanged() {
    updateRedPointData(Feast, std::ranges::count(getDacanInfo().chengjiu_state_list, 1, &p_jieri_chengjiu::state) > 0);
    told(Feast, {});
}
void MiscActivityModel::prayerChanged() {
    const auto& prayer = getQueQiaoHuiInfo();
    // Here is_reward puts the dot out, while in the list of activities it lights it. Without the
    // test of target, a reply with time 0 and target 0 would count as fulfilled. With target 3 the
    // dot comes on at time 3.
    updateRedPointData(Prayer, !prayer.is_reward && prayer.target > 0 && prayer.time >= prayer.target);
    told(Prayer, {});
}
