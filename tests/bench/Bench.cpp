/*
 * Benchmarks register themselves as static objects before main, which then runs those whose name
 * contains the first argument, or all without one. A benchmark times two works with takeTurns and
 * prints the medians through tell and note.
 */
#include "tests/bench/Bench.h"

#include <cstdio>
#include <ctime>

namespace {
struct Entry {
    std::string name;
    void (*run)();
};
std::vector<Entry>& all() {
    // Made at the first call, because the Bench objects of other files may register before this
    // file's own statics exist.
    static std::vector<Entry> entries;
    return entries;
}
}  // namespace

Bench::Bench(std::string name, void (*run)()) { all().push_back({std::move(name), run}); }

void Bench::tell(const std::string& what, double milliseconds, double floor, const std::string& floorIs) {
    std::printf("    %-44s %9.3f ms   %s: %.3f ms\n", what.c_str(), milliseconds, floorIs.c_str(), floor);
}
void Bench::note(const std::string& what) { std::printf("    %s\n", what.c_str()); }

Medians takeTurns(int runs, const std::function<void()>& first, const std::function<void()>& second) {
    // what this thread computes: a busy machine disturbs that least
    const auto now = [] {
        timespec t{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
        return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
    };
    const auto time = [&](const std::function<void()>& work) {
        const double start = now();
        work();
        return now() - start;
    };
    std::vector<double> a, b;
    for (int i = 0; i < runs; ++i) {
        a.push_back(time(first));
        b.push_back(time(second));
    }
    const auto median = [](std::vector<double>& v) {
        // Sorts only as far as the middle needs. Of 300 times it takes index 150, the upper of the
        // two middle ones; runs must be at least 1, or there is nothing to read.
        std::ranges::nth_element(v, v.begin() + ptrdiff_t(v.size() / 2));
        return v[v.size() / 2];
    };
    return {median(a), median(b)};
}

int main(int argc, char** argv) {
    for (const Entry& e : all()) {
        if (argc > 1 && e.name.find(argv[1]) == std::string::npos) continue;
        std::printf("%s\n", e.name.c_str());
        std::fflush(stdout);
        e.run();
    }
}
