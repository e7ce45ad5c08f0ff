#include <algorithm>
#include <array>
#include <sstream>

#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gamecore/platform/standin/Tokens.h"
#include "practice/Growth.h"
#include "practice/Plot.h"
#include "practice/Quests.h"
#include "practice/Tidy.h"
#include "practice/World.h"
#include "proto/login.h"
#include "proto/phone.h"
#include "proto/system.h"

static std::string genName(World& world, int sex) {
    static constexpr const char* kFirst[] = {"慕容", "欧阳", "上官", "独孤", "司马",
                                             "南宫", "诸葛", "东方", "西门", "令狐"};
    static constexpr const char* kMen[] = {"无极", "傲天", "逸风", "剑心", "凌云",
                                           "破军", "长歌", "问天", "惊鸿", "青锋"};
    static constexpr const char* kWomen[] = {"若曦", "婉清", "雪莹", "紫萱", "清月",
                                             "灵犀", "如烟", "飞燕", "素心", "凝霜"};
    return std::string(kFirst[world.random(0, 9)]) + (sex == 2 ? kWomen : kMen)[world.random(0, 9)];
}

/// A fresh hero: dressed, armed, with something to drink.
static void create(World& world, Account& account, const std::string& name, int sex, int category, int level) {
    account = {};
    auto& r = account.role;
    r.base.role_id = r.attr.role_id = world.newId();
    r.base.role_name = r.attr.role_name = name;
    r.base.sex = sex;
    r.base.create_time = unixTime();
    r.attr.category = category;
    r.attr.level = level;
    r.attr.silver_bind = 1000;
    r.attr.gold = 10000;
    r.attr.gold_bind = 100;
    const auto* city = gameconfig::mapClientVO[kCity];
    r.pos = {kCity, {int16_t(city ? city->liveMapX : 95), int16_t(city ? city->liveMapY : 104), 4}};
    account.config = {.back_sound = true, .game_sound = true, .show_item_name = true, .show_hp = true};
    account.config.auto_use1 = true, account.config.auto_use_percent1 = 60, account.config.auto_use_id1 = 24000101,
    account.config.auto_use_gap1 = 10;
    account.config.auto_use2 = true, account.config.auto_use_percent2 = 20, account.config.auto_use_id2 = 24000101,
    account.config.auto_use_gap2 = 10;
    account.config.auto_pick4 = account.config.auto_pick7 = account.config.auto_pick8 = account.config.auto_pick9 =
        account.config.auto_pick14 = true;
    account.config.auto_fight4 = true;  // the shields of mages and taoists
    account.config.skillkey7 = 20200101, account.config.skillkey8 = 23900001;
    const auto give = [&](int typeId, int num, int slot) {
        const auto* item = gameconfig::itemVO[typeId];
        if (!item) return;
        p_goods g{.id = world.newId(),
                  .typeid_ = typeId,
                  .num = num,
                  .bind = true,
                  .bagid = slot ? 0 : 1,
                  .name = std::string(item->name)};
        g.loadposition = g.type = slot;
        g.position = slot ? 0 : 1 + int(std::count_if(account.goods.begin(), account.goods.end(), [](auto& o) {
                                    return o.bagid == 1;
                                }));
        if (item->kind >= 101 && item->kind <= 110) g.current_endurance = g.endurance = item->naijiudu;
        else if (item->naijiudu > 0) g.current_endurance = item->naijiudu;
        account.goods.push_back(std::move(g));
    };
    give(1010001 + category * 1000, 1, 101);
    give(1020001 + category * 1000, 1, 102);
    give(601011, 20, 0);
    give(601010, 20, 0);
    give(20200101, 1, 0);
    give(23900001, 1, 0);
    give(24000101, 10, 0);
    if (level >= 20) {
        give(1010003 + category * 1000, 1, 0);       // better than what he wears
        account.goods.back().current_endurance = 3;  // but worn down
        give(29900101, 2, 0);                        // boxes with a choice, of both sorts
        give(29900201, 2, 0);
        give(2450006, 5, 0);  // finds somebody
        give(1261320, 1, 0);  // another name
    }
    if (level >= 30) {  // ready for a profound skill
        give(2111002 + category * 100, 10, 0);
        give(2112002 + category * 100, 1, 0);
    }
}

