// 元旦活动: eight pages, each with a time of its own.
#include <algorithm>
#include <map>

#include "gameconfig/shop2.h"
#include "gameconfig/yuan_dan_chong_zhi_pai_hang_reward.h"
#include "gameconfig/yuan_dan_deng_lu_kv.h"
#include "gameconfig/yuan_dan_list.h"
#include "gameconfig/yuan_dan_xu_yuan_kv.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/events/BossPage.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/newYearActivity/NewYearEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/newyear.h"
#include "proto/shop.h"

namespace {

enum Kind { Wishes = 1, Hunt, Beast, Payers, Rebate, Midnight, Login, Weapon };
constexpr int kQuickShop = 2001, kTrove = 2001111;
constexpr int kCoin = 2000690, kBeast = 10001001, kBeastMap = 10001;

struct NewYear : EventModel {
    void ask(int kind) override {
        if (kind == Login) ProtoManager::send(m_yuan_dan_denglu_info_tos{});
        if (kind == Wishes) ProtoManager::send(m_yuan_dan_xu_yuan_info_tos{});
        if (kind == Payers) ProtoManager::send(m_yuan_dan_pay_rank_tos{});
        if (kind == Weapon) ShopController::requestShopItems(kQuickShop);
    }
    void claim(int, int) override { ProtoManager::send(m_yuan_dan_denglu_fetch_tos{}); }
    bool isOn() const override {
        return std::ranges::any_of(times, [](const auto& kind) { return isRunning(kind.second); });
    }
    std::vector<int> asksAtLogin() const override { return isOn() ? std::vector<int>{Login} : std::vector<int>{}; }
    static bool isRunning(const p_yuan_dan_time& time) {
        const int64_t now = GameGlobal().serverTime;
        return time.start_time < now && now < time.end_time;
    }
    std::map<int, p_yuan_dan_time> times;  // by kind; whom a later list doesn't name stays as he was
};
NewYear& event() { return singleton<NewYear>(); }
struct Wished {
    int today = 0;
};

void offer(int goodsId) {
    if (const auto* row = gameconfig::shop3[goodsId])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *row});
}

// --- wishes ---

int mostWishes() { return gameconfig::yuan_dan_xu_yuan_kv[1]->max_item_num; }

class WishPage : public EventPage {
public:
    explicit WishPage(const Place& place) : EventPage(place) {
        constexpr int kGifts[] = {2000695, 2000696, 2000697, 2000698};
        const Size size = place.size;
        const float middle = size.width / 2, bar = size.width - 150;
        addChild(ui::new9Spr("#newYear/gates.png", size), Vec2{middle, size.height / 2}, -2);
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, 112}), Vec2{middle, 56}, -1);
        addChild(ui::newCaption("全服许愿，人人有礼", 30), Vec2{middle, size.height - 34});
        bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {bar, 26}}), Vec2{middle, 158});
        bar_->setAnchorPoint({0.5f, 0.5f});
        for (int i = 0; i < 4; ++i) {
            const float x = middle - bar / 2 + bar * float(i + 1) / 4;
            gifts_[i] = addChild(ui::newGoodsItem(kGifts[i]), Vec2{x, 216});
            gifts_[i]->setAnchorPoint({0.5f, 0.5f});
            auto* step = addChild(
                ui::newLabel(std::to_string((i + 1) * kStep), {.size = 20, .color = ui::color::gold, .stroke = 1.5f}),
                Vec2{x, 130});
            step->setAnchorPoint({0.5f, 0.5f});
        }
        words_ = addChild(ui::newLabel("", {.size = 24, .color = ui::color::def}), Vec2{24, 56});
        words_->setAnchorPoint({0, 0.5f});
        auto* buy = addChild(ui::newBlueButton("购买许愿币", {160, 56}), Vec2{size.width - 290, 56});
        buy->setName("buy");
        buy->onClick([] { offer(2001110); });
        wish_ = addChild(ui::newRedButton("许 愿", {160, 56}), Vec2{size.width - 104, 56});
        wish_->setName("wish");
        wish_->onClick([this] { wish(); });
    }

