// Wishes that the world grants, so that whoever builds or tests a feature has the hero for it.
#include <sstream>

#include "gameconfig/itemVO.h"
#include "practice/Events.h"
#include "practice/Gifts.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/hud.h"
#include "proto/role.h"
#include "proto/system.h"

// The other value stands in only for a missing word. One that is no number, such as abc, gives 0.
int64_t Words::number(size_t i, int64_t otherwise) const {
    return i < all.size() ? std::atoll(all[i].c_str()) : otherwise;
}

// A static inside a function is made at its first use, so code of other files can add wishes even
// before main begins.
std::map<std::string, Command::Obey>& Command::all() {
    static std::map<std::string, Obey> known;
    return known;
}

// Gives back the reason for a refusal, or nothing if the wish was granted. Both lv 160 and lv=160
// come out as the name lv with the one word 160.
std::string Command::obey(World& world, Player& p, const std::string& line) {
    std::string plain = line;
    std::replace(plain.begin(), plain.end(), '=', ' ');
    std::istringstream in(plain);
    std::string name, word;
    Words words;
    in >> name;
    while (in >> word) words.all.push_back(word);
    const auto it = all().find(name);
    if (it == all().end()) {
        std::fprintf(stderr, "practice: there is no wish %s; there are:", name.c_str());
        for (const auto& [known, grant] : all()) std::fprintf(stderr, " %s", known.c_str());
        std::fputc('\n', stderr);
        return "没有这个命令：" + name;
    }
    // From here on a wish may use p.map without asking, as cmonster does.
    if (!p.map) return "尚未进入地图";
    it->second(world, p, words);
    return words.refusal;
}

FAMILY(gm) {
    requests.on<m_gm_command_tos>([&world](Player& p, const m_gm_command_tos& m) {
        const std::string refusal = Command::obey(world, p, m.text);
        p.send(m_gm_command_toc{.succ = refusal.empty(), .reason = refusal});
    });
}

// --- the hero ---
COMMAND(lv) {
    // Without a word he rises to 160.
    const int level = int(words.number(0, 160));
    forgoLevelGifts(p, level);
    world.setLevel(p, level);
}
COMMAND(addexp) { world.gainExp(p, words.number(0)); }
COMMAND(grade) {  // rebirth
    world.set(p, "grade", words.number(0, 1));
    world.showStrength(p);
}
COMMAND(cultivation) { world.set(p, "next_level_cultivation", words.number(0)); }
COMMAND(svip) { world.set(p, "super_vip_level", words.number(0, 1)); }
COMMAND(vip) { world.set(p, "vip_level", words.number(0, 1)); }
COMMAND(set) { world.set(p, words.text(0), words.number(1)); }  // any number of the role by its field
COMMAND(cut) { p.session->closing = true; }                     // the line breaks

// --- money and goods ---
COMMAND(silver) { world.gain(p, Money::Silver, words.number(0)); }
COMMAND(bsilver) { world.gain(p, Money::BoundSilver, words.number(0)); }
COMMAND(gold) { world.gain(p, Money::Gold, words.number(0)); }
COMMAND(bgold) { world.gain(p, Money::BoundGold, words.number(0)); }
COMMAND(item) {  // item 601011 20 [1: bound]
    // An unknown type is refused before anything is given. The count is 1 if left out, and only a
    // third word of 1 binds the things.
    if (!gameconfig::itemVO[int(words.number(0))]) return words.refuse("没有此物品：" + words.text(0));
    world.give(p, int(words.number(0)), words.number(1, 1), words.number(2) == 1);
}
COMMAND(bag) {  // empties it
    // The ids are gathered before the goods are erased, since afterwards nothing would be left to
    // tell him. Other bags and what he wears stay.
    m_goods_update_toc gone;
    for (auto& g : p.account->goods)
        if (g.bagid == 1) gone.goods.push_back({.id = g.id, .typeid_ = g.typeid_});
    std::erase_if(p.account->goods, [](auto& g) { return g.bagid == 1; });
    p.send(gone);
}
COMMAND(set_naijiu) {
    m_equip_update_toc worn;
    for (auto& g : p.account->goods)
        if (g.loadposition && g.endurance) {
            g.current_endurance = int(words.number(0, 80));
            worn.equips.push_back(g);
        }
    p.send(worn);
}
COMMAND(shengwang) {
    world.set(p, "sum_prestige", words.number(0));
    world.set(p, "cur_prestige", words.number(0));
}
COMMAND(set_soul) {  // set_soul 2 99999
    static constexpr const char* kSouls[] = {"wild_soul", "war_soul",  "wing_soul",
                                             "ling_soul", "xing_soul", "blood_soul"};
    // Counted from 1: the word 2 gives index 1, war_soul. A 0 wraps round to the largest size_t,
    // so the one comparison below refuses it just as it refuses 7.
    const auto which = size_t(words.number(0)) - 1;
    if (which >= std::size(kSouls)) return words.refuse("没有此魂值");
    world.set(p, kSouls[which], words.number(1));
}

