/*
 * Builds the tabbed window of the seal pages, where each tab holds a function that makes its page
 * for the room it is given. Three pages are classes of their own; the upgrade page is a general
 * PieceUpgrade, told through its options which seals to list, what a step brings and costs, and
 * what to do when it is asked for. An upgrade goes from that page, through a question if the seal
 * is of the first grade, to the controller that sends the request.
 */
#include "gamecore/modules/magicSeal/MagicSealView.h"

#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/PieceUpgrade.h"
#include "gamecore/modules/magicSeal/MagicSealController.h"
#include "gamecore/modules/magicSeal/MagicSealModel.h"
#include "gamecore/modules/magicSeal/MagicSealRecastView.h"
#include "gamecore/modules/magicSeal/MagicSealRecycleView.h"
#include "gamecore/modules/magicSeal/MagicSealWearView.h"
#include "gamecore/ui/Ground.h"
#include "proto/moyin.h"

namespace {

constexpr int kHelp = 144;

// The seal as it would be after the step comes from the model, and the attributes shown are the
// comparison of the two. Gold leads the costs, the materials follow in the order of the row. The
// seal's type must have a row in moyinVO.
PieceUpgrade::Step stepOf(const GoodsModel& seal) {
    const auto& row = *gameconfig::moyinVO[seal.p_goods.typeid_];
    PieceUpgrade::Step step{.next = MagicSealModel::getUpgraded(seal.p_goods), .content = {}};
    step.content.attributes = MagicSealModel::compare(seal.p_goods, step.next);
    step.content.costs = {{Money::Gold, row.gold}};
    for (const Reward& material : row.upgrade_cost) step.content.costs.push_back({material.id, material.count});
    return step;
}

/// Whoever has a seal of the first grade may still sell it.
void upgrade(const GoodsModel& seal) {
    // Id and worn state are copied, since the answer to the question may come when the reference
    // to the seal no longer holds.
    const auto send = [id = seal.p_goods.id, loaded = seal.isEquiped()] {
        MagicSealController::asking().send(m_moyin_upgrade_tos{.equip_id = id, .loaded = loaded});
    };
    askBeforeBinding(gameconfig::moyinVO[seal.p_goods.typeid_]->grade == 1,
                     "升阶后魔印装备将变为绑定状态，不可交易，是否确认升阶？", "MagicSealUpgradeView", send);
}

Owned<Node> newUpgradePage(Size room) {
    return make<PieceUpgrade>(room,
                              PieceUpgrade::Options{.title = "魔 印",
                                                    .empty = "无可升阶魔印",
                                                    .wanted = MagicSealModel::getWanted(),
                                                    .now = "当前魔印",
                                                    .pieces =
                                                        [] {
                                                            // A function and not a finished list, so the seals
                                                            // are read when it is called. Worn seals are
                                                            // included, those at the highest grade are left out.
                                                            return MagicSealModel::getSeals([](const moyinVORow& row) {
                                                                return row.grade < MagicSealModel::getMaxUpgradeLv();
                                                            });
                                                        },
                                                    .step = stepOf,
                                                    .rise = upgrade,
                                                    .choose = "请选择需要升阶的魔印！",
                                                    .help = kHelp});
}

// Gives a page class the same form as newUpgradePage, so that both can stand in the table of tabs.
template <class Page>
Owned<Node> newPage(Size room) {
    return make<Page>(room);
}

}  // namespace

// Pages are counted from 1, and the index is forced into that range: 0 opens the first page, 9 the
// fourth.
MagicSealView::MagicSealView(const OpenClose& what)
    : UITabBasePanel({.title = "#magicSeal/title.png"},
                     {{"装备", newPage<MagicSealWearView>},
                      {"升阶", newUpgradePage},
                      {"重铸", newPage<MagicSealRecastView>},
                      {"回收", newPage<MagicSealRecycleView>}},
                     {.first = std::clamp(what.index, 1, 4)}) {
    ui::layGround(*this, "grounds/forge.jpg", true);
}
