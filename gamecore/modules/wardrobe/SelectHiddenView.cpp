#include "gamecore/modules/wardrobe/SelectHiddenView.h"

#include "gameconfig/loadPosition.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"

SelectHiddenView::SelectHiddenView() {
    constexpr float kRow = 46, kWide = 184, kHead = 58;
    const float high = kHead + kRow * float(WardrobeModel::kLooks.size()) + 18;
    setContentSize({kWide, high});
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = [this] { removeSelf(); }}), -2);
    addChild(ui::newShadow(getContentSize()), -2);
    addChild(ui::new9Spr("#common/new_alertbg.png", getContentSize()), getBox().center(), -1);
    addChild(ui::newCaption("勾选即可隐藏", 22), {kWide / 2, high - 30});
    addChild(ui::new9Spr("#common/line.png", {kWide - 30, 2}), {kWide / 2, high - kHead + 4});
    float y = high - kHead + kRow / 2 - 4;
    for (const int place : WardrobeModel::kLooks) {
        const auto* slot = gameconfig::loadPosition[place];
        auto* box =
            addChild(make<CheckBoxButton>(CheckBoxButton::Options{.caption = std::string(slot ? slot->name : "")}),
                     {40, y -= kRow});
        box->setAnchorPoint({0, 0.5f});
        box->setName("hide" + std::to_string(place));
        box->onClick([place](bool hides) { WardrobeController::sendShown(place, !hides); });
        boxes_[place] = box;
    }
}

void SelectHiddenView::onEnter() {
    BaseLayer::onEnter();
    WardrobeModel::getInstance().registerModelChanged(scope, &WardrobeModel::hidden, [this] { refresh(); });
    refresh();
}

void SelectHiddenView::refresh() {
    for (const auto& [place, box] : boxes_) box->setSelected(WardrobeModel::getInstance().hidden.contains(place));
}
