// Proposals, weddings and love. Whoever wanders about, is reborn and belongs to nobody says yes after a breath; the proud
// one never does, and one always changes his mind. Love counts the minutes of the quick day of events.
#include <algorithm>

#include "gameconfig/children_create.h"
#include "gameconfig/functionopenday.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/marriage.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/Children.h"
#include "practice/Couples.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Proud.h"
#include "proto/marriage.h"

namespace {

constexpr int kRebornLevel = 80;                            // of those who wander about
constexpr const char* kFickle = "墨染青衣";                 // says no when it counts
constexpr const char* kTaken[] = {"月下独酌", "孤城浪子"};  // these two have each other
constexpr int kQuietly = 1, kPublicly = 2, kYes = 1;        // numbers of messages
constexpr double kBreath = 2, kPatience = 300;              // seconds
// Proposals older than this, 604800 seconds, are dropped when the one who was asked enters.
constexpr int64_t kForgotten = 7 * 86400;
// Eight points every fifth second make 96 a minute while both are in the world.
constexpr int kLoveEvery = 5, kLove = 8, kTellEvery = 30;  // seconds, points

/// Wanderers have another id each day, players another name now and then.
struct Half {
    // The key is a player's id in digits or a wanderer's name, as keyOf writes it; comparisons go
    // by key. The name here is the one from the day of the engagement, and asNow brings it up to
    // date.
    std::string key, name;
    int category = 0;
};
// There are two halves, and other relies on that. While married is 0 they are only engaged; both
// stamps are Unix seconds.
struct Couple {
    std::vector<Half> halves;
    int64_t proposed = 0, married = 0, love = 0;
};
const Kept<std::vector<Couple>> couples{"couples"};
const Kept<std::vector<p_proposal>> asking{"askForHisHand"};  // they paid for it: no midnight ends it

// Both lists of these live in memory alone, unlike couples and asking. The time is that of now(),
// against which kBreath and kPatience are measured.
struct Asked {
    int64_t from = 0, to = 0;
    double since = now();
};
std::vector<Asked> asked;    // one of those who wander about
std::vector<Asked> awaited;  // at the envoy's: `to` is on his way

const marriageRow& rules() { return *gameconfig::marriage[1]; }
std::string keyOf(const Player& p) { return p.account ? std::to_string(p.id) : p.name; }
// The pointer leads into the kept vector: an engagement or a divorce may move or remove what it
// points to, so fetch it again after either.
Couple* coupleOf(World& world, const Player& p) {
    for (Couple& c : couples(world))
        for (const Half& half : c.halves)
            if (half.key == keyOf(p)) return &c;
    return nullptr;
}
// The player must be one of the two. For a stranger it would hand out the first half.
const Half& other(const Couple& c, const Player& p) { return c.halves[c.halves[0].key == keyOf(p) ? 1 : 0]; }
Player* find(World& world, const Half& half) {
    for (auto& p : world.players)
        if (keyOf(*p) == half.key) return p.get();
    return nullptr;
}
// This tells the two kinds apart by the key alone, so it relies on wanderers' names not beginning
// with digits: "42" gives 42, a name gives 0.
int64_t roleOf(const Half& half) { return std::atoll(half.key.c_str()); }  // 0: one of those who wander about
/// Who plays may change name and class.
Half asNow(World& world, const Half& half) {
    // A wanderer, or a player whose account isn't found, keeps the name and class written down at
    // the engagement.
    const Account* account = roleOf(half) ? world.accounts.ofRole(roleOf(half)) : nullptr;
    return account ? Half{half.key, account->role.base.role_name, account->role.attr.category} : half;
}
// Null means either that he has nobody or that the other is away; callers that must tell these
// apart ask coupleOf as well.
Player* partnerOf(World& world, const Player& p) {
    const Couple* c = coupleOf(world, p);
    return c ? find(world, other(*c, p)) : nullptr;
}
/// Everybody hears what he has done for her, or she for him.
void tellAll(World& world, const Player& p, const Half& half, int what) {
    const Player* who = find(world, half);
    announce(world, p, what, {asNow(world, half).name, std::to_string(who ? who->id : roleOf(half))});
}
void tellBoth(World& world, const Couple& c) {
    for (const Half& half : c.halves)
        if (Player* p = find(world, half)) Couples::tell(world, *p);
}

// An empty answer means that nothing stands in his way. Grade comes first, then the server's age,
// then whether he is single. With row.days at 3, the second day refuses and the third passes; a
// merged world skips that test.
std::string whyNot(World& world, Player& p) {
    for (const auto& row : gameconfig::functionopenday.rows()) {
        constexpr int kMarriage = 11;
        if (row.xitong != kMarriage) continue;
        if (Couples::gradeOf(p) < row.zhuansheng) return "转生等级达到" + std::to_string(row.zhuansheng) + "级开启";
        if (!world.isMerged() && world.serverDay() < row.days) return "开服第" + std::to_string(row.days) + "天开启";
    }
    return Couples::isSingle(world, p) ? "" : "你已有伴侣";
}

/// Who has asked for his hand reads that it was in vain, wherever he is by now.
void turnDown(World& world, const Player& p, int64_t role) {
    const std::string answer = p.name + "婉拒了你的求婚";
    if (const Player* from = world.player(role))
        return from->send(m_marriage_deal_propose_toc{.err_code = 1, .reason = answer});
    // A wanderer who has left the world has no account, so nobody is written to.
    if (const Account* away = world.accounts.ofRole(role))
        writeLetter(world, away->role.base.role_name, "求婚", answer + "，愿你早日觅得良缘。", {});
}

// Both must be known to be single, as nothing here checks it. Besides writing down the couple, it
// clears away the other suitors of both, so that nobody waits for an answer that can't come. What
// the two have asked of other players stays in those players' lists and fails there on isSingle.
// The reference holds until the list of couples changes.
Couple& engage(World& world, Player& one, Player& two) {
    const auto half = [](const Player& p) { return Half{keyOf(p), p.name, p.category}; };
    Couple& c = couples(world).emplace_back(Couple{.halves = {half(one), half(two)}, .proposed = unixTime()});
    for (Player* p : {&one, &two}) {
        // The partner's own proposal goes from the list like the rest, but without a refusal.
        const int64_t partner = p == &one ? two.id : one.id;
        const auto late = [&](int64_t from) {
            if (from != partner) turnDown(world, *p, from);
        };
        // Wanderers have no account and so no kept proposals; those made to them stand in asked,
        // which comes next.
        for (const p_proposal& other : p->account ? std::exchange(asking(*p), {}) : std::vector<p_proposal>())
            late(other.role_id);
        for (const Asked& a : std::vector(asked))
            if (a.to == p->id) late(a.from);
        // What he himself asked of other wanderers goes too, or answerAll would still answer it.
        std::erase_if(asked, [&](auto& a) { return a.from == p->id || a.to == p->id; });
    }
    return c;
}
void accept(World& world, Player& one, Player& two) {
    const Couple& c = engage(world, one, two);
    for (Player* p : {&one, &two}) p->send(m_marriage_deal_propose_toc{});
    tellBoth(world, c);
}
// Works with one half away: only those present get the message, and the announcement needs the
// first half to be there.
void wed(World& world, Couple& c) {
    c.married = unixTime();
    for (const Half& half : c.halves)
        if (Player* p = find(world, half)) p->send(m_marriage_wedding_req_toc{.op = 2});
    if (const Player* p = find(world, c.halves[0])) tellAll(world, *p, c.halves[1], 431);
    tellBoth(world, c);
}

// This is a wanderer's own will. Callers ask it where a wanderer has to decide, not for a player's
// answer.
bool says(const Player& p) { return p.name != kProud && p.name != kFickle; }

void propose(Player& from, Player& to, int op, const std::string& text) {
    const p_proposal proposal{
        .op = op, .role_id = from.id, .role_name = from.name, .text = text, .timestamp = unixTime()};
    // A wanderer has no window to answer in, so the request waits in asked until answerAll finds
    // it a breath old.
    if (!to.session) return asked.push_back({from.id, to.id});
    // A newer proposal replaces the older one of the same suitor. Wanderers are compared by name,
    // because the id in a kept proposal may be that of another day.
    std::erase_if(asking(to), [&](auto& a) { return from.account ? a.role_id == from.id : a.role_name == from.name; });
    asking(to).push_back(proposal);
    to.send(m_marriage_propose_toc{.is_show = true, .info = {proposal}});
}

/// Whoever hears of it before everybody gets something sweet.
void celebrate(World& world, Player& p, const Player& to) {
    announce(world, p, rules().high_show, {to.name, std::to_string(to.id)});
    for (auto& hears : world.players)
        if (hears->account)
            writeLetter(world, hears->name, "喜结良缘",
                        p.name + "的求婚誓言公众天下，在线玩家都可获得" + p.name + "赠送的礼物",
                        hears.get() == &p ? rules().myself_reward : rules().other_reward);
    world.tell(m_marriage_effects_toc{});
}

/// He who is called comes on foot, if he is near enough to be seen coming.
bool hasCome(World& world, Player& who, const Player& to) {
    constexpr int kNear = 3, kFar = 14;
    if (who.map == to.map && distance(who.tile, to.tile) <= kNear) return true;
    if (who.session) return false;
    if (who.map != to.map || distance(who.tile, to.tile) > kFar) {
        // The old path belongs to the place he leaves.
        who.path.clear();
        world.enter(who, *to.map, to.tile);
        return true;
    }
    if (who.path.empty()) who.path = pathOf(to.map->way.findPath(who.tile.x, who.tile.y, to.tile.x, to.tile.y));
    // Pushing his next thought ahead keeps him from turning to something else on the way.
    who.nextThought = now() + kBreath;
    // If the search finds no way, he counts as arrived, so that the wedding doesn't hang on a
    // blocked tile.
    return who.path.empty();
}

void answerAll(World& world) {
    const auto due = [](const Asked& a) { return now() - a.since >= kBreath; };
    // The loop runs over a copy, since accept reaches engage, which erases from asked. What is due
    // leaves asked beforehand, so engage can't turn it down a second time: of two suitors due
    // together, the first is accepted and the second gets his refusal from this loop.
    const auto all = asked;
    std::erase_if(asked, due);
    for (const Asked& a : all) {
        Player *from = world.player(a.from), *to = world.player(a.to);
        if (!due(a) || !from || !to) continue;
        if (says(*to) && Couples::isSingle(world, *from) && Couples::isSingle(world, *to)) accept(world, *from, *to);
        else turnDown(world, *to, a.from);
    }
    // Returning true ends the wait. It ends without a wedding when either has left, when they are
    // no longer a couple, or when they are already married.
    std::erase_if(awaited, [&](const Asked& a) {
        Player *from = world.player(a.from), *to = world.player(a.to);
        Couple* c = from ? coupleOf(world, *from) : nullptr;
        if (!to || !c || c->married || partnerOf(world, *from) != to) return true;
        if (!from->session) from->nextThought = now() + kBreath;  // he stays where he waits
        // Nobody is moved before a breath has passed. After that the wait goes on until he has
        // come or more than 300 seconds are over.
        if (!due(a) || !hasCome(world, *to, *from)) return now() - a.since > kPatience;
        // A player is still asked for his word; a wanderer's arrival is his yes.
        if (to->session) to->send(m_marriage_wedding_req_toc{.op = 1});
        else wed(world, *c);
        return true;
    });
}

// Counts its own calls, so it has to run once a second. Engaged couples gain love as married ones
// do, but only while both are in the world.
void love(World& world) {
    static int second = 0;
    ++second;
    for (Couple& c : couples(world)) {
        if (!find(world, c.halves[0]) || !find(world, c.halves[1])) continue;
        // The sum is cut at the limit: were that 1000, then 996 and 8 would give 1000.
        if (second % kLoveEvery == 0) c.love = std::min<int64_t>(c.love + kLove, rules().up_limit);
        if (second % kTellEvery == 0) tellBoth(world, c);
    }
}

}  // namespace

