#include "gamecore/modules/crossServer/BattleTeamListView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"

using Model = ThreeVsThreeModel;
using Table = RankTable<p_cross_team_row>;

BattleTeamListView::BattleTeamListView() : BasePanel({.style = 2, .size = {620, 480}, .title = "战队列表"}) {
    const Rect inner = getInner();
    table_ = addChild(
        make<Table>(Table::Options{
            .size = {inner.width - 12, inner.height - 8},
            .columns = {{.title = "战队名称",
                         .text = [](auto& t) { return t.team_name; },
                         .icon = [](auto&) { return "#crossServer/team.png"; }},
                        {.title = "战队人数",
                         .width = 110,
                         .text = [](auto& t) { return std::to_string(t.member_num) + "/3"; }},
                        {.title = "状态",
                         .width = 130,
                         .text = [](auto& t) -> std::string { return t.team_status == 1 ? "匹配战斗中" : "正常"; },
                         .color = [](auto& t) { return t.team_status == 1 ? ui::color::orange : ui::color::green; }},
                        {.title = "",
                         .width = 110,
                         .text = [](auto& t) -> std::string { return t.member_num < 3 ? "申请" : "已满员"; },
                         .isButton = true,
                         .may = [](auto& t) { return t.member_num < 3; }}},
            .choose = [](auto& t) { ProtoManager::send(m_cross_4v4_team_join_tos{.team_id = t.team_id}); },
            .rowHeight = 56,
            .hasPlaces = false,
            .empty = "暂无战队",
            .emptyPicture = "#nothing/people.png"}),
        inner.center());
    table_->setAnchorPoint({0.5f, 0.5f});
}
void BattleTeamListView::onEnter() {
    BasePanel::onEnter();
    Model::getInstance().registerModelChanged(scope, &Model::info, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_4v4_team_info_tos{}); });
    refresh();
}
void BattleTeamListView::refresh() { table_->setRows(Model::getInstance().info.team_list); }
