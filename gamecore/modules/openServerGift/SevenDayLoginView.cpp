/*
 * Shows the rewards of seven login days: a row of day tabs, a picture of the chosen day's first
 * reward, and a foot with all its rewards and the button to fetch them. refresh reads each day's
 * status from OpenServerGiftModel, marks the taken ones and chooses a day in the tab bar. The
 * bar's change of selection runs selectDay, which stores the day in day_ and fills pictures, texts
 * and button. fetch and the tap on the picture read day_ later, so they follow the choice.
 */
#include "gamecore/modules/openServerGift/SevenDayLoginView.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static OpenServerGiftModel& model() { return OpenServerGiftModel::getInstance(); }

static constexpr int kDays = 7;
static constexpr Size kPage = SevenDayLoginView::kSize, kDay{122, 136}, kHall{640, 232};
// One text for the label above the button and for the message in fetch, so both name the same
// level.
static const std::string kTooYoung = std::to_string(OpenServerGiftModel::openLevel) + "级可领取";

SevenDayLoginView::SevenDayLoginView(float scale) : layout_("SevenDayLoginView") {
    setName("SevenDayLoginView");
    setContentSize(kPage);
    setScale(scale);
    layout_.add(this, ui::newSpr("#sevenDayLogin/bg.png"), "bg");
    garden_ = layout_.add(this, ui::newSpr("#sevenDayLogin/garden.png"), "bg");
    Node* hall = layout_.add(this, make<ClipNode>(kHall), "bg", Vec2{0.5f, 0.5f});
    Node* light = hall->addChild(ui::newSpr("particle/spark.png"), hall->getBox().center());
    // The light is 1.6 times as high as the hall whatever the size of its picture: 371.2 is
    // wanted, so a picture 64 high is scaled by 5.8. The hall clips what reaches beyond it.
    light->setScale(1.6f * kHall.height / light->getContentSize().height);
    light->setColor({255, 190, 110}), light->setAdditive(true);
    light->setOpacity(110);
    beauty_ = hall->addChild(std::make_unique<Sprite>(), Vec2{kHall.width / 2, 0});
    beauty_->setAnchorPoint({0.5f, 0});
    // Both braziers hang on this one node, so showBeauty can hide or show them with a single call.
    fires_ = hall->addChild(ui::newNode({}));
    // The number goes into the layout name and into the frames' file names: "1" gives fire1 and
    // bgfire01.
    for (const std::string number : {"1", "2"}) {
        Node* brazier = layout_.add(fires_, ui::newSpr("#sevenDayLogin/brazier.png"), "fire" + number);
        auto fire = ui::newAnimation(("moduleImgs/effect/fire/bgfire0" + number + "_%d.png").c_str(), 6, 0.1f);
        fire->setAnchorPoint({0.5f, 0});
        fire->setScale(0.5f);
        // The glow has order -2 and the fire -1, so the flames stand in front of their own light.
        Node* glow = brazier->addChild(ui::newSpr("particle/spark.png"), Vec2{42, 62}, -2);
        glow->setScale(260 / glow->getContentSize().width);
        glow->setColor({255, 130, 40}), glow->setAdditive(true);
        brazier->addChild(std::move(fire), Vec2{42, 36}, -1);
    }
    layout_.add(this, ui::new9Spr("#common/pictureframe.png", kHall), "bg");
    layout_.add(this, ui::newPage({kPage.width - kHall.width - 8, kHall.height}), "plate");
    chief_ = layout_.add(this, std::make_unique<Sprite>(), "chief");
    // The goods are looked up at the tap from day_, so the hot area is built once and serves all
    // days. A day without rewards opens no tip.
    layout_.add(this, ui::newHotArea({170, 190}), "chief", Vec2{0.5f, 0.5f})->onClick([this] {
        const auto goods = OpenServerGiftModel::rewardsOf(day_);
        if (goods.empty()) return;
        GoodsModel chief(goods.front());
        GoodsTip::showGoodsTip(&chief, {.hideButtons = true, .noCompare = true});
    });
    name_ = layout_.add(this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .stroke = 2}), "name", {0, 0.5f});
    hint_ =
        layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::plain, .stroke = 2}), "hint", {0, 0.5f});
    layout_.add(this, ui::newPage({900, 112}), "foot");
    // The page as a whole is scaled, so the rewards and the button below get the inverse to keep
    // their own size: at 0.8 they are scaled by 1.25, and the two cancel out. The scale must not
    // be 0.
    rewards_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 640, .scale = 1 / scale}),
                           "rewards", {0, 0.5f});
    fetch_ = layout_.add(this, ui::newGreenButton("领取奖励", {170, 56}), "fetchBtn");
    fetch_->setScale(1 / scale);
    fetch_->setCoolingTime(1);  // a second tap would be refused
    whyNot_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red}), "whyNot", {0.5f, 0.5f});
    fetch_->onClick([this] { fetch(); });
    // The days come last, when the nodes that selectDay writes to already exist.
    addDays();
}

