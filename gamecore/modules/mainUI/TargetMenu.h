#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/node/Node.h"
#include "gamecore/manager/Event.h"

struct p_map_role;

/// Another player, as the features that act on him want to know him.
struct Somebody : OpenClose {
    int64_t role_id = 0;
    std::string role_name;
};

namespace EventType {
inline constexpr Event<Somebody> OPEN_FLOWER_ACTIVITY_VIEW{"OPEN_FLOWER_ACTIVITY_VIEW"};
inline constexpr Event<Somebody> OPEN_CLOSE_HORCRUX_SHARE_VIEW{"OPEN_CLOSE_HORCRUX_SHARE_VIEW"};
inline constexpr Event<Somebody> REQUEST_LOOKUP_PLAYER{"REQUEST_LOOKUP_PLAYER"};
inline constexpr Event<Somebody> REQUEST_PRIVATE_CHAT{"REQUEST_PRIVATE_CHAT"};
inline constexpr Event<Somebody> REQUEST_COPY_NAME{"REQUEST_COPY_NAME"};
inline constexpr Event<Somebody> REQUEST_ADD_FRIEND{"REQUEST_ADD_FRIEND"};
inline constexpr Event<Somebody> REQUEST_TEAM_INVITE{"REQUEST_TEAM_INVITE"};
inline constexpr Event<Somebody> REQUEST_TEAM_APPLY{"REQUEST_TEAM_APPLY"};
inline constexpr Event<Somebody> EXCHANGE_REQUEST_TOS{"EXCHANGE_REQUEST_TOS"};
inline constexpr Event<Somebody> REQUEST_ADD_BLACK{"REQUEST_ADD_BLACK"};
inline constexpr Event<Somebody> REQUEST_DELETE_BLACK{"REQUEST_DELETE_BLACK"};
}  // namespace EventType

/// What one can do together with another player.
namespace TargetMenu {
Owned<Node> create(const p_map_role& player);
/// Entries that not everybody has come from their feature:
///     TargetMenu::provide({"邀请加入行会", invite, [] { return FamilyModel::getInstance().isMasterOfFml(); }});
struct Entry {
    std::string name;
    std::function<void(const Somebody&)> act;
    std::function<bool()> isOpen;
};
void provide(Entry entry);
/// What a menu's entry does; he reads it when that is still to come.
void tell(const Event<Somebody>& event, const Somebody& who);
}  // namespace TargetMenu
