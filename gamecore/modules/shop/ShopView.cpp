/*
 * Builds a shop window with a bar of tabs and one content page at a time. The table of pages gives
 * each tab its label, shop number and currency; picking a tab makes a fresh page and hands it to
 * show(), which takes the old one down first. The opening request may name a tab or only an item,
 * and then the tab that offers the item is looked up. When the debug flag is set, a search box is
 * added too: it turns matching item rows into offers and puts them up through the same show().
 */
#include "gamecore/modules/shop/ShopView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/shop/ShopContentView.h"
#include "gamecore/modules/shop/ShopDiscountView.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

static constexpr int kFreeArea = 99901;  // of developers: every item for nothing

namespace {
struct Page {
    const char* label;
    int shop;
    Money money;
};
// The rows stand in the order of the tabs, which are counted from 1. kDiscounts is such a number,
// so it has to follow when the rows are moved.
constexpr Page kPages[] = {{"VIP礼包", 1007, Money::BoundGold},    {"优惠区", 1008, Money::Gold},
                           {"金币购买", 1006, Money::BoundSilver}, {"绑定元宝", 1005, Money::BoundGold},
                           {"增强道具", 1003, Money::Gold},        {"常用道具", 1002, Money::Gold}};
constexpr int kDiscounts = 2;

// Gives the first tab from the top whose shop offers the item: one offered in both 1006 and 1002
// yields 3, not 6. The discount tab is passed over, and an item found in no other shop yields tab
// 1.
int pageWith(int typeId) {
    for (int page = 1; page <= int(std::size(kPages)); ++page)
        if (page != kDiscounts)
            for (const auto* offer : gameconfig::shopIds[kPages[page - 1].shop])
                if (offer->typeId == typeId) return page;
    return 1;
}
}  // namespace

ShopView::ShopView(const OpenShop& how) : BasePanel({.title = "#shop/title.png"}), layout_("ShopView"), how_(how) {
    openClassName = "shop";
    layout_.add(this, ui::newPage({754, 438}), "back", {0, 0}, -1);
    layout_.add(this, ui::newPage({136, 438}), "tabsBack", {0, 0}, -1);
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.step = 146}), "moneyBar", {0, 0.5f});
    layout_.add(this, ui::newRedButton("充 值", {118, 44}), "rechargeBtn")->onClick([] { openRecharge(); });
    if (GameGlobal().isDebug) addSearch();
    // A nonzero index in the request wins; 0 means that none was given, and the item decides.
    UITabBar::Options bar{.vertical = true,
                          .off = "#common/tab_2_1.png",
                          .on = "#common/tab_2_2.png",
                          .btnSize = {124, 54},
                          .defaultSelected = how.index ? how.index : pageWith(how.typeId)};
    for (const Page& page : kPages) bar.labels.push_back(page.label);
    layout_.add(this, make<UITabBar>(std::move(bar)), "tabs", {0, 1})->onButtonSelectChanged([this](int index) {
        const Page& page = kPages[index - 1];
        if (index == kDiscounts) return show(make<ShopDiscountView>());
        // Without a guide the page gets 0 in place of the item, although the item may still have
        // chosen the tab.
        show(make<ShopContentView>(page.shop, page.money, how_.isNeedGuide ? how_.typeId : 0));
    });
}

// page_ is the one handle on the page that is up, so the old page must go before the pointer is
// overwritten, or both would lie on "back".
void ShopView::show(Owned<Node> page) {
    if (page_) page_->removeSelf();
    page_ = layout_.add(this, std::move(page), "back", {0, 0});
}

void ShopView::addSearch() {
    searched_ = layout_.add(this,
                            ui::newEditBox({.size = {124, 40},
                                            .text = ShopModel::getInstance().lastSearchName,
                                            .placeholder = "物品名称",
                                            .fontSize = 18}),
                            "searchBox");
    layout_.add(this, ui::newBlueButtonSmall("免费区搜索", {124, 44}), "searchBtn")->onClick([this] { search(); });
}

void ShopView::search() {
    const std::string typed = searched_->getString();
    if (typed.empty()) return NotifyOnScreen::add("请输入搜索内容");
    std::vector<shop2Row> found;
    for (const auto* item : gameconfig::shopItem)
        if (item->name.find(trimmed(typed)) != item->name.npos)
            found.push_back({.goodsId = item->typeid_,
                             .typeId = item->typeid_,
                             .shopId = kFreeArea,
                             .currency = 1,
                             .discount = 100,
                             .goodName = item->name});
    if (found.empty()) return NotifyOnScreen::add("没有搜索到物品");
    // Keeps the number of rows even: 5 hits become 6, and 6 stay 6.
    if (found.size() % 2) found.push_back({.shopId = kFreeArea, .currency = 1, .discount = 100});  // an empty card
    show(make<ShopContentView>(std::move(found), Money::BoundGold));
    // The model outlives the window, so the box is filled with this text when it is built again. A
    // search without hits has returned above and leaves the former text.
    ShopModel::getInstance().lastSearchName = typed;
}
