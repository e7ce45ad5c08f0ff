/*
 * Hands the server's answers about goal activities to the model that lists their type: each model
 * enters itself in a shared list when it is built, and the listeners find it there by the type in
 * the answer.
 */
#include "gamecore/events/GoalActivity.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "proto/goalact.h"

namespace {
struct Rooms {
    std::vector<GoalActivity*> all;
};
// The first room that lists the type wins; the listeners drop an answer whose type nobody lists.
GoalActivity* roomOf(int type) {
    const auto& all = singleton<Rooms>().all;
    const auto it = std::ranges::find_if(all, [type](const GoalActivity* room) { return room->lists(type); });
    return it == all.end() ? nullptr : *it;
}
}  // namespace

// Nothing takes the pointer out again, so a room must live as long as answers can come.
GoalActivity::GoalActivity() { singleton<Rooms>().all.push_back(this); }
void GoalActivity::ask(int type) { ProtoManager::send(m_goal_activity_info_tos{.type = type}); }
void GoalActivity::claim(int type, int id) { ProtoManager::send(m_goal_activity_fetch_tos{.type = type, .id = id}); }

MODULE(goalActivity) {
    ProtoManager::addListenServer([](const m_goal_activity_info_toc& m) {
        if (auto* room = roomOf(m.type)) {
            EventRecord record{.goals = Goals::of(m.list), .start = m.start_time, .end = m.end_time};
            for (const Goal& goal : record.goals) record.total = std::max(record.total, goal.progress);
            room->told(m.type, std::move(record));
        }
    });
    ProtoManager::addListenServer([](const m_goal_activity_fetch_toc& m) {
        if (auto* room = roomOf(m.type)) room->claimed(m.type);
    });
    ProtoManager::addListenServer([](const m_goal_activity_reward_toc& m) {
        for (GoalActivity* room : singleton<Rooms>().all) {
            // Each room is told, with an empty list where none of its types is named.
            std::vector<int> own;
            std::ranges::copy_if(m.list, std::back_inserter(own), [room](int type) { return room->lists(type); });
            room->setReady(own);
        }
    });
}
