/*
 * Puts two traders' shops and the buy-back list on three tabs of one window, all of them served by
 * RoleShopContentView, and adds the money bar and a hint that belong to the window, not to a tab.
 */
#include "gamecore/modules/shop/RoleShopView.h"

#include "gamecore/common/MoneyLabel.h"
#include "gamecore/modules/shop/RoleShopContentView.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/ui.h"

// The page is built later, when the room is known, so the shop's number is captured by value.
static UITabBasePanel::Tab page(const char* label, int shop) {
    return {label, [shop](Size room) { return make<RoleShopContentView>(shop, room); }};
}

RoleShopView::RoleShopView()
    : UITabBasePanel({.title = "商 店"},
                     {page("药品", 3001), page("杂货", 3002), page("回购", RoleShopContentView::kSold)}) {
    Layout layout("RoleShopView");
    layout.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Silver, Money::BoundSilver}, .step = 160}),
               "moneyBar", {0, 0.5f});
    layout.add(this, ui::newLabel("提示：可回购最近出售的8个物品", {.size = 18, .color = ui::color::red, .stroke = 1}),
               "hint", {0, 0.5f}, 5);
}
