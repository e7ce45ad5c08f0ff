#include "gamecore/scene/elements/Sides.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/scene/ElementsManager.h"

std::optional<bool> Sides::isOurs(const p_map_role& role) {
    const auto& lists = ElementsManager::rules().isInMyTeam;
    if (const auto listed = lists ? lists(role.role_id) : std::nullopt) return listed;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const int own = role.role_id == DataGlobal().myId ? role.battle_team : me ? me->mdata.battle_team : 0;
    return own && role.battle_team ? std::optional(own == role.battle_team) : std::nullopt;
}
bool Sides::isMate(const p_map_role& role) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const auto shares = [&](int64_t p_map_role::*which) { return role.*which && role.*which == me->mdata.*which; };
    return isOurs(role).value_or(me && (shares(&p_map_role::team_id) || shares(&p_map_role::family_id)));
}
void Sides::colourAll() {
    const auto colour = [](Player& player) { player.updatePkPoint(), player.updateFamily(); };
    if (MyPlayer* me = ElementsManager::getMyPlayer()) colour(*me);
    for (auto& [id, player] : ElementsManager::getAllPlayers()) colour(*player);
}
