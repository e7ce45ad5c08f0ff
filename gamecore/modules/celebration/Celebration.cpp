// 庆典活动: for some days everything pays more. The server says which pages there are.
#include "proto/celebration.h"
#include "engine/base/Singleton.h"
#include "gameconfig/jieri_chongzhifangsong.h"
#include "gameconfig/jieri_chongzhifanli.h"
#include "gameconfig/jieri_danri.h"
#include "gameconfig/jieri_denglu2.h"
#include "gameconfig/jieri_xiaofei_rank.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/events/AdvanceOffer.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/RandomBossPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SpendingRank.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/celebration/CelebrationEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

// The server's numbers for its pages, with gaps. They travel in the requests and answers, so they
// must not be renumbered; a number without a name here gets the plain picture in pageOf().
enum Type {
    Boss = 4,
    Recharge = 6,
    Hunt = 15,
    RechargeGift = 16,
    RandomBosses = 20,
    HuntGifts = 21,
    Login = 22,
    Rebate = 23,
    Giveaway = 24,
    Ranking = 25,
    Advance = 27,
    SpendingGifts = 28
};

// Holds what belongs to the celebration as a whole: the pages from the last config message and the
// system whose advance was bought. The state of the single pages reaches it through told() as a
// record for each type.
struct Celebration : EventModel {
    // One request serves every page, with the type inside, and told() sorts the answers by the
    // same number.
    void ask(int type) override { ProtoManager::send(m_festival_activity_info_tos{.type = type}); }
    void claim(int type, int id) override { ProtoManager::send(m_festival_activity_fetch_tos{.type = type, .id = id}); }
    bool isOn() const override { return DungeonModel::isHaveCeleBrationActivity(); }
    // The login page is asked for early because getEnd() reads its record, which has no end before
    // that answer.
    std::vector<int> asksAtLogin() const override {
        return isOn() ? std::vector<int>{Login} : std::vector<int>{};  // when it ends
    }
    int64_t getEnd() const override { return get(Login).end; }  // single pages may be over before, or stay for longer
    std::vector<p_festival_page> pages;
    // Written by told() for the Advance page alone. Empty means that the server named no system.
    std::optional<AdvanceOffer::System> advanced;
};
Celebration& event() { return singleton<Celebration>(); }

using Goals::gold;

// Uses the first row of the table only, so the table needs at least one.
GiftPage login() {
    const auto& row = *gameconfig::jieri_denglu2.rows().begin();
    return {.picture = "#celebration/login.png",
            .text = "庆典期间，日常任务通过消耗元宝，可进行5倍领取（进阶副本、材料副本、古域台、经验任务）",
            .tripleGold = row.gold,
            .claim = [id = row.id](int, int times) {
                ProtoManager::send(m_festival_activity_fetch_tos{.type = Login, .id = id, .ext = times > 1});
            }};
}
// The shape shared by pages with a button that leads elsewhere. The picture is given by its bare
// name: "rebate" becomes "#celebration/rebate.png".
GiftPage leading(std::string picture, std::string way, std::function<void()> go, bool leaves, std::string text = "") {
    return {.picture = "#celebration/" + picture + ".png",
            .text = std::move(text),
            .way = std::move(way),
            .go = std::move(go),
            .leaves = leaves};
}
GiftPage rebate() {
    std::string text;
    // The line break goes in front of each row but the first, so the text neither starts nor ends
    // with an empty line.
    for (const auto& row : gameconfig::jieri_chongzhifanli.rows())
        text += (text.empty() ? "" : "<br/>") + std::string(row.desc);
    GiftPage page = leading(
        "rebate", "立即充值", [] { openRecharge(); }, true, text);
    page.wordsBeside = true;
    return page;
}
GiftPage giveaway() {
    GiftPage page = leading(
        "login", "立即充值", [] { openRecharge(); }, true);
    // Given as a function, so the table is read when the page asks for its rewards and not while
    // the page is described.
    page.rewards = [] { return GoodsList(gameconfig::jieri_chongzhifangsong.rows().begin()->reward); };
    return page;
}
GiftPage rechargeGift() {
    return {.picture = "#celebration/login.png", .rewards = [] {
                // The rows are grouped by page type, so the enum value is the key. Without a row
                // for it the page gets an empty list instead of reading rows[0].
                const auto& rows = gameconfig::jieri_danri2[RechargeGift];
                return rows.empty() ? GoodsList() : GoodsList(rows[0]->reward);
            }};
}
// One table holds both kinds of prize, told apart by its key: Place (1) lists rewards by rank, Own
// (2) those for what the player has spent himself. For the first the target is a place, for the
// second an amount.
SpendingRank ranking() {
    enum { Place = 1, Own };
    return {.prizes =
                [] {
                    std::vector<SpendingRank::Prize> prizes;
                    for (const auto* row : gameconfig::jieri_xiaofei_rank[Place])
                        prizes.push_back({row->target, GameUtil::getGiftByCategory({row->reward_id})});
                    return prizes;
                },
            .goals =
                [] {
                    std::vector<Goal> goals;
                    for (const auto* row : gameconfig::jieri_xiaofei_rank[Own])
                        goals.push_back({.id = row->id,
                                         .rewards = GameUtil::getGiftByCategory({row->reward_id}),
                                         .target = row->target});
                    return goals;
                },
            .recharge = [] { openRecharge(); },
            .vacant = "虚以待位"};
}
AdvanceOffer advance() {
    // No system comes back in two cases: when the page has had no answer yet, and when the answer
    // named none. isKnown keeps a leftover value from being shown before the record is there.
    return {.bought = [] { return event().get(Advance).isKnown ? event().advanced : std::nullopt; },
            .buy =
                [](AdvanceOffer::System s) {
                    // Position and order go out as the same pair that told() reads back into a
                    // System, so the two places must agree on which is which.
                    ProtoManager::send(
                        m_festival_activity_jinjie_buy_tos{.jinjie_id = s.position, .jinjie_level = s.order});
                }};
}

