#include "gamecore/common/goods/MaterialItem.h"

#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ui.h"

MaterialItem::MaterialItem(int typeid_, int64_t need, float scale)
    : BaseLayer({.enabled = false}), type_(typeid_), need_(need) {
    constexpr float kSize = GoodsItem::kSize;
    setContentSize({kSize, kSize});
    setAnchorPoint({0.5f, 0.5f});
    setScale(scale);
    item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), {kSize / 2, kSize / 2});
    count_ = addChild(make<CountTag>(), 1);
    count_->setCellScale(scale);
    refresh();
}

void MaterialItem::setNeed(int typeid_, int64_t need) {
    const bool other = std::exchange(type_, typeid_) != typeid_;
    need_ = need;
    if (other && isOnScreen()) observe();
    refresh();
}

void MaterialItem::tellCountIn(Label& beside) {
    beside_ = &beside;
    refresh();
}

bool MaterialItem::isEnough() const { return BagModel::getInstance().getGoodsNumByTypeId(type_) >= need_; }

void MaterialItem::onEnter() {
    observe();
    refresh();
}

void MaterialItem::observe() {
    bag_.end();
    if (type_)
        BagModel::getInstance().getKindOfGoodsModelByTypeid(type_).registerModelChanged(bag_, &GoodsModel::p_goods,
                                                                                        [this] { refreshSoon(); });
}

void MaterialItem::refresh() {
    item_->setGoods({.typeid_ = type_});
    const bool isShort = type_ && !isEnough();
    item_->setGrey(isShort);
    item_->setNotShowEff(isShort);
    count_->setVisible(type_ != 0 && !beside_);
    if (beside_) beside_->setVisible(type_ != 0);
    if (!type_) return;
    const std::string count =
        GameUtil::expToOther(BagModel::getInstance().getGoodsNumByTypeId(type_)) + "/" + GameUtil::expToOther(need_);
    const Color color = isEnough() ? ui::color::green : ui::color::red;
    if (beside_) beside_->setString(count), beside_->setColor(color);
    else count_->setCount(count), count_->setColor(color);
}
