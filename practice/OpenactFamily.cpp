// What a new server offers in its first seven days.
#include "gameconfig/openServerActivity.h"
#include "practice/Campaign.h"
#include "practice/World.h"
#include "proto/openact.h"

static constexpr int kVersion = 3, kTypes = 10000;

static auto rowsOf(int type) {
    return [type](Player&) {
        std::vector<Campaign::Goal> goals;
        for (const auto& row : gameconfig::openServerActivity.rows())
            if (row.version == kVersion && row.type == type && !row.condition.empty())
                goals.push_back({row.id, row.condition[0], row.reward});
        return goals;
    };
}

FAMILY(openact) {
    Campaign& opening = Campaign::start(
        world, {.season = "opening",
                .icon = 21,
                .pages = {{.type = 29, .counter = "login", .goals = rowsOf(29)}},
                .tell =
                    [](Player& p, const Campaign::Answer& a) {
                        p.send(m_open_server_act_info_toc{a.type, a.start, a.end, a.total, a.as<p_open_server_act>()});
                    },
                .tellReady = [](Player& p, const auto& types) { p.send(m_open_server_act_fetch_toc{.list = types}); }});
    world.onEnter.push_back([](Player& p) { p.send(m_open_server_act_version_toc{.version = kVersion}); });
    requests.on<m_open_server_act_info_tos>([&](Player& p, const auto& m) { opening.ask(p, m.type); });
    requests.on<m_open_server_act_reward_tos>([&](Player& p, const auto& m) {
        const int why = opening.claim(p, m.id / kTypes, m.id % kTypes);
        p.send(m_open_server_act_reward_toc{.err_code = why, .id = m.id, .status = why ? 0 : Campaign::Taken});
    });
}
