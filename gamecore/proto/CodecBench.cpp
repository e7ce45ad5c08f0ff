/*
 * Times the encoding and decoding of one crowded sight message, with a plain copy of its encoded
 * bytes as the floor to compare them with. Each figure is the fastest of 200 runs, in
 * milliseconds.
 */
#include "gamecore/proto/CodecBench.h"

#include <chrono>

#include "gamecore/proto/Codec.h"
#include "proto/map.h"

template <class Work>
static double best(Work&& work) {
    double least = 1e9;
    for (int run = 0; run < 200; ++run) {
        const auto start = std::chrono::steady_clock::now();
        work();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        least = std::min(least, took.count());
    }
    return least;
}

CodecTiming benchCodec() {
    const p_map_role role{
        .role_id = 100001, .role_name = "咸阳第一剑", .family_name = "天下行会", .state_buffs = {{}, {}}};
    const m_map_enter_toc sight{.roles = std::vector(100, role), .monsters = std::vector<p_map_monster>(50)};
    const std::string body = encodeBody(sight);
    // Each timed run stores into this volatile, so the compiler cannot drop the work as unused.
    volatile size_t kept = 0;
    // Already at full size, so the timed assign reuses its storage.
    std::string copy(body.size(), '\0');
    CodecTiming timing{.bytes = body.size()};
    timing.encodeMilliseconds = best([&] { kept = encodeBody(sight).size(); });
    timing.decodeMilliseconds = best([&] { kept = decodeBody<m_map_enter_toc>(body)->roles.size(); });
    timing.floorMilliseconds = best([&] {
        copy.assign(body);
        kept = size_t(copy.back());
    });
    return timing;
}
