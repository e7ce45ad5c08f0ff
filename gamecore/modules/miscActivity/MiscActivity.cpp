// 节日活动: the fair, a page for each thing that goes on there.
#include <algorithm>

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/modules/miscActivity/MiscActivityModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

using Model = MiscActivityModel;
Model& model() { return Model::getInstance(); }
constexpr int kBigBossMap = 400006;
constexpr char kOver[] = "活动已结束";

void open(const Event<OpenClose>& window) { Dispatcher::dispatchEvent(window, kOpen); }

GoodsList goodsOf(const std::vector<int32_t>& types) {
    std::vector<IdCount> goods;
    for (const int32_t type : types) goods.push_back({type, 1});
    return goods;
}
std::string whyOver(int activity) { return Model::isActOpened(activity) ? "" : kOver; }
std::string whyShut(int activity) {
    const Model::Door& door = Model::door(activity);
    const int64_t now = GameGlobal().serverTime;
    return !door.end || now < door.start ? "活动尚未开始" : now >= door.end ? kOver : "";
}

/// A ground with what there is to win, and the way there.
GiftPage ground(int activity) {
    constexpr int kGiant = 40000602;
    const int monster = activity == Model::BigBoss ? kGiant : 0;
    return {.picture = monster ? "" : "#miscActivity/page" + std::to_string(activity) + ".png",
            .monster = monster,
            .rewards = [activity] { return goodsOf(Model::door(activity).goods); }};
}
GiftPage door(int activity, std::string way, std::function<void()> go, std::function<std::string()> closed) {
    GiftPage page = ground(activity);
    page.way = std::move(way), page.go = std::move(go), page.closed = std::move(closed);
    return page;
}

/// What is won there is told in words alone: the event's own things among them can be looked at.
GoodsList goodsNamedIn(const std::string& words) {
    constexpr int kOfEvents = 229;
    std::vector<int32_t> types;
    for (const auto& item : gameconfig::itemVO.rows())
        if (item.kind == kOfEvents && words.find(item.name) != words.npos) types.push_back(item.typeid_);
    return goodsOf(types);
}

/// Where the fair's beasts roam, and how many of them he has hunted.
class HuntPage : public EventPage {
public:
    explicit HuntPage(const Place& place) : EventPage(place) {
        const Size size = place.size;
        constexpr float kAround = 20, kCount = 86;
        constexpr int kBeast = 82100401;
        const Size plate{size.width * 0.55f, size.height - 2 * kAround};
        const float left = kAround * 2, middle = kAround + plate.width / 2;
        addChild(ui::new9Spr("#miscActivity/page104.png", size), getBox().center(), -2);
        const Size lair{size.width - plate.width - kAround, size.height};
        auto* stage =
            addChild(make<Stage>(lair, Stage::Hall::No), Vec2{size.width - lair.width / 2, size.height / 2 + 26}, -1);
        stage->show(kBeast);
        Node* shadow =
            addChild(ui::newSpr("#common/shadow.png"), Vec2{stage->getPosition().x, stage->getFeet() + 34}, -2);
        shadow->setScale(1.1f * lair.width / shadow->getContentSize().width, 110 / shadow->getContentSize().height);
        Node* ground = addChild(ui::new9Spr("#common/smallBj.png", plate), Vec2{middle, size.height / 2}, -1);
        ground->setOpacity(225);
        words_ = addChild(
            make<HtmlLabel>("", HtmlLabel::Options{.width = plate.width - 2 * kAround, .lineGap = 4, .phrases = true}),
            Vec2{left, size.height - 2 * kAround});
        words_->setAnchorPoint({0, 1});
        won_ = addChild(
            make<RewardRow>(GoodsList{}, RewardRow::Options{.width = plate.width - 2 * kAround, .scale = 0.9f}),
            Vec2{middle, kCount + 58});
        killed_ = addChild(ui::newLabel("", {.size = 21, .color = ui::color::def}), Vec2{middle, kCount});
        bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {plate.width - 2 * kAround, 24}}),
                        Vec2{middle, kCount - 32});
        constexpr int kEnvoy = 10000325;  // he knows the lair
        addChild(ui::newRedButton("前往击杀", {180, 56}), Vec2{stage->getPosition().x, 38})->onClick([] {
            GameUtil::findNpcAndOpen(kEnvoy);
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW, kClose);
        });
    }

