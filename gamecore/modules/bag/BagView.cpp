/*
 * Builds the bag window: tabs above a table of cells, the money bar and the buttons. A change of
 * tab makes a new table, and fill() sets how many cells it shows. On the full tab the cells read
 * BagModel by position, on the others they read the sorted_ list that fill() gathers. While the
 * window is entered, events refresh it, and a dropped item becomes a request to the server. The
 * services open at once for members of sufficient level; others are asked whether to become one
 * or, where somebody in town does it, to walk there.
 */
#include "gamecore/modules/bag/BagView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagItem.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static constexpr int kColumns = 10, kRecycler = 10000216;

static BagModel& bag() { return BagModel::getInstance(); }

// --- services that come to the player who is a member, and to whom the others walk ---

namespace {
// The event is kept as a name and opened through openByName. With npc at 0 there is nobody to walk
// to, and go is not read.
struct Service {
    const char *element, *text, *event;
    int vip;
    const char *refusal, *tag;
    const char* go = nullptr;  // to whoever does it in town
    int npc = 0;
};
constexpr Service kServices[] = {
    {"shopBtn", "商 店", "OPEN_CLOSE_ROLE_SHOP_VIEW", 1, "只有VIP才能使用随身商店功能", "shangdiantag"},
    {"maintainBtn", "维 修", "OPEN_CLOSE_EQUIP_MAINTAIN_VIEW", 3, "你现在还不是3级会员，不能远程维修，请先提升VIP等级",
     "weixiutag", "前往维修", 10000214},
    {"cangkuBtn", "仓 库", "OPEN_CLOSE_DEPOT_VIEW", 3, "你现在还不是3级VIP会员,不能打开随身仓库，请先提升VIP等级",
     "cangkutag", "前往仓库", 10000217}};

// The level needed is included: level 3 opens the depot, while level 2 gets the refusal with two
// buttons. The shop has no npc, so its refusal has one button.
void ask(const Service& service) {
    if (myRole().attr.super_vip_level >= service.vip) {
        Dispatcher::openByName(service.event);
        return;
    }
    std::vector<AlertView::Button> buttons{{service.npc ? "成为3级VIP会员" : "成为VIP", openVip}};
    if (service.npc)
        buttons.push_back({service.go, [npc = service.npc] {
                               Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose);
                               GameUtil::findNpcAndOpen(npc);
                           }});
    ui::createAlertView({.btns = std::move(buttons),
                         .text = service.refusal,
                         .alertTag = service.tag,
                         .silence = AlertView::Silence::Ignore});
}

// Asks for no membership. Both ways close the bag before they start, and a role that Recycling
// refuses does not get to the question.
void goRecycling() {
    if (Recycling::refusesYoung()) return;
    // The buttons are pressed after this function has returned, so they hold close by copy.
    const auto close = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose); };
    ui::createAlertView({.btns = {{"自动寻路",
                                   [=] {
                                       close();
                                       GameUtil::findNpcAndOpen(kRecycler);
                                   }},
                                  {"立刻传送",
                                   [=] {
                                       close();
                                       GameUtil::flyAsAsked(kRecycler);
                                   }}},
                         .text = "是否前往？",
                         .alertTag = "goBtnInBagView",
                         .silence = AlertView::Silence::Ignore});
}
}  // namespace

// --- the window ---

BagView::BagView() : BasePanel({.title = "背 包"}), layout_("BagView") {
    openClassName = "bb";
    ui::layGround(*this, "grounds/bag.jpg");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width - 8, 388}), {inner.center().x, 280}, -1);
    auto* tabs =
        layout_.add(this, make<UITabBar>(UITabBar::Options{.labels = {"全部", "装备", "道具"}, .btnSize = {120, 44}}),
                    "topbar", {0, 0.5f});
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.step = 124}), "moneyBar", {0, 0.5f});
    addButtons();
    tabs->onButtonSelectChanged([this](int tab) { onTabChange(tab); });
}

