/*
 * Replaces the program's global new and delete, so that each successful or failed new adds one to
 * an atomic counter shared by all threads.
 */
#include <atomic>
#include <cstdlib>
#include <new>

#include "tests/harness/Allocations.h"

static std::atomic<long> news{0};
long allocations() { return news; }

#ifndef __SANITIZE_ADDRESS__
void* operator new(size_t size) {
    ++news;
    if (void* p = std::malloc(size)) return p;
    throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }
#endif
