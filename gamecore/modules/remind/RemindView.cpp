/*
 * Builds the small reminder card and decides how long it stays. A timer hides it wherever offers
 * may not show and adds up only the time it was visible. The close button, the open button and
 * that timer all pass through close(), which marks the kind as read; the controller removes the
 * view directly, and then it stays unread.
 */
#include "gamecore/modules/remind/RemindView.h"

#include "engine/node/Action.h"
#include "gameconfig/item_kind_name.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{320, 166};

RemindView::RemindView(int kind, int typeId, std::function<void()> open) : kind_(kind) {
    setContentSize(kSize);
    // The lower right corner is the anchor, so the place given by the controller is where that
    // corner lies.
    setAnchorPoint({1, 0});
    Layout layout("RemindView");
    addChild(ui::new9Spr("#common/tipsPanelClose.png", kSize), getBox().center(), -1);
    layout.add(this, make<GoodsItem>(p_goods{.typeid_ = typeId, .num = 1}, GoodsItem::Options{}), "icon");
    // A kind without a row still gets its text, just without a name.
    const auto* name = gameconfig::item_kind_name[kind];
    layout.add(this,
               ui::newLabel(std::string(name ? name->name : "") + "可升级", {.size = 22, .color = ui::color::gold}),
               "text");
    layout.add(this, ui::newGreenButton("开始升级", {140, 46}), "open", {0.5f, 0.5f})
        ->onClick([this, open = std::move(open)] {
            close();
            open();
        });
    quiet_ = layout.add(
        this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "10分钟内不再提醒", .fontSize = 17}), "quiet");
    layout.add(this, ui::newCloseButton(), "closeBtn", {0.5f, 0.5f})->onClick([this] { close(); });
}

void RemindView::close() {
    Reminders::read(kind_);
    removeSelf();
}

void RemindView::onEnter() {
    GameMusicManager::playOpenSound("sjts");
    setScale(0.3f);
    runAction(action::scaleTo(0.25f, 1, Ease::BackOut));
    constexpr float kUntilRead = 20;  // who fights on has seen it and wants his view back
    // Set once before the timer's first turn, or the card would flash up where it may not show.
    setVisible(OfferCard::mayOffer());
    TimerManager::every(scope, 0.2f, [this](float since) {
        setVisible(OfferCard::mayOffer());  // a quest shows its rewards there, a window has its buttons
        // Visibility is tested first, so hidden turns add nothing to seen_.
        if (isVisible() && (seen_ += since) >= kUntilRead) close();
    });
}
// Read on leaving, so the tick counts however the view goes, also when a fight or a window removes
// it.
void RemindView::onExit() {
    if (quiet_->isSeleted()) Reminders::silence(kind_);
}
