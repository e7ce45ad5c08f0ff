/*
 * Shows a child on a stage with its name and level above and its gear in two columns at the sides.
 * The constructor gives each slot the number of its place; updateView() uses that number to find
 * what the child wears there, then dresses the figure.
 */
#include "gamecore/modules/children/ChildFigure.h"

#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/role/RoleEquipItem.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {
/// Toys are not carried around.
class ToySlot : public RoleEquipItem {
public:
    explicit ToySlot(GoodsModel& slot) : RoleEquipItem(slot, true) { options_.dragEnable = false; }
};
}  // namespace

ChildFigure::ChildFigure(Size size) : BaseLayer({.enabled = false}) {
    constexpr float kSide = 52, kTop = 82;
    setContentSize(size);
    const float scale = size.height / 372;  // the head is in the ring of the hall behind
    stage_ = addChild(make<HeroStage>(size, scale, Vec2{80, -35}), getBox().center(), -2);
    stage_->furnish(Stage::kSpring);
    // Spreads three rows between the top and bottom margins. At a height of 372 the step is 119,
    // and the rows lie at 290, 171 and 52.
    const float step = (size.height - kTop - kSide) / 2;
    for (int i = 0; i < int(slots_.size()); ++i) {
        // Must be set before the first updateView(), which reads the place back from the slot.
        slots_[size_t(i)].setGoods({.loadposition = ChildGear::kFirst + i});
        addChild(make<ToySlot>(slots_[size_t(i)]),
                 {i % 2 ? size.width - kSide : kSide, size.height - kTop - step * float(i / 2)});
    }
    name_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"", ui::color::def}, {""}},
                                      MultiLabel::Options{.fontSize = 22, .stroke = 2}),
                     {size.width / 2, size.height - 24});
    name_->setAnchorPoint({0.5f, 0.5f});
}

void ChildFigure::updateView(const p_child& child) {
    name_->setString(child.children_name, 1);
    name_->setString(" LV." + std::to_string(child.children_level), 2);
    // An empty place also returns a record with its number, so the slot can still be looked up for
    // the next child.
    for (GoodsModel& slot : slots_)
        slot.setGoods(ChildGear::getPgoodsByLoadposition(&child, slot.p_goods.loadposition));
    stage_->show(child.children_sex, ChildrenModel::getChildrenSkin(child));
}
