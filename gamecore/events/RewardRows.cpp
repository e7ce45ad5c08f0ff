#include "gamecore/events/RewardRows.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardGroup.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kGap = 4, kAround = 14, kCaption = 34, kBar = 10;
constexpr Size kButton{136, 52};

/// Where things stand in a row: beside each other, in half a page the reward before its words.
struct Shape {
    float high, text, textX, rewards, rewardsX;
    /// As many whole rows as there is room for fill it.
    static Shape of(Size view, float width, const RewardRows::Options& how) {
        Shape shape =
            how.brief ? Shape{96, width - kButton.width - 2 * kAround - 4, kAround, 0, 0} : of(width, how.words);
        const float rows = std::max(1.f, std::floor((view.height + kGap) / (shape.high + kGap)));
        shape.high = std::floor((view.height + kGap) / rows - kGap);
        return shape;
    }

private:
    static Shape of(float width, float words) {
        constexpr float kHigh = 96;
        const float room = width - kButton.width - 4 * kAround;
        if (width < 520) {
            constexpr float kReward = GoodsItem::kSize;
            return {kHigh, room - kReward, 2 * kAround + kReward, kReward, kAround + kReward / 2};
        }
        const float text = std::min(280.f, width * words), rewards = room - text;
        return {kHigh, text, kAround, rewards, 2 * kAround + text + rewards / 2};
    }
};

std::string wordsOf(const Goal& goal) {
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
/// Where a tap on what is ahead helps.
bool isWay(const Goal& goal, const RewardRows::Options& options) {
    return goal.state == Goal::Ahead && options.go && goal.missing.empty();
}
/// What stands above the grey button.
std::string whyGrey(const Goal& goal, const RewardRows::Options& options) {
    const bool tells = goal.price || !goal.why.empty() || options.ahead != options.ready;
    return goal.state != Goal::Ahead || isWay(goal, options) ? "" : tells ? goal.why : "尚未达成";
}
void showState(UIButton& button, const Goal& goal, const RewardRows::Options& options) {
    const bool leads = isWay(goal, options);
    const std::string* const kWords[] = {leads ? &options.way : &options.ahead, &options.ready, &options.taken,
                                         &options.gone};
    button.changeBtnImg(ui::facesOf(!leads || options.tries ? "greenBtn" : goal.price ? "redBtn" : "blueBtn"));
    button.setString(*kWords[goal.state]);
    ui::setWhyGrey(button, goal.state != Goal::Ready && !leads, whyGrey(goal, options));
    ui::setRedPoint(button, goal.state == Goal::Ready && !goal.price);  // what costs gold calls nobody
}
void press(const Goal& goal, const RewardRows::Options& options) {
    if (goal.state == Goal::Ready) options.claim(goal);
    else if (isWay(goal, options)) options.go(goal);
    else
        NotifyOnScreen::add(goal.state == Goal::Taken   ? "已经领取过该奖励"
                            : !goal.missing.empty()     ? goal.missing
                            : goal.state == Goal::Ahead ? options.missing
                                                        : "该奖励" + options.gone);
}

class GoalCell : public Node {
public:
    GoalCell(float width, const Shape& shape, const RewardRows::Options& options)
        : Node({width, shape.high}), options_(options), shape_(shape) {
        const float low = shape.high / 2;
        rewards_ = addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = shape_.rewards}),
                            Vec2{shape_.rewardsX, low});
        prize_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::gold}), Vec2{shape_.rewardsX, low});
        prize_->setAnchorPoint({0.5f, 0.5f});
        price_ = addChild(make<CostLine>("", 24), Vec2{0, low});
        button_ = addChild(ui::newGreenButton("", kButton), Vec2{width - kAround - kButton.width / 2, low});
        button_->setName("claim");
        button_->onClick([this] { press(goal_, options_); });
    }

    void show(const Goal& goal) {
        if (goal.id != goal_.id || goal.state != goal_.state) button_->setCoolingTime(1);  // a second tap: refused
        const bool isPlain = goal.rewards.empty() && goal.prize.empty();
        // an offer is one thing or two, and much to say about them
        const float taken = float(goal.rewards.size()) * (GoodsItem::kSize + 8);
        const float aside = goal.price ? std::max(0.f, shape_.rewards - taken) : 0;
        if (goal.picture != goal_.picture || !text_ || isPlain != isPlain_ || aside != aside_) {
            aside_ = aside;
            showPicture(goal.picture, isPlain);
            rewards_->setPosition(shape_.rewardsX + aside, rewards_->getPosition().y);
        }
        goal_ = goal;
        setName("goal" + std::to_string(goal.id));
        text_->setString(wordsOf(goal));
        constexpr float kLeast = 14;  // above and below long words
        text_->setScale(std::min(1.f, (shape_.high - kLeast) / std::max(1.f, text_->getContentSize().height)));
        price_->setVisible(goal.price > 0);
        if (goal.price) {
            price_->setCost(Money::Gold, goal.price);
            price_->setPosition(button_->getPosition().x - price_->getContentSize().width / 2, shape_.high / 2 + 28);
        }
        const bool isSplit = goal.extra > 0;
        rewards_->setVisible(!goal.rewards.empty() && !isSplit);
        rewards_->setGoods(goal.rewards);
        if (split_) split_->removeSelf();
        split_ = isSplit ? addChild(newSplit(goal), Vec2{shape_.rewardsX + aside, shape_.high / 2}) : nullptr;
        prize_->setString(goal.rewards.empty() ? goal.prize : "");
        constexpr float kUnderPrice = 16, kUnderWords = 9;  // both lines in the middle of the row
        const float under = goal.price ? kUnderPrice : whyGrey(goal, options_).empty() ? 0 : kUnderWords;
        button_->setPosition(button_->getPosition().x, shape_.high / 2 - under);
        showState(*button_, goal, options_);
        constexpr int kOver = 130;
        const bool isOver = goal.state == Goal::Taken || goal.state == Goal::Gone;
        for (Node* part :
             {static_cast<Node*>(text_), static_cast<Node*>(rewards_), static_cast<Node*>(prize_), picture_, split_})
            if (part) part->setOpacity(isOver ? kOver : 255);
    }