GiftPage beast() {
    constexpr int kPhoenix = 82100601, kWhoKnows = 10000308;
    return {.monster = kPhoenix,
            .text = "庆典首领现身，击败它们，人人有份。",
            .way = "前往击杀",
            .go = [] { GameUtil::flyToNpcAndOpen(kWhoKnows); },
            .leaves = true};
}

EventPage::Maker pageOf(int type) {
    // Opened by name, which spares this module the header of the treasure hunt.
    const auto toHunt = [] { Dispatcher::openByName("OPEN_CLOSE_FIND_TREASURE_VIEW"); };
    switch (type) {
        case Boss:
            return giftPage(beast());
        case Recharge:
            return rewardPage({.rows = {.way = "立即充值", .go = [](const Goal&) { openRecharge(); }, .sorted = false},
                               .leaves = true,
                               .banner = "#events/banner_gold.png"});
        case Hunt:
            return giftPage(leading("treasure", "前往探宝", toHunt, false, "庆典期间，寻宝获得稀有宝物的几率翻倍。"));
        case RechargeGift:
            return giftPage(rechargeGift());
        case RandomBosses:
            return randomBossPage({.first = 31, .last = 35});
        case HuntGifts:
            // Copies toHunt, because the row's button is pressed long after this function and its
            // local variables are gone.
            return rewardPage({.rows = {.way = "前往探宝", .go = [=](const Goal&) { toHunt(); }},
                               .banner = "#events/banner_chest.png"});
        case Login:
            return giftPage(login());
        case Rebate:
            return giftPage(rebate());
        case Giveaway:
            return giftPage(giveaway());
        case Ranking:
            return spendingRank(ranking());
        case Advance:
            return advanceOfferPage(advance());
        case SpendingGifts:
            return rewardPage({.total = "累计消费："});
        // A page the server adds under an unknown number still gets its tab and title, with a
        // picture for content.
        default:
            return picturePage("#celebration/login.png");
    }
}

// Follows the server's list one to one, in its order and with its titles and rules; only the
// content is chosen here.
std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    for (const auto& page : event().pages)
        tabs.push_back({.type = page.type, .title = page.title, .page = pageOf(page.type), .rules = page.rule});
    return tabs;
}
struct CelebrationView : EventWindow {
    CelebrationView() : EventWindow({.title = "庆典活动", .event = event(), .tabs = tabs}) {}
};

