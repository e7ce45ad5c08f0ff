/*
 * Lists the gold packages on sale and shows the progress to the next VIP level. Entering the page
 * first subscribes to the package, extras and VIP data, then asks the server for them anew, and
 * draws what is already known in the meantime. Each answer updates its model, whose notice redraws
 * the part concerned. A tap on a package leads to the chest panel or straight to an order.
 */
#include "gamecore/modules/recharge/GoldBuyView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/modules/recharge/GoldChestView.h"
#include "gamecore/modules/recharge/GoldPackage.h"
#include "gamecore/modules/recharge/RechargeController.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static RechargeModel& model() { return RechargeModel::getInstance(); }

static void choose(int index) {
    // The table counts its cells from 1, the vector from 0; the cell callback in the constructor
    // shifts the index in the same way.
    const p_gold_goods& package = model().packages[size_t(index) - 1];
    if (RechargeModel::isChest(package)) GoldChestView::open(package);
    else buyPackage(package);
}

GoldBuyView::GoldBuyView(Size room) : BaseLayer({.swallow = false}), layout_("GoldBuyView") {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    UIButton* vip = layout_.add(this, ui::newCustomButton({"#goldBuy/vipIcon.png"}), "vipBtn");
    vip->onClick(openVip);
    // The level picture is a child of the button, so it moves with it. showVip later swaps the
    // image on this same sprite.
    level_ = vip->addChild(ui::newSpr("#mainui/mainui_vip0.png"), {vip->getContentSize().width / 2, 2}, 2);
    progress_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {300, 20}}), "progress");
    way_ = layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20}), "way", {0, 0.5f});
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold, Money::BoundGold}, .step = 140}), "money",
                {0, 0.5f});
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {room.width - 12, room.height - 84},
                             .cellSize = {221, 178},
                             .columns = 4,
                             .selected = 0,
                             .scrollBar = true},
                            [] {
                                // This layout lives only for the call. GoldPackage uses it in its
                                // constructor and keeps no reference to it.
                                Layout layout("GoldPackage");
                                return make<GoldPackage>(layout);
                            },
                            [](GoldPackage& cell, int index) { cell.show(model().packages[size_t(index) - 1]); }),
                        "list");
    list_->setSelectItemHandler(choose);
}

void GoldBuyView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &RechargeModel::packages, [this] { refresh(); });
    // Extras change the badges and not the number of packages, so the cells are redrawn without a
    // new count.
    model().registerModelChanged(scope, &RechargeModel::extras, [this] { list_->flushView(); });
    VipModel::getInstance().registerModelChanged(scope, &VipModel::info, [this] {
        showVip();
        // The first VIP info after the page is built only sets the flag, as the extras are
        // requested below anyway. Each later one may mean a charge that used up an extra, so they
        // are asked for again.
        if (std::exchange(isTold_, true)) Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_EXTRAS);  // one was used
    });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { showVip(); });
    // The listeners above are registered before anything is requested, so that no answer finds the
    // page deaf.
    askAnew(scope, [] {
        Dispatcher::dispatchEvent(EventType::REQUEST_SUPER_VIP_INFO);
        RechargeController::requestGoldShopList();
        Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_EXTRAS);
    });
    refresh();
}

void GoldBuyView::refresh() {
    // The count is passed because a new package list may be longer or shorter than the last.
    list_->flushView(int(model().packages.size()));
    showVip();
}

void GoldBuyView::showVip() {
    const auto way = VipModel::getInstance().getWay();
    ui::changeSpr(level_, "#mainui/mainui_vip" + std::to_string(way.level) + ".png");
    progress_->setProgress(way.charged, way.whole);
    // At the top there is no next level to name. Below it, with 500 missing and level 2 next, the
    // line reads 再充值500元宝可升级为VIP2.
    way_->setString(way.isTop()
                        ? "已达到最高VIP等级"
                        : "再充值<font color='#ffdd67'>" + std::to_string(way.missing()) +
                              "元宝</font>可升级为<font color='#ffdd67'>VIP" + std::to_string(way.next) + "</font>");
}
