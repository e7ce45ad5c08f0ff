#include "gamecore/common/GuideGetItemView.h"

#include "gamecore/ui/ui.h"

static void close() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItems{{.close = true}, {}});
}

GuideGetItemView::GuideGetItemView(const std::vector<GuideGetItems::Way>& items)
    : BasePanel({.style = 4, .size = {610, 300}, .title = "#common/fontTips.png"}) {
    float y = getContentSize().height - 70;
    for (const auto& way : items) {
        y -= 56;
        addChild(ui::new9Spr("#common/celBg1_1.png", {574, 52}), {getContentSize().width / 2, y + 20}, -1);
        addChild(ui::newLabel(way.desc, {.size = 22, .color = ui::color::plain}), {38, y + 20})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newBlueButtonSmall(way.btnName, {112, 42}), {522, y + 20})->onClick([fn = way.callback] {
            if (fn) fn();
            close();
        });
    }
}

void GuideGetItemView::onCloseClickedHandler() { close(); }

void GuideGetItemView::openClose(const GuideGetItems& how) {
    if (auto* shown = PanelManager::getView<GuideGetItemView>()) PanelManager::popView(shown);
    else if (!how.close) PanelManager::push(make<GuideGetItemView>(how.items));
}