/// Who lay there when his line broke comes to himself where the fallen are carried. Contests have rules of their own, but
/// for those whose land has a place where one rises.
static void wake(Account& account, Player& p) {
    constexpr int kContest = 2;  // kind of map
    auto& [mapId, place] = account.role.pos;
    const auto* map = gameconfig::mapClientVO[mapId];
    const auto* rules = gameconfig::mapServerVO[mapId];
    const bool isNew = account.role.ext.last_offline_time == 0;
    const bool isCarried =
        !isNew && map && map->reLiveMapId && rules && (rules->is_copy != kContest || map->reLiveMapId == mapId);
    account.role.fight.hp = p.hp = isCarried ? p.maxHp / 2 : p.maxHp;
    if (isCarried) mapId = map->reLiveMapId, place = {int16_t(map->reLiveMapX), int16_t(map->reLiveMapY), 2};
}

static void chooseRole(World& world, Session& s, Account& account) {
    if (s.player) world.leave(s);  // a second login on one line
    // the account came back on another line
    for (auto& p : world.players)
        if (p->account == &account && p->session && p->session != &s) {
            p->session->send(m_system_error_toc{.error_no = 10002, .error_info = "帐号在其它地方登录"});
            p->session->closing = true;
            world.leave(*p->session);
            break;
        }
    auto fresh = std::make_unique<Player>();
    Player& p = *fresh;
    world.players.push_back(std::move(fresh));
    p.session = &s;
    s.player = &p;
    p.account = &account;
    const auto& r = account.role;
    p.id = r.base.role_id;
    p.name = r.base.role_name;
    p.sex = r.base.sex, p.category = r.attr.category, p.level = r.attr.level;
    p.hp = r.fight.hp;
    world.calculate(p);
    if (p.hp <= 0) wake(account, p);
    world.learnSkills(p);
    world.keep(p);
    account.role.base.account_name = s.account;
    widenBag(account);
    s.send(m_role_chose_toc{.succ = true,
                            .server_id = 1,
                            .relogin_token = "",
                            .server_time = unixTime(),
                            .opened_time = world.openedTime(),
                            .role_details = account.role,
                            .bags = {{1, account.bagCells}}});
}

/// The best that he may wear takes the place of what he wears.
static void dress(World& world, Account& account) {
    const auto& hero = account.role.attr;
    for (int slot = 101; slot <= 110; ++slot) {
        const itemVORow* best = nullptr;
        for (const auto& item : gameconfig::itemVO.rows())
            if (item.kind == slot && item.levelNeed <= hero.level && item.gradeNeed <= hero.grade &&
                (!item.category_limit || item.category_limit == hero.category) &&
                (!best || item.combatPower > best->combatPower))
                best = &item;
        if (!best) continue;
        std::erase_if(account.goods, [&](auto& g) { return g.loadposition == slot; });
        p_goods g{
            .id = world.newId(), .typeid_ = best->typeid_, .num = 1, .bind = true, .loadposition = slot, .type = slot};
        g.name = best->name;
        g.current_endurance = g.endurance = best->naijiudu;
        account.goods.push_back(std::move(g));
    }
}

/// Before the gate that leads there from a smaller map, where those who come back arrive.
static void placeBefore(Account& account, int land) {
    constexpr int kWayBack = 1;
    for (const auto& gate : gameconfig::mapTransferVO.rows())
        if (gate.mapId == land && gate.parOrChild == kWayBack)
            account.role.pos = {gate.parChildMapId, {int16_t(gate.tar_tx), int16_t(gate.tar_ty), 2}};
}

