/*
 * Carries the talk of the practice world and gives a voice to players without a session, so that a
 * lone hero gets answers. A message comes in at a handler of the chat family, goes out to those
 * who may hear it, and then may draw a reply whose text answerTo picks from the words in it.
 * Friends::shuns takes the hearer first and the speaker second. Shown goods go out as a link with
 * their id, and a later request with that id and the owner's brings the details. Idle lines and
 * wishes keep their order in shared statics.
 */
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Announce.h"
#include "practice/Friends.h"
#include "practice/Guilds.h"
#include "practice/Post.h"
#include "practice/Shown.h"
#include "proto/system.h"

// Category in the tens, sex in the units: category 3 and sex 1 give 31.
static int headOf(const Player& p) { return p.category * 10 + p.sex; }
/// Beside his name stands what he has bought and won. Some wanderers have spent money, too.
static p_chat_role speaker(const Player& p) {
    p_chat_role who{.roleid = p.id, .rolename = p.name, .category = p.category, .head = headOf(p)};
    if (p.account) {
        const auto& role = p.account->role;
        who.super_vip_level = role.attr.super_vip_level, who.vip = p.account->monthCard;
        who.titles = role.base.cur_title;
    } else {
        // Without an account the ranks are worked out from the id, so they come out the same each
        // time with nothing stored. Id 40: 40 / 4 = 10 and 10 % 6 + 1 = 5 for super_vip_level, 40
        // / 5 = 8 and 8 % 3 + 1 = 3 for vip. Id 41 gets neither.
        who.super_vip_level = p.id % 4 == 0 ? int(p.id / 4 % 6) + 1 : 0;
        who.vip = p.id % 5 == 0 ? int(p.id / 5 % 3) + 1 : 0;
    }
    return who;
}

/// Whoever has blocked him hears nothing.
template <class M>
static void tellAll(const World& world, const Player& speaks, const M& message) {
    for (auto& p : world.players)
        if (p->session && !Friends::shuns(*p, speaks)) p->send(message);
}

static void say(World& world, const Player& player, const std::string& channel, const std::string& text) {
    tellAll(world, player,
            m_chat_in_channel_toc{.succ = true, .channel_sign = channel, .role_info = speaker(player), .msg = text});
}

/// What stands in the chat for an item: a touch tells more of it.
static std::string linkTo(int64_t goods, const itemVORow& item) {
    return "<u><a href='event:" + std::to_string(goods) + "'><font color='#ffffff'>[" + std::string(item.name) +
           "]</font></a></u>";
}

/// Everything that can be done to a sword. One of those who wander about owns it, and says so.
static constexpr int64_t kMasterpiece = int64_t(1) << 42;
// No goods are stored for this sword: the value is built anew on each call. roleid stays unset
// here, and the handler of m_chat_get_goods_tos fills in the owner it was asked about.
static p_goods masterpiece() {
    return {.id = kMasterpiece,
            .typeid_ = 1011014,
            .num = 1,
            .loadposition = 101,
            .current_endurance = 100,
            .endurance = 100,
            .shenhua_level = 7,
            .tipin_level = 9,
            .ronglian = 5,
            .baoshi_list = {{.pos = 1, .typeid_ = 801054}, {.pos = 2, .typeid_ = 801044}},
            .alchemist_prop_list = {{100, 9, 0}, {1, 1800, 18}, {16, 450, 19}, {19, 1200, 14}},
            .alchemist_signature = "欧冶子",
            .power = 268800,
            .fursuit_stone_list = {{.type_id = 20041301, .grade = 1, .kind = 413}},
            .fursuit_suit_attr_list = {{.kind = 413, .grade = 1, .cur_num = 10, .max_num = 10}},
            .reinforce = 60,
            .shenghua = 24};
}
static void boast(World& world, const Player& player) {
    const auto* item = gameconfig::itemVO[masterpiece().typeid_];
    tellAll(world, player,
            m_chat_in_channel_toc{.succ = true,
                                  .channel_sign = "channel_world",
                                  .role_info = speaker(player),
                                  .msg = "十年只磨" + linkTo(kMasterpiece, *item) + "这一把！",
                                  .color = item->color});
}

