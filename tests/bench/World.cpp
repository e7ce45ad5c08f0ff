/*
 * Measures the running game in a crowded fight without a server. Battle makes up the messages a
 * server would send and feeds them encoded into ProtoManager, so decoding and handling are part of
 * the measured frame. The game has to be started and its handlers enabled before begin puts
 * everybody on the map; after that each frame calls go for new blows and walks, then App::frame.
 */
#include <random>

#include "gamecore/DataGlobal.h"
#include "gamecore/Enter.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/Coordinate.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/map.h"
#include "roots.h"
#include "tests/bench/Bench.h"
#include "tests/bench/HiddenScreen.h"

namespace {

constexpr int kField = 51002, kPlayers = 100, kBeasts = 50;
constexpr Tile kMiddle{30, 50};

// Takes the way of a real message: the key is split into its upper part and its lower 16 bits, so
// 0x30007 would arrive as 3 and 7. The encoding happens here too, and so counts towards the frame.
template <class M>
void arrive(const M& message) {
    const std::string body = encodeBody(message);
    ProtoManager::receive(int(M::kKey >> 16), int(M::kKey & 0xffff), body.size(), body);
}

/// Everybody on one screen strikes once a second, and walks a few tiles between two blows.
struct Battle {
    std::mt19937 dice{5};
    // Gives 0 to n - 1; n must be above 0. All chance comes from the one seeded generator, so
    // adding or moving a call changes everything that follows.
    int below(int n) { return int(dice() % unsigned(n)); }
    p_map_pos place() {
        // Around the middle of 30, 50 this gives x from 20 to 39 and y from 40 to 59.
        return {int16_t(kMiddle.x - 10 + below(20)), int16_t(kMiddle.y - 10 + below(20)), int8_t(below(8))};
    }

    void begin() {
        m_map_enter_toc sight{.map_id = kField};
        for (int i = 0; i < kPlayers; ++i) {
            // Categories go round 1, 2, 3 and the grade is 1, 4 or 7. Category 2 with grade 4
            // wears weapon 1012004 and clothes 1022004.
            const int category = i % 3 + 1, grade = 1 + below(3) * 3;
            sight.roles.push_back(
                {.role_id = i + 1,
                 .role_name = "玩家名字" + std::to_string(i),
                 .sex = int8_t(category == 1 ? 1 : 2),
                 .category = int8_t(category),
                 .hp = 900,
                 .max_hp = 1000,
                 .move_speed = 200,
                 .skin = {.weapon = 1010000 + category * 1000 + grade, .clothes = 1020000 + category * 1000 + grade},
                 .pos = place()});
        }
        for (int i = 0; i < kBeasts; ++i)
            sight.monsters.push_back({.monsterid = 1000 + i,
                                      .typeid_ = 51002101 + i % 8,
                                      .monster_name = "野兽",
                                      .monster_type = 1,
                                      .hp = 900,
                                      .max_hp = 1000,
                                      .move_speed = 160,
                                      .pos = place()});
        // Role 1 is the first player in the sight. The id is set before the message arrives, so
        // that its handlers can already tell which one is the hero.
        DataGlobal().myId = 1;
        SceneModule::preEnterMap(kField, kMiddle.x, kMiddle.y);
        arrive(sight);
    }
    void go() {
        // Whole-number division: 150 / 60 gives 2 blows a frame, or 120 a second at 60 frames.
        for (int i = 0; i < (kPlayers + kBeasts) / 60; ++i) {
            // Draws 1 to 149. Up to 99 it is a player with id 2 to 100, from there on a beast with
            // id 1000 to 1049. The hero, id 1, neither strikes here nor is hit below.
            const int who = 1 + below(kPlayers + kBeasts - 1);
            const bool isBeast = who >= kPlayers;
            const int64_t id = isBeast ? 1000 + who - kPlayers : who + 1;
            // A player's skill fits his category: who 4 is role 5 of category 2 and uses 201 to
            // 204.
            m_fight_attack_toc blow{.src_monster = isBeast,
                                    .src_id = id,
                                    .skill_id = isBeast ? 0 : (who % 3 + 1) * 100 + 1 + below(4),
                                    .dir = int8_t(below(8))};
            // The two hits go to the other side and may meet the same target. The health sent
            // stays at 800, so nobody dies and the crowd keeps its size.
            for (int n = 0; n < 2; ++n)
                blow.hits.push_back({.is_monster = !isBeast,
                                     .id = isBeast ? 2 + below(kPlayers - 1) : 1000 + below(kBeasts),
                                     .damage = 50,
                                     .hp = 800});
            arrive(blow);
            const p_map_pos from = place();
            // The path is pairs of bytes, x before y: for 25, 45 it holds 27, 45, 26, 45.
            arrive(m_move_walk_path_toc{.is_monster = isBeast,
                                        .id = id,
                                        .tx = from.tx,
                                        .ty = from.ty,
                                        .path = {char(from.tx + 2), char(from.ty), char(from.tx + 1), char(from.ty)}});
        }
    }
};

}  // namespace

BENCH(world) {
    const HiddenScreen screen;
    Files::addRoot(SOURCE_ROOT);
    // A profile folder of its own under the temporary directory keeps the benchmark apart from a
    // player's files.
    Files::setProfile(std::string(std::getenv("TMPDIR") ? std::getenv("TMPDIR") : "/tmp") + "/bench-world");
    Enter::startNative({});
    Enter::startCore();
    ViewRegistry::loadSheets();
    Modules::initAll();
    ProtoManager::enableHandler();
    Battle battle;
    battle.begin();
    const auto frame = [&] {
        battle.go();
        App::frame(1 / 60.f);
    };
    // until the pictures are there and as many blows land as fall
    for (int i = 0; i < 180; ++i) frame();
    // Both works run in turn, and the difference of their medians is the game's own work, messages
    // included.
    const Medians t = takeTurns(300, frame, Renderer::repeat);
    Bench::tell("100 players and 50 beasts fighting", t.first, t.second, "the same quads straight to SDL");
    const auto counts = Renderer::lastFrame();
    char text[160];
    std::snprintf(text, sizeof text,
                  "the game's own work: %.3f ms, should stay under 4; %d quads in %d draw calls; %.0f MB of pictures",
                  t.first - t.second, counts.quads, counts.drawCalls, Pictures::cachedMegabytes());
    Bench::note(text);
}
