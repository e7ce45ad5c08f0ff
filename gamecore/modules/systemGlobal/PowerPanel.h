#pragma once
#include "engine/node/Node.h"

class DigitLabel;

/// Counts up to a change of the combat power, then goes.
class PowerPanel : public Node {
public:
    explicit PowerPanel(int64_t change);
    const Rect& getPlate() const { return plate_; }  // what it covers, in own coordinates

private:
    void show(int64_t value);

    DigitLabel* numbers_[2];  // the second one is its light: dark colours lie on a dark plate
    Node* arrow_;
    Rect plate_;
};
