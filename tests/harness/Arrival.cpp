/*
 * Plays the server's part when a test moves the hero: each function reads what the client has
 * asked for and answers with the messages that let him in.
 */
#include "tests/harness/Arrival.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/login.h"
#include "proto/map.h"

void arrive(TestClient& client) {
    const auto way = client.sent<m_map_enter_tos>();
    const RoleModel& role = myRole();
    // The hero is described from the client's own role, but stands on the tile named in the
    // request, so the answer agrees with both.
    const p_map_role self{.role_id = role.base.role_id,
                          .role_name = role.base.role_name,
                          .sex = int8_t(role.base.sex),
                          .category = int8_t(role.attr.category),
                          .level = int16_t(role.attr.level),
                          .hp = role.fight.hp,
                          .max_hp = role.fight.max_hp,
                          .move_speed = int16_t(role.fight.move_speed),
                          .skin = role.attr.skin,
                          .pos = {.tx = way.tx, .ty = way.ty, .dir = role.pos.pos.dir}};
    client.receive(m_map_enter_toc{
        .map_id = way.map_id, .pos = self.pos, .server_time = GameGlobal().serverTime, .roles = {self}});
}

void travel(TestClient& client) {
    const auto way = client.sent<m_map_transfer_tos>();
    // The request to enter that arrive reads is expected as the client's reply to this message, so
    // the order matters.
    client.receive(m_map_change_toc{.map_id = way.map_id, .tx = way.tx, .ty = way.ty});
    arrive(client);
}

void comeBackAs(TestClient& client, const p_role_details& role) {
    // Cleared before the role arrives, so that the client treats it as a first entry.
    GameGlobal().alreadyEnterGame = false;
    client.receive(m_role_chose_toc{.succ = true,
                                    .server_time = GameGlobal().serverTime,
                                    .opened_time = GameGlobal().openedTime,
                                    .role_details = role});
    arrive(client);
}
