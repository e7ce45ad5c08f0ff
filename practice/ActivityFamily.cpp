// Timed activities: they begin, call everybody, and end.
#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gameconfig/crossEtc.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/World.h"
#include "proto/activity.h"
#include "proto/chat.h"

namespace {
// ends holds what is going on now and when it stops, next the planned start of each id. looked is
// the second last handled by step(), called the last time that everybody was asked.
struct Times {
    std::map<int, int64_t> ends, next;
    int64_t looked = 0, called = 0;
};
Times& times(World&) {  // nothing goes on over a restart
    static Times all;
    return all;
}
constexpr int kSoon = 10;    // seconds; a minute of the table
constexpr int kPeace = 600;  // after everybody was asked

// Points into Event::all(), so it must not be kept while events are still being registered.
const Event* eventOf(int id) {
    for (const Event& event : Event::all())
        if (std::find(event.ids.begin(), event.ids.end(), id) != event.ids.end()) return &event;
    return nullptr;
}

/// Another contest than these goes on; 0: none.
int contestBeside(World& world, const Event& event) {
    const auto isContest = [](int id) { return std::ranges::count(contests(), id) > 0; };
    // The first id speaks for the whole event: if it is no contest, nothing is in its way.
    if (!isContest(event.ids.front())) return 0;
    for (const auto& [id, end] : times(world).ends)
        if (isContest(id) && !std::ranges::count(event.ids, id)) return id;
    return 0;
}
}  // namespace

// Made at the first call, so whoever registers first finds it ready, whatever the order of
// start-up. The lists below work the same way.
std::vector<Event>& Event::all() {
    static std::vector<Event> events;
    return events;
}

std::vector<std::function<void(World&)>>& Event::everySecond() {
    static std::vector<std::function<void(World&)>> all;
    return all;
}

void Event::whenOther(std::function<int64_t(Player&)> number, std::function<void(Player&)> tell) {
    // The watcher carries its own memory, the last number seen of each player. The first look only
    // stores it: for 5, 5, 7 tell() runs once, at the 7. Who is away is skipped but not forgotten,
    // so a change in the meantime is told after the return.
    everySecond().push_back([=, seen = std::map<int64_t, int64_t>()](World& w) mutable {
        for (const auto& p : w.players) {
            if (!p->session || !p->hasCome) continue;
            const int64_t now = number(*p);
            if (std::exchange(seen.try_emplace(p->id, now).first->second, now) != now) tell(*p);
        }
    });
}

std::map<int, bool (*)(World&)>& Event::onlyWhen() {
    static std::map<int, bool (*)(World&)> all;
    return all;
}

// 0 means that it is not going on.
int64_t Event::endOf(World& world, int id) {
    const auto& ends = times(world).ends;
    const auto it = ends.find(id);
    return it == ends.end() ? 0 : it->second;
}

bool Event::begin(World& world, int id) {
    const Event* event = eventOf(id);
    if (!event) return false;
    // All ids of an event share one run, so a running one is closed first, and then a contest
    // beside it. The new end is stored before turn(), which can therefore already ask for it.
    for (const int same : event->ids) end(world, same);
    if (const int other = contestBeside(world, *event)) end(world, other);
    times(world).ends[id] = unixTime() + event->seconds;
    event->turn(world, id, true);
    world.tell(m_activity_start_toc{.id = id});
    return true;
}

// Sets a new end without calling turn(), for something already under way. The id must belong to a
// registered event, as the result of eventOf() is used unchecked.
void Event::goOn(World& world, int id, int64_t seconds) {
    if (const int other = contestBeside(world, *eventOf(id))) end(world, other);
    times(world).ends[id] = unixTime() + seconds;
    world.tell(m_activity_start_toc{.id = id});
}

void Event::end(World& world, int id) {
    // Erased before turn() is told, so inside it endOf() gives 0 and another end() for the same id
    // does nothing.
    if (!times(world).ends.erase(id)) return;
    world.tell(m_activity_stop_toc{.id = id});
    if (const Event* event = eventOf(id)) event->turn(world, id, false);
}

static const Kept<std::map<int, int64_t>> joined{"joined events"};  // until when the last one of each went on
void Event::join(World& world, Player& p, int id) {
    const int64_t end = endOf(world, id);
    // The end time identifies a run: coming back before it is over counts nothing, while the next
    // run has another end and counts again.
    if (end && std::exchange(joined(p)[id], end) != end) world.countKind(p, "event", id);
}

