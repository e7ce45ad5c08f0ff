#include "practice/Campaign.h"

#include <algorithm>

#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/hud.h"

/// Of one page: whose run is over begins anew.
struct Campaign::Claims {
    int64_t run = 0;
    std::vector<int> taken;
};

Campaign& Campaign::start(World& world, Options options) {
    const std::shared_ptr<Campaign> c(new Campaign(world, std::move(options)));
    world.onCount.push_back([c](Player& p, const std::string& what, int64_t) { c->tellAll(p, what); });
    world.onRise.push_back([c](Player& p) { c->tellAll(p, ""); });
    world.onDay.push_back([c](Player& p) { c->tellAll(p, ""); });
    world.onEnter.push_back([c](Player& p) {
        c->ready_.erase(p.id);
        if (c->isOn()) c->tellReady(p);
    });
    world.onQuit.push_back([c](Player& p) { std::erase_if(c->asked_, [&](auto& a) { return a.first == p.id; }); });
    if (c->options_.icon)
        Event::everySecond().push_back([weak = std::weak_ptr(c)](World& w) {
            if (const auto campaign = weak.lock(); campaign && &campaign->world_ == &w) campaign->turnIcon();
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
    if (on)
        for (const auto& p : world_.players) tellReady(*p);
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
    Claims& claims = all(whose)[options_.season + " " + std::to_string(page.type)];
    const int64_t now = page.daily ? today() : run.first;
    if (claims.run != now) claims = {now, {}};
    return claims;
}

Campaign::Answer Campaign::answer(Player& p, int type) {
    const Page* page = find(type);
    const Calendar::Run run = this->run();
    if (!page || !run) return {.type = type};
    Answer answer{.type = type, .start = run.start(), .end = run.end(), .total = progressOf(p, *page, run)};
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

void Campaign::ask(Player& p, int type) {
    asked_.emplace(p.id, type);
    options_.tell(p, answer(p, type));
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
    options_.tell(p, answer(p, type));
    tellReady(p);
    return 0;
}
void Campaign::takePlace(int type, int id) {
    if (const Page* page = find(type); page && isOn()) claimsOf(world_, *page, run()).taken.push_back(id);
}

std::vector<int32_t> Campaign::getReady(Player& p) {
    std::vector<int32_t> types;
    for (const Page& page : options_.pages)
        if (std::ranges::count(answer(p, page.type).goals, Ready, &State::status)) types.push_back(page.type);
    return types;
}

/// Pages that he has looked at, as far as this deed counts there.
void Campaign::tellAll(Player& p, const std::string& counter) {
    if (!isOn()) return;
    bool counts = counter.empty();
    for (const Page& page : options_.pages) {
        if (!counter.empty() && page.counter != counter && !counter.starts_with(page.counter + ' ')) continue;
        counts = true;
        if (asked_.contains({p.id, page.type})) options_.tell(p, answer(p, page.type));
    }
    if (counts) tellReady(p);
}
void Campaign::tellReady(Player& p) {
    if (!options_.tellReady || !p.account) return;  // wanderers ask for nothing
    const auto now = getReady(p);
    const auto before = ready_.find(p.id);
    if (before != ready_.end() && before->second == now) return;
    options_.tellReady(p, ready_[p.id] = now);
}