/// What passes for conversation in the city.
void World::chatter(const Player& player) {
    static constexpr const char* kShowsHisSword = "";
    // Static, because the order of the lines is the memory of what was said; it holds across calls
    // and speakers.
    static std::vector<const char*> lines = {
        "有人一起去打狂牛妖王吗？",       "东门外的梅花鹿很适合新手练级。",   "收强效金创药，有多少要多少！",
        "刚爆了一把好剑，今天运气不错。", "行会招人，活跃的来，一起升级。",   "请问转生在哪里接任务？",
        "晚上八点城里集合，一起出发。",   "挂机一晚上升了三级，舒服。",       "药铺女医今天又骂我了，开心。",
        "谁把仓库保管员的箱子撞翻了？",   "山寨头领归我了，别抢啊。",         "大泽的雾好大，谁来捞我一下？",
        "换了把新刀，见谁都想试试。",     "有人看见我的马吗？白的，跑得快。", "狼群那边有高手，一个闪电倒一片。",
        "城门口的老农又丢牛了，笑死。",   "刚才那道光是谁升级了？恭喜！",     "求组队，我负责喊加油。",
        "卖花姑娘今天脸怎么这么红？",     "先去吃饭，帮我看着点老虎。",       kShowsHisSword};
    constexpr int kFirstGift = 21, kSecondGift = 22;  // some boast of what everybody can have
    if (random(0, 19) == 0) return announce(*this, player, random(kFirstGift, kSecondGift));
    // one of those not heard for longest, which stand in front
    const auto line = lines.begin() + random(0, int(lines.size()) / 2 - 1);
    // Compares addresses, not text. It works because the list holds the very pointer
    // kShowsHisSword; a literal written there in its place need not match.
    if (*line == kShowsHisSword) boast(*this, player);
    else say(*this, player, "channel_world", *line);
    // What was said goes to the back. With 21 lines the pick falls on places 0 to 9, so a line
    // sent to place 20 must move up eleven places, one with each later pick, before it can come
    // again.
    std::rotate(line, line + 1, lines.end());
}

static void greet(const Player& player) {
    // Judged by level alone: whoever comes back while still at level 1 is welcomed as new once
    // more.
    const bool isNew = player.level == 1;
    player.send(m_broadcast_general_toc{.type = {2910},
                                        .sub_type = 2915,
                                        .content = "<font color='#ffdd67'>" +
                                                   (isNew ? "欢迎来到练习世界，" + player.name + "！出东门便是郊野。"
                                                          : "欢迎回来，" + player.name + "！") +
                                                   "</font>"});
}

/// Somebody who heard it has an answer, by the first word that he knows.
static std::string answerTo(const std::string& text) {
    struct Answer {
        const char *word, *answer;
    };
    // The order decides, since the first word found wins: "你好吗" holds both 你好 and 吗 and gets the
    // greeting. The question marks stand last, or they would swallow questions about 装备 and 任务.
    static constexpr Answer kAnswers[] = {{"mappos_", "看到了，我这就过来！"},
                                          {"你好", "你好呀，一起打怪吗？&02"},
                                          {"装备", "郊野的首领掉得最好，去试试吧。"},
                                          {"任务", "跟着左边的提示走就行。"},
                                          {"谢", "不客气&36"},
                                          {"&", "&01"},
                                          {"？", "这个我也不太清楚，问问别人？"},
                                          {"吗", "这个我也不太清楚，问问别人？"}};
    for (const Answer& a : kAnswers)
        if (text.find(a.word) != text.npos) return a.answer;
    return "说得对！";
}

static m_bubble_msg_toc bubble(const Player& who, const std::string& text) {
    return {.actor_id = who.id,
            .actor_name = who.name,
            .actor_category = who.category,
            .actor_head = headOf(who),
            .msg = text};
}

// Call it for a player who has an account. His own goods come first, then the finders of
// shownElsewhere() in their order until one knows the id; null when none does.
static const p_goods* findShown(Player& p, int64_t id) {
    if (const p_goods* goods = p.account->findGoods(id)) return goods;
    for (const FindShown find : shownElsewhere())
        if (const p_goods* goods = find(p, id)) return goods;
    return nullptr;
}

