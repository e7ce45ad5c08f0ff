#include <algorithm>

#include "gameconfig/mission.h"
#include "practice/World.h"

namespace {
enum Status { CannotAccept = 1, Accept, Doing, Finish };
enum Asks { Talk = 1, Kill = 2, KillForDrops = 5 };
enum Counts { Kills = 1, Drops };

p_mission* find(Account& account, int id) {
    const auto it = std::find_if(account.missions.begin(), account.missions.end(), [&](auto& m) { return m.id == id; });
    return it == account.missions.end() ? nullptr : &*it;
}
bool isDone(const Account& account, int id) {
    return std::find(account.missionsDone.begin(), account.missionsDone.end(), id) != account.missionsDone.end();
}
void set(p_mission& m, int status) { m.pre_status = std::exchange(m.current_status, status); }

void accept(p_mission& m, const missionRow& row) {
    if (row.model == Talk) return set(m, Finish);
    set(m, Doing);
    const bool drops = row.model == KillForDrops;
    const int monster = drops ? int(row.kill_collect[0].integer()) : row.taskTarget;
    m.listener_list = {{.type = drops ? Drops : Kills, .value = monster, .need_num = row.num}};
}

/// "{id,count,0}" or several of them.
void eachItem(const CellLiteral& cell, const auto& give) {
    if (cell[0].kind == CellLiteral::Kind::Number) return give(int(cell[0].integer()), int(cell[1].integer()));
    for (const CellLiteral& one : cell.list) eachItem(one, give);
}
}  // namespace

void World::listenMission(Requests& r) {
    r.on<m_mission_list_tos>([this](Session& s, const m_mission_list_tos&) {
        if (!s.player) return;
        offerMissions(*s.player);
        s.send(m_mission_list_toc{.list = s.player->account->missions});
    });
    // the list changes before the answer: the client goes on to the next quest as soon as that one is there
    r.on<m_mission_do_tos>([this](Session& s, const m_mission_do_tos& ask) {
        Player* p = s.player;
        p_mission* m = p ? find(*p->account, ask.id) : nullptr;
        const auto* row = gameconfig::mission[ask.id];
        if (!m || !row || (m->current_status != Accept && m->current_status != Finish))
            return s.send(m_mission_do_toc{.code = 1, .id = ask.id});
        m_mission_do_toc reply{.id = ask.id, .option = ask.option, .pre_status = m->current_status};
        if (m->current_status == Accept) {
            accept(*m, *row);
            reply.current_status = m->current_status;
            s.send(m_mission_update_toc{.update_mission_list = {*m}});
            return s.send(reply);
        }
        std::erase_if(p->account->missions, [&](auto& o) { return o.id == ask.id; });
        p->account->missionsDone.push_back(ask.id);
        s.send(m_mission_update_toc{.del_mission_list = {ask.id}});
        const auto give = [&](int typeId, int count) {
            if (!gainItem(*p, typeId, count)) drop(*p->map, p->tile, typeId, count, false, p->id);
        };
        const CellLiteral* own[] = {&row->reward1, &row->reward2, &row->reward3};
        eachItem(*own[std::clamp(p->category, 1, 3) - 1], give);
        eachItem(row->reward4, give);
        if (row->moneyReward) gainMoney(*p, row->moneyReward);
        gainExp(*p, row->expReward);
        offerMissions(*p);
        s.send(reply);
    });
}

void World::offerMissions(Player& p) {
    m_mission_update_toc news;
    for (const auto& row : gameconfig::mission.rows()) {
        Account& a = *p.account;
        if (isDone(a, row.id) || (row.currenttaskid && !isDone(a, row.currenttaskid))) continue;
        p_mission* m = find(a, row.id);
        if (!m) m = &a.missions.emplace_back(p_mission{.id = row.id, .accept_level = row.level});
        const int status = p.level < row.level ? CannotAccept : Accept;
        if (m->current_status >= status) continue;
        set(*m, status);
        news.update_mission_list.push_back(*m);
    }
    if (!news.update_mission_list.empty()) p.send(news);
}

void World::countKill(Player& p, int typeId) {
    if (!p.account) return;
    for (p_mission& m : p.account->missions) {
        if (m.current_status != Doing || m.listener_list[0].value != typeId) continue;
        auto& counter = m.listener_list[0];
        ++counter.current_num;
        p.send(m_mission_listener_toc{.mission_id = m.id, .listener = counter});
        if (counter.current_num < counter.need_num) continue;
        set(m, Finish);
        p.send(m_mission_update_toc{.update_mission_list = {m}});
    }
}
