#include "gamecore/modules/crossServer/CSOneVsOneView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/cross1V1Reward.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Model = OneVsOneModel;
static constexpr float kColumn = 168, kFoot = 72;
static Model& model() { return Model::getInstance(); }

CSOneVsOneView::CSOneVsOneView(Size room, bool rewards, std::function<void()> back) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    auto* tabs = addChild(
        make<UITabBar>(UITabBar::Options{.labels = {"十六强奖励", "冠军之战", "四强之战", "八强之战", "十六强之战"},
                                         .vertical = true,
                                         .off = "#common/tab_2_1.png",
                                         .on = "#common/tab_2_2.png",
                                         .btnSize = {kColumn - 16, 54},
                                         .defaultSelected = rewards ? 1 : 2}),
        {8, room.height - 10});
    tabs->setAnchorPoint({0, 1});
    tabs->onButtonSelectChanged([this](int tab) { show(tab); });
    addChild(ui::newCommonButton("返 回", {kColumn - 24, 50}), {kColumn / 2, 38})->onClick(std::move(back));
}

void CSOneVsOneView::onEnter() {
    askAnew(scope, [] { ProtoManager::send(m_cross_1v1_rank_promote_tos{}); });
    model().registerModelChanged(scope, &Model::bracket, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::reward, [this] { refreshSoon(); });
}
void CSOneVsOneView::refresh() { show(tab_); }

void CSOneVsOneView::show(int tab) {
    tab_ = tab;
    if (page_) page_->removeSelf();
    own_ = nullptr, claim_ = nullptr;
    page_ = addChild(ui::newNode({getContentSize().width - kColumn - 12, getContentSize().height - 16}), {kColumn, 8});
    page_->setAnchorPoint({0, 0});
    if (tab == 1) createRewardLayer();
    else showDuels(tab - 1);
}

void CSOneVsOneView::createRewardLayer() {
    using Row = const cross1V1RewardRow*;
    using Table = RankTable<Row>;
    const Size size = page_->getContentSize();
    const auto holder = [](const Row& row) -> std::string {
        if (row->rank > 16) return "参与奖";
        const auto& reward = model().reward;
        if (!reward || size_t(row->rank) > reward->rank_four.size()) return "暂无";
        const auto& who = reward->rank_four[size_t(row->rank) - 1];
        return CrossHub::nameOverServer(who.server_name, who.role_name);
    };
    auto* table = page_->addChild(
        make<Table>(Table::Options{
            .size = {size.width, size.height - kFoot},
            .columns = {{.title = "得主", .width = 230, .text = holder},
                        {.title = "奖励", .goods = [](const Row& row) { return GoodsList(row->reward); }}},
            .place = [](const Row& row) { return PlaceRange(row->rank); },
            .rowHeight = 92}),
        {size.width / 2, kFoot + (size.height - kFoot) / 2});
    table->setAnchorPoint({0.5f, 0.5f});
    std::vector<Row> rows;
    for (const auto& row : gameconfig::cross1V1Reward.rows()) rows.push_back(&row);
    table->setRows(std::move(rows));
    const auto& reward = model().reward;
    own_ =
        page_->addChild(ui::newLabel("我的排名:" + (reward && reward->rank ? std::to_string(reward->rank) : "未入榜"),
                                     {.size = 22, .color = ui::color::def}),
                        {16, kFoot / 2 - 4});
    own_->setAnchorPoint({0, 0.5f});
    claim_ = page_->addChild(ui::newGreenButton(reward && reward->is_rewarded ? "已领取" : "领取奖励", {170, 56}),
                             {size.width - 100, kFoot / 2 - 2});
    claim_->setName("claim");
    claim_->enable(model().mayClaim());
    if (model().mayClaim())  // they end with the page
        page_->addChild(make<ClipNode>(size), Vec2{}, -1)->addChild(ui::newRays(), claim_->getPosition());
    claim_->setCoolingTime(1);
    claim_->onClick([] { askOnce(m_cross_1v1_reward_tos{}); });
}

void CSOneVsOneView::showDuels(int round) {
    const Size size = page_->getContentSize();
    const auto duels = model().duels(round);
    if (duels.empty()) {
        page_->addChild(ui::newNothing("没有排名数据"), {size.width / 2, size.height / 2})
            ->setAnchorPoint({0.5f, 0.5f});
        return;
    }
    constexpr float kRow = 76, kGap = 4;
    const auto make = [width = size.width, duels](int i) {
        const auto& duel = duels[size_t(i) - 1];
        auto row = ui::newNode({width, kRow});
        row->addChild(ui::new9Spr("#common/celBg1_1.png", {width - 8, kRow}), row->getBox().center())
            ->setAnchorPoint({0.5f, 0.5f});
        const auto side = [&](const p_duel_rank& who, bool won, float x) {
            const bool isNobody = who.role_name.empty();
            const Color colour = isNobody || (duel.isDecided && !won) ? ui::color::plain : ui::color::def;
            row->addChild(ui::newLabel(isNobody ? "轮空" : CrossHub::nameOf(who.server_name, who.role_name),
                                       {.size = 20, .color = colour}),
                          {x, kRow / 2})
                ->setAnchorPoint({0.5f, 0.5f});
        };
        side(duel.first, true, width * 0.24f);
        side(duel.second, false, width * 0.76f);
        row->addChild(ui::newCaption("VS", 30), {width / 2, kRow / 2})->setAnchorPoint({0.5f, 0.5f});
        const auto mark = [&](const char* picture, float x) {
            row->addChild(ui::newSpr(picture), {x, kRow / 2})->setAnchorPoint({0.5f, 0.5f});
        };
        if (duel.isDecided) mark("#crossServer/win.png", width * 0.42f);
        if (duel.isDecided && !duel.second.role_name.empty()) mark("#crossServer/bai.png", width * 0.58f);
        return row;
    };
    page_->addChild(ui::newSimpleTableview(
        {.count = int(duels.size()), .viewSize = size, .cellSize = {size.width, kRow}, .gap = kGap, .selected = 0},
        [size] {
            return ui::newNode({size.width, kRow});
        },
        [make](Node& cell, int i) {
            cell.removeAllChildren();
            cell.addChild(make(i));
        }));
}