void SevenDayLoginView::addDays() {
    // The seven tabs fill the page's width, and what is left is shared among the six gaps. Seven
    // times 122 is 854, so a page 914 wide would have gaps of 10. Days count from 1, so a default
    // of 0 selects none and leaves the choice to refresh.
    UITabBar::Options days{.labels = std::vector<std::string>(kDays),
                           .off = "#sevenDayLogin/day1.png",
                           .on = "#sevenDayLogin/day2.png",
                           .btnSize = kDay,
                           .gap = (kPage.width - kDays * kDay.width) / (kDays - 1),
                           .defaultSelected = 0};
    days.notice = [](int day) -> RedMark {
        return model().isOldEnough() && model().getStatus(day) == OpenServerGiftModel::Ready;
    };
    days_ = layout_.add(this, make<UITabBar>(std::move(days)), "days");
    days_->onButtonSelectChanged([this](int day) { selectDay(day); });
    // Icons and badges are pushed in the order of the days, so day 1 is found at index 0. refresh
    // relies on this.
    for (int day = 1; day <= kDays; ++day) {
        UIButton* button = days_->getButtonAtIndex(day);
        button->setName("day" + std::to_string(day));
        icons_.push_back(layout_.add(button, ui::newSpr(OpenServerGiftModel::iconOf(day)), "icon"));
        layout_.add(button, ui::newSpr("icon/sevenday/name_1" + std::to_string(day) + ".png"), "dayName");
        badges_.push_back(layout_.add(button, ui::newSpr("#sevenDayLogin/ylq.png"), "badge", 1));
    }
}

// Listening starts before the query goes out, so its answer cannot be missed. Until it comes, the
// page shows what the model already holds.
void SevenDayLoginView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &OpenServerGiftModel::sevenDays, [this] { refreshSoon(); });
    OpenServerGiftController::m_welfare_query_tos(OpenServerGiftModel::kSevenDays);
    refresh();
}

/// The first day that can be taken, else the next one; with everything taken the page stays where it is.
void SevenDayLoginView::refresh() {
    int day = 0;
    // Counting down makes the earliest day win, because each ready day overwrites a later one:
    // with days 2 and 4 ready, day is 4 first and ends as 2. The same pass dims the taken days and
    // shows their badge.
    for (int i = kDays; i >= 1; --i) {
        const auto status = model().getStatus(i);
        const bool isTaken = status == OpenServerGiftModel::Taken;
        badges_[size_t(i) - 1]->setVisible(isTaken);
        icons_[size_t(i) - 1]->setGrey(isTaken);
        icons_[size_t(i) - 1]->setOpacity(isTaken ? 90 : 255);
        if (status == OpenServerGiftModel::Ready) day = i;
    }
    if (day == 0) day = model().getNextDay();
    days_->flushView();
    days_->onSetButtonSelected(day ? day : day_);
}

/// Whom a token calls is there herself.
void SevenDayLoginView::showBeauty(int token) {
    // The token is matched with the item column of the table. Without a match the reward's own
    // picture and the fires are shown; with one they are hidden, and the beauty and the garden
    // take their place.
    const auto& all = gameconfig::zhanshen_shuxing.rows();
    const auto row = std::ranges::find(all, token, &zhanshen_shuxingRow::item);
    chief_->setVisible(row == all.end());
    for (Node* hers : {static_cast<Node*>(beauty_), garden_}) hers->setVisible(row != all.end());
    fires_->setVisible(row == all.end());
    if (row == all.end()) return;
    ui::changeSpr(beauty_, "#sevenDayLogin/beauty" + std::to_string(row->id) + ".png");
    // Fits the figure to the hall's height of 232: a picture 464 high is halved. The lower bound
    // of 1 avoids a division by zero when the picture has no height.
    beauty_->setScale(kHall.height / std::max(1.f, beauty_->getContentSize().height));
}

// Fills everything that depends on the chosen day. The status is read anew from the model, so the
// texts and the button match it at this moment.
void SevenDayLoginView::selectDay(int day) {
    day_ = day;
    const auto goods = OpenServerGiftModel::rewardsOf(day);
    rewards_->setGoods(goods);
    // A day without rewards empties the reward row but leaves picture and name as they were. An
    // item missing from the table gives an empty name and color 1.
    if (!goods.empty()) {
        const auto* item = gameconfig::itemVO[goods.front().typeid_];
        ui::changeSpr(chief_, OpenServerGiftModel::iconOf(day, "chief"));
        showBeauty(goods.front().typeid_);
        name_->setString(item ? std::string(item->name) : "");
        name_->setColor(ui::goodsColor(item ? item->color : 1));
    }
    const auto status = model().getStatus(day);
    const std::string which = "第" + std::to_string(day) + "天";
    const std::string age = std::to_string(OpenServerGiftModel::openLevel) + "级";
    hint_->setString(which + (model().isOldEnough() ? "登录即可领取" : "登录，" + age + "后领取") +
                     "\n职业装备按职业发放");
    constexpr float kRoom = 216;
    // Shrinks a long hint to a width of 216 but does not enlarge a short one: 270 gives a scale of
    // 0.8, and 150 stays at 1. The text has to be set before, since its width is measured here.
    hint_->setScale(std::min(1.f, kRoom / hint_->getContentSize().width));
    const bool waits = status != OpenServerGiftModel::Taken && status != OpenServerGiftModel::Ready;
    // A level too low is the reason named first, for all days alike. After that a day that is
    // neither taken nor ready names itself, and in the other cases the label is empty.
    whyNot_->setString(!model().isOldEnough() ? kTooYoung : waits ? which + "可领取" : "");
    // The place is read from the layout each time and not from the button, or the shift of 10
    // would add up with each chosen day.
    const Vec2 button = layout_.at("fetchBtn");
    constexpr float kLower = 10;  // reason and button in the middle of the foot
    fetch_->setPosition(button.x, button.y - (whyNot_->getString().empty() ? 0 : kLower));
    fetch_->setString(status == OpenServerGiftModel::Taken ? "已领取" : "领取奖励");
    fetch_->setGrey(status != OpenServerGiftModel::Ready || !model().isOldEnough());
}

// The level is checked before anything is sent, so a player below it gets the reason at once.
// Otherwise the request carries the day last chosen.
void SevenDayLoginView::fetch() const {
    if (!model().isOldEnough()) return NotifyOnScreen::add(kTooYoung);
    OpenServerGiftController::m_welfare_fetch_tos(OpenServerGiftModel::kSevenDays, day_);
}
