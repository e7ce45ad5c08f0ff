// The month card: bought with gold or out of a card's envelope, for thirty days, with a letter on each of them.
#include "gameconfig/itemVO.h"
#include "gameconfig/vip.h"
#include "gameconfig/vip_daily_reward.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/yueka.h"

namespace {

constexpr int64_t kLasts = 30 * 86400;
struct Card {
    int64_t ends = 0;
};
const Kept<Card> cards{"month card"};
struct Letter {
    int level = 0;  // of today's
};
const KeptToday<Letter> letters{"month card's letter"};

void tell(Player& p) {
    const int card = p.account->monthCard;
    int64_t& ends = cards(p).ends;
    if (card && !ends) ends = unixTime() + kLasts;
    p.send(m_vip_info_toc{.vip_level = card, .expiration_time = card ? ends : 0});
}
/// What he may enter follows it.
void change(Player& p, int card, int64_t ends) {
    p.account->monthCard = card;
    cards(p).ends = ends;
    tell(p);
    Dungeons::tellLeft(p);
}

/// Those of the lower cards come with it.
void writeToday(World& world, Player& p) {
    const auto* today = gameconfig::vip_daily_reward[p.account->monthCard];
    const bool hasRunOut = cards(p).ends && cards(p).ends <= unixTime();  // while he was away
    if (!today || hasRunOut || letters(p).level >= today->level) return;
    std::vector<Reward> goods;
    for (const auto& row : gameconfig::vip_daily_reward.rows())
        if (row.level <= today->level && row.level > letters(p).level) goods.push_back({row.reward_id, row.count});
    letters(p).level = today->level;
    writeLetter(world, p.name, std::string(today->letter_title), std::string(today->letter_context), goods);
}

/// The same card goes on, a higher one begins anew.
void take(World& world, Player& p, int level) {
    const bool isSame = level == p.account->monthCard;
    change(p, level, (isSame ? std::max(cards(p).ends, unixTime()) : unixTime()) + kLasts);
    writeToday(world, p);
    constexpr int kMonthCard = 4;
    world.countKind(p, "invest", kMonthCard);
}

void buy(World& world, Player& p, int level) {
    const auto refuse = [&](int code, const char* why = "") { p.send(m_vip_buy_toc{.err_code = code, .reason = why}); };
    const auto& rows = gameconfig::vip.rows();
    const auto card = std::ranges::find(rows, level, &vipRow::level);
    if (card == rows.end()) return refuse(Refusal::Failed);
    if (level < p.account->monthCard) return refuse(Refusal::Failed, "您已拥有更高级的月卡特权");
    if (const int missing = world.pay(p, Money::Gold, card->price)) return refuse(missing);
    take(world, p, level);
    p.send(m_vip_buy_toc{});
}

}  // namespace

FAMILY(yueka) {
    world.icons.insert(92);  // its page of the recharge window
    requests.on<m_vip_info_tos>([](Player& p, const m_vip_info_tos&) { tell(p); });
    requests.on<m_vip_buy_tos>([&world](Player& p, const m_vip_buy_tos& m) { buy(world, p, m.type); });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int) {
        constexpr int kCard = 244;
        if (item.kind != kCard || item.reserveField < p.account->monthCard) return false;
        take(world, p, item.reserveField);
        return true;
    });
    world.onDay.push_back([&world](Player& p) { writeToday(world, p); });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players)
            if (p->session && p->account && p->account->monthCard && cards(*p).ends && cards(*p).ends <= unixTime())
                change(*p, 0, 0);
    });
}
COMMAND(month) {  // the kind of month card; 0: none
    change(p, int(words.number(0, 1)), 0);
}