FAMILY(chat) {
    world.onEnter.push_back(greet);
    world.onEnter.push_back([](Player& p) { p.send(m_chat_auth_toc{.chat_tokens = {"practice"}}); });
    world.onRise.push_back([&world](Player& p) {
        if (p.level % 10 == 0) announce(world, p, 13, {std::to_string(p.level)});
    });
    // Picks at random among the players without a session on the speaker's map, leaving out those
    // he has blocked. Gives null when nobody is left, so callers check before they let him answer.
    const auto listener = [&world](Player& speaks) -> const Player* {
        std::vector<const Player*> others;
        for (auto& p : world.players)
            if (!p->session && p->map == speaks.map && !Friends::shuns(speaks, *p)) others.push_back(p.get());
        return others.empty() ? nullptr : others[size_t(world.random(0, int(others.size()) - 1))];
    };
    requests.on<m_chat_in_channel_tos>([&world, listener](Player& p, const m_chat_in_channel_tos& m) {
        // A command ends here, before the loop that tells the others, so they do not hear it.
        // "@boast" reaches Command::obey as "boast". An empty refusal means it was done, which is
        // told by the same message that carries errors.
        if (m.msg.starts_with('@')) {
            const std::string refusal = Command::obey(world, p, m.msg.substr(1));
            return p.send(m_common_error_toc{.error_str = refusal.empty() ? "已执行：" + m.msg : refusal});
        }
        const bool isOfGuild = m.channel_sign.find("family") != m.channel_sign.npos;
        for (auto& heard : world.players)
            if (heard->account && !Friends::shuns(*heard, p) &&
                (!isOfGuild || heard->account->role.base.family_id == p.account->role.base.family_id))
                heard->send(m_chat_in_channel_toc{.succ = true,
                                                  .channel_sign = m.channel_sign,
                                                  .role_info = speaker(p),
                                                  .msg = m.msg,
                                                  .voice_guid = m.voice_guid,
                                                  .voice_len = m.voice_len});
        const Player* other = listener(p);
        // In guild talk a present guild member without a session takes the place of the chance
        // listener; among several, the last one in the list.
        if (const Guild* guild = isOfGuild ? Guilds::of(world, p) : nullptr)
            for (const Player* mate : Guilds::present(world, *guild))
                if (!mate->session) other = mate;
        // This answer goes to the speaker alone, while say() further down tells the whole world.
        // It takes the form of a voice message, with a guid from a new id and a length from 2 to
        // 9.
        if (other && isOfGuild)  // guild members talk
            return p.send(m_chat_in_channel_toc{.succ = true,
                                                .channel_sign = m.channel_sign,
                                                .role_info = speaker(*other),
                                                .msg = answerTo(m.msg),
                                                .voice_guid = "voice-" + std::to_string(world.newId()),
                                                .voice_len = world.random(2, 9)});
        if (other && m.channel_sign == "channel_cross") return say(world, *other, m.channel_sign, answerTo(m.msg));
        if (!other || m.channel_sign != "channel_world") return;
        say(world, *other, m.channel_sign, answerTo(m.msg));
        if (m.msg.find("你好") == m.msg.npos) return;
        p.send(m_chat_in_pairs_toc{.succ = true,
                                   .from_role_info = speaker(*other),
                                   .to_role_info = speaker(p),
                                   .msg = "刚才是你在打招呼吗？交个朋友吧。"});
    });
    requests.on<m_chat_req_voice_tos>([&world](Player& p, const m_chat_req_voice_tos& m) {
        p.send(m_chat_req_voice_toc{.succ = true,
                                    .local_voice_id = m.local_voice_id,
                                    .voice_guid = "voice-" + std::to_string(world.newId()),
                                    .tstamp = std::to_string(unixTime()),
                                    .sign = "practice"});
    });
    requests.on<m_bubble_send_tos>([listener](Player& p, const m_bubble_send_tos& m) {
        if (!p.map) return;
        p.send(m_bubble_send_toc{.succ = true});
        // Hides the file's say() within this handler: a bubble is seen on the map and not in the
        // whole world, and only by those with a session who are there.
        const auto say = [&p](const Player& speaks, const std::string& text) {
            for (Player* near : p.map->players)
                if (near->session && near->isThere && !Friends::shuns(*near, speaks)) near->send(bubble(speaks, text));
        };
        say(p, m.msg);
        if (const Player* other = listener(p)) say(*other, answerTo(m.msg));
    });
    requests.on<m_chat_in_pairs_tos>([&world](Player& p, const m_chat_in_pairs_tos& m) {
        const Account* renamed = formerlyCalled(world, m.to_rolename);  // in the middle of their talk
        // When formerlyCalled gives an account, that account is looked for and names are not
        // compared, so a line sent to an old name still reaches its bearer. Otherwise the present
        // name must match exactly.
        const auto found = std::find_if(world.players.begin(), world.players.end(), [&](auto& other) {
            return renamed ? other->account == renamed : other->name == m.to_rolename;
        });
        if (found == world.players.end()) return p.send(m_chat_in_pairs_toc{.reason = "对方不在线"});
        Player& other = **found;
        if (Friends::shuns(other, p)) return p.send(m_chat_in_pairs_toc{.reason = "您已被对方屏蔽"});
        const m_chat_in_pairs_toc line{
            .succ = true, .from_role_info = speaker(p), .to_role_info = speaker(other), .msg = m.msg};
        p.send(line);
        // Whoever writes to himself gets the line once, not twice.
        if (&other != &p) other.send(line);
        if (!other.session)
            p.send(m_chat_in_pairs_toc{
                .succ = true, .from_role_info = speaker(other), .to_role_info = speaker(p), .msg = answerTo(m.msg)});
    });
    requests.on<m_broadcast_laba_tos>([&world](Player& p, const m_broadcast_laba_tos& m) {
        constexpr int kHorn = 2450004;
        // The horn is taken before the shout; when takeItems fails, nobody hears anything.
        if (!world.takeItems(p, kHorn, 1)) return p.send(m_common_error_toc{.error_str = "喇叭数量不足"});
        tellAll(world, p, m_broadcast_laba_toc{.role_info = speaker(p), .content = m.content});
    });
    requests.on<m_goods_show_goods_tos>([&world](Player& p, const m_goods_show_goods_tos& m) {
        const p_goods* goods = findShown(p, m.goods_id);
        const auto* item = goods ? gameconfig::itemVO[goods->typeid_] : nullptr;
        if (!item) return p.send(m_goods_show_goods_toc{.reason = "物品不存在"});
        p.send(m_goods_show_goods_toc{.succ = true});
        tellAll(world, p,
                m_chat_in_channel_toc{.succ = true,
                                      .channel_sign = m.channel_sign,
                                      .role_info = speaker(p),
                                      .msg = "快看" + linkTo(goods->id, *item) + "！",
                                      .color = item->color});
    });
    // The owner has to be among world.players at this moment; otherwise the reply goes out as it
    // was constructed. roleid and inlay_list are set last because the assignment replaces the
    // whole reply.
    requests.on<m_chat_get_goods_tos>([&world](Session& s, const m_chat_get_goods_tos& m) {
        m_chat_get_goods_toc reply;
        for (auto& p : world.players)
            if (const p_goods* goods = p->account && p->id == m.owns_role_id ? findShown(*p, m.goods_id) : nullptr)
                reply = {.succ = true, .goods_info = *goods}, reply.goods_info.roleid = p->id,
                reply.inlay_list.assign(goods->stones.begin(), goods->stones.end());
        // Comes after the search and overrides it: the sword belongs to whomever the question
        // names, so the link works for every boaster.
        if (m.goods_id == kMasterpiece) {
            reply = {.succ = true, .goods_info = masterpiece()};
            reply.goods_info.roleid = m.owns_role_id;
        }
        s.send(reply);
    });
}

