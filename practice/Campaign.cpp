#include "practice/Campaign.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "practice/Announce.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/hud.h"

/// Of one page: whose run is over begins anew.
struct Campaign::Claims {
    int64_t run = 0;
    std::vector<int> taken;
};

Campaign::Campaign(World& world, Options options)
    : world_(world), options_(std::move(options)), family_(Family::starting) {}

Campaign& Campaign::start(World& world, Options options) {
    const std::shared_ptr<Campaign> c(new Campaign(world, std::move(options)));
    world.onEnter.push_back([c](Player& p) {
        c->ready_.erase(p.id);
        c->tellReady(p);
    });
    world.onCount.push_back([c](Player& p, const std::string& what, int64_t) {
        const auto counts = [&](const Page& page) {
            return what == page.counter || what.starts_with(page.counter + ' ');
        };
        if (p.session && std::ranges::any_of(c->options_.pages, counts)) c->follow(p);  // at once, before others answer
    });
    world.onQuit.push_back([c](Player& p) { c->asked_.erase(p.id), c->ready_.erase(p.id); });
    Event::everySecond().push_back([weak = std::weak_ptr(c)](World& w) {
        const auto campaign = weak.lock();
        if (!campaign || &campaign->world_ != &w) return;
        if (campaign->options_.icon) campaign->turnIcon();
        for (const auto& p : w.players)
            if (p->session && p->hasCome) campaign->follow(*p);
    });
    return *c;
}

/// With its season; a wish for the button alone (`gm icon`) holds until then.
void Campaign::turnIcon() {
    const bool on = isOn();
    if (std::exchange(shows_, int(on)) == int(on)) return;
    if (on) world_.icons.insert(options_.icon);
    else world_.icons.erase(options_.icon);
    world_.tell(m_icon_switch_toc{.icon_id = options_.icon, .op_type = on});
}

const Campaign::Page* Campaign::find(int type) const {
    const auto page = std::ranges::find(options_.pages, type, &Page::type);
    return page == options_.pages.end() ? nullptr : &*page;
}
int64_t Campaign::progressOf(Player& p, const Page& page, const Calendar::Run& run) {
    if (page.progress) return page.progress(p);
    return page.counter.empty() ? 1 : world_.counted(p, page.counter, page.daily ? today() : run.first);
}
Campaign::Claims& Campaign::claimsOf(auto& whose, const Page& page, const Calendar::Run& run) {
    static const Kept<std::map<std::string, Claims>> all{"campaigns"};
    const std::string former = options_.season + " " + std::to_string(page.type);  // older records name no family
    if (auto old = all(whose).extract(former)) {
        old.key() = family_ + " " + former;
        all(whose).insert(std::move(old));
    }
    Claims& claims = all(whose)[family_ + " " + former];
    const int64_t now = page.daily ? today() : run.first;
    if (claims.run != now) claims = {now, {}};
    return claims;
}

Campaign::Answer Campaign::answer(Player& p, int type) {
    const Page* page = find(type);
    const Calendar::Run run = this->run();
    Answer answer{.type = type, .start = run.start(), .end = run.end()};
    if (!page || !run) return answer;
    if (page->time) {
        const auto own = page->time();
        answer.start = own.start, answer.end = own.end;
    }
    answer.total = progressOf(p, *page, run);
    const auto& own = claimsOf(p, *page, run).taken;
    const auto& all = claimsOf(world_, *page, run).taken;
    for (const Goal& goal : page->goals(p)) {
        const int left = goal.places ? std::max(0, goal.places - int(std::ranges::count(all, goal.id))) : -1;
        const int64_t done = goal.progress < 0 ? answer.total : goal.progress;
        const Status status = std::ranges::count(own, goal.id) ? Taken
                              : left == 0                      ? Gone
                              : done >= goal.target            ? Ready
                                                               : Ahead;
        answer.goals.push_back({goal.id, status, done, left});
    }
    return answer;
}

bool Campaign::Answer::isReady() const { return std::ranges::count(goals, Ready, &State::status); }

