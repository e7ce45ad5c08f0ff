// Signing in, and gifts for the time online: the day begins with nine minutes on the clock.
#include <algorithm>
#include <ctime>

#include "gameconfig/checkinVO.h"
#include "gameconfig/onlineReward.h"
#include "gameconfig/sign_in.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/checkIn.h"
#include "proto/onlineReward.h"

namespace {

struct SignIns {
    int days = 0;
    int64_t last = 0;
    int month = 0;  // of the year; with it these begin anew
    std::vector<int32_t> checks{};
    int reward = 0;
};
const Kept<SignIns> kept{"sign in"};

std::tm date() {
    const std::time_t now = std::time_t(unixTime());
    return *std::localtime(&now);
}
SignIns& signIns(Player& p) {
    SignIns& mine = kept(p);
    if (std::exchange(mine.month, date().tm_mon + 1) != date().tm_mon + 1) mine.checks.clear(), mine.reward = 0;
    return mine;
}

constexpr int kFirstSeconds = 9 * 60;
struct Online {
    int64_t before = kFirstSeconds, since = 0;  // of earlier visits; when this one began
    std::vector<int> taken;
};
const KeptToday<Online> online{"online"};

int64_t timeOf(Player& p) {
    Online& o = online(p);
    if (!o.since) o.since = unixTime();
    return o.before + unixTime() - o.since;
}
int statusOf(Player& p, const onlineRewardRow& row) {
    return std::ranges::count(online(p).taken, row.rewardID) ? 2 : timeOf(p) >= row.onlineMinute * 60;
}
void tellOnline(Player& p) {
    m_online_reward_toc reply{.op_type = 1, .daily_time = int(timeOf(p))};
    for (const auto& row : gameconfig::onlineReward.rows()) reply.list.push_back({row.rewardID, statusOf(p, row)});
    p.send(reply);
}

}  // namespace

FAMILY(signIn) {
    requests.on<m_sign_in_info_tos>([](Player& p, const m_sign_in_info_tos&) {
        const SignIns& mine = signIns(p);
        p.send(m_sign_in_info_toc{mine.days, mine.last == today(), mine.checks, mine.reward});
    });
    requests.on<m_sign_in_reward_tos>([&world](Player& p, const m_sign_in_reward_tos&) {
        SignIns& mine = signIns(p);
        for (const int id : gameconfig::checkinIds) {
            if (id <= mine.reward) continue;
            if (id > int(mine.checks.size())) break;
            mine.reward = id;
            world.give(p, gameconfig::checkinVO[id]->reward);
            return p.send(m_sign_in_reward_toc{.reward_id = id});
        }
        p.send(m_sign_in_reward_toc{.err_code = Refusal::NothingToFetch});
    });
    requests.on<m_sign_in_op_tos>([&world](Player& p, const m_sign_in_op_tos&) {
        SignIns& mine = signIns(p);
        if (std::exchange(mine.last, today()) == today())
            return p.send(m_sign_in_op_toc{.err_code = Refusal::NothingToFetch});
        mine.checks.push_back(date().tm_mday);
        const auto& rows = gameconfig::sign_in.rows();
        world.give(p, rows[size_t(mine.days++) % rows.size()].reward);
        p.send(m_sign_in_op_toc{.days = mine.days});
    });
}

FAMILY(online) {
    world.onEnter.push_back([](Player& p) {
        if (p.account) online(p).since = unixTime();
    });
    world.onQuit.push_back([](Player& p) { online(p).before = timeOf(p), online(p).since = 0; });
    requests.on<m_online_reward_tos>([&world](Player& p, const m_online_reward_tos& m) {
        enum { List = 1 };
        if (m.op_type == List) return tellOnline(p);
        constexpr int kExperience = 22800100;
        const auto* row = gameconfig::onlineReward[m.reward_id];
        if (!m.reward_id)  // the next one that he has earned
            for (const auto& gift : gameconfig::onlineReward.rows())
                if (!row && statusOf(p, gift) == 1) row = &gift;
        if (!row || statusOf(p, *row) != 1)
            return p.send(m_online_reward_toc{.err_code = Refusal::NothingToFetch, .op_type = m.op_type});
        online(p).taken.push_back(row->rewardID);
        world.gain(p, Money::BoundGold, row->rewardGold);
        world.gain(p, Money::BoundSilver, row->rewardSilver);
        world.give(p, kExperience, row->rewardExp);
        world.give(p, row->reward);
        p.send(m_online_reward_toc{.op_type = m.op_type});
    });
}
COMMAND(online) {  // online 60: an hour more
    online(p).before += words.number(0, 60) * 60;
    tellOnline(p);
}
