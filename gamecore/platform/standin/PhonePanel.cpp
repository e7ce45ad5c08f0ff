/*
 * Draws the phone as a column of buttons and builds it anew after a change. A press on an answer
 * goes to StandInPhone::press, which calls `changed`, and that asks for the next refresh. The
 * panel sets `changed` when it is made and clears it when it goes, so a phone reports to one panel
 * at a time.
 */
#include "gamecore/platform/standin/PhonePanel.h"

#include "engine/app/Screen.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr float kWidth = 156, kHead = 34, kRow = 44;
constexpr int kAbove = 1000;  // dialogs, too: the phone is beside the game
}  // namespace

void PhonePanel::show(std::shared_ptr<StandInPhone> phone) {
    const Size screen = Screen::size();
    Screen::root().addChild(make<PhonePanel>(std::move(phone)), Vec2{screen.width - kWidth, screen.height * 0.8f},
                            kAbove);
}

PhonePanel::PhonePanel(std::shared_ptr<StandInPhone> phone) : BaseLayer({.enabled = false}), phone_(std::move(phone)) {
    setName("Phone");
    phone_->changed = [this] { refreshSoon(); };
    refresh();
}
// The phone is shared and may outlive its panel, while the callback holds `this`.
PhonePanel::~PhonePanel() { phone_->changed = nullptr; }

void PhonePanel::refresh() {
    if (body_) body_->removeSelf();
    const auto answers = phone_->answers(always_);
    // Two answers give 34 + 24 + 88 = 146; the body hangs below the panel's origin, so more
    // answers reach further down.
    const float height = kHead + 24 + kRow * float(answers.size());
    body_ = addChild(ui::new9Spr("#common/smallbj4.png", {kWidth, height}), Vec2{kWidth / 2, -height / 2});
    auto head = ui::newCustomButton({"#common/celBg1_2.png"}, "手 机", 18, {kWidth - 8, kHead});
    head->setName("head");
    head->onClick([this] {
        always_ = !always_;
        refreshSoon();
    });
    body_->addChild(std::move(head), Vec2{kWidth / 2, height - kHead / 2});
    const std::string asked = phone_->calls.empty() ? "" : phone_->calls.back().method;
    auto label = ui::newLabel(asked, {.size = 14, .color = ui::color::grey});
    // Shrinks but never enlarges: a text 280 wide gets 140 / 280 = 0.5, a short one stays at 1,
    // and an empty one doesn't divide by 0.
    label->setScale(std::min(1.f, (kWidth - 16) / std::max(1.f, label->getContentSize().width)));
    body_->addChild(std::move(label), Vec2{kWidth / 2, height - kHead - 12});
    float y = height - kHead - 24 - kRow / 2;
    for (const std::string& answer : answers) {
        auto button = ui::newBlueButtonSmall(answer, {kWidth - 12, kRow - 4});
        button->setName(answer);
        button->onClick([this, answer] { phone_->press(answer); });
        body_->addChild(std::move(button), Vec2{kWidth / 2, y});
        y -= kRow;
    }
}
