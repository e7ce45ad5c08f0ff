/*
 * Measures the processor time of each frame and prints a summary on destruction. begin() and end()
 * must come in pairs on one thread, since they subtract readings of that thread's own clock; time
 * spent waiting is therefore not counted.
 */
#include "engine/app/Tally.h"

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

static double spent(clockid_t clock) {  // seconds
    timespec t{};
    clock_gettime(clock, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

Tally::Tally() {
    Texture::onlyWhenDrawn = false;
    Renderer::isRehearsal = true;
}
void Tally::begin() { began_ = spent(CLOCK_THREAD_CPUTIME_ID); }
void Tally::end() {
    // The number is the count so far, from 0, and still names the frame after sorting.
    frames_.push_back({float(1e3 * (spent(CLOCK_THREAD_CPUTIME_ID) - began_)), int(frames_.size())});
    mostMegabytes_ = std::max(mostMegabytes_, Texture::megabytes());
}

Tally::~Tally() {
    constexpr float kLong = 8;  // a phone is three times as slow: it loses that frame
    if (frames_.empty()) return;
    // Dearest first: of 1000 frames, index 10 has ten before it, and the index of the first one
    // within kLong is the count of those over it.
    std::ranges::sort(frames_, std::greater(), &Frame::cost);
    const auto lost = std::ranges::find_if(frames_, [](const Frame& f) { return f.cost <= kLong; }) - frames_.begin();
    std::printf("%zu frames, half of them within %.1f ms, 99 of 100 within %.1f ms, %td over %.0f ms:", frames_.size(),
                double(frames_[frames_.size() / 2].cost), double(frames_[frames_.size() / 100].cost), lost,
                double(kLong));
    for (const Frame& f : std::span(frames_).first(size_t(std::min<ptrdiff_t>(lost, 20))))
        std::printf(" %.0f (frame %d)", double(f.cost), f.number);
    std::printf("\nall threads %.1f s; %d pictures decoded, up to %.0f MB at once\n", spent(CLOCK_PROCESS_CPUTIME_ID),
                Texture::decodedFiles(), mostMegabytes_);
}
