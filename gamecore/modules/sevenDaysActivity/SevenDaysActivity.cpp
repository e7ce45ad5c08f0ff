// 7日目标: goals for a hero's first week on a server, and a shop with an offer for each day.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/goal_activity.h"
#include "gameconfig/goal_days.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GoalActivity.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/sevenDaysActivity/SevenDaysEvents.h"
#include "gamecore/modules/shop/HookShops.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/goalact.h"

namespace {

// These numbers are also the types in goal_days, the places in kTitles and kSubjects, and the
// index that opens a tab. SevenDaysState.cpp uses 6 for the shop as well, so a new order must be
// carried through all of these.
enum Type { Rebirth = 1, Power, Bosses, Recharge, City, Shop };
constexpr int kShop = HookShops::kSevenDays, kGroup = 21, kDays = 7, kOffers = 3, kDay = 86400;

struct SevenDays : GoalActivity {
    // A type without a row in goal_days is not part of this event.
    bool lists(int type) const override {
        return std::ranges::find(gameconfig::goal_days.rows(), type, &goal_daysRow::type) !=
               gameconfig::goal_days.rows().end();
    }
    // The shop needs two answers: the record of the event, whose start gives the current day, and
    // the stock that tells which offers are left.
    void ask(int type) override {
        GoalActivity::ask(type);
        if (type == Shop) HookShops::ask(kShop, kGroup);
    }
};
// The window, the count of days and the module's start share this one object.
SevenDays& event() { return singleton<SevenDays>(); }

std::string textOf(const goal_activityRow& row) {
    constexpr const char* kCity[] = {"押送犯人3次", "加入一个行会", "通关副本5次", "强化装备10次", "参加活动3次"};
    // The last condition is the number to reach. An empty list gives no number, which suits the
    // city goals with their fixed words.
    const std::string number = row.reward_condition.empty() ? "" : std::to_string(row.reward_condition.back());
    switch (row.type) {
        case Rebirth:
            return "达到" + number + "转";
        case Power:
            return "战力达到" + number;
        case Bosses: {
            // For bosses the first condition is the level and the last the count: {60, 5} reads
            // "击败60级首领5次", while {1, 5} drops the level and reads "击败首领5次".
            const int level = row.reward_condition[0];
            return "击败" + (level > 1 ? std::to_string(level) + "级" : std::string()) + "首领" + number + "次";
        }
        case Recharge:
            return "累计充值" + number + "元宝";
        default:
            // Chosen by the row's id, from 1 to 5; an id outside is held to the nearest end, so 7
            // gives the fifth text. The numbers are part of the words and don't follow the table.
            return kCity[size_t(std::clamp<int>(row.id, 1, std::size(kCity)) - 1)];
    }
}
std::vector<Goal> goals(int type) {
    // Handed to the reward pages as a function and also called by show below. Bosses, recharge and
    // city keep their target.
    auto goals = goalsOfTable<goal_activityRow>(gameconfig::goal_activity[type], DataGlobal().myCategory, textOf);
    if (type == Rebirth || type == Power)
        for (Goal& goal : goals) goal.target = 0;  // the words say it
    return goals;
}

/// Of each day three offers, the cheapest that is left is on show; the dearest when none is.
const shop2Row* offerOf(int day, bool& isLeft) {
    std::vector<const shop2Row*> offers;
    // The days of the shop are written as 8 to 14: day 1 looks for "6|8" and day 7 for "6|14". The
    // whole text is compared, so a row with more in its timeLimit is passed over.
    for (const auto* row : gameconfig::shopIds[kShop])
        if (row->timeLimit == "6|" + std::to_string(day + kDays)) offers.push_back(row);
    // The place in this order also decides the slot in the stock, so the sort must come before the
    // search.
    std::ranges::sort(offers, {}, &shop2Row::price);
    // isLeft is not touched here, so a caller has to test the pointer before it trusts the flag.
    if (offers.empty()) return nullptr;
    // Slots count from 1, three to a day: the second cheapest offer of day 3 is 2 * 3 + 1 + 1 = 8.
    // A fourth offer would run into the slots of the next day.
    for (size_t i = 0; i < offers.size(); ++i)
        if (!HookShops::getInstance().isSoldOut(kShop, kGroup, (day - 1) * kOffers + int(i) + 1))
            return isLeft = true, offers[i];
    return isLeft = false, offers.back();
}

/// A day is done when nothing of its offers is left.
void showDays() {
    SevenDaysState state;
    for (int day = 1; day <= kDays; ++day) {
        bool isLeft = false;
        // A day without offers also has isLeft false; hadOffers keeps it from counting as done.
        const bool hadOffers = offerOf(day, isLeft);
        state.done.push_back(hadOffers && !isLeft);
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW, state);
}

// The constructor sets up empty widgets and show fills them for day_. A chosen day or a changed
// stock goes through refresh, and the buy button uses the offer that show stored last.
class ShopPage : public EventPage {
public:
    explicit ShopPage(const Place& place) : EventPage(place) {
        const Size size = place.size;
        // Each day gets an equal strip with its button in the middle: at a width of 700, day 1
        // stands at 50 and day 7 at 650.
        const float step = size.width / kDays, middle = size.width / 2;
        for (int day = 1; day <= kDays; ++day) {
            days_[day - 1] = addChild(ui::newBlueButton("第" + std::to_string(day) + "天", {step - 6, 50}),
                                      Vec2{step * (float(day) - 0.5f), size.height - 32});
            days_[day - 1]->setName("day" + std::to_string(day));
            days_[day - 1]->onClick([this, day] { choose(day); });
        }
        const Size card{size.width, size.height - 72};
        addChild(ui::new9Spr("#sevenDays/offer.png", card), Vec2{middle, card.height / 2}, -2);
        constexpr Size kPlate{540, 216};
        const float high = card.height / 2 + 20, left = middle - 150, right = middle + 110;
        addChild(ui::new9Spr("#common/infoBj.png", kPlate), Vec2{middle, high}, -1);
        auto* all = addChild(ui::newBlueButtonSmall("七日一览", {124, 44}), Vec2{card.width - 76, 34});
        all->setName("overview");
        all->onClick(showDays);
        addChild(ui::newRays(), Vec2{left, high})->setScale(0.8f);
        goods_ =
            addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = 160, .scale = 1.8f, .centered = true}),
                     Vec2{left, high});
        name_ = addChild(ui::newLabel("", {.size = 32, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                         Vec2{right, high + 68});
        full_ = addChild(make<PriceTag>(PriceTag::Options{22, true, true}), Vec2{right, high + 18});
        full_->setAnchorPoint({0.5f, 0.5f});
        price_ = addChild(make<CostLine>("", 34), Vec2{right, high + 18});
        buy_ = addChild(ui::newRedButton("购 买", {180, 60}), Vec2{right, high - 54});
        buy_->setName("buy");
        buy_->setCoolingTime(1);
        // Reads offer_ and isLeft_ at the moment of the click, so the handler need not be set
        // again when the day changes.
        buy_->onClick([this] {
            if (offer_ && isLeft_) HookShops::buy(kShop, kGroup, offer_->goodsId);
            else NotifyOnScreen::add("今天的特惠已经买完了");
        });
    }
    void onEnter() override {
        EventPage::onEnter();
        // The signal covers other shops too, so the shop is compared; the second value is ignored.
        HookShops::getInstance().changed.connect(scope, [this](int shop, int) {
            if (shop == kShop) refresh();
        });
    }

private:
    // Until the start is told the day is 0; day 1 is then taken as open.
    static int begun() { return std::max(1, getDayOfSevenGoals()); }
    // Earlier days stay open to choose; only those still to come are refused.
    void choose(int day) {
        if (day > begun()) return NotifyOnScreen::add("暂未开启");
        day_ = day;
        refresh();
    }
    void show(const EventRecord&) override {
        // Without a known stock the button is grey but still says "购 买", so that an answer on its
        // way doesn't look like a sold-out day.
        const bool isKnown = HookShops::getInstance().getLeft(kShop, kGroup);
        offer_ = offerOf(day_, isLeft_);
        for (int day = 1; day <= kDays; ++day) {
            const std::string face =
                day == day_ ? "#common/tabOn.png" : "#common/tabOff.png";  // nothing is bought here
            days_[day - 1]->changeBtnImg({face, face, face});
            days_[day - 1]->setGrey(day > begun());
        }
        // The days are marked before this, so the choice shows even without an offer; what follows
        // needs the row.
        if (!offer_) return;
        name_->setString("第" + std::to_string(day_) + "天  " + std::string(offer_->goodName));
        goods_->setGoods(std::vector<IdCount>{{offer_->typeId, 1}});
        // The discount is a percentage of the price to pay, rounded up: 75 at 30 is 22.5 and costs
        // 23. Widening to 64 bits before the multiplication keeps a high price from overflowing.
        const int64_t price = (int64_t(offer_->price) * offer_->discount + 99) / 100;
        price_->setCost(Money::Gold, price);
        const bool isCheaper = price < offer_->price;
        full_->setVisible(isCheaper);
        full_->show(Money::Gold, offer_->price);
        constexpr float kApart = 28;  // what it costs, and beside it what it would
        // Measured after both amounts are set, because their widths change with the digits.
        const float own = price_->getContentSize().width, full = full_->getContentSize().width;
        // Centres the pair over the buy button. With widths 80 and 60 it takes 168: the price
        // starts 84 left of the centre, and the full price ends 84 right of it. Without a discount
        // the price is centred alone.
        const float left = buy_->getPosition().x - (isCheaper ? own + kApart + full : own) / 2;
        price_->setPosition(left, price_->getPosition().y);
        full_->setPosition(left + own + kApart + full / 2, full_->getPosition().y);
        buy_->setString(isLeft_ || !isKnown ? "购 买" : "已购完");
        buy_->setGrey(!isKnown || !isLeft_);
    }
    int day_ = 1;
    bool isLeft_ = false;
    // Points at a row of the shop's table; null when the day has no offer.
    const shop2Row* offer_ = nullptr;
    UIButton *days_[kDays], *buy_;
    Label* name_;
    RewardRow* goods_;
    CostLine* price_;
    PriceTag* full_;  // struck through
};

