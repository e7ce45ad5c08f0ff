// 进阶: wings, mounts and their kin, one order further.
#include "gamecore/modules/role/RoleStrongerUpgradeView.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kModel{540, 280};

/// In the server's first days the missing experience may be paid for.
bool isDiscountDay(const mount2Row& row) {
    const auto& days = row.oneKey_day;
    return !GameGlobal().isMerge.value_or(false) &&
           std::find(days.begin(), days.end(), GameUtil::getFewDaysAfterOpenSever()) != days.end();
}

/// In the bag, for the system of this row: pills as the shop sells them, then the smaller ones.
std::vector<GoodsModel*> pillsFor(const mount2Row* row) {
    constexpr int kSmaller = 10;  // so far before the pill's number
    const auto* offer = row ? gameconfig::shop3[row->goodsId] : nullptr;
    std::vector<GoodsModel*> all;
    for (const int type : {offer ? offer->typeId : 0, offer ? offer->typeId - kSmaller : 0})
        for (GoodsModel* pills : BagModel::getInstance().getBagGoodsByTypeid(type))
            if (pills->itemConfig && pills->itemConfig->reserveField > 0) all.push_back(pills);
    return all;
}

void openClose(const AdvanceWindow& how) {
    auto* open = PanelManager::getView<RoleStrongerUpgradeView>();
    if (how.close) PanelManager::popView(open);
    else if (!open && myRole().getEquipUpgradeInfos(how.loadposition))
        PanelManager::push(make<RoleStrongerUpgradeView>(how.loadposition));
}

}  // namespace

RoleStrongerUpgradeView::RoleStrongerUpgradeView(int system)
    : BasePanel({.style = 3, .size = {602, 574}, .title = "进 阶"}), system_(system) {
    const auto hall = system == RoleModel::ZUOQILOADPOSITION ? Stage::Hall::Stable : Stage::Hall::Yes;
    layout_.add(this, make<Stage>(Size{570, 294}, hall), "modelBack", -2)->shine(1);
    layout_.add(this, ui::new9Spr("#common/nameband.png", {196, 40}), "name", -1);  // beside the round window
    layout_.add(this, ui::newLabel("经验", {.size = 20, .color = ui::color::def}), "expName");
    exp_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {420, 28}, .fontSize = 18}), "exp");
    cost_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "cost", {0, 0.5f});
    owned_ = layout_.add(this, ui::newLabel("", {.size = 20}), "owned", {1, 0.5f});
    gainBand_ = layout_.add(this, ui::new9Spr("#common/nameband.png", {240, 30}), "gain", 1);
    gain_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green, .stroke = 2}), "gain", 2);
    bought_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "bought");
    price_ = layout_.add(this, make<PriceTag>(PriceTag::Options{.centered = true}), "price", {0.5f, 0.5f});
    advance_ = layout_.add(this, ui::newRedButton("进 阶"), "advance", {0.5f, 0.5f});
    advance_->onClick([this] {
        if (isLast()) NotifyOnScreen::add("已进阶到最高级");
        else advance();
    });
    advance_->setCoolingTime(1);  // a second tap would pay for one more order, unseen
    quick_ = layout_.add(this, ui::newYellowButton("一键购买"), "quick", {0.5f, 0.5f});
    quick_->onClick([this] {
        if (row_ && isDiscountDay(*row_)) askForGold();
        else buyMissing();
    });
    layout_.add(this, ui::newWenHaoButton(), "help", {0.5f, 0.5f})->onClick([this] {
        ui::createAlertView({.text = SystemTraits::of(system_).getHelp(), .size = {520, 225}});
    });
    refresh();
}

void RoleStrongerUpgradeView::onEnter() {
    BasePanel::onEnter();
    myRole().equip_upgrade_infos.connect(scope, [this](int) { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] {
        if (getExpInBag() != expInBag_) refreshSoon();
    });
    Dispatcher::addEventListener(scope, EventType::NEW_DAY, [this] { refreshSoon(); });  // the discount has its days
    // what the step has cost may be told after the step itself
    Dispatcher::addEventListener(scope, EventType::ROLE_SILVER_CHANGED, [this] { showCoins(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_BSILVER_CHANGED, [this] { showCoins(); });
}

bool RoleStrongerUpgradeView::isLast() const {
    const auto* last = gameconfig::mountMaxLevel[system_];
    return !last || myRole().getOrder(system_) >= last->propLevel;
}

void RoleStrongerUpgradeView::refresh() {
    if (!myRole().getEquipUpgradeInfos(system_)) return;
    const p_equip_upgrade& record = *myRole().getEquipUpgradeInfos(system_);
    if (const int before = std::exchange(order_, record.order); before && before < order_)
        GameEffects::showRise(this, layout_.at("modelBack"));
    const int next = record.order + !isLast();
    const auto* row = gameconfig::mount2[RoleModel::getAdvanceKey(system_, record.order)];
    if (std::exchange(row_, row) != row) guided_ = nullptr;  // the next step is shown anew
    if (model_) model_->removeSelf(), name_->removeSelf();
    model_ = layout_.add(this, newSystemModel(system_, next, kModel), "model");
    name_ = layout_.add(this, ui::newCaption(getOrderName(system_, next), 28), "name");
    const int64_t needed = row_ ? row_->needExp : 0, price = row_ ? row_->gold : 0;
    exp_->setProgress(record.exp, needed);
    cost_->setString("升级消耗金币：" + std::to_string(price));
    showCoins();
    expInBag_ = getExpInBag();
    const bool canAdvance = record.exp + expInBag_ >= needed;
    ui::setWhyGrey(*advance_, isLast() || !canAdvance, isLast() ? "" : "升阶丹不足");
    const bool isDiscounted = row_ && isDiscountDay(*row_);
    quick_->setString(isDiscounted ? "8折进阶" : "一键购买");
    const int missing = isLast() ? 0 : isDiscounted ? countMissing() : countToBuy();
    ui::setWhyGrey(*quick_, !missing, isLast() ? "" : record.exp < needed ? "升阶丹已足" : "经验已足");
    showPrice(missing, isDiscounted);
    const auto powerOf = [this](int order) {
        const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system_, order)];
        return look ? look->combatPower : 0;
    };
    const int more = powerOf(next) - powerOf(record.order);
    gain_->setString(more > 0 ? "战斗力 +" + std::to_string(more) : "");
    gainBand_->setVisible(more > 0);
    pointTheWay(canAdvance);
}