void Campaign::ask(Player& p, int type) {
    const Answer now = answer(p, type);
    if (find(type)) asked_[p.id][type] = now;
    options_.tell(p, now);
}

int Campaign::claim(Player& p, int type, int id) {
    const Answer now = answer(p, type);
    const auto state = std::ranges::find(now.goals, id, &State::id);
    if (state == now.goals.end() || state->status != Ready) return Refusal::NothingToFetch;
    const Page& page = *find(type);
    const auto goals = page.goals(p);
    const auto& goal = *std::ranges::find(goals, id, &Goal::id);
    claimsOf(p, page, run()).taken.push_back(id);
    if (goal.places) takePlace(type, id);
    world_.give(p, goal.rewards);
    if (goal.showOff) announce(world_, p, goal.showOff);
    if (page.late) keepWaiting(p, page, answer(p, type));
    ask(p, type);
    tellReady(p);
    return 0;
}
void Campaign::takePlace(int type, int id) {
    if (const Page* page = find(type); page && isOn()) claimsOf(world_, *page, run()).taken.push_back(id);
}

std::vector<int32_t> Campaign::getReady(Player& p) {
    std::vector<int32_t> types;
    for (const Page& page : options_.pages)
        if (answer(p, page.type).isReady()) types.push_back(page.type);
    return types;
}

/// What waits for him, also over a restart: once it is over nobody could tell any more.
struct Waiting {
    int64_t run = 0;
    std::map<int, std::vector<p_reward>> gifts;  // by goal
};
void Campaign::keepWaiting(Player& p, const Page& page, const Answer& seen) {
    static const Kept<std::map<std::string, Waiting>> all{"gifts of campaigns"};
    Waiting& mine = all(p)[family_ + " " + options_.season + " " + std::to_string(page.type)];
    const Calendar::Run run = this->run();
    const int64_t now = run && page.daily ? today() : run.first;
    if (mine.run != now) {
        std::vector<Reward> late;
        for (const auto& [id, gifts] : std::exchange(mine, {.run = now}).gifts)
            for (const p_reward& gift : gifts) late.push_back({int32_t(gift.key), gift.val, gift.val2 != 0});
        if (!late.empty())
            writeLetter(world_, p.name, page.late,
                        std::string(page.daily ? "当天的" : "") + "活动已经结束，这是您尚未领取的奖励，请查收。", late);
    }
    std::set<int> ready;
    for (const State& state : seen.goals)
        if (state.status == Ready) ready.insert(state.id);
    if (std::ranges::equal(ready, std::views::keys(mine.gifts))) return;
    mine.gifts.clear();
    for (const Goal& goal : page.goals(p))
        if (ready.contains(goal.id))
            for (const Reward& r : goal.rewards) mine.gifts[goal.id].push_back({r.id, r.count, r.isBound()});
}

/// Whatever he did, and whatever became of the event meanwhile: strength, rebirths and midnights are no deeds.
void Campaign::follow(Player& p) {
    auto& asked = asked_[p.id];
    std::vector<int32_t> ready;
    for (const Page& page : options_.pages) {
        const auto seen = asked.find(page.type);
        if (!page.late && !options_.tellReady && seen == asked.end()) continue;  // every second, for everybody
        Answer now = answer(p, page.type);
        if (now.isReady()) ready.push_back(page.type);
        if (page.late) keepWaiting(p, page, now);
        if (seen != asked.end() && now != seen->second) options_.tell(p, seen->second = std::move(now));
    }
    tellReady(p, std::move(ready));
}
void Campaign::tellReady(Player& p) {
    if (options_.tellReady && p.session) tellReady(p, getReady(p));  // wanderers ask for nothing
}
void Campaign::tellReady(Player& p, std::vector<int32_t> types) {
    if (!options_.tellReady) return;
    Dots now{run().first, std::move(types)};
    if (Dots& heard = ready_[p.id]; heard != now) options_.tellReady(p, (heard = std::move(now)).types);
}
