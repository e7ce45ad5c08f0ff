#pragma once
#include <functional>
#include <string>

/// BENCH(frame) { … } in any file of this folder; `bench` runs all of them, `bench WORD` those with the word in their
/// name.
struct Bench {
    Bench(std::string name, void (*run)());

    /// One line of the outcome. `floor` is what the same would cost at the very least, measured in the same run.
    static void tell(const std::string& what, double milliseconds, double floor, const std::string& floorIs);
    static void note(const std::string& what);
};
#define BENCH(name)                               \
    static void bench_##name();                   \
    static const Bench name(#name, bench_##name); \
    static void bench_##name()

/// Half of the runs were faster. The works take turns, so that a busy machine slows all of them alike.
struct Medians {
    double first = 0, second = 0;  // milliseconds
};
Medians takeTurns(int runs, const std::function<void()>& first, const std::function<void()>& second);
