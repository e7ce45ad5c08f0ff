#include "gamecore/modules/role/RoleEquipItem.h"

#include "gameconfig/loadPosition.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/ui/ui.h"

/// The picture of what belongs into a slot, or nothing; both rings look alike, and both bracelets.
static std::string hintPicture(int position) {
    if ((position < 101 || position > 110) && (position < 921 || position > 930)) return {};
    if (position == 108 || position == 110) --position;
    return "#role/" + std::to_string(position) + ".png";
}

RoleEquipItem::RoleEquipItem(GoodsModel& slot, bool isOwn)
    : GoodsItem(&slot, {.clickEnable = true, .dragEnable = isOwn}), isOwn_(isOwn) {}

void RoleEquipItem::isTouchEnable() {
    const auto* slot = gameconfig::loadPosition[getModel()->p_goods.loadposition];
    options_.clickEnable = isWorn() || (slot && slot->isNeedClick);
}

void RoleEquipItem::createAndRemove() {
    GoodsItem::createAndRemove();
    if (hint_) std::exchange(hint_, nullptr)->removeSelf();
    if (isWorn()) return;
    const int position = getModel()->p_goods.loadposition;
    if (const std::string picture = hintPicture(position); !picture.empty()) {
        hint_ = addChild(ui::newSpr(picture), {kSize / 2, kSize / 2});
        if (hint_) hint_->setOpacity(90);
    } else if (const auto* slot = gameconfig::loadPosition[position]) {
        hint_ = addChild(ui::newLabel(std::string(slot->name), {.size = 20, .color = ui::color::tabOff}),
                         {kSize / 2, kSize / 2});
    }
}

void RoleEquipItem::clickedHandler() {
    if (isWorn()) return GoodsTip::showGoodsTip(getModel(), {.hideButtons = !isOwn_, .noCompare = true});
    if (const auto* slot = gameconfig::loadPosition[getModel()->p_goods.loadposition];
        slot && !slot->click_text.empty())
        NotifyOnScreen::add(std::string(slot->click_text));
}
