// 节日活动: a window of pages for whatever festivals the server has today.
#include "gamecore/modules/jieRi/JieRi.h"

#include <algorithm>

#include "gameconfig/jieri_all2.h"
#include "gameconfig/jieri_boss.h"
#include "gameconfig/jieri_danri.h"
#include "gameconfig/jieri_danri_consume.h"
#include "gameconfig/jieri_denglu.h"
#include "gameconfig/jieri_sell.h"
#include "gameconfig/jieri_xunbao.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/events/BossPage.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/baiFu/BaiFuEvents.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/jieRi/JieRiEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

JieRi& jieRi() { return singleton<JieRi>(); }

namespace {

// A festival whose tab_id is 100 or more gets no tab and doesn't count for isOn(). Below level 30
// the list is neither asked for nor taken in. The quiet days hold the question back on a server
// that isn't merged.
constexpr int kFirstWithoutTab = 100, kLevel = 30, kQuietDays = 3;

// Both ends belong to the festival, and the server's clock decides, not the phone's.
bool isRunning(const p_festival& f) {
    const int64_t now = GameGlobal().serverTime;
    return f.start_date <= now && now <= f.end_date;
}
using Goals::gift;
using Goals::gold;

// --- pages ---

/// The table's other rows are another event's.
std::vector<Goal> recharges(int) {
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::jieri_danri2[JieRi::DayRecharge])
        goals.push_back({.id = row->activity, .text = "今日累计充值" + gold(row->gold), .rewards = row->reward});
    return goals;
}
// The number goes unused here, as in recharges() and hunts(); it is there so that all of them fit
// the same slot as offers(), which needs the kind.
std::vector<Goal> spendings(int) {
    std::vector<Goal> goals;
    for (const auto& row : gameconfig::jieri_danri_consume.rows())
        goals.push_back({.id = row.activity, .text = "今日累计消费" + gold(row.gold), .rewards = gift(row.reward_id)});
    return goals;
}
std::vector<Goal> hunts(int) {
    std::vector<Goal> goals;
    for (const auto& row : gameconfig::jieri_xunbao.rows())
        goals.push_back({.id = row.activity,
                         .text = "今日寻宝次数达到" + std::to_string(row.find_num) + "次",
                         .rewards = gift(row.reward_id)});
    return goals;
}
// Serves two pages from one table: Sale takes the rows under 1 and looks up shop3, Flash takes
// those under 2 and looks up quickbuyshop2. The goal's id is the key of the goods, by which buy()
// and buyAtOnce() find the same shop row again.
std::vector<Goal> offers(int kind) {
    constexpr int kOnSale = 1, kCheap = 2;
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::jieri_sell[kind == JieRi::Sale ? kOnSale : kCheap]) {
        const auto* offer = kind == JieRi::Sale ? gameconfig::shop3[row->goods] : gameconfig::quickbuyshop2[row->goods];
        // A price is filled in for gold alone; another currency, or goods missing from the shop's
        // table, leaves 0.
        const bool isGold = offer && ShopPrice::typeOf(offer->currency) == Money::Gold;
        goals.push_back({.id = row->goods,
                         .text = std::string(row->content),
                         .rewards = row->reward,
                         .price = isGold ? ShopPrice::total(*offer) : 0});
    }
    return goals;
}
// Leaves amount and payment to the buying window. Goods unknown to the shop's table do nothing.
void buy(const Goal& offer) {
    if (const auto* row = gameconfig::shop3[offer.id])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *row});
}
// Buys a single piece after one question, without the buying window. The button's action keeps a
// pointer to the table's row, so that row must stay in place until the player answers.
void buyAtOnce(const Goal& offer) {
    const auto* row = gameconfig::quickbuyshop2[offer.id];
    if (!row) return;
    // Decides the currency's word in the question and nothing else; the purchase sends shop, goods
    // and the amount 1.
    const bool isGold = row->currency == 2 || row->currency == 4;
    ui::createAlertView(
        {.btns = {{}, {.action = [row] { ShopController::buyGoodsHandler(row->shopId, row->goodsId, 1); }}},
         .text = "您确定花费" + std::to_string(ShopPrice::total(*row)) + (isGold ? "元宝" : "钱币") + "购买" +
                 std::string(row->goodName) + "吗？",
         .alertTag = "huizhiqianggou",
         .silence = AlertView::Silence::Ignore});
}

