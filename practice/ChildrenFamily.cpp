#include "practice/Children.h"
#include "practice/World.h"
#include "proto/children.h"

namespace {
struct Nursery {
    std::vector<p_child> children;
    int64_t fighting = 0;
};
const Kept<Nursery> nursery{"children"};
}  // namespace

std::vector<p_child> Children::of(Player& player) { return nursery(player).children; }
int64_t Children::fighting(Player& player) { return nursery(player).fighting; }

FAMILY(children) {
    requests.on<m_children_info_tos>([](Player& p, const m_children_info_tos&) {
        p.send(m_children_info_toc{.children_list = nursery(p).children});
    });
}
