/*
 * Fills the common decompose window with children's gear: which pieces can go, what kind of energy
 * and how much a piece yields, and the request sent for a piece given up.
 */
#include "gamecore/modules/children/ChildrenEquipFenJieView.h"

#include "gameconfig/children_equip_lv.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/children/ChildGear.h"
#include "gamecore/modules/children/ChildrenController.h"

ChildrenEquipFenJieView::ChildrenEquipFenJieView()
    : DecomposeView(
          {.title = "分解装备",
           .button = "确认分解",
           .goods = ChildGear::getFenJieData,
           .yield =
               [](const GoodsModel& piece) {
                   const auto* row = gameconfig::children_equip_lv[piece.p_goods.typeid_];
                   // A piece without a row is named as kind 1; the amount comes from getYield
                   // either way.
                   return std::pair(std::string(ChildGear::getEnergyName(row ? row->item_type : 1)) + "能量",
                                    ChildGear::getYield(piece));
               },
           .ask =
               [](const GoodsModel& piece) { ChildrenController::m_children_equip_recycle_tos(piece.p_goods.id); }}) {}
