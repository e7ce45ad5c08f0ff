#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "engine/node/Node.h"

struct p_buff;

/// What shields, poisons and spells look like on their bearer, until they end.
class BuffEffects : public Node {
public:
    void show(const std::vector<p_buff>& buffs);

private:
    std::map<std::string_view, Ref<>> shown_;  // by effect: several buffs may share one
    bool isKnown_ = false;                     // he has been in sight before
};
