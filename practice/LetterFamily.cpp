// Letters with what lies in them. Those who wander about answer; one of them thinks too much of himself to do so.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Boards.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Guilds.h"
#include "practice/Post.h"
#include "practice/Proud.h"
#include "practice/Tidy.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/letter.h"

namespace {

enum Type { Private, OfGuild, System, Refused };
enum State { Unread = 1, Read, Taken };
constexpr int kAtOnce = 100, kSlots = 4;

struct Letter {
    int64_t id = 0;
    int type = Private;
    std::string sender, receiver, title, text;
    int state = Unread;
    int64_t time = 0;
    std::vector<p_goods> goods;
};
struct Box {
    bool isWelcomed = false;
    std::vector<Letter> letters;
    std::vector<Letter> coming;  // each at its time
};
const Kept<Box> box{"letters"};
const Kept<std::map<std::string, std::vector<Letter>>> post{"post"};  // for those who are away, by name
const Kept<std::map<std::string, int64_t>> bearers{"bearers"};        // of each name the last hero

p_letter_simple summaryOf(const Letter& l) {
    return {.id = l.id,
            .table = l.type,
            .type = l.type,
            .sender = l.sender,
            .receiver = l.receiver,
            .state = l.state,
            .send_time = l.time,
            .is_have_goods = !l.goods.empty(),
            .title = l.title};
}

Letter* find(Player& p, int64_t id) {
    auto& all = box(p).letters;
    const auto it = std::find_if(all.begin(), all.end(), [id](auto& l) { return l.id == id; });
    return it == all.end() ? nullptr : &*it;
}

void deliver(World& world, Player& p, Letter letter) {
    letter.id = world.newId(), letter.time = unixTime();
    p.send(m_letter_send_toc{.succ = true, .letter = summaryOf(letter)});
    box(p).letters.push_back(std::move(letter));
}

/// All of it or nothing leaves the bag. False for what is bound, lies elsewhere or isn't there.
bool takeOut(World& world, Player& p, const std::vector<p_letter_goods>& asked, std::vector<p_goods>& out) {
    std::map<int64_t, int> sums;
    for (auto& a : asked) {
        const p_goods* g = p.account->findGoods(a.goods_id);
        if (!g || g->bagid != 1 || g->bind || a.num < 1 || (sums[a.goods_id] += a.num) > g->num) return false;
    }
    if (asked.size() > kSlots || sums.size() != asked.size()) return false;
    m_goods_update_toc changed;
    for (auto& a : asked) {
        p_goods* g = p.account->findGoods(a.goods_id);
        out.push_back(*g);
        out.back().num = a.num;
        if (g->num > a.num) out.back().id = world.newId();
        g->num -= a.num;
        changed.goods.push_back(*g);
    }
    std::erase_if(p.account->goods, [](auto& g) { return g.bagid == 1 && g.num <= 0; });
    if (!changed.goods.empty()) p.send(changed);
    return true;
}

bool putIn(World& world, Player& p, p_goods g) {
    const auto* item = gameconfig::itemVO[g.typeid_];
    if (item && world.cash(p, *item, g.num)) return true;  // money needs no room
    if (item && (item->diejiaNum > 1 || g.num > 1)) {
        const int pile = std::max(1, item->diejiaNum), piles = (g.num + pile - 1) / pile;
        const auto taken = std::ranges::count(p.account->goods, 1, &p_goods::bagid);
        if (piles > 1 && taken + piles > p.account->bagCells) return false;
        for (; g.num > pile; g.num -= pile) world.gainItem(p, g.typeid_, pile, g.bind);
        return world.gainItem(p, g.typeid_, g.num, g.bind);
    }
    g.position = p.account->freeCell(), g.bagid = 1;
    if (!g.position) return false;
    p.account->goods.push_back(g);
    p.send(m_goods_update_toc{.goods = {g}});
    return true;
}

std::string thanksFor(const Letter& letter) {
    if (letter.goods.empty()) return "来信收到！改天一起去打首领，城门口见。";
    const auto* item = gameconfig::itemVO[letter.goods[0].typeid_];
    return "多谢你的" + std::string(item ? item->name : "礼物") + "，来得正是时候！改天一起去打首领。";
}

bool isShunnedBy(Account& reader, const Player& writer) {
    Player lastSeen = asLastSeen(reader);
    return Friends::shuns(lastSeen, writer);
}

/// What becomes of a letter, a few seconds after it has left.
void send(World& world, Player& from, Letter letter) {
    if (const Account* renamed = formerlyCalled(world, letter.receiver)) letter.receiver = renamed->role.base.role_name;
    const std::string& to = letter.receiver;
    const auto other = std::find_if(world.players.begin(), world.players.end(), [&](auto& p) { return p->name == to; });
    const bool isThere = other != world.players.end(), isWanderer = isThere && !(*other)->session;
    const auto heroes = world.accounts.heroes();
    const auto hero = std::ranges::find(heroes, to, [](const Account* a) { return a->role.base.role_name; });
    const bool isShunned = hero != heroes.end() && isShunnedBy(**hero, from);
    if (isThere && !isWanderer && !isShunned) return deliver(world, **other, std::move(letter));
    if (hero != heroes.end() && !isShunned) return post(world)[to].push_back(std::move(letter));
    Letter back{.sender = to, .receiver = from.name, .time = unixTime() + 3};
    if (isWanderer && to != kProud) {
        back.text = thanksFor(letter);
    } else {
        back.type = Refused;
        back.text = isShunned ? "您已被对方屏蔽，信件原样退回。"
                    : isThere ? "无名小辈，也配给我写信？"
                              : "查无此人，信件原样退回。";
        back.goods = std::move(letter.goods);
    }
    box(from).coming.push_back(std::move(back));
}

/// The empty envelopes of the system don't pile up, nor what it writes again and again and nobody opens: what lay in the
/// old ones then lies in the latest.
void clearOut(std::vector<Letter>& letters) {
    constexpr int64_t kWeek = 7 * 86400, kMonth = 30 * 86400;
    const auto isOlder = [](const Letter& l, int64_t age) { return l.type == System && unixTime() - l.time > age; };
    std::map<std::string, Letter*> latest;  // by title
    for (Letter& l : letters)
        if (Letter*& last = latest[l.title]; l.type == System && (!last || l.time >= last->time)) last = &l;
    for (Letter& l : letters) {
        if (!isOlder(l, kWeek) || latest[l.title] == &l) continue;
        Letter& last = *latest[l.title];
        if (!l.goods.empty()) last.state = std::min<int>(last.state, Read);
        std::ranges::move(std::exchange(l.goods, {}), std::back_inserter(last.goods));
        tidy(last.goods, 0);  // into few piles
        l.state = Taken;
    }
    std::erase_if(letters, [&](const Letter& l) {
        return l.type == System && (l.state == Taken || (l.goods.empty() && isOlder(l, kMonth)));
    });
}

void welcome(World& world, Player& p) {
    writeLetter(world, p.name, "欢迎来到咸阳",
                "<font color='#fcfaaf'>" + p.name +
                    "</font>：<br>城里的人都在谈论你。随信附上几瓶疗伤药，送人也好，自己用也好。<br>缺什么，就去" +
                    linkTo("MARKET", "商城") + "看看。<br>一个人走不远，也" + linkTo("ADD_FRIEND", "结识几位朋友") +
                    "吧。",
                {{24000101, 5}});
}

/// Each further day begins with what waits for him anew, and with what its doorkeepers ask for.
void greetDay(World& world, Player& p) {
    static constexpr struct {
        int level;
        const char *link, *name;
        Reward gift;
    } kPlaces[] = {{10, "GO_TO_NPC|10000223", "新手猎场", {24000101, 5}},
                   {25, "GO_TO_NPC|10000231", "材料副本", {20000701, 4}},
                   {41, "GO_TO_NPC|10000219", "进阶副本", {20000702, 2}},
                   {50, "OPEN_BOSS_FB_PANEL|1", "个人BOSS", {2000011, 5}}};
    std::string places;
    std::vector<Reward> gifts;
    for (const auto& place : kPlaces) {
        if (p.level < place.level) continue;
        places += (places.empty() ? "" : "　") + linkTo(place.link, place.name);
        gifts.push_back(place.gift);
    }
    if (gifts.empty()) return;
    writeLetter(world, p.name, "新的一天",
                "<font color='#fcfaaf'>" + p.name + "</font>：<br>新的一天开始了，这些地方又在等你：<br>" + places,
                gifts);
}

}  // namespace