int Couples::gradeOf(const Player& p) {
    constexpr int kLeast = 7, kMore = 3;
    if (p.account) return p.account->role.attr.grade;
    // A wanderer's grade follows from his level and lies between 7 and 9: level 80 gives 7 + 2 =
    // 9, level 81 gives 7. Below 80 it is 0, which callers read as not reborn.
    return p.level >= kRebornLevel ? kLeast + p.level % kMore : 0;
}
// The two names in kTaken count as taken although no couple is written down for them.
bool Couples::isSingle(World& world, Player& p) {
    return !coupleOf(world, p) && std::ranges::find(kTaken, p.name) == std::end(kTaken);
}
int64_t Couples::love(World& world, Player& p) {
    const Couple* c = coupleOf(world, p);
    return c ? c->love : 0;
}
// 0 stands both for nobody and for a wanderer, who has no role id.
int64_t Couples::spouse(World& world, const Player& p) {
    const Couple* c = coupleOf(world, p);
    return c ? roleOf(other(*c, p)) : 0;
}
// Skips proposal, payment and envoy. One who is already engaged marries that partner, whatever
// name is given. Without a name the first willing, reborn and single wanderer is taken; with one,
// anybody single in the world who bears it.
bool Couples::marry(World& world, Player& p, const std::string& name) {
    if (!coupleOf(world, p))
        for (auto& who : world.players)
            if (name.empty() ? !who->session && gradeOf(*who) && says(*who) && isSingle(world, *who)
                             : who->name == name && who.get() != &p && isSingle(world, *who)) {
                engage(world, p, *who);
                break;
            }
    // Looked up afresh, because engage may just have added the couple.
    Couple* c = coupleOf(world, p);
    if (!c) return false;
    if (!c->married) c->married = unixTime();
    tellBoth(world, *c);
    return true;
}
// Sent for single players too: the children are in the record in either case, and the missing
// couple shows that a bond has ended.
void Couples::tell(World& world, Player& p) {
    if (!p.session) return;
    m_marriage_info_toc record{.children_list = Children::of(p), .cur_battle_id = Children::fighting(p)};
    if (const Couple* c = coupleOf(world, p)) {
        const Half who = asNow(world, other(*c, p));
        record.status = c->married ? 2 : 1;
        record.role_name = who.name, record.category = who.category, record.is_online = find(world, who);
        record.propose_stamp = c->proposed, record.marriage_stamp = c->married, record.intimacy = c->love;
    }
    p.send(record);
}

