#pragma once
#include "proto/p_goods.h"

/// In which order the things of one kind are used up, wherever material is paid.
namespace UseOrder {

/// What was set with gems or filled with spirit is nobody's material.
inline bool isMaterial(const p_goods& g) { return g.baoshi_list.empty() && (!g.fengling || g.fengling->level <= 0); }
/// It is no longer as somebody found it.
inline bool isWorkedOn(const p_goods& g) {
    return !isMaterial(g) || g.reinforce_result || g.shenhua_level || g.tipin_level || g.fuling_level || g.ronglian ||
           g.wuhun_class || g.wuhun_level || g.zhuling || !g.alchemist_prop_list.empty();
}
/// Bound ones go first; a way to strength would be gone with what he has worked on: it is taken last.
inline constexpr int kRanks = 4;
inline int rankOf(const p_goods& g) { return 2 * isWorkedOn(g) + !g.bind; }

}  // namespace UseOrder
