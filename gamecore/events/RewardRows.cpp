#include "gamecore/events/RewardRows.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kGap = 4, kAround = 14, kCaption = 34, kBar = 10;
constexpr Size kButton{136, 52};

/// Where things stand in a row: beside each other, or in half a page the words above the rest.
struct Shape {
    float high, text, textY, rewards, rewardsX, scale;
    bool isTall() const { return textY > 100; }
    /// As many whole rows as there is room for fill it.
    static Shape of(Size view, float width) {
        Shape shape = of(width);
        if (shape.isTall()) return shape;
        const float rows = std::max(1.f, std::floor((view.height + kGap) / (shape.high + kGap)));
        shape.high = std::floor((view.height + kGap) / rows - kGap);
        shape.textY = shape.high / 2;
        return shape;
    }

private:
    static Shape of(float width) {
        if (width < 520) {
            const float rewards = width - kButton.width - 3 * kAround;
            return {146, width - 2 * kAround, 116, rewards, kAround + rewards / 2, 0.9f};
        }
        const float text = std::min(260.f, width * 0.3f), rewards = width - text - kButton.width - 4 * kAround;
        return {96, text, 48, rewards, 2 * kAround + text + rewards / 2, 1};
    }
};

class GoalCell : public Node {
public:
    GoalCell(float width, const Shape& shape, const RewardRows::Options& options)
        : Node({width, shape.high}), options_(options), shape_(shape) {
        const float low = middle_ = shape.isTall() ? 46 : shape.high / 2;
        rewards_ =
            addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = shape_.rewards, .scale = shape_.scale}),
                     Vec2{shape_.rewardsX, low});
        prize_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::gold}), Vec2{shape_.rewardsX, low});
        prize_->setAnchorPoint({0.5f, 0.5f});
        price_ = addChild(make<CostLine>("", 24), Vec2{0, low});
        button_ = addChild(ui::newGreenButton("", kButton), Vec2{width - kAround - kButton.width / 2, low});
        button_->setName("claim");
        button_->onClick([this] { press(); });
    }

    void show(const Goal& goal) {
        if (goal.id != goal_.id || goal.state != goal_.state) button_->setCoolingTime(1);  // a second tap: refused
        const bool isPlain = goal.rewards.empty() && goal.prize.empty();
        // an offer is one thing or two, and much to say about them
        const float taken = float(goal.rewards.size()) * (GoodsItem::kSize + 8) * shape_.scale;
        const float aside = goal.price && !shape_.isTall() ? std::max(0.f, shape_.rewards - taken) : 0;
        if (goal.picture != goal_.picture || !text_ || isPlain != isPlain_ || aside != aside_) {
            aside_ = aside;
            showPicture(goal.picture, isPlain);
            rewards_->setPosition(shape_.rewardsX + aside, rewards_->getPosition().y);
        }
        goal_ = goal;
        setName("goal" + std::to_string(goal.id));
        text_->setString(wordsOf(goal));
        constexpr float kLeast = 14;  // above and below long words
        text_->setScale(shape_.isTall()
                            ? 1
                            : std::min(1.f, (shape_.high - kLeast) / std::max(1.f, text_->getContentSize().height)));
        price_->setVisible(goal.price > 0);
        if (goal.price) {
            price_->setCost(Money::Gold, goal.price);
            price_->setPosition(button_->getPosition().x - price_->getContentSize().width / 2, shape_.high / 2 + 28);
        }
        rewards_->setVisible(!goal.rewards.empty());
        rewards_->setGoods(goal.rewards);
        prize_->setString(goal.rewards.empty() ? goal.prize : "");
        const bool leads = goal.state == Goal::Ahead && options_.go;
        const std::string* const kWords[] = {leads ? &options_.way : &options_.ahead, &options_.ready, &options_.taken,
                                             &options_.gone};
        button_->changeBtnImg(ui::facesOf(leads ? "blueBtn" : "greenBtn"));
        button_->setString(*kWords[goal.state]);
        button_->setPosition(button_->getPosition().x, middle_ - (goal.price ? 16 : 0));
        button_->setGrey(goal.state != Goal::Ready && !leads);
        ui::setRedPoint(*button_, goal.state == Goal::Ready);
    }

