/*
 * Draws one cell of the package list and sends the order for a package. The constructor builds the
 * parts once, and show fills them again for whichever package the cell is given, so each call must
 * set or clear whatever an earlier package left. Buying is an event, which keeps the cell apart
 * from the code that talks to the server.
 */
#include "gamecore/modules/recharge/GoldPackage.h"

#include "gameconfig/itemVO.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// The table on the gold page gives each cell 221 by 178, which leaves 6 free in both directions.
static constexpr Size kCard{215, 172};

GoldPackage::GoldPackage(Layout& layout) {
    setContentSize(kCard);
    layout.add(this, ui::new9Spr("#goldBuy/itemBg.png", kCard), "back", -1);
    picture_ = layout.add(this, ui::newSpr("#goldBuy/icon_6.png"), "picture");
    name_ = layout.add(this,
                       make<MultiLabel>(MultiLabel::Parts{{.picture = "#common/gold.png"}, {""}},
                                        MultiLabel::Options{.fontSize = 20, .color = ui::color::def, .stroke = 2}),
                       "name", {0.5f, 0.5f});
    // Takes the same place as name_, but without the gold picture; show makes just one of the two
    // visible.
    chest_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def, .stroke = 2}), "name");
    layout.add(this, ui::new9Spr("#common/greenBtn1.png", {150, 40}), "price");
    price_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::white, .stroke = 2}), "price");
    note_ = layout.add(this, ui::newSpr("#goldBuy/first_tips.png"), "note", 2);
    badge_ = layout.add(this, ui::newNode({}), "badge", 2);
}

void GoldPackage::show(const p_gold_goods& package) {
    const auto* item = gameconfig::itemVO[package.type_id];
    // A type without an item row gives an empty name instead of reading through null.
    const std::string name = item ? std::string(item->name) : "";
    const bool isChest = RechargeModel::isChest(package);
    setName("package" + std::to_string(package.id));
    ui::changeSpr(picture_, isChest ? "#goldBuy/first_icon.png" : RechargeModel::pictureOf(package));
    name_->setString(name);
    name_->setVisible(!isChest);
    chest_->setString(name);
    chest_->setVisible(isChest);
    note_->setVisible(isChest);
    price_->setString(RechargeModel::priceOf(package));
    showExtras(RechargeModel::goldOf(package));
}

/// The best one: a corner has room for no more.
void GoldPackage::showExtras(int64_t gold) {
    badge_->removeAllChildren();
    // Several kinds of offer may cover the same gold, and the highest factor wins: 2 and 10 give
    // 得10倍, 2 alone gives 得双倍. A factor of 1 is an extra already used, so it shows no badge, just
    // like no entry at all.
    int most = 1;
    for (const auto& [kind, packages] : RechargeModel::getInstance().extras)
        if (const auto it = packages.find(gold); it != packages.end()) most = std::max(most, it->second);
    if (most <= 1) return;
    badge_->addChild(ui::newSpr("#goldBuy/tag.png"));
    const std::string words = "得" + (most == 2 ? "双" : std::to_string(most)) + "倍";
    badge_->addChild(ui::newLabel(words, {.size = 18, .color = ui::color::white, .stroke = 2}), Vec2{});
}

void buyPackage(const p_gold_goods& package) {
    // The amount is in tenths of a yuan: 60 becomes 6.0. Dividing by 10.0 keeps a fraction that
    // whole numbers would drop.
    Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_BUY, GoldBuy{.rmb = package.amt / 10.0, .goods_id = package.id});
}
