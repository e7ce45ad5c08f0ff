#include "gamecore/modules/arsenal/ArsenalView.h"

#include "gameconfig/compose.h"
#include "gameconfig/equip_fursuit.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/PieceUpgrade.h"
#include "gamecore/modules/arsenal/ArsenalController.h"
#include "gamecore/modules/arsenal/ArsenalInlayView.h"
#include "gamecore/modules/arsenal/ArsenalModel.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/MultiLabel.h"
#include "proto/fursuit.h"

namespace {

constexpr int kHelp = 155, kFirstRecipes = 10, kLastRecipes = 15;

Owned<Node> newWay(const char* text, bool toGear) {
    return make<LblBtnLineView>(
        LblBtnLineView::Options{.text = text, .onClick = [toGear] { ArsenalController::showWays(toGear); }});
}

bool isGear(const composeRow& recipe) { return gameconfig::equip_fursuit[recipe.composeId] != nullptr; }
bool isWorn(const composeRow& recipe) {
    return isGear(recipe) && ArsenalModel::isWorn(gameconfig::itemVO[recipe.composeId]->kind);
}

Owned<Node> newComposePage(Size room) {
    return make<CastingView>(room,
                             CastingView::Options{.titles = CastingView::getTitles(kFirstRecipes, kLastRecipes),
                                                  .most = 1,
                                                  .note = [](const composeRow& recipe) -> CastingView::
                                                                                           Note {
                                                                                               if (!isGear(recipe))
                                                                                                   return {};
                                                                                               return isWorn(recipe) ? CastingView::Note{"已穿戴", ui::color::green}
                                            : CastingView::Note{"未穿戴", ui::color::red};
                                                                                           },
                                                  .question =
                                                      [](const composeRow& recipe) {
                                                          return isWorn(recipe) ? "当前已穿戴该装备，是否继续合成？"
                                                                                : "";
                                                      },
                                                  .questionTag = "ArsenalComposeView",
                                                  .way =
                                                      [](const composeRow& recipe) {
                                                          return isGear(recipe) ? newWay("获取兽魂碎片", true)
                                                                                : newWay("获取元晶碎片", false);
                                                      }});
}

PieceUpgrade::Step stepOf(const GoodsModel& piece) {
    const auto& row = *gameconfig::equip_fursuit[piece.p_goods.typeid_];
    const auto* next = gameconfig::itemVO[row.next_grade];
    PieceUpgrade::Step step{.next = {.typeid_ = row.next_grade, .num = 1, .bind = next && next->bind}, .content = {}};
    step.content.attributes = ArsenalModel::compare(piece.p_goods.typeid_, row.next_grade);
    for (const Reward& material : row.upgrade_cost) step.content.costs.push_back({material.id, material.count});
    return step;
}

/// From which rebirth on, and the way to the material.
Owned<Node> newNote(const GoodsModel& piece) {
    constexpr Size kLine{400, 30};
    const int grade = gameconfig::equip_fursuit[piece.p_goods.typeid_]->upgrade_grade;
    auto line = ui::newNode(kLine);
    const Color color = myRole().attr.grade < grade ? ui::color::red : ui::color::green;
    line->addChild(make<MultiLabel>(
                       MultiLabel::Parts{{"需要转生等级：", ui::color::def}, {std::to_string(grade) + "转", color}}),
                   {0, kLine.height / 2})
        ->setAnchorPoint({0, 0.5f});
    line->addChild(newWay("获取兽魂碎片", true), {kLine.width, kLine.height / 2})->setAnchorPoint({1, 0.5f});
    return line;
}

Owned<Node> newUpgradePage(Size room) {
    return make<PieceUpgrade>(
        room, PieceUpgrade::Options{.title = "兽魂装备",
                                    .empty = "暂无可升阶的兽魂装备",
                                    .wanted = ArsenalModel::getWantedGear(),
                                    .now = "当前装备",
                                    .pieces = [] { return ArsenalModel::getGear(ArsenalModel::kTopGrade - 1); },
                                    .step = stepOf,
                                    .rise =
                                        [](const GoodsModel& piece) {
                                            ArsenalController::asking().send(m_equip_fursuit_upgrade_tos{
                                                .equip_id = piece.p_goods.id, .is_load = piece.isEquiped()});
                                        },
                                    .note = newNote,
                                    .choose = "请选择需要升阶的物品",
                                    .help = kHelp});
}

Owned<Node> newInlayPage(Size room) { return make<ArsenalInlayView>(room); }

}  // namespace

ArsenalView::ArsenalView(const OpenClose& what)
    : UITabBasePanel({.title = "#arsenal/title.png"},
                     {{"合成", newComposePage}, {"升阶", newUpgradePage}, {"镶嵌", newInlayPage}},
                     {.first = std::clamp(what.index, 1, 3)}) {
    ui::layGround(*this, "grounds/forge.jpg", true);
}