/// The boss of his own rebirth; where none is, the easiest.
struct FestivalBoss {
    int monster = 0, map = 0, grade = 0;
};
// The grade is what the boss's map asks for on entry, so rows without map rules or without a boss
// are passed over. With bosses of grades 2, 4 and 6, a role of 4 gets the second, while roles of 3
// and of 1 both get the first. If two share the lowest grade, the earlier row wins. An empty
// result has monster 0.
FestivalBoss bossOfToday() {
    FestivalBoss best;
    for (const auto& row : gameconfig::jieri_boss.rows()) {
        const auto* rules = gameconfig::mapServerVO[row.map_id];
        if (!rules || !row.boss_id) continue;
        const FestivalBoss boss{row.boss_id, row.map_id, rules->enter_reincarnation};
        if (boss.grade == myRole().attr.grade) return boss;
        if (!best.monster || boss.grade < best.grade) best = boss;
    }
    return best;
}
// The public constructor looks for the boss once and hands it to the private one, so that the
// page's picture, map and lock text and the id in boss_ all speak of the same boss. A boss of
// grade 2 shown to a role of 1 is locked with "2转开启"; otherwise the lock text is empty.
class FestivalBossPage : public BossPage {
public:
    explicit FestivalBossPage(const Place& place) : FestivalBossPage(place, bossOfToday()) {}
    void onEnter() override {
        BossPage::onEnter();
        // The answer covers several bosses; one that doesn't list ours leaves the label as it was.
        // The listener hangs on the page's scope, since it writes to the page's label.
        Dispatcher::addEventListener(scope, EventType::FESTIVAL_BOSS_INFO, [this](const m_dabao_fb_info_toc& m) {
            const auto boss = std::ranges::find(m.boss_info, boss_, &p_dabao_boss::typeid_);
            if (boss == m.boss_info.end()) return;
            const bool isHere = boss->state == BossFBModel::Alive;
            news->setString(isHere ? "已刷新" : "首领尚未刷新");
            news->setColor(isHere ? ui::color::green : ui::color::red);
        });
    }

private:
    FestivalBossPage(const Place& place, const FestivalBoss& boss)
        : BossPage(place, {.monster = boss.monster,
                           .map = boss.map,
                           .closed = boss.grade > myRole().attr.grade ? std::to_string(boss.grade) + "转开启" : ""}),
          boss_(boss.monster) {}
    const int boss_;
};

// All rows of the login table are shown together as a single gift. There is nothing to choose, so
// the claim ignores its arguments and sends id 0.
GiftPage login() {
    return {.picture = "#jieRi/gift.png",
            .text = "每天登录，都有一份节日的心意在等你。",
            .rewards =
                [] {
                    std::vector<int> gifts;
                    for (const auto& row : gameconfig::jieri_denglu.rows()) gifts.push_back(row.reward_id);
                    return GoodsList(GameUtil::getGiftByCategory(gifts));
                },
            .claim = [](int, int) { jieRi().claim(JieRi::Login, 0); }};
}
// The line of news is a function and reads the stored packet each time it is called, so it follows
// what packet() last saved.
GiftPage redPacket() {
    return {.picture = "#jieRi/packet.png",
            .news =
                [] {
                    const auto& packet = holiday().packet;
                    return "今日领取元宝：" + std::to_string(packet.gold) + "　总共领取元宝：" +
                           std::to_string(packet.total_gold);
                },
            .ready = "拆开红包",
            .also = "红包排行",
            .goAlso = showPacketRanks,
            .promise = "节日元宝红包",
            .example = {GiftPage::Example::kIngots, {"?"}}};
}
GiftPage idle() {
    constexpr int kGuide = 10000213, kOpens = 80, kExp = 604004;
    GiftPage page{.hero = "挂机修行",
                  .text = "前往安全挂机地图，无人打扰，收益源源不断。",
                  .rewards =
                      [] {
                          return GoodsList(std::vector<IdCount>{{kExp, 1}});
                      },
                  .ahead = "80级开启",
                  .way = "立即前往",
                  .leaves = true};
    // Below level 80 the page gets no action, just the text that names the level. The level is
    // read when the page is made, not when the button is pressed.
    if (myRole().attr.level >= kOpens)
        page.go = [] {
            // The window is closed first, then the journey to the guide begins.
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{kClose});
            GameUtil::flyToNpcAndOpen(kGuide);
        };
    return page;
}
/// All that the steps of one kind bring together.
std::vector<IdCount> sumOf(int kind) {
    // Equal goods are added up, the rest keep the order in which they first appear: steps of 100
    // and 200 of one item become a single entry of 300.
    std::vector<IdCount> sum;
    for (const auto* row : gameconfig::jieri_danri2[kind])
        for (const p_goods& gift : GoodsList(row->reward)) {
            const auto same = std::ranges::find(sum, gift.typeid_, &IdCount::id);
            if (same != sum.end()) same->count += int(gift.num);
            else sum.push_back({gift.typeid_, int(gift.num)});
        }
    return sum;
}
// Shared by the pages that merely show something and lead to the recharge window. The goods are
// moved into the lambda because the page uses them after this call has returned.
GiftPage toRecharge(std::string text, std::vector<IdCount> goods = {}, std::string picture = "#jieRi/ingots.png") {
    return {.picture = std::move(picture),
            .text = std::move(text),
            .rewards = [goods = std::move(goods)] { return GoodsList(goods); },
            .way = "立即充值",
            .go = [] { openRecharge(); },
            .leaves = true};
}

