/*
 * Shows a list of entries at the left and, beside it, the page of the chosen one: two for rewards,
 * the rest for grades. A choice goes to show(), which throws the old page away, builds a new one
 * from CrossConflictModel and asks the server for a grade that is not in the model. The answer
 * changes Model::rank, which leads through refresh() back to show() for the same entry. Leaving
 * the view clears the ranking in the model.
 */
#include "gamecore/modules/crossConflict/CrossConflictRankView.h"

#include "gameconfig/cross_familylol_gradename.h"
#include "gameconfig/cross_familylol_rankreward.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

using Model = CrossConflictModel;
static constexpr float kColumn = 168, kFoot = 64;
// Entries count from 1 and these come first, so entry 3 is grade 1.
static constexpr int kRewards = 2;
static Model& model() { return Model::getInstance(); }

CrossConflictRankView::CrossConflictRankView(Size room, std::function<void()> back) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const Size cell{kColumn - 16, 48};
    list_ = addChild(
        ui::newSimpleTableview(
            {.count = kRewards + int(gameconfig::cross_familylol_gradename.rows().size()),
             .viewSize = {cell.width, room.height - 78},
             .cellSize = cell,
             .gap = 4,
             .off = "#common/tab_2_1.png",
             .on = "#common/tab_2_2.png"},
            [cell] {
                // The label has to be the cell's first child, as the function that fills the cell
                // fetches it from there.
                auto made = ui::newNode(cell);
                made->addChild(ui::newLabel("", {.size = 21, .color = ui::color::def}), made->getBox().center());
                return made;
            },
            [](Node& node, int i) {
                const char* const rewards[] = {"战区奖励", "段位奖励"};
                // For entries 1 and 2 this looks up -1 and 0, but the text below then comes from
                // the rewards instead.
                const auto* grade = gameconfig::cross_familylol_gradename[i - kRewards];
                auto* label = static_cast<Label*>(node.getChildren().front().get());
                label->setString(i <= kRewards ? rewards[i - 1] : grade ? std::string(grade->grade_name) + "行会" : "");
                // The test of i comes first and keeps the index within the three flags.
                ui::setRedPoint(node, i <= kRewards && model().rewards[size_t(i)] ? "N" : "");
            }),
        {8, 70});
    list_->setSelectItemHandler([this](int i) {
        // Spares the rebuild of a page that is already open.
        if (i != entry_) show(i);
    });
    addChild(ui::newCommonButton("返 回", {kColumn - 24, 50}), {kColumn / 2, 36})->onClick(std::move(back));
}

// The request that opens the view names the grade on show, or grade 1 when none is: entry 5 asks
// for key 3, entries 0 to 2 for key 1.
void CrossConflictRankView::onEnter() {
    model().registerModelChanged(scope, &Model::rank, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::rewards, [this] { refreshSoon(); });
    // whatever is on show first: with it come the own places
    askAnew(scope, [this] { ProtoManager::send(m_cross_familylol_rank_tos{.key = std::max(1, entry_ - kRewards)}); });
}
void CrossConflictRankView::onExit() { model().clearRankingData(); }
void CrossConflictRankView::refresh() {
    list_->flushView();
    // Before a first choice entry_ is 0 and there is no page to rebuild.
    if (entry_) show(entry_);
}

void CrossConflictRankView::show(int entry) {
    // exchange() stores the new entry and returns the former. refresh() passes the same entry
    // again, so isNew is false then, and a change of the rewards while an answer is still on its
    // way sends no second request.
    const bool isNew = std::exchange(entry_, entry) != entry;
    if (page_) page_->removeSelf();
    page_ = addChild(ui::newNode({getContentSize().width - kColumn - 12, getContentSize().height - 16}), {kColumn, 8});
    page_->setAnchorPoint({0, 0});
    if (entry <= kRewards) return showRewards(entry);
    const int grade = entry - kRewards;
    if (isNew && !model().rank.contains(grade)) ProtoManager::send(m_cross_familylol_rank_tos{.key = grade});
    showGrade(grade);
}

void CrossConflictRankView::addFoot(const std::string& text) {
    page_->addChild(ui::newLabel(text, {.size = 20, .color = ui::color::def}), {16, kFoot / 2 - 4})
        ->setAnchorPoint({0, 0.5f});
}
static std::string placeOf(int type) {
    const int place = model().places[size_t(type)];
    return "我的行会排名：" + (place > 0 ? std::to_string(place) : "未入榜");
}

void CrossConflictRankView::showGrade(int grade) {
    using Table = RankTable<p_lol_rank>;
    const Size size = page_->getContentSize();
    // A grade that was not answered yet differs from one answered with an empty list: the first
    // leaves the table blank, the second says there are no data.
    const auto known = model().rank.find(grade);
    auto* table = page_->addChild(
        make<Table>(Table::Options{
            .size = {size.width, size.height - kFoot},
            .columns = {{.title = "行会",
                         .text = [](auto& r) { return CrossHub::nameOverServer(r.server_name, r.family_name); },
                         .sign = Table::Sign::Guild},
                        {.title = "会长", .width = 130, .text = [](auto& r) { return r.owner_name; }},
                        {.title = "战力", .width = 120, .text = [](auto& r) { return std::to_string(r.power); }},
                        {.title = "威望", .width = 90, .text = [](auto& r) { return std::to_string(r.exp); }}},
            .place = [](auto& r) { return PlaceRange(r.rank); },
            .empty = known == model().rank.end() ? "" : "没有排名数据"}),
        {size.width / 2, kFoot + (size.height - kFoot) / 2});
    table->setRows(known == model().rank.end() ? std::vector<p_lol_rank>() : known->second);
    addFoot(placeOf(Model::Grade) + "    我的行会威望值：" + std::to_string(model().prestige));
}

void CrossConflictRankView::showRewards(int type) {
    using Row = const cross_familylol_rankrewardRow*;
    using Table = RankTable<Row>;
    const Size size = page_->getContentSize();
    auto* table = page_->addChild(
        make<Table>(Table::Options{
            .size = {size.width, size.height - kFoot},
            .columns = {{.title = "名次", .width = 160, .text = [](const Row& r) { return std::string(r->title); }},
                        {.title = "奖励", .goods = [](const Row& r) { return GoodsList(r->reward); }}},
            .rowHeight = 88,
            .hasPlaces = false}),
        {size.width / 2, kFoot + (size.height - kFoot) / 2});
    std::vector<Row> rows;
    for (const auto* row : type == Model::Zone ? gameconfig::corssfamilylolreward1 : gameconfig::corssfamilylolreward2)
        rows.push_back(row);
    table->setRows(std::move(rows));
    addFoot(placeOf(type));
    auto* claim = page_->addChild(ui::newGreenButton("领取奖励", {170, 54}), {size.width - 100, kFoot / 2 - 2});
    claim->setName("claim");
    claim->setCoolingTime(1);
    // A granted claim clears the flag in the model, and the change rebuilds this page with the
    // button off; a refusal changes nothing, so it can be pressed again.
    claim->enable(model().rewards[size_t(type)]);
    claim->onClick([type] { model().ask(Model::Reward(type)); });
}
