// Pills: whoever takes one is stronger for ever, by what it says, or by a share of what the system gives.
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/upgradeDrug.h"
#include "practice/Calendar.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/pills.h"

namespace {

constexpr int kShare = 2, kFoundation = 271, kFoundationItem = 24200271, kRing = 140;
const Kept<std::map<int, int>> taken{"pills"};  // how many, by the number of the pill
const KeptToday<int> thanked{"pills of today"};

/// Each day of the week another system's growth.
int pillOfToday() { return gameconfig::upgradeDrug[252 + 2 * Calendar::weekday()]->item_id; }

/// The system whose growth a pill raises.
int systemOf(int pill) {
    constexpr int kFirst = 254, kSystems[] = {124, 123, 125, 169, kRing, 170, 171};
    const size_t place = size_t(pill - kFirst) / 2;
    return pill >= kFirst && place < std::size(kSystems) ? kSystems[place] : 0;
}

void addShare(Player& p, int pill, int times, p_role_fight& f) {
    constexpr int kPerUse = 200;  // half a percent
    const int system = systemOf(pill), order = system ? orderOf(p, system) : 0;
    const auto* item = gameconfig::itemVO[system == kRing ? system * 10000 + order * 100 + 1 : system * 10000 + order];
    if (!order || !item) return;
    p_role_fight whole;
    addItem(p, *item, whole);
    f.max_attack += whole.max_attack * times / kPerUse;
    f.max_magic += whole.max_magic * times / kPerUse;
    f.defence += whole.defence * times / kPerUse;
    f.magic_defence += whole.magic_defence * times / kPerUse;
    f.combat_power += whole.combat_power * times / kPerUse;
}

const upgradeDrugRow* pillOf(const itemVORow& item) {
    const auto& pills = gameconfig::upgradeDrug.rows();
    const auto pill = std::ranges::find(pills, item.typeid_, &upgradeDrugRow::item_id);
    return pill == pills.end() ? nullptr : &*pill;
}

/// Those of a system wait until it has come far enough; each rebirth can bear some more of what it is founded on.
std::string whyNot(Player& p, const itemVORow& item, const m_item_use_tos& m) {
    static constexpr struct {
        int system, order;
        const char* why;
    } kGates[] = {{124, 6, "坐骑提升至6阶才可使用"},
                  {123, 3, "翅膀提升至3阶才可使用"},
                  {125, 6, "印绶提升至6阶才可使用"},
                  {169, 3, "激活六道轮回炎才可使用"}};
    constexpr int kFirst = 253;
    const auto* pill = pillOf(item);
    const size_t pair = pill ? size_t(pill->id - kFirst) / 2 : std::size(kGates);
    if (pair < std::size(kGates) && orderOf(p, kGates[pair].system) < kGates[pair].order) return kGates[pair].why;
    if (item.typeid_ != kFoundationItem) return {};
    const int grade = p.account->role.attr.grade;
    if (grade < 1) return "角色达到1转才可使用";
    const auto* row = gameconfig::flyRaiseVO[grade];
    const int most = row ? row->max_num : 0;
    return taken(p)[kFoundation] + m.usenum <= most ? "" : "当前转生最多服用" + std::to_string(most) + "颗筑基丹";
}

}  // namespace

FAMILY(pill) {
    requests.on<m_upgrade_drug_info_tos>([](Player& p, const m_upgrade_drug_info_tos& m) {
        m_upgrade_drug_info_toc reply;
        for (const int pill : m.types) reply.info.push_back({pill, taken(p)[pill]});
        p.send(reply);
    });
    constexpr int kPills = 242;
    Giving::ways()[kPills] = whyNot;
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        const auto* pill = pillOf(item);
        if (!pill) return false;
        taken(p)[pill->id] += count;
        p.send(m_upgrade_drug_use_toc{.info = {pill->id, taken(p)[pill->id]}});
        world.showStrength(p);
        return true;
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        constexpr int kThanks = 3;
        if (what != "recharge" || std::exchange(thanked(p), 1)) return;
        world.give(p, kFoundationItem, kThanks, true);
        world.give(p, pillOfToday(), 1, true);
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const auto& [id, times] : taken(p)) {
            const auto* pill = gameconfig::upgradeDrug[id];
            if (!pill) continue;
            if (pill->attr_type == kShare) {
                addShare(p, id, times, f);
                continue;
            }
            f.max_attack += pill->attack * times;
            f.max_magic += std::max(pill->magic, pill->daoshu) * times;
            f.defence += pill->defense * times;
            f.magic_defence += pill->mofang * times;
            f.combat_power += 10 * (pill->attack + pill->defense + pill->mofang) * times;
        }
    });
}
