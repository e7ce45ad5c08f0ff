/*
 * Lets the player pick one of three kinds of roses and sends one bouquet to a given receiver. The
 * constructor builds the cards, and a click on one changes chosen_, which refresh() turns into
 * marks and counts and give() turns into the item to use. Changes in the bag lead to refresh() as
 * well, so the counts stay true while the panel is open.
 */
#include "gamecore/modules/miscActivity/misc/flower/FlowerView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/miscActivity/misc/flower/Roses.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "proto/goods.h"

// In the order of Roses::kKinds, as one index serves both and cards_ too. They are keys of the
// layout, and the tests tap the cards by them.
static constexpr const char* kButtons[] = {"type9Btn", "type99Btn", "type999Btn"};

FlowerView::FlowerView(const Somebody& who)
    : BasePanel({.style = 2, .size = {620, 420}, .title = "送 花"}), who_(who), chosen_(who.index) {
    // An index that is no kind of rose, such as 0, falls back to the first, so one card is marked
    // from the start.
    if (std::ranges::find(Roses::kKinds, chosen_) == std::end(Roses::kKinds)) chosen_ = Roses::kKinds[0];
    Layout layout("FlowerView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    layout.add(this,
               make<MultiLabel>(MultiLabel::Parts{{"赠予 "}, {who.role_name, ui::color::gold, 24}},
                                MultiLabel::Options{.fontSize = 22}),
               "receiver", {0.5f, 0.5f});
    layout.add(this, ui::newLabel("请选择你送花的类型", {.size = 18, .color = ui::color::plain}), "hint");
    for (size_t i = 0; i < std::size(cards_); ++i) {
        constexpr Size kCard{184, 168};
        const int type = Roses::kKinds[i];
        Card& card = cards_[i];
        card.button = layout.add(this, ui::newHotArea(kCard), kButtons[i], {0.5f, 0.5f});
        const Vec2 middle{kCard.width / 2, kCard.height / 2};
        // Background at -2 and mark at -1 keep both behind picture and text; the mark covers the
        // background when it is visible.
        card.button->addChild(ui::new9Spr("#common/celBg1_1.png", kCard), middle, -2);
        card.mark = card.button->addChild(ui::new9Spr("#common/celBg1_2.png", kCard), middle, -1);
        card.button->addChild(make<GoodsItem>(p_goods{.typeid_ = type, .num = 1}, GoodsItem::Options{}),
                              Vec2{middle.x, 108});
        const auto* item = gameconfig::itemVO[type];
        // A kind the table doesn't know still gets its card, with an empty name.
        card.button->addChild(
            ui::newLabelViaGoodsColor(item ? std::string(item->name) : "", 18, item ? item->color : 0),
            Vec2{middle.x, 48});
        card.held =
            card.button->addChild(ui::newLabel("", {.size = 17, .color = ui::color::plain}), Vec2{middle.x, 22});
        card.button->onClick([this, type] {
            chosen_ = type;
            refresh();
        });
    }
    unnamed_ = layout.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "匿名"}), "unnamed", {0, 0.5f});
    UIButton* give = layout.add(this, ui::newRedButton("立即送出", {170, 56}), "giveBtn");
    // A second tap within this second does nothing, also after a refusal that left the panel open.
    give->setCoolingTime(1);
    give->onClick([this] { this->give(); });
}

// Each kind is followed by itself, and any of them redraws all cards. The call at the end fills in
// the counts and the mark that the constructor left open.
void FlowerView::onEnter() {
    BasePanel::onEnter();
    for (const int type : Roses::kKinds)
        BagModel::getInstance().getKindOfGoodsModelByTypeid(type).registerModelChanged(scope, &GoodsModel::p_goods,
                                                                                       [this] { refresh(); });
    refresh();
}

void FlowerView::refresh() {
    for (size_t i = 0; i < std::size(cards_); ++i) {
        const int held = BagModel::getInstance().getGoodsNumByTypeId(Roses::kKinds[i]);
        cards_[i].mark->setVisible(Roses::kKinds[i] == chosen_);
        cards_[i].held->setString("拥有：" + std::to_string(held));
        cards_[i].held->setColor(held ? ui::color::green : ui::color::red);
    }
}

/// One bouquet; the server finds the receiver by his name where he has no id.
void FlowerView::give() {
    const auto& held = BagModel::getInstance().getBagGoodsByTypeid(chosen_);
    // A stack that has run down to 0 counts as none. The panel stays, so another kind can be
    // chosen.
    if (held.empty() || held.front()->p_goods.num <= 0) return NotifyOnScreen::add("该类型的玫瑰不足");
    // One is taken from the first stack. The effects are the receiver's id and then 2 for unnamed
    // or 1 for named: a friend with id 9, named, gives {9, 1}. The name goes along in any case,
    // also beside a valid id.
    ProtoManager::send(m_item_use_tos{.itemid = held.front()->p_goods.id,
                                      .usenum = 1,
                                      .effect_ids = {who_.role_id, unnamed_->isSeleted() ? 2 : 1},
                                      .extra_params = {who_.role_name}},
                       true);
    // Closes as soon as it is sent, without waiting for an answer.
    onCloseClickedHandler();
}
