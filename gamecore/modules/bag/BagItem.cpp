#include "gamecore/modules/bag/BagItem.h"

#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/modules/bag/BagModel.h"

BagItem::BagItem(Place place) : BagItem(place, BagModel::getInstance()) {}
BagItem::BagItem(Place place, CellStore& store) : GoodsItem(nullptr), place_(place), store_(store) {}

void BagItem::onEnter() {
    GoodsItem::onEnter();
    const auto follow = [this] {
        if (isLocked()) refreshSoon();
    };
    BagModel::getInstance()
        .getKindOfGoodsModelByTypeid(store_.extension.item)
        .registerModelChanged(scope, &GoodsModel::p_goods, follow);
}

void BagItem::show(GoodsModel* goods, int position) {
    position_ = position;
    setModel(goods);
}

bool BagItem::isLocked() const { return position_ > store_.getOpenedCells(); }

void BagItem::isTouchEnable() {
    const bool movable = hasGoods() && place_ == Place::Cell;
    options_.clickEnable = hasGoods() || (isLocked() && place_ == Place::Cell);
    options_.isShowNum = hasGoods();
    options_.dragEnable = movable;
}

std::string BagItem::getImgPath() const {
    if (hasGoods()) return GoodsItem::getImgPath();
    return isLocked() ? "#common/lockItem.png" : "";
}

void BagItem::createAndRemove() {
    GoodsItem::createAndRemove();
    const bool better = hasGoods() && getModel()->isEquipGoods() && getModel()->p_goods.current_endurance != 0 &&
                        GameUtil::isHaveBestEquip(*getModel());
    if (better) addUpRocketSpr();
    else removeUpRocketSpr();
    // the extension items in the bag are enough for this cell
    const bool opens = place_ == Place::Cell && isLocked() && position_ <= store_.getLastPosByExtend();
    if (opens == bool(openGridAnimation_)) return;
    if (opens)
        openGridAnimation_ = AnimationManager::showEffect(this, {.id = "open_grid", .at = {kSize / 2, 0}, .z = 4});
    else std::exchange(openGridAnimation_, nullptr)->removeSelf();
}

void BagItem::clickedHandler() {
    if (hasGoods()) GoodsTip::showGoodsTip(getModel());
    else if (isLocked() && place_ == Place::Cell) offerExtension();
}

void BagItem::offerExtension() const {
    const int cells = position_ - store_.getOpenedCells();
    const auto cost = store_.getOpenGridCost(cells);
    // he may have got some of them meanwhile
    const auto open = [cell = position_, &store = store_] {
        if (const int locked = cell - store.getOpenedCells(); locked > 0) store.askToOpen(locked);
    };
    ui::createAlertView({.btns = {{}, {.action = open}},
                         .text = "立即扩展" + std::to_string(cells) + "格子,<br/>将消耗" + std::to_string(cost.items) +
                                 store_.extension.name + "或者花费" + std::to_string(cost.gold) +
                                 "元宝<br/><font color='#ff7562' size='19'>(完成每日充值即可免费领取" +
                                 store_.extension.asGift + "哦！)</font>",
                         .silence = AlertView::Silence::Ignore});
}
