/*
 * Fills in the shared DecomposeView for dominator gear: ZhuLinModel supplies the list and the
 * yield, ZhuLinController sends the request.
 */
#include "gamecore/modules/zhulin/ZhuLinFenJieView.h"

#include "gameconfig/fengling.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"

ZhuLinFenJieView::ZhuLinFenJieView()
    : DecomposeView({.title = "分解主宰",
                     .goods = ZhuLinModel::getFenJieData,
                     .yield =
                         [](const GoodsModel& piece) {
                             // A type without a row counts as 0, which getTypeName() clamps to 1,
                             // so its label reads 武器灵值.
                             const auto* row = gameconfig::fengling[piece.p_goods.typeid_];
                             return std::pair(std::string(ZhuLinModel::getTypeName(row ? row->item_type : 0)) + "灵值",
                                              ZhuLinModel::getYield(piece));
                         },
                     .ask = ZhuLinController::sendDecompose,
                     .warning = "主宰若镶嵌有宝石会一同消失，确认分解？",
                     .alertTag = "zhulingfenjie"}) {}
