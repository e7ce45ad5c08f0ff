/*
 * Shows a price as one label of several parts, its amount green or red by whether the player has
 * enough. Both forms of setCost() store their values and let show() build the label anew, while a
 * change of his money only goes through recolour(). Money is read live in getHave(); for anything
 * else the caller's last count stands until the next setCost().
 */
#include "gamecore/common/CostLine.h"

#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/ui/MultiLabel.h"

CostLine::CostLine(std::string caption, float fontSize) : caption_(std::move(caption)), fontSize_(fontSize) {
    setAnchorPoint({0, 0.5f});
}

void CostLine::setCost(Money money, int64_t amount, bool takesBound) {
    money_ = money;
    takesBound_ = takesBound;
    amount_ = amount;
    show("");
}
void CostLine::setCost(const std::string& unit, int64_t amount, int64_t have, bool tellsHave) {
    money_ = {};
    amount_ = amount;
    have_ = have;
    show(unit, tellsHave);
}

// With 50 free and 70 bound gold a price of 100 is met; without takesBound_ only the 50 count, and
// it turns red.
int64_t CostLine::getHave() const {
    const PlayerFacts& player = PlayerFacts::getInstance();
    switch (money_) {
        case Money::Gold:
            return player.gold + (takesBound_ ? player.gold_bind : 0);
        case Money::BoundGold:
            return player.gold_bind;
        case Money::Silver:
            return player.silver + (takesBound_ ? player.silver_bind : 0);
        case Money::BoundSilver:
            return player.silver_bind + (takesBound_ ? player.silver : 0);
    }
    return have_;
}

void CostLine::show(const std::string& unit, bool tellsHave) {
    // The former label has to go first, or both would be drawn over each other.
    if (line_) line_->removeSelf();
    MultiLabel::Parts parts{{caption_ + unit + (unit.empty() ? "" : " "), ui::color::def}};
    if (money_ != Money{}) parts.push_back({.picture = MoneyLabel::iconOf(money_)});
    parts.push_back({std::to_string(amount_) + (tellsHave ? "/" + std::to_string(have_) : "")});
    constexpr float kSmall = 0.85f;
    if (tellsHave)  // two numbers alone leave open which is which
        parts.push_back({.text = "（需/有）", .color = ui::color::plain, .size = kSmall * fontSize_});
    line_ = addChild(make<MultiLabel>(parts, MultiLabel::Options{.fontSize = fontSize_}));
    setContentSize(line_->getContentSize());
    line_->setPosition({0, getContentSize().height / 2});
    recolour();
}

// The amount is the second part, or the third behind an icon; this number and the order in show()
// must change together.
void CostLine::recolour() {
    if (line_) line_->setColor(isEnough() ? ui::color::green : ui::color::red, money_ == Money{} ? 2 : 3);
}

void CostLine::onEnter() {
    for (const auto balance :
         {&PlayerFacts::gold, &PlayerFacts::gold_bind, &PlayerFacts::silver, &PlayerFacts::silver_bind})
        PlayerFacts::getInstance().registerModelChanged(scope, balance, [this] { recolour(); });
    recolour();
}
