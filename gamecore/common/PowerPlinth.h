#pragma once
#include <cstdint>

#include "engine/node/Node.h"

/// What a hero is proud of, at his feet: a number on a carved plate, behind the words that name it.
class PowerPlinth : public Node {
public:
    explicit PowerPlinth(Owned<Node> name);
    void show(int64_t power);

private:
    Node *line_, *name_;
    class DigitLabel* number_;
};