private:
    static constexpr int kStep = 100, kAll = 400;
    void show(const EventRecord& now) override {
        const int done = now.isKnown ? ofRole<Wished>().today : 0;
        left_ = now.isKnown ? std::max(0, mostWishes() - done) : 0;
        words_->setString("今日许愿：" + std::to_string(done) + "/" + std::to_string(mostWishes()));
        bar_->setPercentage(std::min(100.f, float(now.total) * 100 / kAll));
        bar_->setString(now.isKnown ? "全服许愿：" + std::to_string(now.total) : "");
        for (int i = 0; i < int(std::size(gifts_)); ++i) {
            const bool isReached = now.total >= (i + 1) * kStep;
            gifts_[i]->setTicked(isReached);
            gifts_[i]->setOpacity(isReached ? 255 : 150);
        }
        wish_->setGrey(now.isKnown && !left_);
    }
    void wish() {
        const int num = std::min(left_, BagModel::getInstance().getGoodsNumByTypeId(kCoin));
        if (num > 0) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_USE_XUYUAN_ITEM_VIEW, OpenWish{.num = num});
        else if (event.get(type).isKnown && !left_) NotifyOnScreen::add("今日许愿次数已用完！");
        else NotifyOnScreen::add("您没有许愿币，无法进行许愿！");
    }
    int left_ = 0;
    ProgressBar* bar_;
    GoodsItem* gifts_[kAll / kStep];
    Label* words_;
    UIButton* wish_;
};

/// How many coins he throws.
class UseXuYuanItemView : public BasePanel {
public:
    explicit UseXuYuanItemView(const OpenWish& how)
        : BasePanel({.style = 2, .size = {500, 335}, .title = "#common/fontTips.png", .isQuestion = true}) {
        const Rect room = getInner();
        const float middle = room.center().x, top = room.y + room.height;
        addChild(ui::newPage({room.width, room.height - 72}), Vec2{middle, top - (room.height - 72) / 2}, -1);
        question_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), Vec2{middle, top - 28});
        question_->setAnchorPoint({0.5f, 0.5f});
        const Vec2 coin{middle - 130, top - 104};
        addChild(ui::newRays(), coin, -1)->setScale(0.5f);
        addChild(ui::newGoodsItem(kCoin), coin)->setAnchorPoint({0.5f, 0.5f});
        auto* name = addChild(ui::newLabel(GameUtil::getItemName(kCoin), {.color = ui::color::yellow}),
                              Vec2{middle + 30, top - 74});
        name->setAnchorPoint({0.5f, 0.5f});
        number_ = addChild(make<NumberSelect>(NumberSelect::Options{
                               .max = how.num, .start = how.num, .onChange = [this](int64_t now) { ask(now); }}),
                           Vec2{middle + 30, top - 124});
        number_->setAnchorPoint({0.5f, 0.5f});
        ask(how.num);
        addChild(ui::newCommonButton("取 消"), Vec2{middle - 110, room.y + 36})->onClick([this] {
            onCloseClickedHandler();
        });
        UIButton* use = addChild(ui::newRedButton("使 用"), Vec2{middle + 110, room.y + 36});
        use->setName("use");
        use->onClick([this] {
            askOnceOf<UseXuYuanItemView>().send(m_yuan_dan_xu_yuan_tos{.num = int32_t(number_->getNum())});
            onCloseClickedHandler();
        });
    }

private:
    void ask(int64_t num) { question_->setString("是否投入" + std::to_string(num) + "许愿币？"); }
    Label* question_;
    NumberSelect* number_;
};

// --- who recharges most ---

class PayersPage : public EventPage {
public:
    using Row = const yuan_dan_chong_zhi_pai_hang_rewardRow*;
    explicit PayersPage(const Place& place) : EventPage(place) {
        constexpr float kHead = 36;
        const Size size = place.size;
        own_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::yellow}), Vec2{12, size.height - kHead / 2});
        own_->setAnchorPoint({0, 0.5f});
        table_ =
            addChild(make<RankTable<Row>>(RankTable<Row>::Options{
                         .size = {size.width, size.height - kHead},
                         .columns = {{.title = "奖励",
                                      .width = 360,
                                      .goods = [](const Row& row) { return GoodsList(row->reward); }},
                                     {.title = "角色名", .text = [this](const Row& row) { return nameOf(row->id); }}},
                         .place = [](const Row& row) { return PlaceRange(row->id); },
                         .rowHeight = 84}),
                     Vec2{0, 0});
        table_->setAnchorPoint({0, 0});
    }

