#pragma once
#include <linux/futex.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <ctime>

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
    int64_t began() const { return page_->began; }  // in unix time, as the world says
    void begin(int64_t unixTime) { page_->began = unixTime; }

    /// The game has done a frame. Returns when the world has answered, or is gone.
    void tick(double seconds) {
        page_->microseconds += int64_t(seconds * 1e6);
        const unsigned mine = ++page_->frame;
        wake(page_->frame);
        const pid_t world = ::getppid();
        for (unsigned seen; (seen = page_->answered) != mine && ::getppid() == world;) sleep(page_->answered, seen);
    }
    /// The world does `step` for a frame, and `rest` from time to time while there is none: the game may wait for a page.
    template <class Step, class Rest>
    void answer(const Step& step, const Rest& rest) {
        const unsigned before = page_->answered;
        if (page_->frame == before) sleep(page_->frame, before);
        const unsigned frame = page_->frame;
        if (frame == before) return rest();
        step();
        page_->answered = frame;
        wake(page_->answered);
    }

private:
    struct Page {
        std::atomic<int64_t> microseconds, began;
        std::atomic<unsigned> frame, answered;
    };
    void map() {
        void* const at = ::mmap(nullptr, sizeof(Page), PROT_READ | PROT_WRITE, MAP_SHARED, fd_, 0);
        if (at == MAP_FAILED) std::abort();
        page_ = static_cast<Page*>(at);
    }
    /// Until the number has changed, at most a moment. `std::atomic::wait` knows no other process.
    static void sleep(std::atomic<unsigned>& number, unsigned seen) {
        const timespec moment{0, 2'000'000};
        ::syscall(SYS_futex, &number, FUTEX_WAIT, seen, &moment, nullptr, 0);
    }
    static void wake(std::atomic<unsigned>& number) {
        ::syscall(SYS_futex, &number, FUTEX_WAKE, 1, nullptr, nullptr, 0);
    }

    int fd_;
    Page* page_ = nullptr;
};
