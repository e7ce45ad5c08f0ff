/*
 * Gives tests a small world without a server. The constructor lays out a walkable map, puts the
 * own player on it and starts the scene; the helpers then add elements through ElementsManager or
 * push an encoded message through ProtoManager, so the real handlers run.
 */
#pragma once
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/TestStage.h"
#include "vuzivu/VuzivuMcm.h"

/// The own player stands on tile (50, 50) of an open field of 100 × 100 tiles; others stand so many tiles away.
class OpenMap : public TestStage {
protected:
    static constexpr int64_t kMe = 1;

    // The id and the map size are set before the player is placed, because his tile becomes a
    // pixel position by them.
    OpenMap() {
        DataGlobal().myId = kMe;
        GameGlobal().map = {.mapId = 51002, .width = 6000, .height = 3000};
        std::string text = "map 51002 6000 3000 100 100 field\ngrid\n", error;
        for (int row = 0; row < 100; ++row) text += std::string(100, '.') + '\n';
        astar().setMap(*vuzivu::VuzivuMcm::parse(text, error));
        ElementsManager::setView(LayerManager().sceneLayer);
        ElementsManager::setMyPlayer({.role_id = kMe, .hp = 10, .max_hp = 10, .battle_team = 3, .pos = {50, 50}});
        SceneModule::init();
    }
    // Columns count east of him. Id, health and place are overwritten whatever `data` holds; the
    // two types are filled in only where they are 0.
    static Monster* monster(int64_t id, int away, p_map_monster data = {}) {
        data.monsterid = id;
        data.hp = data.max_hp = 10;
        if (!data.typeid_) data.typeid_ = 51002101;
        if (!data.monster_type) data.monster_type = 1;
        data.pos = {int16_t(50 + away), 50};
        return ElementsManager::addMonster(data);
    }
    // Rows count downwards from him, so players do not stand in the monsters' line.
    static Player* player(int64_t id, int away, p_map_role data = {}) {
        data.role_id = id;
        data.hp = data.max_hp = 10;
        data.pos = {50, int16_t(50 + away)};
        return ElementsManager::addPlayer(data);
    }
    static Drops* drop(int64_t id, int away, int goods = 0) {
        return ElementsManager::addDrop(
            {.id = id, .goodstypeid = goods, .ismoney = !goods, .colour = 1, .tx = int16_t(50 + away), .ty = 50});
    }
    /// As if the server had said it.
    template <class M>
    static void receive(const M& message) {
        // The key holds two numbers: 0x00030005 would go out as 3 and 5.
        const std::string body = encodeBody(message);
        ProtoManager::enableHandler();
        ProtoManager::receive(int(M::kKey >> 16), int(M::kKey & 0xffff), body.size(), body);
    }
    static int64_t idOf(const Element* e) { return e ? e->id : 0; }
};
