/*
 * Shows a change of combat power as a plate whose number runs up to the full amount, rests for a
 * moment and removes itself. The constructor sizes the plate, builds the pictures and starts the
 * actions; while the number runs, show() writes each value to both labels and moves the arrow
 * along.
 */
#include "gamecore/modules/systemGlobal/PowerPanel.h"

#include "engine/node/Action.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/modules/systemGlobal/RoleFeedback.h"
#include "gamecore/ui/ui.h"

PowerPanel::PowerPanel(int64_t change) : Node({200, 30}) {
    setAnchorPoint({0.5f, 0});
    const bool up = change > 0;
    constexpr float kDigit = 21, kLeft = -66, kNumber = 66;  // from the title to the arrow behind the last digit
    // Sized for the final number, so the plate does not grow during the count: 12345 has five
    // digits, which gives 66 + 105 + 42 = 213 and a width of 279 from kLeft.
    const float right = kNumber + kDigit * float(std::to_string(std::abs(change)).size()) + 42;
    plate_ = {kLeft, 15 - 24, right - kLeft, 48};
    Node* back = addChild(ui::new9Spr("#hwn/bg.png", {plate_.width, plate_.height}), plate_.center());
    if (auto* fire = AnimationManager::showEffect(
            back, {.id = "zhandoulitexiao", .at = {back->getContentSize().width / 2, 36}, .blend = true}))
        fire->setScale(back->getContentSize().width / 250, 0.7f);  // low along the plate's upper edge
    addChild(ui::newSpr("#hwn/zdl.png"), Vec2{0, 15});
    for (DigitLabel*& number : numbers_) {
        number = addChild(ui::newLabelAtlas("0", up ? "number/powerup.png" : "number/powerdown.png", 21, 29),
                          Vec2{kNumber, 13});
        number->setAnchorPoint({0, 0.5f});  // many digits grow away from the title
    }
    numbers_[1]->setAdditive(true);
    arrow_ = addChild(ui::newSpr(up ? "#hwn/arrowup.png" : "#hwn/arrowdown.png"), Vec2{});
    show(0);

    const auto count = [this, values = RoleFeedback::countUp(std::abs(change))](Node&, float done) {
        // At done = 1 the product equals the size, one past the end, hence the min. For 25 the
        // values are 1, 2, 3, 4, 5, 15, 25, and done = 0.5 picks index 3, the 4.
        show(values[std::min(size_t(done * float(values.size())), values.size() - 1)]);
    };
    runAction(action::sequence(action::tween(std::abs(change) > 100'000 ? 1 : 0.7f, count), action::wait(1.3f),
                               action::removeSelf()));
}

void PowerPanel::show(int64_t value) {
    for (DigitLabel* number : numbers_) number->setString(std::to_string(value));
    // The labels grow to the right from a fixed left edge, so the arrow is placed anew after each
    // value.
    if (arrow_) arrow_->setPosition(numbers_[0]->getBoxInParent().right() + 15, 15);
}
