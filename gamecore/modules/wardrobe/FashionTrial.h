#pragma once
#include <map>

#include "proto/p_skin.h"

/// What somebody tries on before he has it: one thing of each kind.
class FashionTrial {
public:
    explicit FashionTrial(int sex) : sex_(sex) {}
    void choose(int kind, int type);
    /// How he looks with it; he stands on his own feet, unless he tries a mount.
    p_skin on(p_skin own) const;

private:
    bool hidesWings(int mount) const;
    int sex_;
    std::map<int, int> tried_;
};
