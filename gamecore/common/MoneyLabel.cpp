/*
 * Shows balances from PlayerFacts as icons with numbers. On entering the screen a bar fills its
 * labels, registers for changes of each balance and then spreads the row; each later change sets
 * one label and spreads all again, because one longer number moves its neighbours.
 */
#include "gamecore/common/MoneyLabel.h"

#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/ui/ui.h"

const char* MoneyLabel::iconOf(Money type) {
    static constexpr const char* kIcons[] = {"#common/gold.png", "#common/bgold.png", "#common/silver.png",
                                             "#common/bsilver.png"};
    // The enum begins at 1, the icons at 0; they must keep the same order.
    return kIcons[size_t(type) - 1];
}

MoneyLabel::MoneyLabel(Money type, const std::string& amount, const Options& o) : Node(Size{225, 48}), room_(o.room) {
    if (!o.background.empty()) {
        addChild(ui::new9Spr(o.background, {200, 45}), {0, 24})->setAnchorPoint({0, 0.5f});
    }
    float x = 8;
    Node* icon = addChild(ui::newSpr(iconOf(type)), {x, 22});
    icon->setAnchorPoint({0, 0.5f});
    x += icon->getContentSize().width + 7;
    numLabel = addChild(ui::newLabel("", {.size = o.fontSize, .color = o.color}), {x, 22});
    numLabel->setAnchorPoint({0, 0.5f});
    setMoney(amount);
}

void MoneyLabel::setMoney(const std::string& amount) {
    numLabel->setString(amount);
    if (room_ <= 0) return;
    // What the icon leaves of the room: with room 100 and the number at 48, 52 are left, so a
    // number 80 wide is scaled to 0.65.
    const float left = room_ - numLabel->getPosition().x;
    numLabel->setScale(std::min(1.f, left / std::max(1.f, numLabel->getContentSize().width)));
}

// In the order of Money, as onEnter picks the member by type number less 1.
static constexpr int64_t PlayerFacts::*kBalances[] = {&PlayerFacts::gold, &PlayerFacts::gold_bind, &PlayerFacts::silver,
                                                      &PlayerFacts::silver_bind};

MoneyBar::MoneyBar(Options o) : options_(std::move(o)) {
    const Vec2 step = options_.vertical ? Vec2{0, -options_.step} : Vec2{options_.step, 0};
    Vec2 at;
    for (const Money type : options_.show) {
        labels_.push_back(addChild(std::make_unique<MoneyLabel>(type, "", options_.label), at));
        at += step;
    }
}

// Measures all labels at full size, then places them. If the widest fits into a step, the steps
// stay even. Otherwise each takes its own width and an equal share of what is spare: two labels
// with icons of 40 and digits of 30 and 90 have 220 in all, 20 of it spare, and advance by 80 and
// 140.
void MoneyBar::spread() {
    if (options_.vertical || !options_.label.background.empty()) return;  // a field is wide enough
    constexpr float kAir = 4;
    const float size = options_.label.fontSize, count = float(labels_.size());
    float icons = 0, digits = 0, widest = 0;
    for (const MoneyLabel* label : labels_) {
        // An earlier call may have made the digits smaller; measured like that, they would never
        // grow back.
        label->numLabel->setFontSize(size);
        const float icon = label->numLabel->getPosition().x + kAir, text = label->numLabel->getContentSize().width;
        icons += icon, digits += text, widest = std::max(widest, icon + text);
    }
    const float room = options_.step * count - icons, smaller = std::min(1.f, room / std::max(digits, 1.f));
    float x = 0;
    for (MoneyLabel* label : labels_) {
        if (smaller < 1) label->numLabel->setFontSize(size * smaller);
        label->setPosition(x, 0);
        x += widest <= options_.step
                 ? options_.step
                 : label->numLabel->getBoxInParent().right() + kAir + (room - digits * smaller) / count;
    }
}

void MoneyBar::onEnter() {
    Node::onEnter();
    PlayerFacts& player = PlayerFacts::getInstance();
    for (size_t i = 0; i < labels_.size(); ++i) {
        const auto balance = kBalances[size_t(options_.show[i]) - 1];
        // Set by hand for the present balance; the listener below brings the later ones.
        labels_[i]->setMoney(player.*balance);
        player.registerModelChanged(scope, balance, [this, label = labels_[i]](int64_t now) {
            label->setMoney(now);
            spread();
        });
    }
    spread();
}