FAMILY(marriage) {
    Children::refusal = [&world](Player& p) -> std::string {
        const Couple* c = coupleOf(world, p);
        if (!c || !c->married) return "已婚玩家才可开启生育子女的功能";
        const auto& needed = gameconfig::children_create[1]->love;
        // Each child asks for its own amount of love, and the last entry serves for those beyond
        // the table: with three entries, two children lead to index 2, and so do five. The table
        // must have at least one entry, or the subtraction would wrap around.
        const size_t next = std::min(Children::of(p).size(), needed.size() - 1);
        return c->love < needed[next] ? "爱意值不足，相亲相爱才能生育宝宝" : "";
    };
    requests.on<m_marriage_info_tos>([&world](Player& p, const m_marriage_info_tos&) { Couples::tell(world, p); });
    requests.on<m_marriage_propose_tos>([&world](Player& p, const m_marriage_propose_tos& m) {
        const auto refuse = [&](const std::string& why) {
            p.send(m_marriage_propose_toc{.err_code = 1, .reason = why});
        };
        if (const std::string why = whyNot(world, p); !why.empty()) return refuse(why);
        Player* to = world.player(m.role_id);
        if (!to || to == &p) return refuse("对方不在线");
        if (!Couples::isSingle(world, *to)) return refuse("对方已有伴侣");
        if (Couples::gradeOf(*to) < rules().level)
            return refuse("对方转生等级未达到" + std::to_string(rules().level) + "转");
        const bool isPublic = m.op == kPublicly;
        // Payment comes after the refusals, so whoever is refused has spent nothing. A result
        // other than 0 means that he couldn't pay and goes back as the error code.
        if (const int missing = world.pay(p, Money::Gold, isPublic ? rules().high_pay : rules().lower_pay))
            return p.send(m_marriage_propose_toc{.err_code = missing});
        p.send(m_marriage_propose_toc{});
        if (isPublic) celebrate(world, p, *to);
        propose(p, *to, m.op, m.text);
    });
    requests.on<m_marriage_deal_propose_tos>([&world](Player& p, const m_marriage_deal_propose_tos& m) {
        auto& all = asking(p);
        const auto it = std::ranges::find(all, m.role_id, &p_proposal::role_id);
        // The stamp must match as well, so an answer to an older proposal doesn't settle a newer
        // one from the same suitor.
        const bool isKnown = it != all.end() && it->timestamp == m.timestamp;
        // Taken out before anything is answered, so one proposal gets one answer.
        if (isKnown) all.erase(it);
        Player* from = isKnown ? world.player(m.role_id) : nullptr;
        Account* away = isKnown && !from ? world.accounts.ofRole(m.role_id) : nullptr;
        if (m.op != kYes) return isKnown ? turnDown(world, p, m.role_id) : void();
        if (away) {  // he has asked and paid for it; that his line broke meanwhile changes nothing
            Player lover = asLastSeen(*away);
            if (Couples::isSingle(world, lover) && Couples::isSingle(world, p)) {
                writeLetter(world, lover.name, "求婚", p.name + "接受了你的求婚，快去与心上人完婚吧！", {});
                return accept(world, lover, p);
            }
        }
        if (from && Couples::isSingle(world, *from) && Couples::isSingle(world, p)) return accept(world, *from, p);
        p.send(m_marriage_deal_propose_toc{.err_code = 1, .reason = from || away ? "对方已有伴侣" : "对方不在线"});
    });
    requests.on<m_marriage_wedding_req_tos>([&world](Player& p, const m_marriage_wedding_req_tos& m) {
        enum { Asks = 1, Agrees, Refuses };
        Couple* c = coupleOf(world, p);
        Player* to = partnerOf(world, p);
        // An engaged player whose partner is away hears that; one who has nobody, or whose partner
        // is here and already married to him, hears that he isn't engaged.
        if (!c || c->married || !to)
            return p.send(
                m_marriage_wedding_req_toc{.err_code = 1, .reason = c && !to ? "对方不在线" : "你还没有订婚"});
        if (m.op == Refuses) return to->send(m_marriage_wedding_req_toc{.op = Refuses});
        if (m.op == Agrees) return wed(world, *c);
        to->send(m_marriage_gather_toc{});
        // One wait for each who asks: asking again starts the breath and the patience anew.
        std::erase_if(awaited, [&](auto& a) { return a.from == p.id; });
        awaited.push_back({p.id, to->id});
    });
    requests.on<m_marriage_divorce_tos>([&world](Player& p, const m_marriage_divorce_tos&) {
        Couple* c = coupleOf(world, p);
        if (!c) return p.send(m_marriage_divorce_toc{.err_code = 1, .reason = "你目前单身"});
        // A copy, because erasing destroys what c points to while the names are still needed
        // below.
        const Couple past = *c;
        couples(world).erase(couples(world).begin() + (c - couples(world).data()));
        p.send(m_marriage_divorce_toc{});
        // Told only after the erasure, so that both records already show them single.
        tellBoth(world, past);
        const Half left = asNow(world, other(past, p));
        if (past.married) tellAll(world, p, left, rules().end_show);
        if (roleOf(left) && !find(world, left))  // he reads it when he comes
            writeLetter(world, left.name, "结婚",
                        p.name + (past.married ? "与您解除了婚姻" : "取消了与您的婚约") + "，从此各自珍重。", {});
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        constexpr int kRoses = 297;
        Couple* c = item.kind == kRoses ? coupleOf(world, p) : nullptr;
        if (!c) return false;
        // The gain is the item's value times the count, say 10 for each of 3 roses, which is 30,
        // cut at the limit. The message names the full gain even where the limit took part of it.
        c->love = std::min<int64_t>(c->love + int64_t(item.reserveField) * count, rules().up_limit);
        p.send(m_common_error_toc{.error_str = "爱意值增加" + std::to_string(item.reserveField * count)});
        tellAll(world, p, other(*c, p), rules().meigui_showoff);
        if (item.typeid_ == rules().item)
            for (const Half& half : c->halves)
                if (const Player* who = find(world, half)) who->send(m_marriage_effects_toc{});
        tellBoth(world, *c);
        return true;
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        constexpr int kSweets = 296;
        if (item.kind != kSweets) return false;
        world.gainExp(p, int64_t(item.reserveField) * count);
        return true;
    });
    world.onEnter.push_back([&world](Player& p) {
        auto& all = asking(p);
        std::erase_if(all, [&](auto& a) {
            // A wanderer's key is his name, so this finds him under today's id, which the answer
            // will need. A player's key is his id, so by his name he isn't found here and is
            // looked up among the accounts.
            Player* from = find(world, {.key = a.role_name});  // one of those who wander about
            if (from) a.role_id = from->id;
            const bool isOld = unixTime() - a.timestamp > kForgotten;
            return isOld || (!from && !world.accounts.ofRole(a.role_id));
        });
        if (!all.empty()) p.send(m_marriage_propose_toc{.is_show = true, .info = all});
    });
    Event::whenOther(  // the other one has come or gone
        [&world](Player& p) { return int64_t(partnerOf(world, p) != nullptr); },
        [&world](Player& p) { Couples::tell(world, p); });
    Event::everySecond().push_back([](World& w) {
        answerAll(w);
        love(w);
    });
}

