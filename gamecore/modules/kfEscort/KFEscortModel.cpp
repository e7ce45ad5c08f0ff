/*
 * Holds what the server tells of the escort and looks up what follows from it in the config
 * tables: the npcs by camp, deposit and reward by cart, the prize by camp and rank. Where info or
 * a row is missing, the lookups give 0, an empty list, an empty amount or null, and callers have
 * to expect that.
 */
#include "gamecore/modules/kfEscort/KFEscortModel.h"

#include <algorithm>

#include "gameconfig/cross_yabiao_camp.h"
#include "gameconfig/cross_yabiao_reward.h"
#include "gameconfig/cross_yabiao_task.h"

std::string KFEscortModel::Amount::text(const char* between) const {
    std::string words = score ? "积分" + std::to_string(score) : "";
    // The separator is put in only between two sums; if both are 0 the text is empty.
    if (gold) words += (words.empty() ? "" : between) + ("绑定元宝" + std::to_string(gold));
    return words;
}

static const cross_yabiao_campRow* campOf(const KFEscortModel& model) {
    return model.info ? gameconfig::cross_yabiao_camp[model.info->camp_id.value_or(0)] : nullptr;
}
int KFEscortModel::startNpc() const { return campOf(*this) ? campOf(*this)->start_npc_id : 0; }
std::vector<int32_t> KFEscortModel::endNpcs() const {
    return campOf(*this) ? campOf(*this)->end_npc_id : std::vector<int32_t>();
}

void KFEscortModel::setCamps(std::vector<p_escort_camp> list) {
    // Negating the score puts the highest first, and equal scores go by the lower camp_id: 50 for
    // camp 2, 50 for camp 1 and 80 for camp 3 give 3, 1, 2.
    std::ranges::sort(list, {}, [](auto& camp) { return std::pair(-camp.score, camp.camp_id); });
    setModel(&KFEscortModel::camps, std::move(list), true);
}
void KFEscortModel::setRuns(const std::vector<p_escort_runs>& used) {
    const auto* cart = gameconfig::cross_yabiao_task[Advanced];
    const auto runs = std::ranges::find(used, int(Advanced), &p_escort_runs::key);
    // A cart missing from the list has not been used yet: 3 allowed and no entry leaves 3.
    setModel(&KFEscortModel::advancedLeft,
             std::optional<int>((cart ? cart->count : 0) - (runs == used.end() ? 0 : runs->val)));
}

KFEscortModel::Amount KFEscortModel::depositOf(int cart) {
    const auto* row = gameconfig::cross_yabiao_task[cart];
    return row ? Amount{row->deposit_score, row->deposit_gold} : Amount();
}
KFEscortModel::Amount KFEscortModel::rewardOf(int cart) {
    const auto* row = gameconfig::cross_yabiao_task[cart];
    if (!row) return {};
    // Multiplied before dividing, and the fraction is dropped: a deposit of 50 at a rate of 25
    // gives 6250 / 100 = 62.
    return {row->deposit_score * (100 + row->win_score_rate) / 100,
            row->deposit_gold * (100 + row->win_gold_rate) / 100};
}
const cross_yabiao_rewardRow* KFEscortModel::prizeOf(int camp, int own) {
    for (const auto* row : gameconfig::cross_yabiao_reward2[camp])
        if (own >= row->rank_val_start && own < row->rank_val_end) return row;
    return nullptr;
}