std::vector<EventTab> tabs() {
    constexpr const char* kTitles[] = {"转生目标", "战力目标", "首领猎人", "累计充值", "皇城目标", "每日特惠"};
    constexpr const char* kSubjects[] = {"race", "rise", "hunt", "gold", "castle", ""};
    std::vector<EventTab> tabs;
    for (const auto& row : gameconfig::goal_days.rows()) {
        // Held to 1 to 6, so that an unexpected type in the table can't read past the titles.
        const int place = std::clamp(row.type, 1, 6) - 1;
        EventTab tab{
            .type = row.type,
            .title = kTitles[place],
            .page = rewardPage({.goals = goals, .banner = "#events/banner_" + std::string(kSubjects[place]) + ".png"}),
            .rules = std::string(row.desc) + (row.type == Recharge ? "1RMB=100元宝" : "")};
        // The shop and the recharge replace the plain reward page set above: one has its own page,
        // the other needs a button that leads to the recharge.
        if (row.type == Shop) tab.page = EventPage::of<ShopPage>();
        if (row.type == Recharge)
            tab.page = rewardPage({.goals = goals,
                                   .rows = {.way = "立即充值", .go = [](const Goal&) { openRecharge(); }},
                                   .deed = "充值",
                                   .leaves = true});
        tabs.push_back(std::move(tab));
    }
    return tabs;
}
struct SevenDaysActivityView : EventWindow {
    SevenDaysActivityView() : EventWindow({.title = "7日目标", .event = event(), .tabs = tabs}) {}
};

}  // namespace

