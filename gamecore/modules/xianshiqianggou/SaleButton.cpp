#include "gamecore/modules/xianshiqianggou/SaleButton.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/ui/ui.h"

Owned<SaleButton> SaleButton::newFor(std::string_view key, std::function<void()> ended) {
    const HudEntry* entry = HudEntries::find(key);
    if (!entry || !entry->isOpen() || !entry->isThere()) return nullptr;
    return make<SaleButton>(*entry, std::move(ended));
}

SaleButton::SaleButton(const HudEntry& entry, std::function<void()> ended)
    : Node(Size{80, 88}), entry_(entry), ended_(std::move(ended)) {
    button_ = addChild(ui::newCustomButton({"#peiYang/sale.png"}), {40, 56});
    button_->onClick([this] { entry_.open(); });
    left_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::green}), {40, 12});
}

void SaleButton::onEnter() {
    TimerManager::every(scope, 1, [this](float) { refresh(); });
    refresh();
}

void SaleButton::refresh() {
    const auto& end = HudEntries::feature(entry_.key).endTime;
    const int64_t at = end ? end() : 0, left = at - GameGlobal().serverTime;
    if (!at || !isVisible()) return;  // not told yet, or over
    left_->setString(left > 0 ? XianShiQiangGouModel::getTimeText(left) : "");
    if (left > 0) return;
    button_->enable(false);
    setVisible(false);
    if (ended_) ended_();
}