private:
    std::string nameOf(int place) const {
        const auto& ranking = event.get(type).ranking;
        const auto who = std::ranges::find(ranking, place, &Ranked::place);
        return who == ranking.end() || who->name.empty() ? "无" : who->name;
    }
    void show(const EventRecord& now) override {
        own_->setString("充值元宝：" + std::to_string(now.total));
        std::vector<Row> rows;
        for (const auto& row : gameconfig::yuan_dan_chong_zhi_pai_hang_reward.rows()) rows.push_back(&row);
        table_->setRows(rows);
    }
    Label* own_;
    RankTable<Row>* table_;
};

// --- pages with a picture ---

GoodsList items(std::vector<int> ids) {
    std::vector<IdCount> goods;
    for (const int id : ids) goods.push_back({id, 1});
    return goods;
}
GiftPage leading(const char* picture, std::string text, std::vector<int> goods, std::string way,
                 std::function<void()> go) {
    return {.picture = picture,
            .text = std::move(text),
            .rewards = [goods = std::move(goods)] { return items(goods); },
            .way = std::move(way),
            .go = std::move(go)};
}
std::string priceOfTrove() {
    const auto* row = gameconfig::shop3[kTrove];
    return row ? "售价：" + HtmlUtil::font(std::to_string(ShopPrice::total(*row)) + "元宝", ui::color::gold, 22) : "";
}
void buyWeapon() {
    const auto* row = gameconfig::shop3[kTrove];
    if (!row) return;
    ui::createAlertView(
        {.btns = {{}, {.action = [row] { ShopController::buyGoodsHandler(row->shopId, row->goodsId, 1); }}},
         .text = "是否消耗" + std::to_string(ShopPrice::total(*row)) + "元宝购买" + std::string(row->goodName),
         .alertTag = "deleteGoods",
         .silence = AlertView::Silence::Offer});
}

EventPage::Maker pageOf(int kind) {
    switch (kind) {
        case Login:
            return giftPage({.picture = "#newYear/gift.png",
                             .text = "元旦佳节，咸阳城张灯结彩，一份新年贺礼送给每位英雄。",
                             .rewards = [] { return GoodsList(gameconfig::yuan_dan_deng_lu_kv[1]->reward); }});
        case Wishes:
            return EventPage::of<WishPage>();
        case Hunt:
            return giftPage(leading("#newYear/treasure.png", "商城热卖：寻宝礼包，助你满载而归。", {2063055},
                                    "前往购买", [] { offer(1008001); }));
        case Beast:
            return bossPage({.monster = kBeast, .map = kBeastMap});
        case Weapon: {
            GiftPage page = leading("#newYear/tree.png", "灯火如树，新春珍藏，每人限购一份。" + priceOfTrove(),
                                    {2510012}, "立即购买", buyWeapon);
            page.taken = "已购买";
            return giftPage(page);
        }
        case Payers:
            return EventPage::of<PayersPage>();
        case Rebate: {
            GiftPage page = leading("#newYear/rebate.png", "", {}, "立即充值", [] { openRecharge(); });
            page.leaves = true;
            page.promise = "每次充值 额外返还20%元宝";
            page.example = {GiftPage::Example::kIngots, "+20%"};
            return giftPage(page);
        }
        default: {
            GiftPage page = leading("#newYear/midnight.png", "烟火满城，钟声迎新，愿与君共贺此夜。",
                                    {2510011, 710002, 710003, 710004, 710005, 710006, 710007}, "", {});
            page.hasButton = false;
            page.where = "咸阳城内\n自动获得";
            return giftPage(page);
        }
    }
}
std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    for (const auto& row : gameconfig::yuan_dan_list.rows()) {
        const auto time = event().times.find(row.type);
        const bool isOpen = time != event().times.end() && NewYear::isRunning(time->second);
        tabs.push_back({.type = row.type,
                        .title = std::string(row.title),
                        .page = pageOf(row.type),
                        .rules = std::string(row.rule),
                        .start = isOpen ? time->second.start_time : 0,
                        .end = isOpen ? time->second.end_time : 0,
                        .undated = "活动时间：未开启"});
    }
    return tabs;
}
struct NewYearActivityView : EventWindow {
    NewYearActivityView() : EventWindow({.title = "元旦活动", .event = event(), .tabs = tabs, .takesTurns = true}) {}
};