private:
    /// What everybody gets, and behind some words what is given besides.
    Owned<Node> newSplit(const Goal& goal) const {
        constexpr float kStep = GoodsItem::kSize + 8, kLeast = 0.8f, kAir = 8;
        const auto extra = goal.rewards.end() - goal.extra;
        constexpr float kWhy = 74;  // four letters in a line
        auto why =
            make<HtmlLabel>(goal.extraOf, HtmlLabel::Options{.width = kWhy, .fontSize = 18, .color = ui::color::green});
        const float words = kWhy + 2 * kAir;
        const float last = float(goal.extra) * kStep, first = float(goal.rewards.size()) * kStep - last;
        const float scale = std::clamp(shape_.rewards / (first + words + last), kLeast, 1.f);
        const float width = std::min(first, shape_.rewards / scale - words - last);  // the rest scrolls
        auto split = ui::newNode({width + words + last, GoodsItem::kSize});
        split->setAnchorPoint({0.5f, 0.5f});
        split->setScale(scale);
        const float middle = GoodsItem::kSize / 2;
        const auto row = [&](std::vector<p_goods> goods, float x, float wide) {
            if (goods.empty()) return;
            split->addChild(make<RewardRow>(std::move(goods), RewardRow::Options{.width = wide}), Vec2{x, middle})
                ->setAnchorPoint({0, 0.5f});
        };
        row({goal.rewards.begin(), extra}, 0, width);
        split->addChild(std::move(why), Vec2{width + words / 2 - kAir / 2, middle})->setAnchorPoint({0.5f, 0.5f});
        row({extra, goal.rewards.end()}, width + words, last);
        return split;
    }
    void showPicture(const std::string& path, bool isPlain) {
        isPlain_ = isPlain;
        for (Node* old : {std::exchange(picture_, nullptr), static_cast<Node*>(text_)})
            if (old) old->removeSelf();
        float at = shape_.textX;
        if (!path.empty() && (picture_ = addChild(ui::newSpr(path)))) {
            constexpr float kWide = 72, kMost = 84;  // its own margin may lie under the words
            const Size size = picture_->getContentSize();
            picture_->setScale(std::min({1.25f, kMost / size.width, kMost / size.height}));
            picture_->setPosition(shape_.textX + kWide / 2, shape_.high / 2);
            at += kWide + 14;
        }
        const float own = shape_.text + (isPlain ? shape_.rewards : aside_);  // words take what is free
        const float room = own - (at - shape_.textX);
        text_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = room, .fontSize = 19, .phrases = true}),
                         Vec2{at, shape_.high / 2});
        text_->setAnchorPoint({0, 0.5f});
    }
    const RewardRows::Options& options_;
    const Shape shape_;
    Goal goal_;
    HtmlLabel* text_ = nullptr;
    RewardRow* rewards_;
    Label* prize_;
    CostLine* price_;
    UIButton* button_;
    Node *picture_ = nullptr, *split_ = nullptr;
    float aside_ = 0;       // how far the rewards stand aside for words
    bool isPlain_ = false;  // nothing but words
};

}  // namespace

