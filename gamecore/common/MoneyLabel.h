#pragma once
#include <string>
#include <vector>

#include "engine/node/Label.h"
#include "gamecore/ui/Theme.h"

/// The four currencies by their type number: 元宝, 绑定元宝, 金币, 绑定金币.
enum class Money : uint8_t { Gold = 1, BoundGold, Silver, BoundSilver };

/// An amount behind the icon of its currency; the amount is shown as it is given.
class MoneyLabel : public Node {
public:
    struct Options {
        float fontSize = 20;
        Color color = ui::color::white;
        std::string background;  // a field behind it, "#common/normalBj.png" as a rule
        float room = 0;          // with the icon; a longer number gets smaller. 0: any
    };
    MoneyLabel(Money type, const std::string& amount) : MoneyLabel(type, amount, Options{}) {}
    MoneyLabel(Money type, const std::string& amount, const Options& options);
    static const char* iconOf(Money type);
    void setMoney(const std::string& amount);
    void setMoney(int64_t amount) { setMoney(std::to_string(amount)); }
    Label* numLabel = nullptr;

private:
    float room_;
};

/// What the player owns, kept current while it is on screen. In a row large balances share the room of all, and get
/// smaller where that is not enough: no digit is covered.
///     layout.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold, Money::Silver}}), "money");
class MoneyBar : public Node {
public:
    struct Options {
        std::vector<Money> show{Money::Gold, Money::BoundGold, Money::Silver, Money::BoundSilver};
        bool vertical = false;  // downwards instead of a row
        float step = 110;       // from one to the next; in a row also how much room the last one has
        MoneyLabel::Options label;
    };
    MoneyBar() : MoneyBar(Options{}) {}
    explicit MoneyBar(Options options);
    void onEnter() override;

private:
    void spread();
    Options options_;
    std::vector<MoneyLabel*> labels_;
};
