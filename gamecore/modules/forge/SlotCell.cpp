/*
 * Draws one gear slot as an item cell with a level number to its left or right. The two come from
 * different places: refresh reads the worn piece from the role, while the owner passes the level
 * and the selection through show. A change to the piece worn on entry leads to a redraw.
 */
#include "gamecore/modules/forge/SlotCell.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

SlotCell::SlotCell(int slot, bool levelAtRight, std::function<void()> choose)
    : BaseLayer({.enabled = false}), slot_(slot) {
    constexpr float kSize = GoodsItem::kSize, kLevel = 56;
    const Vec2 middle{levelAtRight ? kSize / 2 : kLevel + kSize / 2, kSize / 2};
    setContentSize({kSize + kLevel, kSize});
    // The anchor is the item's middle as a share of the full width. With a kSize of 84, the level
    // at the right gives 42 / 140 = 0.3, and at the left 98 / 140 = 0.7.
    setAnchorPoint({middle.x / (kSize + kLevel), 0.5f});  // it stands where its item stands
    // none of them shines but the chosen one
    item_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true,
                                                                   .notShowEff = true,
                                                                   .clickCallback = [choose](auto&) { choose(); }}),
                     middle);
    // both rings look alike, and both bracelets
    const int picture = slot == 108 || slot == 110 ? slot - 1 : slot;
    // Slots 108 and 110 borrow the pictures of 107 and 109.
    hint_ = addChild(ui::newSpr("#role/" + std::to_string(picture) + ".png"), middle, 1);
    hint_->setOpacity(130);
    // dusk behind the number, without an edge: white wings may reach there
    addChild(ui::newSpr("#common/shadow.png"), {levelAtRight ? kSize + 22 : kLevel - 22, kSize / 2}, -1)
        ->setScale(0.68f, 0.48f);
    level_ = addChild(ui::newLabel("", {.size = 24, .color = ui::color::green, .stroke = 2}),
                      {levelAtRight ? kSize + 4 : kLevel - 4, kSize / 2}, 2);
    level_->setAnchorPoint({levelAtRight ? 0.f : 1.f, 0.5f});
}

void SlotCell::flash(std::string_view effect, Node& light) {
    // The light is a node of its own, so the point goes from the item to the screen and from there
    // into the light's coordinates.
    const Vec2 foot = light.fromScreen(item_->toScreen()({40, 10}));
    AnimationManager::showEffect(&light, {.id = std::string(effect), .at = foot, .loop = false});
}

void SlotCell::onEnter() {
    if (GoodsModel* worn = myRole().getEquipsByLoadPosition(slot_))
        worn->registerModelChanged(scope, &GoodsModel::p_goods, [this] { refreshSoon(); });
    refresh();
}

void SlotCell::refresh() {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(slot_);
    p_goods piece = worn ? worn->p_goods : p_goods{};
    // Only the copy is changed; the worn piece keeps its position.
    piece.loadposition = 0;  // its levels stand beside the cell
    item_->setGoods(piece);
    // An id of 0 stands for an empty slot, which shows the picture of what belongs there.
    if (hint_) hint_->setVisible(piece.id == 0);
}

void SlotCell::show(int level, bool chosen) {
    level_->setString("+" + std::to_string(level));
    level_->setColor(level > 0 ? ui::color::green : ui::color::grey);
    if (chosen) item_->addSelectEff();
    else item_->removeSelectEff();
}