/// The one goal of a page: its picture, and beside it all there is to say, as large as it deserves.
class OnlyGoal : public Node {
public:
    OnlyGoal(Size size, const RewardRows::Options& options) : Node(size), options_(options) {
        const Size pane{std::floor(size.width * 0.48f), size.height};
        const Vec2 middle{pane.width / 2, pane.height / 2};
        Stage* stage = addChild(make<Stage>(pane), middle);
        Node* light = addChild(make<ClipNode>(pane));
        light->addChild(ui::newRays(), middle);
        stage->shine(0);
        constexpr float kInto = 38, kRim = 6;  // it stands in the middle of the pedestal, not on its rim
        const Vec2 foot{middle.x, stage->getFeet() - kInto};
        Node* thing = light->addChild(ui::newSpr(options.thing), foot, 1);
        thing->setAnchorPoint({0.5f, 0});
        for (const float wide : {1.4f, 1.2f, 1.1f}) {  // darkest where it touches
            Node* shadow = light->addChild(ui::newSpr("#common/shadow.png"), foot + Vec2{0, 42});
            const float scale = wide * thing->getContentSize().width / shadow->getContentSize().width;
            shadow->setScale(scale, 0.36f * scale);
        }
        const Size own = thing->getContentSize();
        Node* base =
            light->addChild(make<ClipNode>(Size{own.width, 0.3f * own.height}), foot - Vec2{own.width / 2, kRim});
        for (const float low : {0.f, 2.f, 4.f}) {  // its own edge, whichever way it stands
            Node* edge = base->addChild(ui::newSpr(options.thing), Vec2{own.width / 2, low});
            edge->setAnchorPoint({0.5f, 0});
            edge->setColor({0, 0, 0});
            edge->setOpacity(130);
        }
        room_ = size.width - pane.width - 4;
        middle_ = size.width - room_ / 2;
        addChild(ui::new9Spr("#common/celBg1_1.png", {room_, size.height}), Vec2{middle_, size.height / 2}, -1);
        rewards_ = addChild(make<RewardGroup>(Size{room_ - 2 * kAround, size.height - kHead - kFoot}),
                            Vec2{middle_, (size.height - kHead + kFoot) / 2});
        price_ = addChild(make<CostLine>("", 26), Vec2{0, 98});
        button_ = addChild(ui::newGreenButton("", {180, 58}), Vec2{middle_, 46});
        button_->setName("claim");
        button_->onClick([this] { press(goal_, options_); });
    }
    void show(const Goal& goal) {
        if (goal.id != goal_.id || goal.state != goal_.state) button_->setCoolingTime(1);  // a second tap: refused
        goal_ = goal;
        setName("goal" + std::to_string(goal.id));
        if (text_) text_->removeSelf();
        std::string said = wordsOf(goal), extra;
        for (int i = goal.rewards.size() - goal.extra; i < goal.rewards.size(); ++i)
            extra += (extra.empty() ? "：" : "、") + GameUtil::getItemName(goal.rewards[size_t(i)].typeid_);
        if (goal.extra) said += "<br/>" + HtmlUtil::font(goal.extraOf + extra, ui::color::green, 18);
        // a few words are a headline
        constexpr float kHeadline = 28;
        const float wide = room_ - 2 * kAround;
        const bool isHeadline =
            make<HtmlLabel>(goal.text, HtmlLabel::Options{.fontSize = kHeadline})->getContentSize().width < wide;
        text_ =
            addChild(make<HtmlLabel>(said, HtmlLabel::Options{.width = wide,
                                                              .fontSize = isHeadline ? kHeadline : 22,
                                                              .color = isHeadline ? ui::color::gold : ui::color::plain,
                                                              .phrases = true,
                                                              .centered = true}),
                     Vec2{middle_, getContentSize().height - kHead / 2});
        text_->setAnchorPoint({0.5f, 0.5f});
        // of a single bag one sees what it holds: it stands beside
        const GoodsList held = Goals::inside(goal.rewards);
        rewards_->setGoods(held.empty() ? goal.rewards : held);
        // words and rewards belong together, in the middle of what the price leaves
        constexpr float kApart = 26;
        const float words = text_->getContentSize().height, rewards = rewards_->getUsedHeight();
        const float top = (getContentSize().height + kFoot + words + kApart + rewards) / 2;
        text_->setPosition(middle_, top - words / 2);
        rewards_->setPosition(middle_, top - words - kApart - rewards / 2);
        price_->setVisible(goal.price > 0);
        if (goal.price) {
            price_->setCost(Money::Gold, goal.price);
            price_->setPosition(middle_ - price_->getContentSize().width / 2, price_->getPosition().y);
        }
        showState(*button_, goal, options_);
    }
    Node* getButton() const { return button_; }

private:
    static constexpr float kHead = 112, kFoot = 122;
    const RewardRows::Options& options_;
    Goal goal_;
    float room_, middle_;
    HtmlLabel* text_ = nullptr;
    RewardGroup* rewards_;
    CostLine* price_;
    UIButton* button_;
};