// Only pages with numbered tiers have a line of text: 30 hunts become "寻宝30次". The remaining types
// get an empty one.
std::string textOf(int type, int64_t condition) {
    return type == Recharge        ? "累计充值" + gold(condition)
           : type == HuntGifts     ? "寻宝" + std::to_string(condition) + "次"
           : type == SpendingGifts ? "累计消费" + gold(condition) + "可领"
                                   : "";
}
/// Parallel lists, an element for each row; those of the ranking are numbered by their table instead.
void told(const m_festival_activity_info_toc& m) {
    // Lists may be shorter than the number of rows; a missing element counts as 0, so it reads as
    // no condition, no progress or a tier still ahead.
    const auto at = [](const auto& list, size_t i) { return i < list.size() ? list[i] : 0; };
    // Looks at the type first, since answers for other pages must not overwrite the purchase. An
    // id of 0 or less clears it.
    if (m.type == Advance)
        event().advanced =
            m.jinjie_id > 0 ? std::optional(AdvanceOffer::System{m.jinjie_id, m.jinjie_level}) : std::nullopt;
    EventRecord record{.end = endIn(m.time), .total = m.consume_total};
    // The longer of the two lists sets the number of rows, so neither a state without a reward nor
    // a reward without a state is lost.
    for (size_t i = 0; i < std::max(m.status.size(), m.rewards.size()); ++i) {
        const int64_t condition = at(m.conditions, i);
        // Where the server sends no ids, rows are numbered from 1: the third row becomes 3.
        Goal goal{.id = i < m.ids.size() ? m.ids[i] : int(i) + 1, .text = textOf(m.type, condition)};
        if (i < m.rewards.size()) goal.rewards = m.rewards[i].list;
        // Hunt gifts are claimed by their threshold and not by their id: the tier for 30 hunts
        // sends 30.
        if (m.type == HuntGifts) goal.target = condition, goal.claim = int(condition);
        const int status = int(at(m.status, i));
        const bool isTaken = status == 2 || (m.type == Login && !m.status.empty());  // who reads that has logged in
        // Ready is tested before taken, which matters on the login page, where any sent status
        // counts as taken: {1} is ready, {0} is taken, and an empty list leaves the row ahead.
        goal.state = status == 1 ? Goal::Ready : isTaken ? Goal::Taken : Goal::Ahead;
        goal.progress = at(m.progress, i);
        record.goals.push_back(std::move(goal));
    }
    for (size_t i = 0; i < m.list.size(); ++i) {
        const auto& who = m.list[i];
        // Ranks normally follow from the order of the list, starting at 1. The player's own entry
        // may carry its real rank: as the eleventh element with a value of 57 it is shown as 57
        // and not 11.
        const bool isNamed = who.role_id == DataGlobal().myId && !who.value.empty();  // he may stand below the prizes
        record.ranking.push_back({isNamed ? int(who.value[0]) : int(i) + 1, who.role_id, who.name});
    }
    event().told(m.type, std::move(record));
}
// The pages are replaced before the change is announced, because tabs() reads them from the event.
void config(const m_festival_activity_config_toc& m) {
    event().pages = m.list;
    event().tabsMayChange();
}

}  // namespace

MODULE(celebration) {
    event().start("qingdianhuodong");
    // Every opening asks for the page list and lets the window open at once, as the comma
    // expression ends in true. The answer reaches the open window through config().
    PanelManager::opens<CelebrationView>(EventType::OPEN_CLOSE_CELEBRATION_VIEW, {.may = [](auto&) {
                                             return ProtoManager::send(m_festival_activity_config_tos{}), true;
                                         }});
    ProtoManager::addListenServer(config);
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer([](const m_festival_activity_reward_list_toc& m) { event().setReady(m.type_list); });
    ProtoManager::addListenServer([](const m_festival_activity_fetch_toc&) {});  // page and dots are told anew
    // The answer to a purchase is not read; asking for the page again brings the new system
    // through told().
    ProtoManager::addListenServer([](const m_festival_activity_jinjie_buy_toc&) { event().ask(Advance); });
}

namespace {
// Shows one page with made-up answers. The pages come first, then the record of the wanted page,
// and the window opens last, so it finds its tab and content ready.
void show(int type) {
    config({{{1, Login, 1, "庆典狂欢", "活动期间每天登录，皆可领取一份心意。"},
             {2, Recharge, 2, "累充有礼", "每天累计充值达到指定数额，即可领取丰厚奖励。"},
             {3, HuntGifts, 3, "宝藏有礼", "寻宝达到次数，更有礼包相送。"},
             {4, SpendingGifts, 4, "消费送礼", "每档限领一次。"},
             {5, Ranking, 5, "消费排行", "榜上有名者，奖励随信送上。"},
             {6, RandomBosses, 6, "随机BOSS", "首领四处游荡，击败它们领取卷轴。"},
             {7, Boss, 7, "庆典BOSS", "庆典首领每日现身。"}}});
    // Scales the same three gifts by tier, so the rows can be told apart: tier 2 gives 4, 6 and 10
    // of them.
    const auto goods = [](int tier) {
        return p_festival_goods{{{22700101, 2 * tier, 1}, {20000401, 3 * tier, 1}, {20000702, 5 * tier, 1}}};
    };
    // The states run through taken, ready and ahead. The ranking gets zeros only, and the random
    // bosses start with a ready gift in the first row.
    told({.type = type,
          .time = 180000,
          .ids = {1, 2, 3},
          .status = type == Ranking ? std::vector<int>{0, 0, 0}
                                    : std::vector<int>{type == RandomBosses ? 1 : 2, 1, 0},  // these have but one gift
          .progress = {30, 30, 30},
          .rewards = {goods(1), goods(2), goods(4)},
          .conditions = {10, 30, 50},
          .consume_total = 12000,
          .list = {{1, "慕容剑心五六七", {1}}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CELEBRATION_VIEW, OpenClose{.index = type});
}
}  // namespace
SHOW_VIEW(CelebrationView) { show(Login); }
SHOW_VIEW(CelebrationRecharge) { show(Recharge); }
SHOW_VIEW(CelebrationHunts) { show(HuntGifts); }
SHOW_VIEW(CelebrationRank) { show(Ranking); }
SHOW_VIEW(CelebrationBosses) { show(RandomBosses); }
SHOW_VIEW(CelebrationBoss) { show(Boss); }