/// Their floors and forts are numbered on from the first one.
static bool isPlaceOf(int id, int map) {
    const auto* row = gameconfig::activity[id];
    // Maps belong together when they agree in all but the last three digits: 10300 and 10302 both
    // give 10. The city never counts as a place of an activity.
    return row && map != kCity && std::ranges::any_of(gameconfig::activityplay.rows(), [&](const auto& play) {
               return play.actName == row->actName && play.actMapId / 1000 == map / 1000;
           });
}

/// The client puts the question, by rules of its own: beside the contests, these are the ones that it knows.
bool Event::asks() const {
    constexpr int kAsking[] = {1, 3, 13, 20, 34, 45, 47};
    return std::ranges::any_of(
        ids, [&](int id) { return std::ranges::count(kAsking, id) > 0 || std::ranges::count(contests(), id) > 0; });
}
// Asking also takes the turn: a yes stores the present as the last call, so the next yes is at
// least kPeace seconds away. After a call at 1000 the answer is no until 1600.
bool Event::mayCall(World& world) {
    int64_t& called = times(world).called;
    return unixTime() >= called + kPeace && (called = unixTime());
}

// An id without a rule may begin on any day.
static bool isItsDay(World& world, int id) {
    const auto it = Event::onlyWhen().find(id);
    return it == Event::onlyWhen().end() || it->second(world);
}
/// Of those that ask, the one that has waited longest comes first.
static int nextToAsk(World& world) {
    // Pairs compare by time first and by id second, so of two due at the same time the lower id
    // wins. Ids not planned yet have the time 0 and are left out; with nobody waiting the result
    // is 0.
    std::pair<int64_t, int> first{INT64_MAX, 0};
    for (const Event& event : Event::all())
        for (const int id : event.ids)
            if (const int64_t due = times(world).next[id]; due && event.asks() && isItsDay(world, id))
                first = std::min(first, {due, id});
    return first.second;
}

/// By the table of activities; who waits for one is told a little before.
static void beginWhatIsDue(World& world) {
    Times& all = times(world);
    // Found once before the loop, so at most one asking id can begin in a pass, even though the
    // times change on the way.
    const int asking = nextToAsk(world);
    for (const Event& event : Event::all()) {
        // a day of a quarter of an hour is short for them: what is still going on is not begun anew
        const auto goesOnAt = [&](int64_t time) {
            return std::any_of(event.ids.begin(), event.ids.end(),
                               [&](int id) { return Event::endOf(world, id) > time; });
        };
        for (const int id : event.ids) {
            const auto* row = gameconfig::activity[id];
            if (!row || !isItsDay(world, id)) continue;
            // Stays valid while other entries are added further down, since a map keeps its
            // entries in place. A new id starts at 0, which means not planned: it passes the
            // checks without beginning and gets its first time from the table.
            int64_t& next = all.next[id];
            if (next && event.asks() && id != asking) continue;
            // An asking event keeps its distance to the last call: due at 1000 with a call at 700,
            // it starts at 1300 and is announced at 1290.
            const int64_t start = next && event.asks() ? std::max(next, all.called + kPeace) : next;
            if (start == unixTime() + kSoon && !goesOnAt(start))
                world.tell(m_broadcast_show_off_toc{.template_ = 432, .params = {std::to_string(id), "1"}});
            // next is left as it is, so the same start is tried again in the next second.
            if (start > unixTime() || (next && contestBeside(world, event))) continue;  // its turn comes
            // If the event still goes on, this start is dropped, but the following one is planned
            // all the same.
            if (next && !goesOnAt(unixTime())) {
                if (event.asks()) all.called = unixTime();
                Event::begin(world, id);
            }
            next = world.nextEventTime(row->startTime);
            if (event.asks())  // nor does it come again for its other hours
                for (const int other : event.ids)
                    if (all.next[other] <= unixTime())
                        all.next[other] = world.nextEventTime(gameconfig::activity[other]->startTime);
        }
    }
}

void Event::step(World& world) {
    // Calls within the same second do nothing, so the rest runs at most once a second.
    if (std::exchange(times(world).looked, unixTime()) == unixTime()) return;
    // Goes through the registered ids and not through the running ones, because end() erases from
    // that map. What is over ends before anything new begins, so it no longer stands in the way.
    for (const Event& event : Event::all())
        for (const int id : event.ids)
            if (const int64_t end = endOf(world, id); end && end <= unixTime()) Event::end(world, id);
    for (auto& act : everySecond()) act(world);
    // With onlyWished set, nothing starts by the table, while running events still end on time.
    if (!onlyWished) beginWhatIsDue(world);
}

