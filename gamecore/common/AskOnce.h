#pragma once
#include <functional>
#include <string>

#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/ProtoManager.h"

/// A request is sent once until it is answered, refused or lost with the line, however long that takes.
class AskOnce {
public:
    bool may();  // and takes the turn
    bool isWaiting() const { return Awaited::isOpen(asked_); }
    template <class M>
    bool send(const M& message) {  // false: not now
        if (!may()) return false;
        const bool isSent = ProtoManager::send(message);
        if (!isSent) answered();
        return isSent;
    }
    void answered() { Awaited::end(asked_); }

private:
    unsigned asked_ = 0;
};

/// The same for what its own reply ends: nobody has to tell, and whoever else sends that message is waited for, too.
template <class M>
bool askOnce(const M& message) {
    return !Awaited::isAsked(M::kKey) && ProtoManager::send(message);
}

/// "一键完成": gold instead of the work. Holders of the month card pay nothing and are not asked.
void finishAtOnce(int gold, const std::string& what, const std::string& alertTag, std::function<void()> finish);
