/*
 * Lists the artifacts that may be shared with one chosen player and sends the choice to the
 * server. Entering registers the listeners and then asks for the list; the answer arrives through
 * the model's shareable, which triggers refresh. A tap remembers the type and opens its card, and
 * the share event that follows ends in share. Until an answer has come, an empty list is not
 * reported as having nothing to share.
 */
#include "gamecore/modules/horcrux/HorcruxShareView.h"

#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/ui.h"
#include "proto/horcrux.h"

// The frame for the grid, and a lower one for the sentence that replaces it.
static constexpr Size kFull{470, 500}, kNothing{470, 340};
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

HorcruxShareView::HorcruxShareView(const Somebody& who)
    : BasePanel({.style = 3, .size = kFull, .title = "分享魂器"}), role_(who.role_id) {
    model().shareable.clear();  // another player's
    const Rect inner = getInner();
    const float middle = getContentSize().width / 2;
    page_ = addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    grid_ = addChild(make<GoodsGrid>(GoodsGrid::Options{.viewSize = {432, 338},
                                                        .tap =
                                                            [this](GoodsModel& goods) {
                                                                chosen_ = goods.p_goods.typeid_;
                                                                GoodsTip::showGoodsTip(&goods, {.noCompare = true});
                                                            },
                                                        .dress = [](GoodsItem& item) { item.forceShowCategory(); }}),
                     {inner.x + 14, inner.top() - 12 - 338});
    nothing_ = addChild(ui::newNothing("当前没有可分享的魂器", "#nothing/bag.png"), inner.center(), 3);
    hint_ = addChild(ui::new9Spr("#common/smallBj.png", {432, 52}), {middle, inner.y + 40});
    hint_->addChild(ui::newLabel("点击对应魂器即可分享", {.size = 20, .color = ui::color::def}),
                    hint_->getBox().center());
}

void HorcruxShareView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &HorcruxModel::shareable, [this] {
        hasCome_ = true;
        refresh();
    });
    // the card names it by its id, or not at all when this is what was chosen here
    Dispatcher::addEventListener(scope, EventType::M_HORCRUX_SHARE, [this](int64_t id) {
        // An id of 0, or one that is not in the list, leaves the earlier choice as it is. A match
        // is turned into its type, as share works by type.
        for (const p_goods& goods : model().shareable)
            if (id && goods.id == id) chosen_ = goods.typeid_;
        share(chosen_);
    });
    // Draws the waiting page before the request goes out; hasCome_ is still false, so the grid's
    // layout is kept.
    refresh();
    ProtoManager::send(m_hunqi_share_list_tos{.role_id = role_});
}

void HorcruxShareView::refresh() {
    // A copy, so that sorting it and clearing the holes below don't touch the model's list.
    std::vector<p_goods> all = model().shareable;
    std::ranges::sort(all, HorcruxModel::comesBefore, &p_goods::typeid_);
    for (p_goods& goods : all) goods.loadposition = 0;
    const bool isEmpty = hasCome_ && all.empty();
    nothing_->setVisible(isEmpty);
    fit(isEmpty);
    for (Node* part : {static_cast<Node*>(grid_), hint_}) part->setVisible(!isEmpty);
    grid_->setGoods(GoodsList(std::move(all)));
}

/// A large frame would promise more than a sentence.
void HorcruxShareView::fit(bool isEmpty) {
    // The frame changes first, because getInner and the positions taken from it depend on the new
    // size.
    fitTo(isEmpty ? kNothing : kFull);
    const Rect inner = getInner();
    page_->setContentSize({inner.width, inner.height});
    for (Node* part : {page_, nothing_}) part->setPosition(inner.center());
}

// Refuses with a message in turn: nothing to share, no player, nothing chosen. The first comes
// before the others because no choice could help there.
void HorcruxShareView::share(int type) {
    if (model().shareable.empty()) return NotifyOnScreen::add("当前没有可分享的魂器");
    if (!role_) return NotifyOnScreen::add("分享角色不存在");
    if (!type) return NotifyOnScreen::add("请选择要分享的魂器");
    // What goes out as goods_id is the type, not the id of the single artifact.
    ProtoManager::send(m_hunqi_copy_share_tos{.role_id = role_, .goods_id = type});
}