// Turns a festival's type into the maker of its page. A type without a case still gets a tab, with
// a plain picture, so a new row in the table can't leave a tab without a page. Reward pages get
// their goals as a function, gift pages as a filled description.
EventPage::Maker pageOf(int kind) {
    constexpr int kTreasure = 2000351;
    const RewardRows::Options recharge{.way = "前往充值", .go = [](const Goal&) { openRecharge(); }, .sorted = false};
    const RewardRows::Options hunt{
        .way = "前往探宝",
        .go = [](const Goal&) { ActivityCalls::openWindow("OPEN_CLOSE_FIND_TREASURE_VIEW"); },
        .sorted = false};
    switch (kind) {
        case JieRi::Login:
            return giftPage(login());
        case JieRi::Wheel:
            return wheelPage;
        case JieRi::Boss:
            return EventPage::of<FestivalBossPage>();
        case JieRi::Sale:
            return rewardPage(
                {.goals = offers, .rows = {.way = "购 买", .go = buy, .thing = "#events/pouch.png", .sorted = false}});
        case JieRi::DayRecharge:
            return rewardPage({.goals = recharges, .rows = recharge, .total = "单日充值：", .leaves = true});
        case JieRi::RedPacket:
            return giftPage(redPacket());
        case JieRi::Idle:
            return giftPage(idle());
        case JieRi::Flash:
            // Same source of goals as Sale, but the purchase goes through a question instead of
            // the buying window.
            return rewardPage(
                {.goals = offers,
                 .rows = {.way = "购 买", .go = buyAtOnce, .ground = "#jieRi/sale.png", .sorted = false}});
        case JieRi::Hunts:
            return rewardPage({.goals = hunts,
                               .rows = hunt,
                               .total = "今日寻宝次数：",
                               .unit = "次",
                               .banner = "#events/banner_chest.png"});
        case JieRi::Pool:
            return poolPage;
        case JieRi::Showcase:
            return giftPage(toRecharge("珍藏礼盒，稀世奇珍尽在其中。", {{kTreasure, 1}}, "#jieRi/treasure.png"));
        case JieRi::DayConsume:
            return rewardPage(
                {.goals = spendings, .rows = {.missing = "未达到领取条件！", .sorted = false}, .total = "单日消费："});
        case JieRi::MysteryShop:
            return mysteryShopPage;
        case JieRi::Rebate:
            return giftPage(toRecharge("节日期间每次充值，都额外返还绑定元宝，多充多返。"));
        case JieRi::Recharge:
            // These steps lie in the same table as those of DayRecharge, under their own kind.
            // They are shown as one sum, not as rows to claim.
            return giftPage(toRecharge("全部达成，共可获得：", sumOf(JieRi::Recharge)));
        default:
            return picturePage("#jieRi/lanterns.png");
    }
}

