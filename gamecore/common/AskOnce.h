#pragma once
#include <functional>
#include <string>

#include "gamecore/manager/ProtoManager.h"

/// A request is sent once until it is answered, or has been forgotten somewhere.
class AskOnce {
public:
    bool may();  // and takes the turn
    template <class M>
    void send(const M& message) {
        if (may()) ProtoManager::send(message);
    }
    void answered() { askedAt_ = -1e9; }
    /// The server said no to something: whoever waits may ask again.
    static void refused();

private:
    double askedAt_ = -1e9;
};

/// "一键完成": gold instead of the work. Holders of the month card pay nothing and are not asked.
void finishAtOnce(int gold, const std::string& what, const std::string& alertTag, std::function<void()> finish);
