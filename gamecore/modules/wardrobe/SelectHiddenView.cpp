#include "gamecore/modules/wardrobe/SelectHiddenView.h"

#include "gameconfig/loadPosition.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

SelectHiddenView::SelectHiddenView() {
    constexpr float kRow = 44, kWide = 148, kHead = 54;
    const float high = kHead + kRow * float(WardrobeModel::kLooks.size()) + 12;
    setContentSize({kWide, high});
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = [this] { removeSelf(); }}), -2);
    addChild(ui::new9Spr("#common/infoBj.png", getContentSize()), getBox().center(), -1);
    addChild(ui::newLabel("勾选即可隐藏", {.size = 20, .color = ui::color::def}), {kWide / 2, high - 26});
    addChild(ui::new9Spr("#common/line.png", {kWide - 30, 2}), {kWide / 2, high - kHead + 4});
    float y = high - kHead + kRow / 2 - 4;
    for (const int place : WardrobeModel::kLooks) {
        const auto* slot = gameconfig::loadPosition[place];
        auto* box =
            addChild(make<CheckBoxButton>(CheckBoxButton::Options{.caption = std::string(slot ? slot->name : "")}),
                     {22, y -= kRow});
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
