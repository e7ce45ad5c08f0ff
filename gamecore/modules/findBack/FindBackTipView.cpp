/*
 * Asks how many runs of one missed entry to get back and in which of three ways. The number
 * selector reprices all three ways at each change, and a way's button sends the request with the
 * number selected at that moment, then closes the panel. The entry is a copy taken at opening, so
 * the panel also watches the model and closes once no equal entry is left there.
 */
#include "gamecore/modules/findBack/FindBackTipView.h"

#include <algorithm>

#include "gameconfig/retrieve.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

using Model = FindBackModel;

FindBackTipView::FindBackTipView(const OpenFindBackTip& what)
    : BasePanel({.style = 2, .size = {640, 420}, .title = "资 源 找 回", .isQuestion = true}), entry_(what.cfg) {
    Layout layout("FindBackTipView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    // A default entry has type 0 and no config row to read. Returning here leaves count_ unset,
    // which does no harm because no button that reads it has been made.
    if (!entry_.type) return;
    const retrieveRow& row = entry_.row();
    layout.add(this, ui::newLabel(std::string(row.desc), {.size = 26, .color = ui::color::gold, .face = Face::Title}),
               "name", {0, 0.5f});
    layout.add(this,
               ui::newLabel("可找回次数：" + std::to_string(entry_.remain_times) + "次",
                            {.size = 20, .color = ui::color::plain}),
               "left", {1, 0.5f});
    layout.add(this, ui::newLabel("可找回资源：", {.size = 20, .color = ui::color::def}), "rewardsTitle", {0, 0.5f});
    Vec2 at = layout.at("rewards");
    for (const p_goods& reward : Model::getItemsByCfgtype(row)) {
        // Icon and text run from left to right: the icon's centre lies kHalf after the start, the
        // text begins 10 past the icon's right edge, and the next reward starts 24 past the end of
        // the text, however long the name is.
        constexpr float kScale = 0.7f, kHalf = kScale * GoodsItem::kSize / 2, kApart = 24;
        addChild(make<GoodsItem>(reward, GoodsItem::Options{.clickEnable = true, .scale = kScale}),
                 at + Vec2{kHalf, 0});
        const std::string text = GameUtil::getItemName(reward.typeid_) + "x" + std::to_string(reward.num);
        Label* name =
            addChild(ui::newLabel(text, {.size = 20, .color = ui::color::plain}), at + Vec2{2 * kHalf + 10, 0});
        name->setAnchorPoint({0, 0.5f});
        at.x = name->getBoxInParent().right() + kApart;
    }
    layout.add(this, ui::newLabel("找回数量：", {.size = 20, .color = ui::color::def}), "countTitle", {0, 0.5f});
    constexpr struct {
        Model::Choice choice;
        const char *text, *button, *price;
    } kWays[] = {{Model::Coins, "金币找回", "coins", "coinsPrice"},
                 {Model::Once, "一倍找回", "once", "oncePrice"},
                 {Model::Threefold, "3倍找回", "threefold", "threefoldPrice"}};
    for (const auto& way : kWays) {
        auto button = way.choice == Model::Coins ? ui::newBlueButton(way.text) : ui::newYellowButton(way.text);
        layout.add(this, std::move(button), way.button)->onClick([this, choice = way.choice] { retrieve(choice); });
        // Choices count from 1, the array from 0: Coins goes to slot 0, Threefold to slot 2.
        prices_[way.choice - 1] = layout.add(this, make<CostLine>("", 18), way.price, {0.5f, 0.5f});
    }
    for (const char* place : {"onceNote", "threefoldNote"})
        layout.add(this, ui::newLabel("(优先绑定元宝)", {.size = 17, .color = ui::color::plain}), place);
    // Starts at the maximum, so all remaining runs are selected at first. The price lines already
    // exist here, because onChange writes to them.
    count_ = layout.add(this,
                        make<NumberSelect>(NumberSelect::Options{.max = entry_.remain_times,
                                                                 .start = entry_.remain_times,
                                                                 .onChange = [this](int64_t n) { showPrices(n); }}),
                        "count", {0, 0.5f});
    showPrices(entry_.remain_times);
}

void FindBackTipView::onEnter() {
    BasePanel::onEnter();
    // asked about what is no longer so
    Model::getInstance().changed.connect(scope, [this] {
        // Equality covers remain_times as well: if the panel opened on 3 runs and the model now
        // holds 2, nothing matches and it closes, so its maximum and prices can't go stale.
        if (std::ranges::count(Model::getInstance().getCurData(entry_.week), entry_) == 0) onCloseClickedHandler();
    });
}

// The config price is for one run: 500 with a count of 3 shows 1500. Only the coin way is shown in
// bound silver, the other two in gold.
void FindBackTipView::showPrices(int64_t count) {
    for (const auto choice : {Model::Coins, Model::Once, Model::Threefold})
        prices_[choice - 1]->setCost(choice == Model::Coins ? Money::BoundSilver : Money::Gold,
                                     entry_.price(choice) * count);
}

/// Whether he can pay says the server.
void FindBackTipView::retrieve(Model::Choice choice) {
    // Nothing is taken off the model here. The runs go down when the server's answer reaches
    // updateData.
    ProtoManager::send(m_retrieve_reward_tos{
        .week = entry_.week, .type = entry_.type, .id = entry_.id, .buy_type = choice, .num = int(count_->getNum())});
    onCloseClickedHandler();
}
