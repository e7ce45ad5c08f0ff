#pragma once
#include <sys/mman.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <new>

/// One clock for a driven game and the world it is played in: the game counts frames, the world answers each before the
/// next begins. However busy the machine is, neither runs ahead of the other.
class SharedClock {
public:
    /// The world's side; the game that it starts inherits `fd`.
    SharedClock() : fd_(::memfd_create("clock", 0)) {
        if (::ftruncate(fd_, sizeof(Page)) == 0) map();
    }
    /// The game's side.
    explicit SharedClock(int fd) : fd_(fd) { map(); }
    SharedClock(const SharedClock&) = delete;

    int fd() const { return fd_; }
    double seconds() const { return double(page_->microseconds) / 1e6; }

    /// The game has done a frame. Returns when the world has answered, or is gone.
    void tick(double seconds) {
        page_->microseconds += int64_t(seconds * 1e6);
        const unsigned mine = ++page_->frame;
        for (const pid_t world = ::getppid(); page_->answered != mine && ::getppid() == world;) ::usleep(20);
    }
    /// What the world does for each frame; without a new one it rests a moment.
    template <class Step>
    void answer(const Step& step) {
        const unsigned frame = page_->frame;
        if (frame == page_->answered) ::usleep(20);
        step();
        page_->answered = frame;
    }

private:
    struct Page {
        std::atomic<int64_t> microseconds;
        std::atomic<unsigned> frame, answered;
    };
    void map() {
        void* const at = ::mmap(nullptr, sizeof(Page), PROT_READ | PROT_WRITE, MAP_SHARED, fd_, 0);
        if (at == MAP_FAILED) std::abort();
        page_ = static_cast<Page*>(at);
    }
    int fd_;
    Page* page_ = nullptr;
};
