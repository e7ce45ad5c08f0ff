#include "practice/Map.h"

#include <algorithm>

#include "gameconfig/buffVO.h"
#include "practice/Account.h"
#include "practice/Buffs.h"
#include "practice/Fighters.h"
#include "practice/World.h"
#include "proto/role.h"

static constexpr int kDirX[8] = {0, 1, 1, 1, 0, -1, -1, -1}, kDirY[8] = {-1, -1, 0, 1, 1, 1, 0, -1};

int distance(Tile a, Tile b) { return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)); }
std::vector<Tile> pathOf(std::string_view bytes) {
    std::vector<Tile> path;
    for (size_t i = 0; i + 1 < bytes.size(); i += 2) path.push_back({uint8_t(bytes[i]), uint8_t(bytes[i + 1])});
    return path;
}

std::string Body::pathBytes() const {
    std::string bytes;
    for (const Tile t : path) bytes += {char(t.x), char(t.y)};
    return bytes;
}

bool Body::step(double time) {
    if (path.empty() || time < nextStep) return false;
    const Tile to = path.back();
    path.pop_back();
    for (int d = 0; d < 8; ++d)
        if (tile.x + kDirX[d] == to.x && tile.y + kDirY[d] == to.y) dir = d;
    const bool diagonal = to.x != tile.x && to.y != tile.y;
    tile = to;
    nextStep = std::max(nextStep, time - 0.2) + (diagonal ? 85.0 : 60.0) / std::max(speed, 1);
    return true;
}

p_map_monster Beast::seen() const {
    return {.monsterid = id,
            .typeid_ = row->typeid_,
            .monster_name = banner.name.empty() ? std::string(row->displayName) : banner.name,
            .monster_type = row->type,
            .roleid = banner.owner,
            .hp = hp,
            .max_hp = maxHp,
            .battle_team = banner.camp,
            .move_speed = int16_t(speed),
            .pos = {int16_t(tile.x), int16_t(tile.y), int8_t(dir)},
            .path = pathBytes()};
}

p_map_role Player::seen() const {
    p_map_role r{.role_id = id,
                 .role_name = name,
                 .sex = int8_t(sex),
                 .category = int8_t(category),
                 .level = int16_t(level),
                 .hp = hp,
                 .max_hp = maxHp};
    r.move_speed = int16_t(speed);
    r.skin = skin;
    if (account && !account->role.base.cur_title.empty()) r.title = account->role.base.cur_title.front();
    r.pos = {int16_t(tile.x), int16_t(tile.y), int8_t(dir)};
    r.path = pathBytes();
    r.family_id = familyId, r.family_name = familyName, r.team_id = teamId;
    if (const auto* post = Fighters::of(*this)) {
        r.battle_team = post->camp;
        if (!account) r.server_name = post->server;
    }
    if (!account) return r;
    r.state_buffs = account->role.fight.buffs;
    const auto& base = account->role.base;
    r.pk_points = base.pk_points, r.pk_mode = int8_t(base.pk_mode), r.if_gray_name = base.if_gray_name;
    r.family_id = base.family_id, r.family_name = base.family_name;
    r.is_king = isKing;
    return r;
}

static void tellBuffs(const Player& p) {
    p.map->tell(m_role2_attr_change_toc{.roleid = p.id,
                                        .changes = {{.change_type = 66, .new_buffs = p.account->role.fight.buffs}}});
}
/// Those that last have no end; less than no seconds makes such a one.
static bool isOver(const p_buff& buff) { return buff.end_time && buff.end_time <= unixTime(); }
bool isNumb(const Player& p) {
    constexpr int kNumb = 30, kDazed = 140050;  // those kinds of buffs
    return suffers<kNumb, kDazed>(p);
}
void Player::addBuff(const buffVORow& buff, int seconds) {
    auto& buffs = account->role.fight.buffs;
    std::erase_if(buffs, [&](auto& b) { return b.buff_type == buff.buff_type || isOver(b); });
    if (seconds)
        buffs.push_back({.buff_id = buff.buff_id,
                         .buff_type = buff.buff_type,
                         .end_time = seconds > 0 ? unixTime() + seconds : 0,
                         .buff_value = std::atoi(std::string(buff.buff_value).c_str())});
    tellBuffs(*this);
    if (!isNumb(*this)) return;
    path.clear();
    map->tell(m_map_pos_toc{.id = id, .pos = seen().pos});
}
void Player::endBuffs() {
    const auto ends = [isDead = isDead()](const p_buff& worn) {
        const auto* buff = gameconfig::buffVO[worn.buff_id];
        return isOver(worn) || (isDead && buff && buff->dead_clear);
    };
    if (std::erase_if(account->role.fight.buffs, ends)) tellBuffs(*this);
}

int64_t Player::buffed(int (*what)(const buffVORow&)) const {
    int64_t sum = 0;
    if (!account) return 0;
    for (const auto& worn : account->role.fight.buffs)
        if (const auto* buff = gameconfig::buffVO[worn.buff_id]; buff && !isOver(worn)) sum += what(*buff);
    return sum;
}

void Player::whenThere(std::function<void()> then) {
    if (isThere) then();
    else waiting_.push_back(std::move(then));
}
void Player::arrive() {
    isThere = true;
    for (auto& then : std::exchange(waiting_, {})) then();
}

void Player::tellFight() {
    if (!account) return;
    account->role.fight.hp = hp;
    send(m_map_update_role_toc{.hp = hp, .mp = account->role.fight.mp, .pk_point = account->role.base.pk_points});
    constexpr int kLife = 1, kMostLife = 48;  // as the client calls these numbers of a role
    if (map) map->tell(m_role2_attr_change_toc{.roleid = id, .changes = {{kMostLife, maxHp}, {kLife, hp}}}, this);
}

Map::Map(int i, const vuzivu::VuzivuMcm& data) : id(i) {
    constexpr int kTall = 150;  // pixels
    way.setMap(data);
    std::ranges::copy_if(data.things, std::back_inserter(tall), [](auto& t) { return t.footY - t.y > kTall; });
}
Beast* Map::beast(int64_t id) {
    const auto it = std::find_if(beasts.begin(), beasts.end(), [&](auto& b) { return b.id == id; });
    return it == beasts.end() ? nullptr : &*it;
}
Player* Map::player(int64_t id) {
    const auto it = std::find_if(players.begin(), players.end(), [&](auto* p) { return p->id == id; });
    return it == players.end() ? nullptr : *it;
}
