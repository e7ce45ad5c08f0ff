/*
 * Lists the places whose looks can be hidden, each with a tick box and a word for its state. A
 * click changes the word at once and sends the wish to the server. Whenever the model's hidden set
 * is reported as changed, refresh sets all rows from it again, which also undoes a tick that was
 * refused.
 */
#include "gamecore/modules/wardrobe/SelectHiddenView.h"

#include "gameconfig/loadPosition.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"

SelectHiddenView::SelectHiddenView() {
    constexpr float kRow = 60, kHead = 62, kRim = 14;  // as large as the page that it lies on: he stays in sight
    constexpr Size kPage{316, 500};
    setContentSize(kPage);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = [this] { removeSelf(); }}), -2);
    addChild(ui::newShadow(kPage), -2);
    addChild(ui::new9Spr("#common/new_alertbg.png", kPage), getBox().center(), -1);
    addChild(ui::newCaption("勾选即可隐藏", 24), {kPage.width / 2, kPage.height - 34});
    // Half a row above the first row's middle: y starts at 468, the first row stands at 408 and
    // the seventh at 48.
    float y = kPage.height - kHead + kRow / 2;
    for (const int place : WardrobeModel::kLooks) {
        // A place without a row in the table keeps its box, with an empty caption.
        const auto* slot = gameconfig::loadPosition[place];
        y -= kRow;
        addChild(ui::new9Spr("#common/smallBj.png", {kPage.width - 2 * kRim, kRow - 4}), {kPage.width / 2, y}, -1);
        auto* box = addChild(make<CheckBoxButton>(CheckBoxButton::Options{
                                 .caption = std::string(slot ? slot->name : ""), .fontSize = 22}),
                             {2 * kRim, y});
        box->setAnchorPoint({0, 0.5f});
        box->setName("hide" + std::to_string(place));
        Label* state = addChild(ui::newLabel("", {.size = 19}), {kPage.width - 2 * kRim, y});
        state->setAnchorPoint({1, 0.5f});
        rows_[place] = {box, state};
        box->onClick([this, place](bool hides) {
            tell(place, hides);
            // The box says hidden but the message says shown, hence the negation.
            WardrobeController::sendShown(place, !hides);
        });
    }
}

void SelectHiddenView::tell(int place, bool hides) {
    Label* state = rows_[place].state;
    state->setString(hides ? "已隐藏" : "显示中");
    state->setColor(hides ? ui::color::grey : ui::color::green);
}

void SelectHiddenView::onEnter() {
    BaseLayer::onEnter();
    WardrobeModel::getInstance().registerModelChanged(scope, &WardrobeModel::hidden, [this] { refresh(); });
    // The state labels were built empty, so they need this first filling.
    refresh();
}

void SelectHiddenView::refresh() {
    for (const auto& [place, row] : rows_) {
        // The set holds only hidden places; one that is missing from it counts as shown.
        const bool hides = WardrobeModel::getInstance().hidden.contains(place);
        row.box->setSelected(hides);
        tell(place, hides);
    }
}