int getDayOfSevenGoals() {
    // The shop's record stands for the whole event, so the day stays 0 until that one is told.
    const int64_t start = event().get(Shop).start;
    // Rounds up to days that run from the start, not from midnight: 86400 seconds after it is
    // still day 1, 86401 is day 2. The clamp makes the very first second day 1 and holds day 7
    // afterwards.
    return start ? std::clamp(int((GameGlobal().serverTime - start + kDay - 1) / kDay), 1, kDays) : 0;
}
int getOfferOfSevenGoals(int day) {
    // Needed for the call but not passed on: a sold-out day still returns its dearest item.
    bool isLeft = false;
    const auto* offer = offerOf(day, isLeft);
    return offer ? offer->typeId : 0;
}

MODULE(sevenDaysActivity) {
    HudEntries::add({"qirimubiao",
                     "七日目标",
                     "#mainui/mainui_qirimubiao.png",
                     "OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW",
                     {.switched = true, .closesWithIcon = true}});
    // The same key as the icon's entry above.
    event().start("qirimubiao");
    PanelManager::opens<SevenDaysActivityView>(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW);
}

namespace {
void show(int type) {
    // Fills the event with sample values and opens the window at the given type. The start two
    // days back makes it day 2.
    const int64_t now = GameGlobal().serverTime;
    const int64_t far = type == Recharge ? 7200 : type == Bosses ? 12 : 4;
    EventRecord record{
        .goals = Goals::reached(goals(type), far), .start = now - 2 * kDay, .end = now + 5 * kDay, .total = far};
    if (type <= Power)
        for (Goal& goal : record.goals) goal.left = 20 - goal.id;
    event().told(type, record);
    // One piece in each of the 21 slots, set before the window opens so that the shop finds its
    // stock known.
    HookShops::getInstance().setLeft(kShop, kGroup, std::vector<int>(kDays * kOffers, 1));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW, OpenClose{.index = type});
}
}  // namespace
SHOW_VIEW(SevenDaysActivityView) { show(Rebirth); }
SHOW_VIEW(SevenDaysActivityStateView) {
    // Four full days back makes today day 4, and it must be told before the panel reads it. The
    // list then gives a missed day 3, a finished day 4 and three days ahead that it doesn't
    // mention.
    event().told(Shop, {.start = GameGlobal().serverTime - 4 * kDay});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW,
                              SevenDaysState{kOpen, {true, true, false, true}});
}
SHOW_VIEW(SevenDaysBosses) { show(Bosses); }
SHOW_VIEW(SevenDaysRecharge) { show(Recharge); }
SHOW_VIEW(SevenDaysCity) { show(City); }
SHOW_VIEW(SevenDaysShop) { show(Shop); }
