#include "gamecore/modules/daySpecial/DaySpecialView.h"

#include "gameconfig/shop2.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/daySpecial/DaySpecialController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/LimitedCard.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static DaySpecialModel& model() { return DaySpecialModel::getInstance(); }

namespace {

struct Shop {
    int id, vip;  // the super-VIP level that lets one in
    std::string picture(const char* what) const {
        return "#daySpecial/" + std::string(what) + std::to_string(vip) + ".png";
    }
    bool isOpen() const { return myRole().attr.super_vip_level >= vip; }
};
constexpr Shop kShops[] = {{6001, 0}, {6002, 1}, {6003, 3}, {6004, 5}};

}  // namespace

DaySpecialView::DaySpecialView() : BasePanel({.title = "#daySpecial/title.png"}), layout_("DaySpecialView") {
    layout_.add(this, ui::newSpr("#daySpecial/banner.png"), "banner", -1);
    desc_ = layout_.add(this, ui::newSpr(kShops[0].picture("desc")), "desc", {0, 0.5f});
    layout_.add(
        this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold}, .label = {.background = "#common/normalBj.png"}}),
        "money", {0, 0.5f});
    layout_.add(this, ui::newPage({664, 322}), "goods", -1);
    empty_ = layout_.add(this, ui::newLabel("今日没有特卖商品", {.size = 20, .color = ui::color::grey}), "goods");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {LimitedCard::Look().size.width * 2 + 8, 300},
                             .cellSize = LimitedCard::Look().size,
                             .columns = 2,
                             .selected = 0,
                             .scrollBar = true},
                            [] {
                                Layout layout("DaySpecialCard");
                                return make<LimitedCard>(layout);
                            },
                            [this](LimitedCard& card, int index) {
                                const auto& goods = goods_[size_t(index) - 1];
                                card.setName("offer" + std::to_string(goods.id));
                                card.show(*gameconfig::shop3[goods.id], goods.sale_num);
                            }),
                        "list");
    addFoot();
    addMenu();
}

void DaySpecialView::addMenu() {
    layout_.add(this, ui::newPage({232, 502}), "menuBack", -1);
    UITabBar::Options menu{.vertical = true,
                           .off = "#common/celBg1_1.png",
                           .on = "#common/celBg1_2.png",
                           .btnSize = {212, 92},
                           .mayChoose = [](int entry) {
                               if (kShops[entry - 1].isOpen()) return true;
                               NotifyOnScreen::add("VIP等级不足，无法查看");
                               return false;
                           }};
    menu.notice = [](int entry) -> RedMark {
        return model().getDaySpecialShopItemNum(kShops[entry - 1].id).value_or(0);
    };
    for (const Shop& shop : kShops) menu.labels.push_back(shop.picture("menu"));
    menu_ = layout_.add(this, make<UITabBar>(std::move(menu)), "menu", {0, 1});
    showOpen();
    menu_->onButtonSelectChanged([this](int entry) { choose(entry); });
}

void DaySpecialView::showOpen() {
    for (int i = 1; i <= int(std::size(kShops)); ++i) menu_->getButtonAtIndex(i)->setGrey(!kShops[i - 1].isOpen());
}

void DaySpecialView::addFoot() {
    layout_.add(this, ui::newPage({664, 72}), "foot", -1);
    layout_.add(this, ui::newLabelAtlas("1", "number/dayspecialnum.png", 20, 28), "one", {0, 0.5f});
    layout_.add(this, ui::newSpr("#daySpecial/onekey.png"), "onekey", {0, 0.5f});
    layout_.add(this, ui::newLabel("总价：", {.size = 20, .color = ui::color::plain}), "totalText", {0, 0.5f});
    total_ = layout_.add(this, make<PriceTag>(PriceTag::Options{24}), "total", {0, 0.5f});
    total_->show(Money::Gold, 0);
    UIButton* all = layout_.add(this, ui::newRedButton("一键购买", {150, 54}), "allBtn");
    all->onClick([this] { buyAll(); });
    all->setCoolingTime(1);  // whoever is not asked any more would be refused the second time
}

void DaySpecialView::onEnter() {
    BasePanel::onEnter();
    model().shop_updated.connect(scope, [this](int shop) { updateData(shop); });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { showOpen(); });
}

int DaySpecialView::shopId() const { return kShops[current_ - 1].id; }

void DaySpecialView::choose(int entry) {
    current_ = entry;
    ui::changeSpr(desc_, kShops[entry - 1].picture("desc"));
    const auto* goods = model().getDaySpecialShopItemList(shopId());
    if (!goods) DaySpecialController::requestDaySpecialItem(shopId());
    goods_ = goods ? *goods : std::vector<DaySpecialModel::Goods>();
    std::erase_if(goods_, [](auto& g) { return !gameconfig::shop3[g.id]; });
    empty_->setVisible(goods && goods_.empty());
    total_->show(Money::Gold, model().getOneKeyTotal(shopId()));
    list_->flushView(int(goods_.size()));
    list_->scrollToIndex(1);
}

void DaySpecialView::updateData(int shopId) {
    if (shopId && shopId != this->shopId()) return;
    choose(current_);
    menu_->flushView();
}

void DaySpecialView::buyAll() {
    const int64_t total = model().getOneKeyTotal(shopId());
    if (!total) return;
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", [shop = shopId()] { DaySpecialController::buyAll(shop); }}},
                         .text = "确定消耗" + std::to_string(total) + "元宝一键购买所有商品？",
                         .alertTag = "onekeybuydayspecial",
                         .silence = AlertView::Silence::Offer});
}
