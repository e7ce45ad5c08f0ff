#pragma once
#include "gamecore/common/MoneyLabel.h"

class ColorBox;

/// A price that can change its money. Struck through it is what the thing would cost without its discount.
class PriceTag : public Node {
public:
    struct Options {
        float fontSize = 20;
        bool struck = false;
        bool centered = false;  // on a button
    };
    PriceTag() : PriceTag(Options{}) {}
    explicit PriceTag(Options options);
    void show(Money type, int64_t amount);
    float getEnd() const;  // of its digits; it begins at its left edge unless it is centred

private:
    Options options_;
    Money type_{};
    MoneyLabel* label_ = nullptr;
    ColorBox* line_ = nullptr;
};
