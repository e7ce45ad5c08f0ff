#include "gamecore/modules/crossServer/CSOneVsOneRankView.h"

#include <algorithm>

#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/modules/role/RoleModel.h"

using Model = OneVsOneModel;
using Table = RankTable<p_duel_rank>;

CSOneVsOneRankView::CSOneVsOneRankView() : BasePanel({.style = 2, .size = {600, 540}, .title = "英雄会排名"}) {
    const Rect inner = getInner();
    table_ = addChild(
        make<Table>(Table::Options{
            .size = {inner.width - 12, inner.height - 8},
            .columns = {{.title = "玩家",
                         .text = [](auto& r) { return CrossHub::nameOverServer(r.server_name, r.role_name); },
                         .sign = Table::Sign::Person},
                        {.title = "战功", .width = 130, .text = [](auto& r) { return std::to_string(r.score); }}},
            .place = [](auto& r) { return PlaceRange(r.rank_id); },
            .isOwn = [](auto& r) { return r.role_id == myRole().base.role_id; },
            .rowHeight = Table::kTwoLines}),
        inner.center());
    table_->setAnchorPoint({0.5f, 0.5f});
}
void CSOneVsOneRankView::onEnter() {
    BasePanel::onEnter();
    Model::getInstance().registerModelChanged(scope, &Model::ranks, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_1v1_rank_tos{.type = 1}); });
    refresh();
}
void CSOneVsOneRankView::refresh() {
    auto rows = Model::getInstance().ranks;
    std::ranges::stable_sort(rows, {}, &p_duel_rank::rank_id);
    table_->setRows(std::move(rows));
}
