#pragma once
#include <cstdint>
#include <string>

/// What soul training is about: four attributes with a cap each, raised by runs that may also lower them.
struct SoulAttribute {
    std::string name;
    int64_t change, value, cap;  // of the last run, not saved yet; trained so far; at most

    static constexpr int kCount = 4;
    static SoulAttribute get(int index);  // from 0: class attack, defence, magic defence, hit points
    bool isFull() const { return value >= cap; }
};

namespace SoulTraining {
constexpr int kMaterial = 20000628;
bool isALLFull();
bool isHaveCanBaoCunData();  // the last run changed something
bool isAllUp();              // and lowered nothing: it has to be saved before the next one
int64_t getPower();
}  // namespace SoulTraining