COMMAND(boast) {  // somebody shows his sword
    for (auto& other : world.players)
        if (!other->session) return boast(world, *other);
}

COMMAND(announce) {  // a template and what it tells of him
    // The refusal shows the usage: "announce 2 1011103" means template 2 with the one argument
    // 1011103.
    if (words.all.empty()) return words.refuse("announce 2 1011103");
    announce(world, p, int(words.number(0)), {words.all.begin() + 1, words.all.end()});
}

APPROACH(chat) {
    static constexpr const char* kWishes[] = {"你好，一起去郊野练级吗？", "请问铁匠铺怎么走？",
                                              "看你装备不错，交个朋友吧。"};
    // One counter for all heroes, which moves on only when a wish is sent: with three wishes the
    // turns go 0, 1, 2, 0.
    static size_t turn = 0;  // nobody asks what the last one has asked
    for (const Player* other : p.map->players) {
        // The first one in the map's list who passes speaks, not the nearest. True tells the
        // caller that somebody did.
        if (other->session || distance(other->tile, p.tile) > 12 || Friends::shuns(p, *other)) continue;
        p.send(m_chat_in_pairs_toc{.succ = true,
                                   .from_role_info = speaker(*other),
                                   .to_role_info = speaker(p),
                                   .msg = kWishes[turn++ % std::size(kWishes)]});
        return true;
    }
    return false;
}