// Keeps the order in which the server named the festivals. The table's row is used unchecked:
// list() has already thrown out ids that the table doesn't know, and whoever fills festivals by
// another way must do the same.
std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    for (const p_festival& f : holiday().festivals)
        if (const auto* row = gameconfig::jieri_all2[f.id]; row->tab_id < kFirstWithoutTab && isRunning(f))
            tabs.push_back({.type = row->type,
                            .title = std::string(row->title),
                            .page = pageOf(row->type),
                            .rules = std::string(row->rule),
                            .start = f.start_date,
                            .end = f.end_date,
                            .isBare = row->type == JieRi::MysteryShop});
    return tabs;
}
// The window is given the function tabs, not a finished list, so the tabs follow the festivals
// held at the moment it is called.
struct JieRiView : EventWindow {
    JieRiView() : EventWindow({.title = "节日活动", .event = jieRi(), .tabs = tabs, .takesTurns = true}) {}
};

// --- when it asks, and when it opens by itself ---

/// A young server has feasts enough of its own.
bool celebrates() {
    // Day 4 is the first that passes, unless the server is merged, which lifts the wait. While it
    // isn't known whether it is merged, it counts as not merged.
    return myRole().attr.level >= kLevel &&
           (GameGlobal().isMerge.value_or(false) || GameUtil::getFewDaysAfterOpenSever() > kQuietDays);
}
void askForList(float delay) {
    // The conditions are tested now, not when the delay has run out.
    if (celebrates()) TimerManager::addTimeOut([](float) { ProtoManager::send(m_festival_list_tos{}); }, delay);
}

void list(const m_festival_list_toc& m) {
    // The answer is tested by level alone; the age of the server was weighed before asking.
    if (myRole().attr.level < kLevel) return;
    auto& festivals = holiday().festivals = m.details;
    // isOn() and tabs() read the table's row without a check, so unknown ids must go before either
    // of them can run.
    std::erase_if(festivals, [](const p_festival& f) { return !gameconfig::jieri_all2[f.id]; });
    jieRi().tabsMayChange();
    Dispatcher::dispatchEvent(EventType::ICON_STATUS_CHANGE);
    // Type 1 is the question whose answer may open the window by itself. With no festival running
    // it isn't asked.
    if (std::ranges::any_of(festivals, isRunning))
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_festival_request_isreward_tos{.type = 1}); }, 1);
}
void whatWaits(const m_festival_request_isreward_toc& m) {
    // The answer has no names, just places: the order here must match the server's. {0, 1, 0, 0,
    // 1} means DayRecharge and Hunts. The shorter of the two lists sets the end, so a longer or
    // shorter answer does no harm.
    constexpr int kKinds[] = {JieRi::Login,     JieRi::DayRecharge, JieRi::Wheel,
                              JieRi::RedPacket, JieRi::Hunts,       JieRi::DayConsume};
    std::vector<int> kinds;
    for (size_t i = 0; i < std::min(m.reward1367.size(), std::size(kKinds)); ++i)
        if (m.reward1367[i] == 1) kinds.push_back(kKinds[i]);
    // The answer repeats the type of the question. Type 2 replaces the marks of what is ready and
    // renews the icon, even when nothing waits; type 1 leaves the marks alone and serves to open
    // the window.
    if (m.type == 2) {
        jieRi().setReady(kinds);
        Dispatcher::dispatchEvent(EventType::ICON_STATUS_CHANGE);
    }
    // The conditions are also handed over as a function, so that they can be tested later than
    // this answer: the festival may have ended, the role may have gone to a cross server, or the
    // BaiFu window may be open by then.
    if (m.type == 1 && !kinds.empty() && !DataGlobal().is_cross_server)
        Unasked::window(
            "jieri", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERI_VIEW, kOpen); },
            [] { return jieRi().isOn() && !DataGlobal().is_cross_server && !isBaiFuOpen(); });
}

// --- answers about pages ---

Goal::State stateOf(int status) { return status == 1 ? Goal::Ready : status == 2 ? Goal::Taken : Goal::Ahead; }

