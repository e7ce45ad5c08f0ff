#include "gamecore/ui/OfRole.h"

#include <vector>

#include "gamecore/DataGlobal.h"

namespace {
struct Known {
    std::vector<RoleEntry::Facts> facts;
};
std::vector<RoleEntry::Facts>& known() { return singleton<Known>().facts; }
}  // namespace

void RoleEntry::add(Facts facts) { known().push_back(facts); }

// by place: who forgets or looks may be the first to ask for somebody else's facts
RoleEntry::RoleEntry(int64_t role) : isAnother_(std::exchange(DataGlobal().myId, role) != role) {
    for (size_t i = 0; isAnother_ && i < known().size(); ++i) known()[i].forget();
}
RoleEntry::~RoleEntry() {
    for (size_t i = 0; isAnother_ && i < known().size(); ++i) known()[i].tell();
}