/// What the second button pays for, and how much.
void RoleStrongerUpgradeView::showPrice(int missing, bool isDiscounted) {
    const auto* offer = row_ && !isDiscounted ? gameconfig::shop3[row_->goodsId] : nullptr;
    const bool isKnown = missing && (offer || isDiscounted);
    price_->setVisible(isKnown);
    layout_.place(*price_, offer ? "price" : "lonePrice");
    bought_->setString(isKnown && offer ? std::string(offer->goodName) + " x " + std::to_string(missing) : "");
    if (!isKnown) return;
    if (offer) price_->show(ShopPrice::typeOf(offer->currency), ShopPrice::total(*offer, missing));
    else price_->show(Money::Gold, getDiscountPrice());
}

void RoleStrongerUpgradeView::showCoins() {
    const int64_t owned = myRole().attr.silver + myRole().attr.silver_bind;
    owned_->setString("当前拥有金币：" + std::to_string(owned));
    owned_->setColor(!row_ || owned >= row_->gold ? ui::color::yellow : ui::color::red);
}

void RoleStrongerUpgradeView::pointTheWay(bool canAdvance) {
    UIButton* target = isLast() ? nullptr : canAdvance ? advance_ : offer_.isDue() ? quick_ : nullptr;
    if (std::exchange(guided_, target) == target && target) return;
    for (UIButton* button : {advance_, quick_}) SystemGuideModule::removeGuideOnViewChild(button);
    SystemGuideModule::addGuideOnViewChild(
        target,
        {.text = canAdvance ? "开始进阶" : offer_.getText(), .dir = GuideTip::Dir::AboveLeft, .touchDismiss = true});
}

int64_t RoleStrongerUpgradeView::getMissingExp() const {
    const auto* record = myRole().getEquipUpgradeInfos(system_);
    return row_ && record ? std::max<int64_t>(0, row_->needExp - record->exp) : 0;
}
int64_t RoleStrongerUpgradeView::getExpInBag() const {
    int64_t all = 0;
    for (const GoodsModel* pills : pillsFor(row_)) all += int64_t(pills->itemConfig->reserveField) * pills->p_goods.num;
    return all;
}

/// Hundreds of experience that the order still lacks: one pill each.
int RoleStrongerUpgradeView::countMissing() const { return int((getMissingExp() + 99) / 100); }
/// Nobody pays for what he has in his bag.
int RoleStrongerUpgradeView::countToBuy() const {
    return int((std::max<int64_t>(0, getMissingExp() - getExpInBag()) + 99) / 100);
}

/// What the bar still lacks comes out of his bag.
void RoleStrongerUpgradeView::advance() {
    if (RoleController::advancing().isWaiting()) return;
    int64_t missing = getMissingExp();
    for (const GoodsModel* pills : pillsFor(row_)) {
        if (missing <= 0) break;
        const int64_t each = pills->itemConfig->reserveField;
        const int64_t count = std::min<int64_t>(pills->p_goods.num, (missing + each - 1) / each);
        missing -= count * each;
        BagController::useGoods(*pills, {.count = int(count)});
    }
    RoleController::sendDoEquipUpgrade(system_, RoleController::AdvanceBy::Experience);
}

int64_t RoleStrongerUpgradeView::getDiscountPrice() const { return int64_t(countMissing()) * row_->gold_exp; }

void RoleStrongerUpgradeView::buyMissing() {
    if (isLast()) return NotifyOnScreen::add("已进阶到最高级");  // nothing would use what he pays for
    const auto* offer = row_ ? gameconfig::shop3[row_->goodsId] : nullptr;
    if (!offer) return;
    const int missing = countToBuy();
    if (!missing) return NotifyOnScreen::add("亲，请您先进阶");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                              OpenGoodsBuy{.data = *offer, .isBind = true, .num = missing, .limitNum = missing});
}

void RoleStrongerUpgradeView::askForGold() {
    if (isLast()) return NotifyOnScreen::add("已进阶到最高级");
    const int64_t gold = getDiscountPrice();
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [system = system_] {
                                           RoleController::sendDoEquipUpgrade(system, RoleController::AdvanceBy::Gold);
                                       }}},
                         .text = "是否花费" + std::to_string(gold) +
                                 "元宝，8折一键进阶？<br/><font color='#ff7562'>（开服活动内有效）</font>",
                         .silence = AlertView::Silence::Ignore});
}

MODULE(roleUpgrade) { Dispatcher::addEventListener(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, openClose); }