private:
    void show(const EventRecord& now) override {
        for (Node* part : std::initializer_list<Node*>{won_, killed_, bar_}) part->setVisible(now.isKnown);
        if (!now.isKnown) return words_->setString("正在打探消息…");
        const auto& hunt = Model::getHuntInfo();
        const auto part = [](const char* head, const std::string& text, Color colour) {
            return HtmlUtil::font(head, ui::color::def, 22) + "<br/>" + HtmlUtil::font(text, colour, 20);
        };
        words_->setString(part("活动范围：", hunt.range, ui::color::green) + "<br/>" +
                          HtmlUtil::font(" ", ui::color::plain, 8) + "<br/>" +
                          part("活动规则：", hunt.rule, ui::color::plain));
        won_->setGoods(goodsNamedIn(hunt.rule));
        won_->setVisible(!won_->getBoxInParent().intersects(words_->getBoxInParent()));  // long rules need the room
        killed_->setString("今日已击杀怪物数量：" + std::to_string(hunt.kill_num) + " / " +
                           std::to_string(hunt.kill_limit));
        bar_->setPercentage(100 * float(hunt.kill_num) / float(std::max(1, hunt.kill_limit)));
    }
    HtmlLabel* words_;
    RewardRow* won_;
    Label* killed_;
    ProgressBar* bar_;
};

EventPage::Maker prayerGifts() {
    GiftPage page = ground(Model::PrayerGifts);
    const auto line = [](const char* number, const char* condition) {
        return std::string("<br/>") + number + "、活动时间内，" + HtmlUtil::font(condition, ui::color::green, 20);
    };
    page.text = HtmlUtil::font("温馨提示：", ui::color::red, 20) +
                line("1", "只有在主城-咸阳城内才可获得奖励，其他地图不可获得奖励") +
                line("2", "背包必须保留足够的空位，否则无法获得奖励");
    page.wordsBeside = true;
    page.hasButton = false;
    page.where = "咸阳城内\n自动获得";
    return giftPage(std::move(page));
}
EventPage::Maker flowers() {
    GiftPage page = door(
        Model::Flowers, "购买鲜花", [] { open(EventType::OPEN_CLOSE_BUY_FLOWER_VIEW); },
        [] { return whyOver(Model::Flowers); });
    page.rewards = [] {  // what the flowers' giver may ask for
        std::vector<int32_t> offered;
        for (const auto* row : ExchangeShopModel::getInstance().getActivityExchangeList())
            offered.push_back(row->exchangeId);
        return goodsOf(offered);
    };
    page.promise = "赠人玫瑰 手有余香";
    page.also = "查看兑换";
    page.goAlso = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_VIEW, ItemWindow{{.index = 4}}); };
    return giftPage(std::move(page));
}

/// Nothing for what this client doesn't know.
EventPage::Maker pageOf(int activity) {
    switch (activity) {
        case Model::Recharge:
            return rewardPage(
                {.rows = {.ready = "领取奖励", .way = "前往充值", .go = [](const Goal&) { openRecharge(); }},
                 .total = "活动期间累计充值："});
        case Model::Login:
            return rewardPage({.rows = {.ready = "领取奖励", .ahead = "领取奖励", .missing = "登录天数不足"},
                               .total = "当前已经累计登录",
                               .unit = "天",
                               .banner = "#miscActivity/login.png"});
        case Model::Prayer: {
            GiftPage page = door(
                activity, "前往祈福", [] { open(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW); },
                [] { return whyOver(Model::Prayer); });
            page.rewards = [] { return goodsOf(Model::getQueQiaoHuiInfo().reward_list); };
            page.leaves = true;
            return giftPage(std::move(page));
        }
        case Model::Flowers:
            return flowers();
        case Model::Hunt:
            return EventPage::of<HuntPage>();
        case Model::BigBoss:
            return giftPage(door(
                activity, "进入副本", [] { DungeonController::requestEnterFB(kBigBossMap); },
                [] {
                    return Model::door(Model::BigBoss).isUsed ? std::string("今日已经挑战过了")
                                                              : whyOver(Model::BigBoss);
                }));
        case Model::PrayerGifts:
            return prayerGifts();
        case Model::Fireworks:
            return giftPage(door(
                activity, "进入副本", [] { ProtoManager::send(m_jieri_xqyh_enter_tos{}); },
                [] { return whyShut(Model::Fireworks); }));
        case Model::Feast: {
            GiftPage page = door(
                activity, "开始用餐", [] { open(EventType::OPEN_CLOSE_JIERIDACAN_VIEW); },
                [] { return std::string(); });
            page.rewards = {};
            page.promise = "珍馐满席 举杯同庆";
            return giftPage(std::move(page));
        }
        case Model::Rabbits:
            return giftPage(door(
                activity, "进入副本", [] { DungeonController::requestEnterFB(Model::door(Model::Rabbits).map); },
                [] { return whyShut(Model::Rabbits); }));
        default:
            return {};
    }
}

