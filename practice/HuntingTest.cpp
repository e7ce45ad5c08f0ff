// What hours of hunting leave in a hero's bag.
#include <algorithm>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/TestPlay.h"
#include "proto/goods.h"

namespace {

constexpr int kFewCells = 10;  // when the game asks for room
constexpr int kAnHour = 1500;  // beasts, as heroes of such levels fell by themselves

/// He picks up everything, uses what is offered, and recycles when he is asked to.
struct Hunter {
    Play& play;
    Client client{play, "hero"};
    Player& hero{client.hero()};
    int least = 999;  // cells free after he has recycled

    int room() const {
        return hero.account->bagCells - int(std::ranges::count(hero.account->goods, 1, &p_goods::bagid));
    }
    /// What a hero has gathered elsewhere by then.
    void carry(int sorts) {
        for (const auto& item : gameconfig::itemVO.rows())
            if (sorts > 0 && item.kind == 229) play.world.gainItem(hero, item.typeid_, 1), --sorts;
    }
    void use() {
        std::vector<m_item_use_tos> uses;
        for (const p_goods& g : hero.account->goods) {
            const auto* row = gameconfig::itemVO[g.typeid_];
            if (g.bagid == 1 && row->type != 1 && (row->isAutoUse || row->isOpenFrame))
                uses.push_back({.itemid = g.id, .usenum = g.num});
        }
        for (const auto& use : uses) client.send(use);
    }
    void recycle() {
        m_equip_recycle_do_tos all{.is_force = true};
        for (const p_goods& g : hero.account->goods)
            if (g.bagid == 1 && gameconfig::equipRecycle[g.typeid_]) all.equipids.push_back(g.id);
        client.send(all);
        least = std::min(least, room());
    }
    void fell(Beast& beast) {
        hero.tile = beast.tile;
        beast.hp = 1;
        play.world.wound(hero, beast, 1, {});
        for (const p_map_drop& drop : std::vector(hero.map->drops)) {
            hero.tile = {drop.tx, drop.ty};
            client.send(m_map_pick_tos{.drop_id = drop.id});
        }
        use();
        if (room() <= kFewCells) recycle();
        beast.hp = beast.maxHp, beast.backAt = 0;
        client.session.out.clear();
    }
    /// The land of the strongest common beasts that are not above him.
    Map& ground() {
        Map* best = nullptr;
        int level = 0;
        for (const auto& beast : gameconfig::monsterVO.rows()) {
            if (beast.type != 1 || beast.displayColor != 1 || beast.level > hero.level || beast.level <= level)
                continue;
            Map* land = play.world.map(beast.findMapName);
            if (land && std::ranges::count(land->beasts, &beast, &Beast::row)) best = land, level = beast.level;
        }
        return *best;
    }
    void hunt(int hours) {
        constexpr int kBoss = 6;
        for (int hour = 0; hour < hours; ++hour) {
            Map& land = ground();
            play.world.moveTo(hero, land, land.beasts[0].tile);
            client.arrive();
            for (int felled = 0, i = 0; felled < kAnHour; ++i)
                if (Beast& beast = land.beasts[size_t(i) % land.beasts.size()];
                    !beast.isThing() && beast.row->displayColor < kBoss)
                    fell(beast), ++felled;
        }
    }
};

TEST(Hunting, WhoRecyclesWhenHeIsAskedToHuntsOnForHours) {
    const struct {
        const char* hero;
        int day, others;  // of the server; sorts of things
    } cases[] = {{"hero:1:35", 3, 5}, {"hero:1:80", 3, 25}, {"hero:1:126:9", 3, 25}, {"hero:1:126:9", 30, 25}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.hero) + " on day " + std::to_string(c.day));
        Play play({.others = 0, .ready = {c.hero}});
        play.world.setAge(c.day);
        Hunter hunter{play};
        hunter.carry(c.others);
        hunter.hunt(3);
        EXPECT_GT(hunter.least, 2 * kFewCells);
    }
}

}  // namespace