int64_t countUnread(Account& reader, const std::string& title) {
    return std::ranges::count_if(box(reader).letters,
                                 [&](const Letter& l) { return l.state == Unread && l.title == title; });
}
void writeLetter(World& world, const std::string& to, const std::string& title, const std::string& text,
                 const std::vector<Reward>& goods) {
    std::vector<p_goods> things;
    for (const Reward& g : goods) {
        const auto* item = gameconfig::itemVO[g.id];
        things.push_back({.id = world.newId(),
                          .typeid_ = g.id,
                          .num = int(g.count),
                          .bind = g.isBound(),
                          .name = item ? std::string(item->name) : ""});
    }
    sendBack(world, to, title, text, std::move(things));
}
Account* formerlyCalled(World& world, const std::string& name) {
    return world.accounts.isNameTaken(name) ? nullptr : world.accounts.ofRole(bearers(world)[name]);
}
void sendBack(World& world, const std::string& name, const std::string& title, const std::string& text,
              std::vector<p_goods> goods) {
    // what he has won is his, though he has another name since
    const Account* renamed = formerlyCalled(world, name);
    const std::string to = renamed ? renamed->role.base.role_name : name;
    Letter letter{.type = System, .sender = "系统", .receiver = to, .title = title, .text = text};
    letter.goods = std::move(goods);
    for (auto& p : world.players)
        if (p->session && p->name == to) return deliver(world, *p, std::move(letter));
    if (world.accounts.isNameTaken(to)) post(world)[to].push_back(std::move(letter));
}

