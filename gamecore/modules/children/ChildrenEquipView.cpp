/*
 * Lays out the gear page of the children's window: a child's figure, a grid of the gear in the bag
 * and buttons that lead to other windows. The constructor builds the fixed parts once. After that
 * refresh fills the grid from ChildGear and hands over to ChildPage, while showChild passes a
 * child to the figure. Other windows are reached through Dispatcher events, so the page needs none
 * of their classes.
 */
#include "gamecore/modules/children/ChildrenEquipView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/children/ChildFigure.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/ui/ui.h"

ChildrenEquipView::ChildrenEquipView(Size room) : ChildPage(room, "ChildrenEquipView") {
    constexpr int kHelp = 153;
    constexpr std::string_view kHunt = "OPEN_CLOSE_FIND_TREASURE_VIEW";
    figure_ = layout_.add(this, make<ChildFigure>(Size{452, room.height}), "figure", Vec2{0.5f, 0.5f});
    layout_.add(this, ui::newPage({332, room.height}), "back", -2);
    layout_.add(this, ui::newCaption("子女装备", 26), "caption");
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    grid_ =
        layout_.add(this,
                    make<GoodsGrid>(GoodsGrid::Options{.viewSize = {266, 266},
                                                       .columns = 3,
                                                       .gap = 10,
                                                       .tap =
                                                           [](GoodsModel& piece) {
                                                               // A model whose goods id is 0 opens no tip.
                                                               if (piece.p_goods.id)
                                                                   GoodsTip::showGoodsTip(&piece, {.noCompare = true});
                                                           }}),
                    "grid");
    layout_.add(this, ui::newLabel("需卸下装备才能进阶", {.size = 17, .color = ui::color::plain}), "hint");
    // The event goes out with a default ItemWindow, so this page names no piece to show first.
    layout_.add(this, ui::newRedSmallButton("装备进阶", {136, 46}), "grow")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW, ItemWindow{});
    });
    // The button is made only if something listens for this name while the page is being built; a
    // listener added later brings no button to a page already made.
    if (Dispatcher::hasListener(kHunt))
        layout_.add(this, ui::newBlueButtonSmall("获取装备", {136, 46}), "get")->onClick([kHunt] {
            Dispatcher::openByName(kHunt);
        });
}

void ChildrenEquipView::refresh() {
    grid_->setGoods(ChildGear::getChildrenEquipListInBag());
    ChildPage::refresh();
}
void ChildrenEquipView::showChild(const p_child& child) { figure_->updateView(child); }