void BagView::addButtons() {
    const Size size{118, 50};
    layout_.add(this, ui::newRedButton("整 理", size), "tidyBtn")->onClick([] { BagController::sendTidyBag(); });
    for (const Service& service : kServices)
        layout_.add(this, ui::newBlueButton(service.text, size), service.element)->onClick([&service] {
            ask(service);
        });
    exchangeBtn_ = layout_.add(this, ui::newBlueButton("兑 换", size), "exchangeBtn");
    exchangeBtn_->onClick([] {
        const auto& shop = ExchangeShopModel::getInstance();
        // The tab with something to fetch is opened, and a merit reward goes before the festival's
        // exchange. These are the same two conditions that set the red point in onEnter.
        const int tab = shop.hasZhangongReward() ? 3 : shop.isHaveActivityExchangeItem() ? 4 : 1;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_VIEW, ItemWindow{{.index = tab}});
    });
    layout_.add(this, ui::newBlueButton("回 收", size), "recycleBtn")->onClick(goRecycling);
}

void BagView::onEnter() {
    BasePanel::onEnter();
    bag().bagViewOpened = true;
    // The listeners are bound to scope.
    Dispatcher::addEventListener(scope, EventType::GOODS_ITEM_RELEASE_EVENT,
                                 [this](const GoodsItemRelease& dropped) { moveGoods(dropped); });
    // sorted_ is a list gathered earlier, so its order is out of date after tidying. The full tab
    // looks its cells up by position and needs no new list.
    Dispatcher::addEventListener(scope, EventType::BAG_TIDY_SUCC, [this] {
        if (tab_ != All) fill();
    });
    // what is better than the worn piece may be another one now
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { fill(); });
    // More open cells mean a longer table, so the count has to be set again.
    bag().registerModelChanged(scope, &BagModel::bagOpenNum, [this] { fill(); });
    const auto mark = [this] {
        const auto& shop = ExchangeShopModel::getInstance();
        ui::setRedPoint(*exchangeBtn_, shop.hasZhangongReward() || shop.isHaveActivityExchangeItem() ? "N" : "");
    };
    ExchangeShopModel::getInstance().update_zhangong_exchange_log.connect(scope, mark);
    ExchangeShopModel::getInstance().update_score.connect(scope, [mark](int) { mark(); });
    bag().goodsByBagPosition.connect(scope, mark);  // the festival's token may lie in a box that he opens
    // The connections report later changes, so the state at opening has to be marked once by hand.
    mark();
}
void BagView::onExit() {
    bag().bagViewOpened = false;
    BasePanel::onExit();
}

void BagView::onTabChange(int tab) {
    // The same tab is skipped only when a table exists; the first call has to build one whatever
    // tab_ holds.
    if (list_ && tab == tab_) return;
    tab_ = tab;
    if (list_) list_->removeSelf();
    // The place is fixed when a cell is made, so another tab needs a new table and not just other
    // contents.
    const auto place = tab == All ? BagItem::Place::Cell : BagItem::Place::Sorted;
    list_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {874, 344}, .cellSize = {86, 86}, .columns = kColumns, .selected = 0, .scrollBar = true},
            [place] { return make<BagItem>(place); },
            [this](BagItem& cell, int i) {
                // The table counts from 1 and the vectors from 0.
                const size_t at = size_t(i) - 1;
                if (tab_ == All) cell.show(bag().getAllBagGoodsByBagPosition()[at].get(), i);
                else cell.show(at < sorted_.size() ? sorted_[at] : nullptr, i);
            }),
        "tableView");
    fill();
}

void BagView::fill() {
    // Tab numbers lie one above the item types, so tab 3 gathers type 2. Goods without a config
    // row have no type and appear on the full tab alone.
    if (tab_ != All)
        sorted_ = bag().goods([this](const GoodsModel& g) { return g.itemConfig && g.itemConfig->type == tab_ - 1; });
    // The smaller number keeps the cells of the full tab within the vector they index. Sorted tabs
    // get the same count, and the cells past the end of sorted_ are shown empty.
    if (list_) list_->flushView(std::min(bag().getBagGridNum(), int(bag().getAllBagGoodsByBagPosition().size())));
}

// Sends a request and moves nothing itself. Worn pieces and other bags are left out, and so are
// the sorted tabs, where the index of a cell is not a position in the bag.
void BagView::moveGoods(const GoodsItemRelease& dropped) {
    const p_goods& goods = dropped.model->p_goods;
    if (!list_ || tab_ != All || goods.bagid != BagModel::kBag || goods.loadposition) return;
    const int target = list_->getIndexByPosition(dropped.location);
    // An index of 0 means the item was dropped on no cell. With 30 cells open, a drop on cell 31
    // is ignored as locked, and so is a drop on the item's own cell.
    if (target && target <= bag().bagOpenNum && target != goods.position)
        BagController::sendSwapGoodsHandler(goods.id, target);
}