std::vector<EventTab> tabs() {
    constexpr int kUntilMidnight = 86399;
    std::vector<EventTab> tabs;
    for (const p_jieri& one : Model::getOpenActInfo())
        if (auto page = pageOf(one.id))
            tabs.push_back({.type = one.id,
                            .title = one.name,
                            .page = std::move(page),
                            .rules = one.desc,
                            .start = one.start_time,
                            .end = one.end_time + kUntilMidnight});
    return tabs;
}

struct MiscActivityView : EventWindow {
    MiscActivityView() : EventWindow({.title = "节日活动", .event = model(), .tabs = tabs}) {}
    void onEnter() override {
        EventWindow::onEnter();
        // who has been let into a place wants to see it; a new line leads back to where he was
        Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this, map = GameGlobal().map.mapId] {
            if (GameGlobal().map.mapId != map) onCloseClickedHandler();
        });
        Model::askList();
    }
};

// --- what the server says ---

Goal::State stateOf(int state) { return state == 1 ? Goal::Ready : state == 2 ? Goal::Taken : Goal::Ahead; }

void goals(int activity, std::vector<Goal> goals, int64_t total) {
    const bool waits = Goals::hasReady(goals);
    model().told(activity, {.goals = std::move(goals), .total = total});
    model().updateRedPointData(activity, waits);
}
void recharged(const m_jieri_recharge_toc& m) {
    std::vector<Goal> all;
    for (const p_jieri_tier& row : m.list)
        all.push_back({.id = row.id,
                       .text = "累计充值" + Goals::gold(row.need_gold) + "可领取",
                       .rewards = row.items,
                       .target = row.need_gold,
                       .state = stateOf(row.state),
                       .progress = m.pay_total});
    std::ranges::stable_sort(all, {}, &Goal::target);
    goals(Model::Recharge, std::move(all), m.pay_total);
}
void loggedIn(const m_jieri_denglu_info_toc& m) {
    std::vector<Goal> all;
    for (const p_jieri_login& row : m.list) {
        std::vector<IdCount> items;
        for (const p_kv& item : row.items) items.push_back({item.key, item.val});
        all.push_back({.id = row.days,
                       .text = "登录" + std::to_string(row.days) + "天",
                       .rewards = items,
                       .state = stateOf(row.state)});
    }
    std::ranges::stable_sort(all, {}, &Goal::id);
    goals(Model::Login, std::move(all), m.days);
}

void doors() {
    const auto tell = [](int activity, Model::Door door) {
        Model::door(activity) = std::move(door);
        model().told(activity, {});
    };
    ProtoManager::addListenServer([=](const m_jieri_dkwm_info_toc& m) {
        constexpr int kUsed = 1;
        tell(Model::BigBoss, {.goods = m.item_list, .isUsed = m.enter_time == kUsed});
        model().updateRedPointData(Model::BigBoss, m.enter_time != kUsed);
    });
    ProtoManager::addListenServer(
        [=](const m_jieri_qxjf_info_toc& m) { tell(Model::PrayerGifts, {.goods = m.item_list}); });
    ProtoManager::addListenServer([=](const m_jieri_xqyh_info_toc& m) {
        tell(Model::Fireworks, {.goods = m.item_list, .start = m.start_time, .end = m.end_time});
    });
    ProtoManager::addListenServer([=](const m_jieri_tylx_info_toc& m) {
        tell(Model::Rabbits, {.goods = m.item_list, .start = m.start_time, .end = m.end_time, .map = m.map_id});
    });
    ProtoManager::addListenServer([](const m_jieri_bhxq_info_toc& m) {
        Model::getHuntInfo() = m;
        model().told(Model::Hunt, {});
    });
    ProtoManager::addListenServer([](const m_jieri_xqyh_enter_toc&) {});
    ProtoManager::addListenServer([](const m_jieri_bhxq_enter_toc&) {});
}

/// Somebody leads to the lair of the fair's beasts.
void askToEnter(const OpenClose& who) {
    static Ref<AlertView> asked;
    if (asked) asked->removeSelf();
    if (who.close) return;
    asked = ui::createAlertView(
        {.btns = {{"取 消"}, {"确 定", [npc = who.index] { ProtoManager::send(m_jieri_bhxq_enter_tos{npc}); }}},
         .text = "是否立即进入副本？",
         .alertTag = "alertFightView",
         .silence = AlertView::Silence::Ignore});
}

}  // namespace