FAMILY(letter) {
    for (auto* moment : {&world.onEnter, &world.onRename})
        moment->push_back([&world](Player& p) { bearers(world)[p.name] = p.id; });
    world.onEnter.push_back([&world](Player& p) {
        if (!std::exchange(box(p).isWelcomed, true)) welcome(world, p);
        for (Letter& letter : std::exchange(post(world)[p.name], {})) deliver(world, p, std::move(letter));
        post(world).erase(p.name);
        clearOut(box(p).letters);
    });
    world.onDay.push_back([&world](Player& p) {
        if (world.counted(p, "login") > 1) greetDay(world, p);
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            if (!p->session || !p->isThere) continue;
            auto& coming = box(*p).coming;
            while (!coming.empty() && coming.front().time <= unixTime()) {
                Letter letter = std::move(coming.front());
                coming.erase(coming.begin());
                deliver(w, *p, std::move(letter));
            }
        }
    });
    requests.on<m_letter_get_tos>([](Player& p, const m_letter_get_tos&) {
        m_letter_get_toc reply;
        auto& all = box(p).letters;
        for (size_t i = all.size(); i-- > 0 && reply.letters.size() < kAtOnce;)
            reply.letters.push_back(summaryOf(all[i]));
        reply.remain_num = int(all.size() - reply.letters.size());
        p.send(reply);
    });
    requests.on<m_letter_open_tos>([](Player& p, const m_letter_open_tos& m) {
        Letter* l = find(p, m.letter_id);
        if (!l) return p.send(m_letter_open_toc{.reason = "信件不存在"});
        if (l->state == Unread) l->state = Read;
        p.send(m_letter_open_toc{.succ = true,
                                 .result = {.id = l->id,
                                            .table = l->type,
                                            .type = l->type,
                                            .sender = l->sender,
                                            .state = l->state,
                                            .letter_content = l->text,
                                            .goods_list = l->goods}});
    });
    requests.on<m_letter_p2p_send_tos>([&world](Player& p, const m_letter_p2p_send_tos& m) {
        Letter letter{.sender = p.name, .receiver = m.receiver, .text = m.text};
        if (m.text.empty() || m.receiver.empty() || m.receiver == p.name)
            return p.send(m_letter_send_toc{.reason = "信件无法寄出"});
        if (!takeOut(world, p, m.goods_list, letter.goods)) return p.send(m_letter_send_toc{.reason = "附件无法邮寄"});
        Letter copy = letter;  // what he wrote stays with him, what he sent doesn't
        copy.id = world.newId(), copy.state = Read, copy.time = unixTime(), copy.goods.clear();
        p.send(m_letter_send_toc{.succ = true, .letter = summaryOf(copy)});
        box(p).letters.push_back(std::move(copy));
        send(world, p, std::move(letter));
    });
    requests.on<m_letter_family_send_tos>([&world](Player& p, const m_letter_family_send_tos& m) {
        const int64_t guild = p.account->role.base.family_id;
        if (!guild) return p.send(m_letter_send_toc{.reason = "您还没有加入行会"});
        if (Guilds::titleOf(world, p) > Guilds::ViceLeader)
            return p.send(m_letter_send_toc{.reason = "只有会长和副会长可以群发信件"});
        if (m.text.empty()) return p.send(m_letter_send_toc{.reason = "信件无法寄出"});
        p.send(m_letter_send_toc{.succ = true, .letter = {.type = OfGuild, .sender = p.name}});
        for (const Account* hero : world.accounts.heroes()) {
            const auto& other = hero->role.base;
            if (other.family_id != guild || other.role_id == p.id) continue;
            Letter letter{
                .type = OfGuild, .sender = p.name, .receiver = other.role_name, .title = "行会来信", .text = m.text};
            Player* there = world.player(other.role_id);
            if (there && there->session) deliver(world, *there, std::move(letter));
            else post(world)[other.role_name].push_back(std::move(letter));
        }
    });
    requests.on<m_letter_delete_tos>([](Player& p, const m_letter_delete_tos& m) {
        m_letter_delete_toc reply{.succ = true};
        for (auto& mark : m.letters) {
            const Letter* l = find(p, mark.letter_id);
            if (l && !l->goods.empty()) return p.send(m_letter_delete_toc{.reason = "请提取附件再进行删除"});
            reply.letters.push_back(mark);
        }
        std::erase_if(box(p).letters, [&](const Letter& l) {
            return std::any_of(m.letters.begin(), m.letters.end(), [&](auto& mark) { return mark.letter_id == l.id; });
        });
        p.send(reply);
    });
    requests.on<m_letter_accept_goods_tos>([&world](Player& p, const m_letter_accept_goods_tos& m) {
        m_letter_accept_goods_toc reply{.succ = true};
        for (auto& key : m.letters) {
            Letter* l = find(p, key.key);
            if (!l || l->goods.empty()) continue;
            std::erase_if(l->goods, [&](const p_goods& g) {
                const bool fits = putIn(world, p, g);
                (fits ? reply.goods_take : reply.goods_list).push_back(g);
                return fits;
            });
            if (l->goods.empty()) l->state = Taken;
        }
        if (reply.goods_take.empty())
            return p.send(m_letter_accept_goods_toc{.reason = reply.goods_list.empty() ? "附件已经提取"
                                                                                       : "背包已满，附件仍在信中"});
        p.send(reply);
    });
}