/// "NAME[:CLASS[:LEVEL[:REBIRTH[:LAND]]]]": whoever is to see a land stands before its gate, well dressed.
static void prepare(World& world, const std::string& wanted, bool isNew) {
    std::istringstream in(wanted);
    std::string name, part;
    std::getline(in, name, ':');
    int numbers[] = {1, world.options.startLevel, 0, 0};  // class, level, rebirth, land
    for (int& number : numbers)
        if (std::getline(in, part, ':')) number = std::atoi(part.c_str());
    const auto [category, level, rebirth, land] = std::to_array(numbers);
    constexpr int kTakes = 21;  // days until somebody is reborn so often
    if (!isNew && rebirth > 1 && world.serverDay() < kTakes) world.setAge(kTakes);
    Account& account = world.accounts.get(name);
    if (!isNew && account.hasRole()) return;
    create(world, account, name, category == 1 ? 1 : 2, category, level);
    account.role.attr.grade = rebirth;
    if (!isNew || land) dress(world, account);
    if (!isNew) {
        Quests::settle(account);
        settleOrders(account);
    }
    if (land) placeBefore(account, land);
}

bool isGrown(const World& world, const Player& p) {
    return std::ranges::any_of(world.options.have,
                               [&](auto& kept) { return kept.substr(0, kept.find(':')) == p.name; });
}

/// Who has no publisher proves nothing; else a token has to be his own and not too old.
static void authenticate(World& world, Session& s, const std::string& name, const std::string& token) {
    if (name == "refused") return s.send(m_role_auth_toc{.err_code = 3001, .reason = "帐号已被冻结，请联系客服"});
    if (token == Tokens::expired(name))
        return s.send(m_role_auth_toc{.err_code = 3003, .reason = "登录已过期，请重新扫码"});
    if (token.starts_with(Tokens::good("")) && token != Tokens::good(name))
        return s.send(m_role_auth_toc{.err_code = 3002, .reason = "帐号验证失败"});
    s.account = name;
    Account& account = world.accounts.get(name);
    m_role_auth_toc reply{.agent_name = "practice"};
    if (account.hasRole())
        reply.role_infos.push_back({account.role.base.role_id, account.role.base.role_name, account.role.attr.level,
                                    account.role.attr.category});
    s.send(reply);
    if (account.hasRole()) chooseRole(world, s, account);
}

FAMILY(login) {
    for (const std::string& gone : world.options.forget) world.accounts.get(gone) = {};
    for (const std::string& ready : world.options.ready) prepare(world, ready, true);
    for (const std::string& kept : world.options.have) prepare(world, kept, false);
    world.onEnter.push_back([&world](Player& p) { p.send(m_system_info_toc{.is_merge = world.isMerged()}); });
    requests.on<m_role_auth_tos>(
        [&world](Session& s, const m_role_auth_tos& m) { authenticate(world, s, m.account_name, m.key); });
    requests.on<m_qr_code_auth_tos>(
        [&world](Session& s, const m_qr_code_auth_tos& m) { authenticate(world, s, m.account_name, m.token); });
    requests.on<m_qq_auth_tos>([&world](Session& s, const m_qq_auth_tos& m) {
        s.send(m_qq_info_toc{.zone_id = "1"});
        authenticate(world, s, m.account_name, m.qq_token.access_token);
    });
    requests.on<m_step_record_write_tos>(
        [](Session&, const m_step_record_write_tos&) {});  // how far he got: nobody asks
    requests.on<m_role_gen_name_tos>([&world](Session& s, const m_role_gen_name_tos& m) {
        s.send(m_role_gen_name_toc{.name = genName(world, m.sex)});
    });
    requests.on<m_role_add_tos>([&world](Session& s, const m_role_add_tos& m) {
        if (s.account.empty()) return;
        if (m.role_name.empty() || m.role_name.size() > 18)
            return s.send(m_role_add_toc{.reason = "角色名长度不符合要求"});
        if (world.isNameTaken(m.role_name)) return s.send(m_role_add_toc{.reason = "角色名已经存在"});
        Account& account = world.accounts.get(s.account);
        create(world, account, m.role_name, m.sex == 2 ? 2 : 1, std::clamp(m.category, 1, 3), world.options.startLevel);
        Plot::await(account);
        world.accounts.save();
        s.send(m_role_add_toc{.succ = true});
        chooseRole(world, s, account);
    });
}