private:
    static std::string wordsOf(const Goal& goal) {
        std::string words = goal.text;
        const auto line = [&](Color colour, const std::string& text) {
            words += (words.empty() ? "" : "<br/>") + HtmlUtil::font(text, colour, 18);
        };
        if (goal.target > 0)
            line(goal.progress < goal.target ? ui::color::plain : ui::color::green,
                 "进度：" + std::to_string(std::min(goal.progress, goal.target)) + "/" + std::to_string(goal.target));
        if (goal.left >= 0 && goal.state != Goal::Taken)
            line(goal.left > 0 ? ui::color::yellow : ui::color::red,
                 (goal.picture.empty() ? "奖励剩余：" : "剩余：") + std::to_string(goal.left) + "份");
        return words;
    }
    void showPicture(const std::string& path, bool isPlain) {
        isPlain_ = isPlain;
        for (Node* old : {std::exchange(picture_, nullptr), static_cast<Node*>(text_)})
            if (old) old->removeSelf();
        float at = kAround;
        if (!path.empty() && (picture_ = addChild(ui::newSpr(path)))) {
            constexpr float kMost = 72;
            const Size size = picture_->getContentSize();
            const float scale = std::min({1.f, kMost / size.width, kMost / size.height});
            picture_->setScale(scale);
            picture_->setPosition(kAround + kMost / 2, shape_.textY);
            at += kMost + 10;
        }
        const float own =
            shape_.text + (isPlain && !shape_.isTall() ? shape_.rewards : aside_);  // words take what is free
        const float room = own - (at - kAround);
        text_ =
            addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = room, .fontSize = 19}), Vec2{at, shape_.textY});
        text_->setAnchorPoint({0, 0.5f});
    }
    void press() {
        if (goal_.state == Goal::Ready) options_.claim(goal_);
        else if (goal_.state == Goal::Ahead && options_.go) options_.go(goal_);
        else
            NotifyOnScreen::add(goal_.state == Goal::Ahead   ? options_.missing
                                : goal_.state == Goal::Taken ? "已经领取过该奖励"
                                                             : "奖励已经领完了");
    }

    const RewardRows::Options& options_;
    const Shape shape_;
    float middle_;  // of the rewards and the button
    Goal goal_;
    HtmlLabel* text_ = nullptr;
    RewardRow* rewards_;
    Label* prize_;
    CostLine* price_;
    UIButton* button_;
    Node* picture_ = nullptr;
    float aside_ = 0;       // how far the rewards stand aside for words
    bool isPlain_ = false;  // nothing but words
};

}  // namespace

RewardRows::RewardRows(Options o) : Node(o.size), options_(std::move(o)) {
    Size view{options_.size.width - kBar, options_.size.height};
    if (!options_.caption.empty()) {
        view.height -= kCaption;
        addChild(ui::newCaption(options_.caption, 24), Vec2{view.width / 2, view.height + kCaption / 2});
    }
    const float columns = float(std::max(1, options_.columns));
    const float width = (view.width - kGap * (columns - 1)) / columns;
    const Shape shape = Shape::of(view, width);
    step_ = shape.high + kGap;
    if (!options_.ground.empty() && !shape.isTall()) ground_ = addChild(make<ClipNode>(view), -1);
    list_ = addChild(ui::newSimpleTableview(
        {.viewSize = view,
         .cellSize = {width, shape.high},
         .gap = kGap,
         .columns = options_.columns,
         .selected = 0,
         .off = "#common/celBg1_1.png",
         .scrollBar = true},
        [this, width, shape] { return make<GoalCell>(width, shape, options_); },
        [this](GoalCell& cell, int i) { cell.show(goals_[size_t(i) - 1]); }));
    nothing_ = addChild(ui::newNothing(options_.nothing, "#nothing/bag.png"), Vec2{view.width / 2, view.height / 2});
    nothing_->setVisible(false);
}

void RewardRows::show(std::vector<Goal> goals) {
    goals_ = options_.sorted ? Goals::sorted(std::move(goals)) : std::move(goals);
    nothing_->setVisible(goals_.empty());
    if (ground_) showGround();
    const auto first = std::ranges::find(goals_, Goal::Ready, &Goal::state);
    const int next = first == goals_.end() || !options_.guides ? 0 : first->id;
    constexpr float kMoment = 0.5f;  // the rows have found their places
    if (std::exchange(guided_, next) != next) {
        SystemGuideModule::removeGuideOnViewChild(this);
        if (next) TimerManager::after(scope, kMoment, [this] { guide(); });
    }
    list_->flushView(int(goals_.size()));
}

/// What the offers are about fills the room that they leave.
void RewardRows::showGround() {
    constexpr float kHigh = 310, kLeast = 150;
    const int columns = std::max(1, options_.columns);
    const float rows = float((int(goals_.size()) + columns - 1) / columns);
    const Size room{ground_->getContentSize().width, options_.size.height - rows * step_};
    ground_->removeAllChildren();
    if (goals_.empty() || room.height < kLeast) return;
    ground_->setContentSize(room);
    const float high = std::max(kHigh, room.height);
    ground_->addChild(ui::new9Spr(options_.ground, {room.width, high}), Vec2{room.width / 2, room.height - high / 2});
}

/// The hand belongs to the page: in the list it would be cut at the edge.
void RewardRows::guide() {
    const auto first = std::ranges::find(goals_, guided_, &Goal::id);
    const Node* cell = first == goals_.end() ? nullptr : list_->getCellByIndex(int(first - goals_.begin()) + 1);
    const Node* button = cell && list_->isNodeInVisibleSize(*cell) ? cell->getChildByName("claim") : nullptr;
    if (!button) return;
    constexpr float kRim = 24;  // there the finger may lie: beside the button the screen ends
    const Size within{kButton.width - kRim, kButton.height};
    SystemGuideModule::addGuideOnViewChild(this, {.text = "",  // the button says what it does
                                                  .point = button->convertTo(*this, button->getBox().center()),
                                                  .around = within,
                                                  .levelCheck = false});
}