RewardRows::RewardRows(Options o) : Node(o.size), options_(std::move(o)) {
    const float middle = options_.size.width / 2;
    if (!options_.caption.empty())
        addChild(ui::newCaption(options_.caption, 24), Vec2{middle, options_.size.height - kCaption / 2});
    if (!options_.ground.empty() && options_.columns < 2) ground_ = addChild(make<ClipNode>(options_.size), -1);
    makeList();
    nothing_ = addChild(ui::newNothing(options_.nothing, "#nothing/bag.png"),
                        Vec2{middle, list_->getContentSize().height / 2});
    nothing_->setVisible(false);
}

/// Rows that all fit need no room for a bar.
void RewardRows::makeList() {
    if (list_) list_->removeSelf();
    const Size view{options_.size.width - (scrolls_ ? kBar : 0),
                    options_.size.height - (options_.caption.empty() ? 0 : kCaption)};
    const float columns = float(std::max(1, options_.columns));
    const float width = (view.width - kGap * (columns - 1)) / columns;
    const Shape shape = Shape::of(view, width, options_);
    step_ = shape.high + kGap;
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
}

void RewardRows::show(std::vector<Goal> goals) {
    goals_ = options_.sorted ? Goals::sorted(std::move(goals)) : std::move(goals);
    nothing_->setVisible(goals_.empty());
    const bool scrolls = float(countRows()) * step_ - kGap > list_->getContentSize().height;
    if (std::exchange(scrolls_, scrolls) != scrolls) makeList(), guided_ = 0;
    constexpr float kLeast = 300;
    const bool isOnly =
        ground_ && goals_.size() == 1 && list_->getContentSize().height > kLeast && !goals_.front().rewards.empty();
    if (isOnly && !only_)
        only_ = addChild(make<OnlyGoal>(Size{options_.size.width, list_->getContentSize().height}, options_));
    if (only_) only_->setVisible(isOnly);
    if (isOnly) only_->show(goals_.front());
    if (ground_) showGround();
    const auto first = std::ranges::find(goals_, Goal::Ready, &Goal::state);
    const int next = first == goals_.end() || !options_.guides ? 0 : first->id;
    constexpr float kMoment = 0.5f;  // the rows have found their places
    if (std::exchange(guided_, next) != next) {
        SystemGuideModule::removeGuideOnViewChild(this);
        if (next) TimerManager::after(scope, kMoment, [this] { guide(); });
    }
    list_->flushView(isOnly ? 0 : int(goals_.size()));
}

int RewardRows::countRows() const {
    const int columns = std::max(1, options_.columns);
    return (int(goals_.size()) + columns - 1) / columns;
}

/// What the offers are about fills the room that they leave.
void RewardRows::showGround() {
    constexpr float kHigh = 310, kLow = 150, kLeast = 110;
    const Size room{options_.size.width, options_.size.height - float(countRows()) * step_};
    ground_->removeAllChildren();
    if (goals_.empty() || room.height < kLeast || (only_ && only_->isVisible())) return;
    ground_->setContentSize(room);
    if (room.height < kLow) {
        Node* strip = ground_->addChild(ui::newSpr(options_.strip), Vec2{room.width / 2, room.height / 2});
        const Size own = strip->getContentSize();
        return strip->setScale(
            std::max(room.width / std::max(1.f, own.width), room.height / std::max(1.f, own.height)));
    }
    const float high = std::max(kHigh, room.height);
    ground_->addChild(ui::new9Spr(options_.ground, {room.width, high}), Vec2{room.width / 2, room.height - high / 2});
}

Node* RewardRows::getButton(const Goal& goal) const {
    if (only_ && only_->isVisible()) return only_->getButton();
    const Node* cell = list_->getCellByIndex(int(&goal - goals_.data()) + 1);
    return cell && list_->isNodeInVisibleSize(*cell) ? cell->getChildByName("claim") : nullptr;
}

/// The hand belongs to the page: in the list it would be cut at the edge.
void RewardRows::guide() {
    const auto first = std::ranges::find(goals_, guided_, &Goal::id);
    if (first != goals_.end() && !getButton(*first)) list_->scrollToIndex(int(first - goals_.begin()) + 1);
    const Node* button = first == goals_.end() ? nullptr : getButton(*first);
    if (!button) return;
    constexpr float kRim = 24;  // there the finger may lie: beside the button the screen ends
    const Size face = button->getContentSize(), within{face.width - kRim, face.height};
    SystemGuideModule::addGuideOnViewChild(this, {.text = "",  // the button says what it does
                                                  .point = button->convertTo(*this, button->getBox().center()),
                                                  .around = within,
                                                  .levelCheck = false});
}
