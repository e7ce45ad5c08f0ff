#pragma once
#include <functional>

/// "坐骑可升级": a small pop-up when something of the role can grow. Rows of `remind` say at which levels each kind
/// reminds; the feature that owns a kind provides it when it starts, and tells when it may have changed:
///     Reminders::provide(124, {.can = …, .typeId = …, .open = …});
///     Reminders::changed(124);
namespace Reminders {
struct Kind {
    std::function<bool()> can;    // it can grow now
    std::function<int()> typeId;  // the item that stands for it
    std::function<void()> open;   // where it does
};
void provide(int kind, Kind how);
void changed(int kind);

/// The player closed it: he knows until it has grown, though the experience for it may come with every beast.
void read(int kind);
/// For ten minutes; the device remembers it for this role.
void silence(int kind);
bool isSilent(int kind);
}  // namespace Reminders
