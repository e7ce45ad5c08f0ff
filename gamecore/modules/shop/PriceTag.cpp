/*
 * Shows an amount beside its money's icon, optionally struck through or centred. The label is made
 * on the first show() and kept until the money changes; the centring and the line are then
 * measured from its digits.
 */
#include "gamecore/modules/shop/PriceTag.h"

#include "gamecore/ui/ui.h"

static constexpr Size kSize{130, 28};
static constexpr float kStroke = 1.4f;

PriceTag::PriceTag(Options options) : Node(kSize), options_(options) {
    if (options_.struck)
        line_ = addChild(std::make_unique<ColorBox>(Size{0, kStroke}, ui::color::red), {0, kSize.height / 2}, 1);
}

float PriceTag::getEnd() const {
    return label_
               ? label_->getPosition().x + label_->numLabel->getPosition().x + label_->numLabel->getContentSize().width
               : 0;
}

void PriceTag::show(Money type, int64_t amount) {
    // The label gets its money when it is made, so another money needs a new label, while a new
    // amount only needs setMoney().
    if (!label_ || type != type_) {
        if (label_) label_->removeSelf();
        const MoneyLabel::Options look{.fontSize = options_.fontSize,
                                       .color = options_.struck ? ui::color::plain : ui::color::white};
        label_ = addChild(make<MoneyLabel>(type, "", look), {-8, kSize.height / 2 - 22});
        label_->setAnchorPoint({0, 0});
        type_ = type;
    }
    label_->setMoney(amount);
    if (options_.centered) {
        const Label& number = *label_->numLabel;
        // With the digits ending at 62, the label goes to (130 - 8 - 62) / 2 = 30. It is then seen
        // from 38 to 92, around the middle at 65.
        const float icon = 8, end = number.getPosition().x + number.getContentSize().width;
        label_->setPosition((kSize.width - icon - end) / 2, label_->getPosition().y);
    }
    if (!line_) return;
    // Measured last, once the amount and position are final; the line reaches 4 beyond the digits
    // on either side.
    const Label& digits = *label_->numLabel;
    line_->setContentSize({digits.getContentSize().width + 8, kStroke});
    line_->setPosition({label_->getPosition().x + digits.getPosition().x - 4, kSize.height / 2});
}
