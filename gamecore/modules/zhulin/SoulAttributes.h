#pragma once
#include <vector>

#include "engine/node/Node.h"

struct itemVORow;

/// What god souls give together, as it counts for the own class.
class SoulAttributes : public Node {
public:
    explicit SoulAttributes(float step = 32);  // wider apart each stands on a plate
    void show(const std::vector<const itemVORow*>& souls);

private:
    std::vector<class Label*> values_;
};