/// Each row names the place in the list of states where its own stands. Whom nobody names stays as he was.
std::vector<Goal> ladder(const m_festival_info_toc& m) {
    // Goals are matched by their place in the table, and ids holds positions in status counted
    // from 1. With status {0, 2, 1, 0} and ids {2, 3, 4} the first goal is Taken, the second
    // Ready, the third Ahead. A position of 0 or past the end changes nothing, and the goal keeps
    // the state joined from the last record.
    auto goals = Goals::joined(m.type == JieRi::DayRecharge ? recharges(0) : spendings(0), jieRi().get(m.type).goals);
    for (size_t i = 0; i < std::min(goals.size(), m.ids.size()); ++i)
        if (const int at = m.ids[i]; at >= 1 && at <= int(m.status.size()))
            goals[i].state = stateOf(m.status[size_t(at) - 1]);
    return goals;
}
// Turns the server's answer into the record that the pages read. A kind without a case returns
// before told(), so its record stays untouched.
void info(const m_festival_info_toc& m) {
    EventRecord record{.total = m.pay_total};
    switch (m.type) {
        case JieRi::Login:
            // One goal stands for the whole page. Anything but a leading 1, an empty list too,
            // counts as taken.
            record.goals = {{.id = 1, .state = !m.status.empty() && m.status[0] == 1 ? Goal::Ready : Goal::Taken}};
            break;
        case JieRi::DayRecharge:
        case JieRi::DayConsume:
            record.goals = ladder(m);
            break;
        case JieRi::Hunts:
            // Unlike in ladder(), ids are here the goals' own ids, each with its state at the same
            // place in status.
            for (size_t i = 0; i < std::min(m.ids.size(), m.status.size()); ++i)
                record.goals.push_back({.id = m.ids[i], .state = stateOf(m.status[i])});
            break;
        default:
            return;
    }
    jieRi().told(m.type, std::move(record));
    // The marks aren't worked out from the record; the server is asked for them again after each
    // change.
    JieRi::askWhatWaits();
}
void packet(const m_festival_hongbao_toc& m) {
    // The old packet is kept for comparing totals, and whether one was known is read before told()
    // stores the new record. Otherwise the first answer, say from 0 to 188, would pass for a gain
    // and set off the effect. It also needs the window to be open.
    const auto before = std::exchange(holiday().packet, m);
    const bool knew = jieRi().get(JieRi::RedPacket).isKnown;
    if (knew && m.total_gold > before.total_gold && PanelManager::getView<JieRiView>()) GameEffects::showGoldEffect();
    jieRi().told(JieRi::RedPacket, {.goals = {{.id = 1, .state = m.status ? Goal::Ready : Goal::Taken}}});
    JieRi::askWhatWaits();
}

/// Nobody is innocent on the land of a festival's boss.
void warn() {
    // Runs at every change of map and compares the new one with all maps of the boss table,
    // whether or not a festival is on.
    if (std::ranges::any_of(gameconfig::jieri_boss.rows(),
                            [](const auto& row) { return row.map_id == GameGlobal().map.mapId; }))
        NotifyOnScreen::add("注意：该地图杀人将增加PK值！！！");
}

}  // namespace

// Uses the same two tests as tabs(), so the event is on just when the window would have at least
// one tab.
bool JieRi::isOn() const {
    return std::ranges::any_of(holiday().festivals, [](const p_festival& f) {
        return isRunning(f) && gameconfig::jieri_all2[f.id]->tab_id < kFirstWithoutTab;
    });
}
// Asks for what the page of that kind shows. Boss goes through an event to the module that keeps
// such news; Sale, Idle and Flash live from the tables and need no answer; kinds not named here
// share the general question, whose answer comes to info().
void JieRi::ask(int kind) {
    switch (kind) {
        case Boss:
            return Dispatcher::dispatchEvent(EventType::REQUEST_DABAO_FB_INFO);
        case Sale:
        case Idle:
        case Flash:
            return;
        case Pool:
            // This page needs two answers, the pool itself and the score of the ring shop, and
            // renews the marks as well.
            ProtoManager::send(m_festival_turn_info_tos{});
            ExchangeShopController::askScore(ExchangeShopModel::RING_TYPE);
            return askWhatWaits();
        case MysteryShop:
            ProtoManager::send(m_shop_jieri_shenmi_tos{});
            return;
        default:
            ProtoManager::send(m_festival_info_tos{.type = kind});
    }
}
void JieRi::claim(int kind, int id) { ProtoManager::send(m_festival_fetch_tos{.type = kind, .id = id}); }
// Type 2 renews the marks without opening anything, so it may be sent after every answer.
void JieRi::askWhatWaits() { ProtoManager::send(m_festival_request_isreward_tos{.type = 2}); }

