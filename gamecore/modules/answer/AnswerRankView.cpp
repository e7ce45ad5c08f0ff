#include "gamecore/modules/answer/AnswerRankView.h"

#include "gamecore/common/goods/RankTable.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

AnswerRankView::AnswerRankView() : BasePanel({.style = 2, .size = {600, 520}, .title = "积分排名"}) {
    using Table = RankTable<p_answer_rank>;
    const Rect inner = getInner();
    auto* table = addChild(
        make<Table>(Table::Options{
            .size = Size{inner.width, inner.height},
            .columns = {{.title = "玩家", .text = [](auto& r) { return r.role_name; }, .sign = Table::Sign::Person},
                        {.title = "积分", .width = 130, .text = [](auto& r) { return std::to_string(r.score); }}},
            .place = [](auto& r) { return PlaceRange(r.rank); },
            .isOwn = [](auto& r) { return r.role_name == myRole().base.role_name; }}),
        inner.center());
    table->setRows(AnswerModel::getInstance().standing.ranks);
}
