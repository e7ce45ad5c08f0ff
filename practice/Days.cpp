// The server's age, its days, and the quick days of its events.
#include <ctime>

#include "practice/World.h"

static constexpr int kDay = 86400, kEventDay = 900;  // seconds

static int64_t shifted = 0;
void shiftTime(int64_t seconds) { shifted += seconds; }
int64_t unixTime() { return int64_t(double(began()) + now()) + shifted; }

static int64_t offset() {
    const time_t seconds = unixTime();
    tm at{};
    localtime_r(&seconds, &at);
    return at.tm_gmtoff;
}
int64_t today() { return (unixTime() + offset()) / kDay; }
int64_t nextMidnight() { return (today() + 1) * kDay - offset(); }

namespace {
struct Age {
    int64_t opened = 0;
    bool merged = false;
};
const Kept<Age> age{"age"};
const Kept<int64_t> lastDay{"last day"};
}  // namespace

int64_t World::openedTime() {
    int64_t& opened = age(*this).opened;
    if (opened == 0) setAge(3);
    return opened;
}
int World::serverDay() { return std::max(1, int((nextMidnight() - openedTime()) / kDay)); }
void World::setAge(int day) { age(*this).opened = nextMidnight() - int64_t(std::max(day, 1)) * kDay; }
bool World::isMerged() { return age(*this).merged; }
void World::setMerged(bool merged) { age(*this).merged = merged; }

int World::eventTime() const { return int(unixTime() % kEventDay * (kDay / kEventDay)); }
int64_t World::nextEventTime(int secondOfDay) const {
    const int64_t time = unixTime(), at = time / kEventDay * kEventDay + secondOfDay * kEventDay / kDay;
    return at > time ? at : at + kEventDay;
}

void World::noticeDay(Player& p) {
    if (lastDay(p) == today()) return;
    lastDay(p) = today();
    count(p, "login");
    for (auto& told : onDay) told(p);
}
