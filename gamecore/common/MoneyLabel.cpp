#include "gamecore/common/MoneyLabel.h"

#include "gamecore/common/PlayerFacts.h"
#include "gamecore/ui/ui.h"

const char* MoneyLabel::iconOf(Money type) {
    static constexpr const char* kIcons[] = {"#common/gold.png", "#common/bgold.png", "#common/silver.png",
                                             "#common/bsilver.png"};
    return kIcons[size_t(type) - 1];
}

MoneyLabel::MoneyLabel(Money type, const std::string& amount, const Options& o) : Node(Size{225, 48}) {
    if (!o.background.empty()) {
        if (Node* field = addChild(ui::new9Spr(o.background, {200, 45}), {0, 24})) field->setAnchorPoint({0, 0.5f});
    }
    float x = 8;
    if (Node* icon = addChild(ui::newSpr(iconOf(type)), {x, 22})) {
        icon->setAnchorPoint({0, 0.5f});
        x += icon->getContentSize().width + 4;
    }
    numLabel = addChild(ui::newLabel(amount, {.size = o.fontSize, .color = o.color}), {x, 22});
    numLabel->setAnchorPoint({0, 0.5f});
}

static constexpr int64_t PlayerFacts::*kBalances[] = {&PlayerFacts::gold, &PlayerFacts::gold_bind, &PlayerFacts::silver,
                                                      &PlayerFacts::silver_bind};

MoneyBar::MoneyBar(Options o) : types_(std::move(o.show)) {
    const Vec2 step = o.vertical ? Vec2{0, -o.step} : Vec2{o.step, 0};
    Vec2 at;
    for (const Money type : types_) {
        labels_.push_back(addChild(std::make_unique<MoneyLabel>(type, "", o.label), at));
        at += step;
    }
}

void MoneyBar::onEnter() {
    Node::onEnter();
    PlayerFacts& player = PlayerFacts::getInstance();
    for (size_t i = 0; i < types_.size(); ++i) {
        const auto balance = kBalances[size_t(types_[i]) - 1];
        labels_[i]->setMoney(player.*balance);
        player.registerModelChanged(scope, balance, [label = labels_[i]](int64_t now) { label->setMoney(now); });
    }
}
