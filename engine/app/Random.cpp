#include "engine/app/Random.h"

#include <random>

#include "engine/base/Singleton.h"

namespace {
struct Dice {
    std::mt19937 engine{std::random_device{}()};
};
std::mt19937& dice() { return singleton<Dice>().engine; }
}  // namespace

// not the standard distributions: they fall differently from one library to the next
int Random::below(int count) { return count > 1 ? int(uint64_t(dice()()) * uint64_t(count) >> 32) : 0; }
float Random::fraction() { return float(dice()() >> 8) / float(1 << 24); }
void Random::seed(uint32_t seed) { dice().seed(seed); }