MODULE(miscActivity) {
    model().start("");
    HudEntries::provide("miscActivity", {.notice = [] { return model().isNotice(); }});
    model().dots.connect([] { HudEntries::noticeChanged("miscActivity"); }).keep();
    renewDaily([] { TimerManager::addTimeOut([](float) { Model::askList(); }, 1); });
    ExchangeShopModel::getInstance().activity_exchange_list.connect([] { model().told(Model::Flowers, {}); }).keep();
    PanelManager::opens<MiscActivityView>(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW);
    Dispatcher::addEventListener(EventType::ALERT_ENTER_RANDOM_FB_VIEW, askToEnter);
    ProtoManager::addListenServer([](const m_jieri_desc_toc& m) { model().setOpenActList(m.jieri_list); });
    ProtoManager::addListenServer(recharged);
    ProtoManager::addListenServer([](const m_jieri_recharge_fetch_toc&) { model().claimed(Model::Recharge); });
    ProtoManager::addListenServer(loggedIn);
    ProtoManager::addListenServer([](const m_jieri_denglu_fetch_toc&) { model().claimed(Model::Login); });
    doors();
}

namespace {
void show(int activity) {
    const std::vector<int32_t> goods{601011, 20000702, 22700101, 21000117, 20000609, 20503001, 22700102, 20000401};
    const int64_t now = GameGlobal().serverTime;
    constexpr const char* kNames[] = {"充值返利", "鹊桥相会", "赠花传情", "百兽寻踪", "节日巨兽",
                                      "祈福赠礼", "登录有礼", "星桥烟火", "节日大餐", "兔影灵踪"};
    constexpr const char* kDescriptions[] = {
        "活动期间累计充值达到指定数额，即可领取对应好礼。", "全服齐心祈福，共筑鹊桥，祈福即有惊喜。",
        "赠送鲜花获得节日兑换券，可兑换限定称号与时装。",   "灯兽出没，击败它们夺回节日道具。",
        "巨兽每日现身，每位勇士每天可挑战一次。",           "节日期间在咸阳城中停留，天降贺礼。",
        "活动期间每天登录，登录越久，好礼越多。",           "每晚烟火绽放，进入星桥即可拾取礼物。",
        "入席共享佳肴，转动餐勺，尝到什么得什么。",         "玉兔藏身林间，限时寻找，找到即得奖励。"};
    std::vector<p_jieri> list;
    for (int i = 0; i < 10; ++i)
        list.push_back({.id = Model::Recharge + i,
                        .sort = i,
                        .name = kNames[i],
                        .desc = kDescriptions[i],
                        .start_time = now - 86400,
                        .end_time = now + 3 * 86400,
                        .is_reward = i % 6 == 0});
    model().setOpenActList(list);
    const auto rewards = [](int tier) {
        return std::vector<p_reward>{{601011, 20 * tier, 1}, {20000702, 10 * tier, 1}, {22700101, 5 * tier}};
    };
    recharged(
        {.pay_total = 1200, .list = {{1, 600, 2, rewards(1)}, {2, 1000, 1, rewards(2)}, {3, 6480, 0, rewards(9)}}});
    const auto gifts = [](int day) {
        return std::vector<p_kv>{{601011, 10 * day}, {20000702, 5 * day}, {22700101, 2 * day}};
    };
    loggedIn({.days = 3,
              .list = {{1, 2, gifts(1)}, {2, 1, gifts(2)}, {3, 1, gifts(3)}, {5, 0, gifts(5)}, {7, 0, gifts(7)}}});
    ExchangeShopModel::getInstance().setActivityExchangeList(
        20503004, {{2200074, 99}, {5020005, 188}, {5020002, 128}, {2200075, 99}, {20505004, 60}, {20505003, 30}});
    Model::getQueQiaoHuiInfo().reward_list = goods;
    model().prayerChanged();
    for (const int id : {Model::BigBoss, Model::PrayerGifts, Model::Fireworks, Model::Rabbits})
        Model::door(id) = {.goods = goods, .start = now - 60, .end = now + 600}, model().told(id, {});
    Model::getHuntInfo() = {.range = "咸阳郊野、灯兽巢穴（找节日使者）",
                            .rule = "灯兽偷走了花灯。将它们击退，有机会夺回餐券与爆竹炸弹。",
                            .kill_num = 36,
                            .kill_limit = 200};
    model().told(Model::Hunt, {});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW, OpenClose{.index = activity});
}
}  // namespace
SHOW_VIEW(MiscActivityView) { show(Model::Login); }
SHOW_VIEW(MiscActivityRecharge) { show(Model::Recharge); }
SHOW_VIEW(MiscActivityPrayer) { show(Model::Prayer); }
SHOW_VIEW(MiscActivityFlowers) { show(Model::Flowers); }
SHOW_VIEW(MiscActivityHunt) { show(Model::Hunt); }
SHOW_VIEW(MiscActivityBoss) { show(Model::BigBoss); }
SHOW_VIEW(MiscActivityGifts) { show(Model::PrayerGifts); }
SHOW_VIEW(MiscActivityFireworks) { show(Model::Fireworks); }
SHOW_VIEW(MiscActivityFeast) { show(Model::Feast); }
SHOW_VIEW(MiscActivityRabbits) { show(Model::Rabbits); }
