/*
 * Turns the stored bracket, stage and last result into what is shown: the pairs of a round, a
 * place and short texts. The queries only read the fields, so they answer for whatever was stored
 * last and give an empty list, an empty text or 0 where nothing fits. The two resets nest: the
 * wider one runs the narrower one first and then drops reward, stage, ranks and bracket as well.
 */
#include "gamecore/modules/crossServer/OneVsOneModel.h"

#include <algorithm>

#include "gameconfig/cross1V1.h"

std::vector<OneVsOneModel::Duel> OneVsOneModel::duels(int round) const {
    const std::vector<p_duel_rank>* const rounds[] = {&bracket.promote_one, &bracket.promote_twe, &bracket.promote_four,
                                                      &bracket.promote_eight, &bracket.promote_sixteen};
    // Round 0 is only looked up as the list of who went on from round 1; it has no duels of its
    // own.
    if (round < 1 || round >= int(std::size(rounds))) return {};
    std::vector<p_duel_rank> all = *rounds[round];
    // Neighbours by rank meet: 1 with 2, 3 with 4. The pairing below relies on this order.
    std::ranges::stable_sort(all, {}, &p_duel_rank::rank_id);
    const auto wentOn = [&](const p_duel_rank& who) {
        return std::ranges::count(*rounds[round - 1], who.role_id, &p_duel_rank::role_id) > 0;
    };
    std::vector<Duel> duels;
    for (size_t i = 0; i < all.size(); i += 2) {
        Duel duel{all[i], i + 1 < all.size() ? all[i + 1] : p_duel_rank()};
        // With an odd number the last one has an empty partner, who must not be looked up as a
        // winner.
        if (i + 1 < all.size() && wentOn(duel.second)) std::swap(duel.first, duel.second);
        duel.isDecided = wentOn(duel.first);
        duels.push_back(std::move(duel));
    }
    return duels;
}

int OneVsOneModel::place() const {
    // The reward's rank counts only at the end and only if it isn't 0; otherwise the rank by merit
    // stands.
    if (state.type == kOver && reward && reward->rank) return reward->rank;
    return own ? own->rank_id : 0;
}
static std::string nameOf(int stage) {
    using Model = OneVsOneModel;
    switch (stage) {
        case Model::kSixteen:
            return "16强决赛";
        case 12:
            return "8强决赛";
        case 13:
            return "4强决赛";
        case 14:
            return "双王之争";
        case 15:
            return "真龙之战";
        case Model::kOver:
            return "赛事落幕";
        default:
            return "";
    }
}
std::string OneVsOneModel::progress() const {
    const auto* row = gameconfig::cross1V1[1];
    return state.type == kFirstRounds ? std::to_string(state.parm) + "/" + std::to_string(row ? row->primaryNum : 0)
                                      : nameOf(state.type);
}
std::string OneVsOneModel::outcome() const {
    enum { Lost = 2 };
    constexpr int kPlaces = 16, kSemiFinal = 13;
    if (state.type < kSixteen || state.type >= kOver) return "";
    // This comes before the result is read: rank 17 at stage 11 is out, whatever his last duel
    // says.
    if (own && own->rank_id > kPlaces) return "预选赛 已淘汰";
    if (!result || result->state < kSixteen) return "";
    const bool lost = result->type == Lost;
    // Losing at stage 13 is no plain failure, as the loser goes on to the duel for third place.
    if (lost && result->state == kSemiFinal) return "晋级季军赛";
    return "晋级" + nameOf(result->state) + (lost ? "失败" : "成功");
}
std::string OneVsOneModel::leftAt(int stage) {
    static constexpr const char* kNames[] = {"十六强", "八强", "四强", "半决赛"};
    return stage >= kSixteen && stage < kSixteen + 4 ? kNames[stage - kSixteen] : "";
}

void OneVsOneModel::endOne() {
    setModel(&OneVsOneModel::own, std::nullopt);
    setModel(&OneVsOneModel::lostAt, 0);
    setModel(&OneVsOneModel::result, std::nullopt);
    setModel(&OneVsOneModel::nextFight, 0);
    setModel(&OneVsOneModel::fighters, std::vector<p_cross_name>());
}
void OneVsOneModel::forget() {
    endOne();
    setModel(&OneVsOneModel::reward, std::nullopt);
    setModel(&OneVsOneModel::state, m_cross_1v1_state_toc());
    ranks.clear();
    bracket = {};
    showsRewards = false;
}