// --- the world ---
COMMAND(cmonster) {  // beside him: kind, how many
    // At most 50 at once, each up to three tiles away from him in both directions. Zero or less
    // places none. The first that cannot be placed ends the wish with a refusal.
    for (int64_t i = std::min<int64_t>(words.number(1, 1), 50); i > 0; --i)
        if (!world.place(*p.map, int(words.number(0)),
                         {p.tile.x + world.random(-3, 3), p.tile.y + world.random(-3, 3)}))
            return words.refuse("没有此怪物：" + words.text(0));
}
COMMAND(go) {  // go 51002 16 46
    // The map is checked before he is moved; without a tile he lands on 24, 24.
    if (!world.map(int(words.number(0)))) return words.refuse("没有此地图：" + words.text(0));
    world.moveTo(p, int(words.number(0)), {int(words.number(1, 24)), int(words.number(2, 24))});
}
COMMAND(day) {  // of the server, from 1
    // The age changes first, so that the opening time told to everybody is already the new one.
    world.setAge(int(words.number(0, 1)));
    world.tell(m_gm_age_toc{.opened_time = world.openedTime()});
    if (Event::onlyWished) return;  // what has opened would lie over what a driven run opens next
    for (const auto& other : world.players)
        if (other->isThere) announceSystems(world, *other);
}
COMMAND(merge) {  // a merged server begins anew, on its first day
    world.setMerged(words.number(0, 1) != 0);
    // Only merging sets the age back to the first day; merge 0 takes the mark away and leaves the
    // age as it is.
    if (world.isMerged()) world.setAge(1), world.tell(m_gm_age_toc{.opened_time = world.openedTime()});
    world.tell(m_system_info_toc{.is_merge = world.isMerged()});
}
COMMAND(did) { world.count(p, words.text(0), words.number(1, 1)); }  // did hunt 50: as if he had
COMMAND(icon) {                                                      // icon 22 0: that activity is over
    const auto id = int32_t(words.number(0));
    // Left out, the second word means on. The set is changed as well as told, so that it agrees
    // with what the players have heard.
    const bool on = words.number(1, 1) != 0;
    if (on) world.icons.insert(id);
    else world.icons.erase(id);
    world.tell(m_icon_switch_toc{.icon_id = id, .op_type = on});
}
COMMAND(midnight) {  // is five seconds away
    // If midnight is 3600 seconds off, the clock moves by 3595. The heartbeat follows the shift,
    // since it has to carry the new time.
    shiftTime(nextMidnight() - unixTime() - 5);
    world.tell(m_system_heartbeat_toc{.server_time = unixTime()});
}
COMMAND(hour) {  // hour 12: the quick day of the events is so far
    // The hour is turned into seconds of the day: 12 becomes 43200.
    shiftTime(world.nextEventTime(int(words.number(0)) * 3600) - unixTime());
    world.tell(m_system_heartbeat_toc{.server_time = unixTime()});
}
COMMAND(approach) {
    const auto it = Approach::all().find(words.text(0));
    // An unknown name and an approach that fails are refused alike.
    if (it == Approach::all().end() || !it->second(world, p)) words.refuse("无人前来：" + words.text(0));
}