MODULE(jieRi) {
    jieRi().start("jieri");
    PanelManager::opens<JieRiView>(EventType::OPEN_CLOSE_JIERI_VIEW);
    renewDaily([] { askForList(5); });
    // Fires once, at the crossing: a jump from 28 to 31 counts, one from 31 to 32 doesn't.
    // askForList() reads the level from the role, which must hold the new value by then.
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange& level) {
        if (level.oldValue < kLevel && level.newValue >= kLevel) askForList(1);
    });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, warn);
    Dispatcher::addEventListener(EventType::REQUEST_FESTIVAL_ISREWARD, JieRi::askWhatWaits);
    ProtoManager::addListenServer(list);
    ProtoManager::addListenServer(whatWaits);
    ProtoManager::addListenServer(info);
    ProtoManager::addListenServer(packet);
    ProtoManager::addListenServer(
        [](const m_festival_fetch_toc& m) {
            if (!Helper::errorHandler(m.err_code) && m.type == JieRi::Wheel) holiday().isDrawing = false;
        },
        ProtoManager::Refusals::Heard);
}

namespace {
// Fills the window with made-up answers, sent through the same handlers as the server's, so the
// pages appear as they would in play. The level is raised first, because list() turns away roles
// below 30. The list runs every festival from a day ago to 200000 seconds ahead, and the window
// opens last, on the page asked for.
void show(int kind) {
    myRole().attr.level = 90;
    const int64_t now = GameGlobal().serverTime;
    m_festival_list_toc all;
    for (const auto& row : gameconfig::jieri_all2.rows()) all.details.push_back({row.id, now - 86400, now + 200000});
    list(all);
    info({.type = JieRi::Login, .status = {1}});
    info({.type = JieRi::DayRecharge, .status = {0, 2, 1, 0}, .ids = {2, 3, 4}, .pay_total = 14000});
    info({.type = JieRi::DayConsume, .status = {2, 1, 0}, .ids = {1, 2, 3}, .pay_total = 1200});
    info({.type = JieRi::Hunts, .status = {2, 1}, .ids = {1, 2}, .pay_total = 32});
    packet({.gold = 0, .total_gold = 188, .status = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERI_VIEW, OpenClose{.index = kind});
}
}  // namespace
SHOW_VIEW(JieRiView) { show(JieRi::Login); }
SHOW_VIEW(JieRiRecharge) { show(JieRi::DayRecharge); }
SHOW_VIEW(JieRiRules) { show(JieRi::Recharge); }
SHOW_VIEW(JieRiConsume) { show(JieRi::DayConsume); }
SHOW_VIEW(JieRiPacket) { show(JieRi::RedPacket); }
SHOW_VIEW(JieRiBoss) { show(JieRi::Boss); }
SHOW_VIEW(JieRiSale) { show(JieRi::Sale); }
SHOW_VIEW(JieRiFlash) { show(JieRi::Flash); }
SHOW_VIEW(JieRiIdle) {
    myRole().attr.category = 3;
    show(JieRi::Idle);
}
SHOW_VIEW(JieRiHunts) { show(JieRi::Hunts); }
SHOW_VIEW(JieRiShowcase) { show(JieRi::Showcase); }
SHOW_VIEW(JieRiWheel) {
    // Set before show(), so the page finds the spins when it opens.
    holiday().spins = 3;
    show(JieRi::Wheel);
}
SHOW_VIEW(JieRiPool) {
    // Pool and score are in place before the window opens. info() has no case for this kind, so an
    // empty record is told by hand afterwards.
    holiday().pool = {.gold = 128800, .winer_name = "慕容剑心五六七", .winer_gold = 23600};
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::RING_TYPE, 1680);
    show(JieRi::Pool);
    jieRi().told(JieRi::Pool, {});
}
SHOW_VIEW(JieRiMystery) {
    const int64_t now = GameGlobal().serverTime;
    // The last offer has none left, so that both states can be seen side by side; the renewal lies
    // 50 minutes ahead.
    for (const int i : {1, 2, 3, 5, 6, 7}) holiday().offers.push_back({.id = 7001000 + i, .left = i == 7 ? 0 : 5});
    holiday().renewal = now + 3000;
    show(JieRi::MysteryShop);
}
