#pragma once
#include "engine/node/Node.h"

class DigitLabel;

/// Counts up to a change of the combat power, then goes.
class PowerPanel : public Node {
public:
    explicit PowerPanel(int64_t change);

private:
    void show(int64_t value);

    DigitLabel* number_;
    Node* arrow_;
};
