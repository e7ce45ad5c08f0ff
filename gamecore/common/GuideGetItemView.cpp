/*
 * Shows a window with the ways to get something, each a row of sign, words and button, or closes
 * it again. The close handler and the row buttons only dispatch an event marked as closing;
 * openClose() is what pushes and pops the window.
 */
#include "gamecore/common/GuideGetItemView.h"

#include "gamecore/ui/ui.h"

static void close() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItems{{.close = true}, {}});
}

static const char* pictureOf(GuideGetItems::By by) {
    switch (by) {
        case GuideGetItems::By::Buying:
            return "#common/way_buy.png";
        case GuideGetItems::By::JoiningIn:
            return "#common/way_join.png";
        default:
            return "#common/way_fight.png";
    }
}

GuideGetItemView::GuideGetItemView(const std::vector<GuideGetItems::Way>& items)
    : BasePanel({.style = 4, .size = {610, 300}, .title = "#common/fontTips.png", .bgImg = "#common/panel3.png"}) {
    // a few ways share the height: a single one stands large in the middle
    constexpr float kFoot = 16, kRoom = 214, kGap = 6, kWide = 574, kLargest = 118;
    // One way gets a row of 118 and a sign of 84, three get about 65 and 57. The least divisor of
    // 1 covers an empty list.
    const float middle = getContentSize().width / 2, share = kRoom / float(std::max<size_t>(1, items.size())),
                high = std::min(kLargest, share - kGap), face = std::min(84.f, high - 8),
                left = middle - kWide / 2 + 12;
    // Starts half a share above the room, as the loop steps down first: a single row lands at 337
    // - 214 = 123, the middle.
    float y = kFoot + kRoom + share / 2;
    for (const auto& way : items) {
        y -= share;
        addChild(ui::new9Spr("#common/celBg1_1.png", {kWide, high}), {middle, y}, -1);
        if (Node* sign = addChild(ui::newSpr(pictureOf(way.by)), {left + face / 2, y})) sign->setScale(face / 84);
        addChild(ui::newLabel(way.desc, {.size = items.size() == 1 ? 26.f : 22.f, .color = ui::color::def}),
                 {left + face + 14, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newBlueButtonSmall(way.btnName, {112, std::min(48.f, high - 8)}), {520, y})
            ->onClick([fn = way.callback] {
                // A way without a callback merely closes the window.
                if (fn) fn();
                close();
            });
    }
}

void GuideGetItemView::onCloseClickedHandler() { close(); }

// While it is shown any call pops it, whatever was asked. A closing request without a window does
// nothing, so closing twice opens nothing.
void GuideGetItemView::openClose(const GuideGetItems& how) {
    if (auto* shown = PanelManager::getView<GuideGetItemView>()) PanelManager::popView(shown);
    else if (!how.close) PanelManager::push(make<GuideGetItemView>(how.items));
}
