#include "gamecore/events/SpendingRank.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kHead = 104, kHeadAlone = 64, kRow = 80, kGap = 4, kAround = 14, kPlace = 60, kName = 190, kBar = 10,
                kScale = 0.9f;
constexpr Size kButton{136, 52};

class PlaceCell : public Node {
public:
    /// Gifts begin under those of the page's head, or end at the right edge when it has none.
    PlaceCell(Size size, const SpendingRank& how, float gifts) : Node(size), how_(how) {
        const float middle = size.height / 2, width = size.width;
        const Vec2 place{kAround + kPlace / 2, middle};
        medal_ = addChild(std::make_unique<Sprite>(), place);
        medal_->setScale(1.5f);
        place_ = addChild(ui::newLabel("", {.size = 26, .color = ui::color::gold, .stroke = 1.5f}), place);
        place_->setAnchorPoint({0.5f, 0.5f});
        name_ = addChild(ui::newLabel("", {.size = 20}), Vec2{2 * kAround + kPlace, middle});
        name_->setAnchorPoint({0, 0.5f});
        const float room = gifts ? gifts : width - kPlace - kName - 4 * kAround;
        rewards_ =
            addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = room, .scale = gifts ? 1 : kScale}),
                     Vec2{width - kAround - room / 2, middle});
    }
    void show(const SpendingRank::Prize& prize, const std::vector<Ranked>& ranking) {
        const auto who = std::ranges::find(ranking, prize.place, &Ranked::place);
        const bool isVacant = who == ranking.end() || who->name.empty();
        place_->setString(std::to_string(prize.place));
        constexpr int kMedals = 3;
        const bool hasMedal = prize.place <= kMedals;
        medal_->setVisible(hasMedal);
        if (hasMedal) ui::changeSpr(medal_, "#common/medal" + std::to_string(prize.place) + ".png");
        place_->setColor(hasMedal ? ui::color::white : ui::color::gold);
        const std::string& name = isVacant ? how_.vacant : who->name;
        name_->setString(how_.isFramed ? "【" + name + "】" : name);
        name_->setColor(isVacant                         ? ui::color::grey
                        : who->role == DataGlobal().myId ? ui::color::green
                                                         : ui::color::def);
        rewards_->setGoods(prize.rewards);
    }

private:
    const SpendingRank& how_;
    Sprite* medal_;
    Label *place_, *name_;
    RewardRow* rewards_;
};

class Page : public EventPage {
public:
    Page(const Place& place, const SpendingRank& how) : EventPage(place), how_(how), prizes_(how.prizes()) {
        const bool isAlone = how.goals().empty();  // only the ranking counts here
        const float head = isAlone ? kHeadAlone : kHead;
        addHead(head);
        const Size view{place.size.width - kBar, place.size.height - head - kGap};
        const float rows = std::max(1.f, std::floor((view.height + kGap) / (kRow + kGap)));
        const Size cell{view.width, std::floor((view.height + kGap) / rows - kGap)};
        list_ = addChild(ui::newSimpleTableview(
            {.count = int(prizes_.size()),
             .viewSize = view,
             .cellSize = cell,
             .gap = kGap,
             .selected = 0,
             .off = "#common/celBg1_1.png",
             .scrollBar = true},
            [this, cell, gifts = isAlone ? widthOfGifts() : 0] { return make<PlaceCell>(cell, how_, gifts); },
            [this](PlaceCell& cell, int i) { cell.show(prizes_[size_t(i) - 1], event.get(type).ranking); }));
    }

private:
    float widthOfGifts() const {
        int most = 1;
        for (const SpendingRank::Prize& prize : prizes_) most = std::max(most, prize.rewards.size());
        constexpr float kBetween = RewardRow::Options().gap;
        return float(most) * (GoodsItem::kSize + kBetween) - kBetween;
    }
    void addHead(float high) {
        const Size size{getContentSize().width - kBar, getContentSize().height};  // as wide as the rows below
        const float middle = size.height - high / 2;
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, high}), Vec2{size.width / 2, middle}, -1);
        constexpr float words = kPlace + kName + kAround;  // its gifts stand over those of the places
        const float room = size.width - words - kButton.width - 4 * kAround;
        words_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = words, .fontSize = 20, .lineGap = 4}),
                          Vec2{kAround, middle});
        words_->setAnchorPoint({0, 0.5f});
        rewards_ = addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = room, .scale = kScale}),
                            Vec2{2 * kAround + words + room / 2, middle});
        button_ = addChild(ui::newRedButton("", kButton), Vec2{size.width - kAround - kButton.width / 2, middle});
        button_->setName("claim");
        button_->onClick([this] { press(); });
    }

    void show(const EventRecord& now) override {
        list_->flushView();
        const auto goals = Goals::joined(how_.goals(), now.goals);
        const auto own = std::ranges::find(now.ranking, DataGlobal().myId, &Ranked::role);
        const std::string place =
            "我的排行：" + (own == now.ranking.end()
                                ? HtmlUtil::font("未上榜", ui::color::red, 20)
                                : HtmlUtil::font("第" + std::to_string(own->place) + "名", ui::color::green, 20));
        if (goals.empty()) {
            words_->setString(place);
            return button_->setString("立即充值");
        }
        const auto open = std::ranges::find_if(goals, [](const Goal& goal) { return goal.state != Goal::Taken; });
        const Goal& goal = open == goals.end() ? goals.back() : *open;
        if (goal.id != goal_.id || goal.state != goal_.state) button_->setCoolingTime(1);
        goal_ = goal;
        const auto gold = [](int64_t n) { return HtmlUtil::font(std::to_string(n) + "元宝", ui::color::yellow, 20); };
        const int64_t missing = goal.target - now.total;
        words_->setString((missing > 0 ? "再消费" + gold(missing) + "得个人奖励" : "个人目标已达成") +
                          "<br/>累计消费：" + gold(now.total) + "<br/>" + place);
        rewards_->setGoods(goal.rewards);
        button_->changeBtnImg(ui::facesOf(goal.state == Goal::Ready ? "greenBtn" : "redBtn"));
        button_->setString(goal.state == Goal::Ready ? "领取奖励" : goal.state == Goal::Taken ? "已领取" : "立即充值");
        button_->setGrey(goal.state == Goal::Taken);
        ui::setRedPoint(*button_, goal.state == Goal::Ready);
    }
    void press() {
        if (goal_.state == Goal::Ready) return claim(goal_.getClaim());
        if (goal_.state == Goal::Taken || !how_.recharge) return;
        const Ref<Page> self(this);
        how_.recharge();
        if (self) leave();
    }

    const SpendingRank how_;
    const std::vector<SpendingRank::Prize> prizes_;
    Goal goal_;
    TableView* list_;
    HtmlLabel* words_;
    RewardRow* rewards_;
    UIButton* button_;
};

}  // namespace

EventPage::Maker spendingRank(SpendingRank how) {
    return EventPage::of<Page>(std::move(how)).under("#events/banner_race.png");
}
