// Achievements: reached by what a hero does, claimed for score and coins, which buy medals.
#include <algorithm>

#include "gameconfig/achievement.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/achievement.h"

namespace {

constexpr int kScore = 1, kFirstMedal = 1110001, kLastMedal = 1110010;
// whoever comes here grown up can buy his first medal
constexpr int kGrown = 80, kGrownScore = 1600, kGrownCoins = 2000000;
// The values go to the client as reward_status, so their order is fixed: 0, 1, 2.
enum Status { Ahead, Ready, Claimed };

// A claimed row stays in ready as well, which keeps notice() from announcing it again. statusOf()
// therefore has to look at claimed first.
struct Reached {
    std::set<int> ready, claimed;  // rows
};
const Kept<Reached> reached{"achievements"};

int64_t progress(World& world, Player& p, const achievementRow& row) {
    enum Class { FirstSteps = 1, Logins, Levels, Kills };
    constexpr const char* kFirstSteps[] = {"friend", "join guild", "strengthen", "team"};
    constexpr int kSystems[] = {124, 123, 125, 140, 169, 170, 171};  // in the order of the table
    // Events count from 1: eventID 3 of the first steps gives index 2, "strengthen". An eventID of
    // 0 wraps to a huge number, which the range checks below turn into a progress of 0.
    const auto step = size_t(row.eventID) - 1;
    switch (row.classifyID) {
        case FirstSteps:
            return step < std::size(kFirstSteps) ? world.counted(p, kFirstSteps[step]) : 0;
        case Logins:
            return world.counted(p, "login");
        case Levels:
            return p.level;
        case Kills:
            return world.counted(p, "kill");
        default:
            // Every other class measures the order a system has reached, to be compared with the
            // row's condition.
            return step < std::size(kSystems) ? orderOf(p, kSystems[step]) : 0;
    }
}

// Each row is announced once, when its condition is first met. It stays ready even if the progress
// falls again later.
void notice(World& world, Player& p) {
    for (const auto& row : gameconfig::achievement.rows())
        if (!reached(p).ready.contains(row.id) && progress(world, p, row) >= row.condition) {
            reached(p).ready.insert(row.id);
            p.send(m_achievement_update_toc{
                .classify_id = row.classifyID, .achieve_id = row.eventID, .reward_status = Ready});
        }
}

int statusOf(Player& p, int id) {
    return reached(p).claimed.contains(id) ? Claimed : reached(p).ready.contains(id) ? Ready : Ahead;
}

}  // namespace

FAMILY(achievement) {
    world.onEnter.push_back([&world](Player& p) {
        // emplace() succeeds only while no score of this kind exists, so the coins come together
        // with the first entry and not at every visit.
        if (p.account && p.level >= kGrown && scores(p).emplace(kScore, kGrownScore).second)
            world.gain(p, Money::BoundSilver, kGrownCoins);
    });
    // Progress is not followed event by event but compared once a second, for players who are
    // connected and in place.
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players)
            if (p->account && p->session && p->isThere) notice(w, *p);
    });
    requests.on<m_achievement_info_tos>([&world](Player& p, const m_achievement_info_tos&) {
        // Brings the sets up to date first, or the list could lag behind by up to a second.
        notice(world, p);
        m_achievement_info_toc reply;
        for (const auto& row : gameconfig::achievement.rows())
            reply.achievements.push_back({row.classifyID, row.eventID, statusOf(p, row.id)});
        p.send(reply);
    });
    requests.on<m_achievement_reward_tos>([&world](Player& p, const m_achievement_reward_tos& m) {
        m_achievement_reward_toc reply{.classify_id = m.classify_id, .achieve_id = m.achieve_id};
        const auto& rows = gameconfig::achievement.rows();
        const auto row = std::ranges::find_if(
            rows, [&](const auto& r) { return r.classifyID == m.classify_id && r.eventID == m.achieve_id; });
        // One refusal covers an unknown row, one not yet reached and one already claimed.
        if (row == rows.end() || statusOf(p, row->id) != Ready) {
            reply.err_code = Refusal::NothingToFetch;
            return p.send(reply);
        }
        // Marked as claimed before anything is paid, so a repeated request meets the refusal
        // above.
        reached(p).claimed.insert(row->id);
        gainScore(p, kScore, row->rewardGoal);
        world.gain(p, Money::BoundSilver, row->rewardSilver);
        p.send(reply);
    });
    requests.on<m_achievement_medal_tos>([](Player& p, const m_achievement_medal_tos&) {
        // Medals count upwards, and owning one implies those below it: with 1110003 in the goods
        // the reply lists 1110001 to 1110003. Without a medal best stays 0 and the list is empty.
        int best = 0;  // each takes the place of the one before
        for (const auto& g : p.account->goods)
            if (g.typeid_ >= kFirstMedal && g.typeid_ <= kLastMedal) best = std::max(best, g.typeid_);
        m_achievement_medal_toc reply;
        for (int medal = kFirstMedal; medal <= best; ++medal) reply.deal_list.push_back(medal);
        p.send(reply);
    });
}