FAMILY(activity) {
    // The times outlive a world, being static, so a new one clears them.
    times(world) = {};
    // Who comes in late missed the start message and gets it for each running activity.
    world.onEnter.push_back([&world](Player& p) {
        for (const auto& [id, end] : times(world).ends) p.send(m_activity_start_toc{.id = id});
    });
    // Arriving on a map of a running activity is what counts as taking part.
    world.onArrive.push_back([&world](Player& p) {
        for (const auto& [id, end] : times(world).ends)
            if (isPlaceOf(id, p.map->id)) Event::join(world, p, id);
    });
    requests.on<m_activity_list_tos>([&world](Player& p, const m_activity_list_tos&) {
        m_activity_list_toc reply;
        // Only activities joined today are listed; a missing row stands for none.
        for (const auto& row : gameconfig::activity.rows())
            if (const int64_t joined = world.counted(p, "event " + std::to_string(row.id), today()))
                reply.actlist.push_back({.id = row.id, .join_times = int(joined)});
        p.send(reply);
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        // The counter's name carries the id after six characters: "event 47" gives 47. In this way
        // a join() reaches the client without a message of its own.
        if (what.starts_with("event "))
            p.send(m_activity_addtimes_toc{.id = std::atoi(what.c_str() + 6),
                                           .join_times = int(world.counted(p, what, today()))});
    });
    requests.on<m_activity_deliver_tos>([&world](Player& p, const m_activity_deliver_tos& m) {
        const auto* row = gameconfig::activity[m.id];
        const auto* npc = row ? gameconfig::npcBaseVo[row->npcId] : nullptr;
        // Refused for an unknown activity, for one without an NPC, and from within a copy.
        if (!npc || p.map->isCopy) return p.send(m_activity_deliver_toc{.err_code = 1, .id = m.id});
        world.moveTo(p, npc->mapid, {npc->xpos + 1, npc->ypos + 2});
        // The answer waits until the player has arrived, not just until the move was asked for.
        p.whenThere([&p, id = m.id] { p.send(m_activity_deliver_toc{.id = id}); });
    });
    requests.on<m_activity_check_tos>(
        [](Player& p, const m_activity_check_tos& m) { p.send(m_activity_check_toc{.id = m.id}); });
}

COMMAND(event) {  // event 47: now; event 47 0: over
    const int id = int(words.number(0));
    if (words.number(1, 1) == 0) Event::end(world, id);
    else if (!Event::begin(world, id)) words.refuse("没有这个活动");
}
/// A driven run is called from now on as everybody else is.
COMMAND(events) { Event::onlyWished = false; }

// --- as the command window has them ---

/// The hunt of all guilds goes by its button there.
static int eventOf(int64_t id) {
    constexpr int kButton = 40, kHunt = 72;
    return id == kButton ? kHunt : int(id);
}
/// Of all servers, by their own table; 0: the first one.
static int crossEventOf(int64_t id) {
    constexpr std::pair<int, int> kEvents[] = {{3, 41}, {4, 57}, {5, 70}, {6, 72}};
    constexpr int kFirstRound = 10, kWarOfGuilds = 76;
    // An id missing from the table gives no row and thus 0, while the id 0 itself takes the first
    // row.
    const auto* row = id ? gameconfig::crossEtc[int(id)] : &gameconfig::crossEtc.rows().front();
    for (const auto& [type, event] : kEvents)
        if (row && row->type == type) return event;
    // Types from 10 on are all rounds of one war; a type between the pairs and 10, such as 7, has
    // no event.
    return row && row->type >= kFirstRound ? kWarOfGuilds : 0;
}
COMMAND(open) {
    if (!Event::begin(world, eventOf(words.number(0)))) words.refuse("没有这个活动");
}
COMMAND(close) { Event::end(world, eventOf(words.number(0))); }
COMMAND(open_cross) {
    if (!Event::begin(world, crossEventOf(words.number(0)))) words.refuse("没有这个活动");
}
COMMAND(close_cross) { Event::end(world, crossEventOf(words.number(0))); }
COMMAND(gongcheng) {  // 1: the siege begins, 2: it is over
    constexpr int kSiege = 2, kOver = 2;
    // Without a number the siege begins.
    if (words.number(0, 1) == kOver) Event::end(world, kSiege);
    else Event::begin(world, kSiege);
}