// The first willing wanderer on the player's map proposes, unpaid and without an announcement.
// True means that somebody came forward. The proposal then waits in asking like a player's.
APPROACH(marriage) {
    if (!whyNot(world, p).empty()) return false;
    for (Player* from : p.map->players) {
        if (from->session || !says(*from) || !Couples::gradeOf(*from) || !Couples::isSingle(world, *from)) continue;
        propose(*from, p, kQuietly, "那日城中初见，便再也忘不掉你。可愿与我携手，从此江湖同行？");
        return true;
    }
    return false;
}
/// Whoever is engaged to him waits at the envoy's and wants to be married.
APPROACH(wedding) {
    constexpr int kEnvoy = 10000314;
    const Couple* c = coupleOf(world, p);
    Player* from = partnerOf(world, p);
    const auto* envoy = gameconfig::npcBaseVo[kEnvoy];
    // Only for one engaged, not yet married, to a wanderer who is in the world; a player has to
    // call for the wedding himself.
    if (!c || c->married || !from || from->session || !envoy) return false;
    from->path.clear();
    from->nextThought = now() + kBreath;
    world.enter(*from, *world.map(envoy->mapid), {envoy->xpos + 1, envoy->ypos + 2});
    // From here answerAll takes over: it keeps the wanderer in place and, once the player is
    // within 3 steps, asks him for his word.
    awaited.push_back({from->id, p.id});
    p.send(m_marriage_gather_toc{});
    return true;
}
/// `gm marry NAME`: at once; without a name to whoever would like to.
COMMAND(marry) {
    if (!Couples::marry(world, p, words.text(0))) words.refuse("没有合适的对象");
}
COMMAND(love) {
    Couple* c = coupleOf(world, p);
    if (!c) return words.refuse("你目前单身");
    // The value is held between 0 and the limit, as everywhere else love grows.
    c->love = std::clamp<int64_t>(words.number(0, c->love), 0, rules().up_limit);
    tellBoth(world, *c);
}
