/*
 * Leads a player through rounds 10 to 30 of hunting and gathering tasks, each with its reward. His
 * round, state and progress are kept in one Trial, and the task is worked out from the round
 * whenever it is needed. A task goes from Offered to Running when he accepts, to Done through
 * kills, and on to the next round when he claims it or pays to finish. Past the last round
 * requests are refused until a new day sets him back to the start.
 */
#include <algorithm>
#include <cstdlib>

#include "gameconfig/misc_config.h"
#include "gameconfig/round_mission.h"
#include "gameconfig/round_mission_reward.h"
#include "practice/World.h"
#include "proto/trial.h"

namespace {
enum State { Offered = 1, Running, Done };
constexpr int kHunt = 1001, kHunts = 12, kGather = 1013, kGathers = 4, kFirstRing = 10,
              kRings = 30;  // near enough to a great reward

constexpr int kBeasts = 8, kHerbs = 3;  // so many are enough here: each counts for dozens

struct Trial {
    int round = kFirstRing, state = Offered, progress = 0;
};
const Kept<Trial> trials{"trial"};

/// Beasts and herbs take turns.
const round_missionRow& taskOf(Player& p) {
    // Even rounds hunt, odd ones gather, and each list starts over at its end. Round 12 has pair 1
    // and gives 1002; round 19 has pair 4, and 4 % 4 leads back to 1013.
    const int round = trials(p).round, pair = std::max(0, round - kFirstRing) / 2;
    return *gameconfig::round_mission[round % 2 ? kGather + pair % kGathers : kHunt + pair % kHunts];
}

std::vector<p_round_reward> listOf(const std::vector<Reward>& rewards) {
    std::vector<p_round_reward> list;
    for (const Reward& r : rewards) list.push_back({r.id, int(r.count), r.isBound()});
    return list;
}

void tell(Player& p) {
    const Trial& t = trials(p);
    const auto* row = gameconfig::round_mission_reward[t.round];
    const auto& task = taskOf(p);
    // Rounds up to a multiple of ten, which stays as it is: 11 gives 20, and so does 20.
    const int next = (t.round + 9) / 10 * 10;
    if (!row || p.account->role.attr.grade < row->jingjie) return p.send(m_round_mission_info_toc{});
    p.send(m_round_mission_info_toc{.task_id = task.taskid,
                                    .target_id = task.target,
                                    .task_state = t.state,
                                    .progress = t.progress,
                                    .target_num = task.number,
                                    .current_round = t.round,
                                    .next_round = next,
                                    .max_round = kRings,
                                    .reward = listOf(row->reward1),
                                    .reward2 = listOf(gameconfig::round_mission_reward[next]->extra_reward1)});
}
}  // namespace

FAMILY(trial) {
    world.onEnter.push_back(tell);
    world.onDay.push_back([](Player& p) {  // who was through with all of them may begin anew
        if (trials(p).round > kRings) trials(p) = {}, tell(p);
    });
    world.onKill.push_back([](Player& p, int typeId) {
        if (!p.account) return;
        const auto& task = taskOf(p);
        if (typeId != task.target || trials(p).state != Running) return;
        Trial& t = trials(p);
        const int asked = task.type == 1 ? kBeasts : kHerbs;
        // The step is rounded up so that the asked number of kills suffices. A task of 100 beasts
        // moves by 107 / 8 = 13 a kill: seven make 91, and the eighth is capped at 100.
        t.progress = std::min(task.number, t.progress + (task.number + asked - 1) / asked);
        if (t.progress == task.number) t.state = Done;
        p.send(m_round_mission_update_toc{.progress = t.progress, .task_state = t.state});
    });
    requests.on<m_round_mission_do_tos>([&world](Player& p, const m_round_mission_do_tos& m) {
        enum { Accept = 1, Claim, Finish };
        Trial& t = trials(p);
        if (t.round > kRings) return p.send(m_round_mission_do_toc{.error_code = 1});
        if (m.op == Accept && t.state == Offered) {
            t.state = Running, t.progress = 0;
            return p.send(m_round_mission_do_toc{.task_state = Running});
        }
        // Finish takes as many rounds as asked for, but no more than are left: in round 29 at most
        // 2. Anything else counts as one round if the task is done, or none.
        const int rings = m.op == Finish ? std::clamp(m.num, 0, kRings - t.round + 1) : t.state == Done;
        const auto* price = gameconfig::misc_config["finish_dia"];
        // Only Finish reaches the payment, where 0 means that it went through.
        const bool isPaid =
            m.op != Finish || !world.pay(p, Money::Gold, rings * std::atoi(std::string(price->value).c_str()));
        if (m.op == Accept || !rings || !isPaid) return p.send(m_round_mission_do_toc{.error_code = 1});
        // The reward is given before the round moves on, so it belongs to the round just finished.
        // The fresh Trial is Offered again with no progress.
        for (int i = 0; i < rings; ++i, t = {.round = t.round + 1}) {
            world.give(p, gameconfig::round_mission_reward[t.round]->reward1);
            world.give(p, gameconfig::round_mission_reward[t.round]->extra_reward1);
        }
        tell(p);
    });
}
