#pragma once
#include <cstdint>
#include <map>

#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/ProtoManager.h"

/// Like AskOnce, for each of many things: whoever comes back for the same one before the answer doesn't pay twice, and
/// may ask for another one meanwhile.
class AskOnceEach {
public:
    template <class M>
    void send(int64_t what, const M& message, bool force = false) {
        unsigned& asked = asked_[what];
        if (!Awaited::isOpen(asked) && ProtoManager::send(message, force)) asked = Awaited::count();
    }
    bool isWaiting(int64_t what) const {
        const auto it = asked_.find(what);
        return it != asked_.end() && Awaited::isOpen(it->second);
    }

private:
    std::map<int64_t, unsigned> asked_;
};
