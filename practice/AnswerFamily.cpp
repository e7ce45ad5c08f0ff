// The quiz: elders in the academy's court, a new question from each every minute, three wanderers who guess, too.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/answer.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Spoils.h"
#include "practice/Touches.h"
#include "practice/World.h"
#include "proto/answer.h"

namespace {

constexpr int kQuiz = 47, kMap = 300001, kAsks = 9, kRound = 60, kNotice = 6, kExperience = 22800100;

struct Guest {
    std::string name;
    int score = 100;
};
struct Quiz {
    std::vector<Guest> guests = {{"书香门第"}, {"一问三不知"}, {"满腹经纶"}};
    std::map<int64_t, int> scores;                   // of players
    std::map<int64_t, int> questions;                // by elder
    std::set<std::pair<int64_t, int64_t>> answered;  // player and elder, in this round
    std::set<int64_t> contestants;                   // who have answered at all
    int64_t nextRound = 0, nextGuess = 0;
    bool noticed = false;
};
Quiz quiz;

/// Whoever has come stands there, also when he has gone again.
std::vector<p_answer_rank> ranking(World& world) {
    std::vector<p_answer_rank> all;
    for (const Guest& guest : quiz.guests) all.push_back({.role_name = guest.name, .score = guest.score});
    for (const auto& [id, score] : quiz.scores)
        if (const Account* hero = world.accounts.ofRole(id))
            all.push_back({.role_name = hero->role.base.role_name, .score = score});
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.score > b.score; });
    for (size_t i = 0; i < all.size(); ++i) all[i].rank = int(i) + 1;
    return all;
}

void tellAll(World& world) {
    Map* map = world.map(kMap);
    if (!map) return;
    const auto ranks = ranking(world);
    for (Player* p : map->players) {
        if (!p->session || !p->isThere) continue;
        const auto own = std::find_if(ranks.begin(), ranks.end(), [&](auto& r) { return r.role_name == p->name; });
        p->send(m_answer_info_toc{
            .my_score = quiz.scores[p->id], .my_rank = own == ranks.end() ? 0 : own->rank, .ranks = ranks});
    }
}

void newRound(World& world) {
    quiz.questions.clear();
    quiz.answered.clear();
    quiz.nextRound = unixTime() + kRound;
    quiz.noticed = false;
    const int count = gameconfig::answer.allcount();
    Map* map = world.map(kMap);
    for (const Beast& elder : map->beasts) quiz.questions[elder.id] = world.random(1, count);
}

void step(World& world) {
    const int64_t time = unixTime();
    if (time >= quiz.nextRound) newRound(world);
    if (!quiz.noticed && quiz.nextRound - time <= kNotice) {
        quiz.noticed = true;
        world.map(kMap)->tell(m_answer_ready_notify_toc{.left_seconds = int(quiz.nextRound - time)});
    }
    if (time < quiz.nextGuess) return;
    quiz.nextGuess = time + world.random(5, 9);
    Guest& guest = quiz.guests[size_t(world.random(0, int(quiz.guests.size()) - 1))];
    guest.score += world.random(1, 10) <= 7 ? 3 : -2;
    tellAll(world);
}

/// What the envoy promised: the better the place, the more. Experience is for those who are there.
std::vector<Reward> prizesFor(int place) {
    std::vector<Reward> prizes;
    for (const int item : gameconfig::activity[kQuiz]->rewardsId)
        if (item != kExperience)
            prizes.push_back({.id = item, .count = place == 1 ? 5 : place <= 3 ? 3 : 1, .boundMark = true});
    return prizes;
}

void finish(World& world) {
    const auto ranks = ranking(world);
    const auto placeOf = [&](const std::string& name) {
        const auto own = std::ranges::find(ranks, name, &p_answer_rank::role_name);
        return own == ranks.end() ? 99 : own->rank;
    };
    for (Player* p : std::vector(world.map(kMap)->players)) {
        if (!p->session) continue;
        const int place = placeOf(p->name);
        quiz.contestants.erase(p->id);
        const int64_t lesson = 20000 * int64_t(std::max(1, 5 - place)) * p->level;
        world.give(*p, prizesFor(place));
        world.gainExp(*p, lesson);
        world.moveTo(*p, kCity, {87, 119});
        Spoils won;
        won.add(p->id, prizesFor(place));
        won.add(p->id, kExperience, lesson);
        won.tell(*p, "答题活动已结束，您是第" + std::to_string(place) + "名，");
    }
    for (const int64_t id : quiz.contestants)  // whose line broke, or who had to go
        if (const Account* hero = world.accounts.ofRole(id)) {
            const std::string& name = hero->role.base.role_name;
            const int place = placeOf(name);
            writeLetter(world, name, "答题活动",
                        "您在答题活动中获得第" + std::to_string(place) + "名，奖励已随信送达。", prizesFor(place));
        }
}

}  // namespace

EVENT(quiz, 300, kQuiz) {
    if (begins) quiz = {}, newRound(world);
    else finish(world);
}

FAMILY(answer) {
    Dungeons::enter(kMap, kMap, [&world](Player& p, int) -> std::string {
        const auto* row = gameconfig::activity[kQuiz];
        if (!Event::endOf(world, kQuiz)) return "活动尚未开始";
        if (row && p.level < row->level) return "等级不足，不能参加！";
        world.moveTo(p, kMap, Dungeons::arrivalOn(kMap));
        return {};
    });
    world.onArrive.push_back([&world](Player& p) {  // also when his line was cut
        if (p.map->id != kMap) return;
        const int64_t end = Event::endOf(world, kQuiz);
        if (!end) return world.moveTo(p, kCity, {87, 119});
        quiz.scores.try_emplace(p.id, 100);
        Dungeons::tellEnd(p, int(end - unixTime()));
        tellAll(world);
    });
    touches()[kAsks] = [](World&, Player& p, Beast& elder) {
        const auto it = quiz.questions.find(elder.id);
        if (it == quiz.questions.end()) return p.send(m_answer_question_toc{.err_code = 1, .reason = "活动尚未开始"});
        if (quiz.answered.contains({p.id, elder.id}))
            return p.send(m_answer_question_toc{.err_code = 1, .reason = "这道题你已经答过了，去问问别的老人吧"});
        p.send(m_answer_question_toc{.npc_id = elder.id, .question_id = it->second});
    };
    requests.on<m_answer_submit_tos>([&world](Player& p, const m_answer_submit_tos& m) {
        const auto it = quiz.questions.find(m.npc_id);
        const auto* row = gameconfig::answer[m.question_id];
        const bool counts = row && it != quiz.questions.end() && it->second == m.question_id &&
                            quiz.answered.emplace(p.id, m.npc_id).second;
        if (!counts) return p.send(m_answer_submit_toc{.result = 3});
        quiz.contestants.insert(p.id);
        const bool isRight = m.answer == row->right_answer;
        quiz.scores[p.id] += isRight ? 3 : -2;
        p.send(m_answer_submit_toc{.result = isRight ? 1 : 2});
        tellAll(world);
    });
    Event::everySecond().push_back([](World& w) {
        if (Event::endOf(w, kQuiz)) step(w);
    });
}