void times(const m_yuan_dan_open_time_toc& m) {
    const bool wasOn = event().isOn();
    for (const auto& time : m.list) event().times[time.type] = time;
    event().tabsMayChange();
    if (!wasOn && event().isOn()) event().ask(Login);
}
void login(const m_yuan_dan_denglu_info_toc& m) {
    event().told(Login, {.goals = {{.id = 1, .state = m.state == 1 ? Goal::Taken : Goal::Ready}}});
}
void wishes(const m_yuan_dan_xu_yuan_info_toc& m) {
    ofRole<Wished>().today = m.num;
    event().told(Wishes, {.total = m.total_num});
}
/// What is sold out for him the shop doesn't list.
void offers(const m_shop_items_toc& m) {
    const bool isLeft = std::ranges::count(m.sale_list, kTrove) > 0;
    event().told(Weapon, {.goals = {{.id = 1, .state = isLeft ? Goal::Ahead : Goal::Taken}}});
}
void payers(const m_yuan_dan_pay_rank_toc& m) {
    EventRecord record{.total = m.my_pay_gold};
    for (const auto& payer : m.list) record.ranking.push_back({payer.index, 0, payer.role_name});
    event().told(Payers, std::move(record));
}

}  // namespace

MODULE(newYearActivity) {
    event().start("yuandan");
    PanelManager::opens<NewYearActivityView>(EventType::OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW);
    PanelManager::opens<UseXuYuanItemView>(EventType::OPEN_CLOSE_USE_XUYUAN_ITEM_VIEW);
    ProtoManager::addListenServer(times);
    ProtoManager::addListenServer(login);
    ProtoManager::addListenServer(wishes);
    ProtoManager::addListenServer(payers);
    ShopController::shownBy(2001, 2001, offers);
    Dispatcher::addEventListener(EventType::RECV_BUY_SHOP_SUCESS_TOC_1, [](const m_shop_buy_toc& m) {
        if (const auto* trove = gameconfig::shop3[kTrove]; trove && trove->typeId == m.typeid_) event().ask(Weapon);
    });
    ProtoManager::addListenServer([](const m_yuan_dan_denglu_fetch_toc&) { event().claimed(Login); });
    ProtoManager::addListenServer([](const m_yuan_dan_xu_yuan_toc&) {
        askOnceOf<UseXuYuanItemView>().answered();
        event().claimed(Wishes);
    });
}

namespace {
void show(int kind) {
    const int64_t now = GameGlobal().serverTime;
    m_yuan_dan_open_time_toc all;
    for (int i = Wishes; i <= Weapon; ++i) all.list.push_back({i, now - 86400, now + 200000});
    times(all);
    login({});
    wishes({.num = 5, .total_num = 130});
    payers({.list = {{1, "慕容剑心五六七"}, {2, "书香门第"}}, .my_pay_gold = 64800});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW, OpenClose{.index = kind});
}
}  // namespace
SHOW_VIEW(NewYearActivityView) { show(Login); }
SHOW_VIEW(NewYearWishes) { show(Wishes); }
SHOW_VIEW(NewYearHunt) { show(Hunt); }
SHOW_VIEW(NewYearBeast) { show(Beast); }
SHOW_VIEW(NewYearPayers) { show(Payers); }
SHOW_VIEW(NewYearWeapon) { show(Weapon); }
SHOW_VIEW(NewYearRebate) { show(Rebate); }
SHOW_VIEW(NewYearMidnight) { show(Midnight); }
SHOW_VIEW(UseXuYuanItemView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_USE_XUYUAN_ITEM_VIEW, OpenWish{.num = 7});
}
