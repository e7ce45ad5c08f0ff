/*
 * Lays out the parts common to shop cards, and fits the name to the width left for it whenever
 * goods are shown.
 */
#include "gamecore/modules/shop/ShopCard.h"

#include "gamecore/ui/ui.h"

ShopCard::ShopCard(Layout& layout, Options o) : Node(o.size) {
    layout.add(this, ui::new9Spr("#common/smallBj.png", {o.size.width - 8, o.size.height - 6}), "back");
    icon_ = layout.add(this, make<GoodsItem>(nullptr, std::move(o.icon)), "icon");
    name_ = layout.add(this, ui::newLabel("", {.size = o.nameSize}), "name", {o.nameCentered ? 0.5f : 0, 0.5f});
    // Needs the name's place from the layout: on a card 292 wide with the name at 100, 174 are
    // left.
    room_ = o.size.width - 18 - (o.nameCentered ? 10 : name_->getPosition().x);
}

void ShopCard::showGoods(const p_goods& goods, const std::string& name) {
    icon_->setGoods(goods);
    const auto* item = icon_->getModel()->itemConfig;
    name_->setString(name);
    name_->setColor(ui::goodsColor(item ? item->color : 0));
    // A name 348 wide in a room of 174 is halved; a short one is never enlarged. The inner max()
    // avoids dividing by zero for an empty name.
    name_->setScale(std::min(1.f, room_ / std::max(1.f, name_->getContentSize().width)));
}
