/*
 * Lays prizes around a rectangle or a circle and runs a light over them until it rests on a given
 * one. spin sets the goal and starts a timer, step moves the light and slows it down, and end
 * stops the timer and reports the prize. goal_ holds the whole state of a run: 0 means that none
 * is going on. Leaving the scene ends a run as well, so the prize is collected even if nobody sees
 * the light stop.
 */
#include "gamecore/events/PrizeRing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/node/Action.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

static constexpr float kGap = 6;
static constexpr float kFast = 0.03f, kSlowest = 0.2f,
                       kSlower = 0.4f;  // seconds: a step at first and at last, between changes

PrizeRing::PrizeRing(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    // twelve make a square, ten are wider than high
    const int columns = (options_.cells + 7) / 4, rows = (options_.cells + 5) / 2 - columns;
    // An even number of cells fills the ring exactly: 12 give 4 columns and 4 rows, 10 give 4 and
    // 3. The gap lies between cells only, so the outer size is one gap less.
    const float wide = options_.size.width + kGap, high = options_.size.height + kGap;
    const float radius = options_.radius;
    const Size round{2 * radius + options_.size.width, 2 * radius + options_.size.height};
    setContentSize(radius ? round : Size{wide * float(columns) - kGap, high * float(rows) - kGap});
    const auto placeOf = [&](int i) {  // from 0
        // Sine for x and cosine for y start at the top and go clockwise.
        const float turn = 2 * std::numbers::pi_v<float> * float(i) / float(options_.cells);
        if (radius) return getBox().center() + Vec2{std::sin(turn), std::cos(turn)} * radius;
        const int right = columns - 1, below = rows - 1;
        // Both clamps hold a coordinate still while the other one runs along its side. With 12
        // cells i = 4 gives column 3, row 1; i = 7 gives column 2, row 3; i = 10 gives column 0,
        // row 2. Rows count from the top, so the height is turned round below.
        const int column = std::clamp(i < right + below ? i : 2 * right + below - i, 0, right);
        const int row = std::clamp(i < 2 * right + below ? i - right : 2 * (right + below) - i, 0, below);
        return Vec2{wide * float(column) + options_.size.width / 2,
                    getContentSize().height - high * float(row) - options_.size.height / 2};
    };
    for (int i = 0; i < options_.cells; ++i) {
        Node* cell = addChild(ui::newNode(options_.size), placeOf(i));
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setName("prize" + std::to_string(i + 1));
        const Vec2 centre{options_.size.width / 2, options_.size.height / 2};
        cell->addChild(ui::new9Spr("#common/celBg1_1.png", options_.size), centre);
        if (Node* prize = cell->addChild(options_.cell(i + 1), centre, 1)) prize->setAnchorPoint({0.5f, 0.5f});
        cells_.push_back(cell);
    }
    light_ = addChild(ui::new9Spr("#common/goodsBjSelected.png", options_.size), 2);
    // The free room inside the ring. In a circle it has no size and is just the centre point.
    const Size within = radius ? Size{} : Size{wide * float(columns - 2) - kGap, high * float(rows - 2) - kGap};
    middle_ = addChild(ui::newNode(within), radius ? getBox().center() : Vec2{wide, high});
    if (!radius && rows > 3) addChild(ui::newTrigrams(wide * float(columns - 2) - 2 * kGap), getBox().center(), -1);
    Sprite* shine = light_->addChild(ui::newSpr("particle/spark.png"), light_->getBox().center(), -1);
    shine->setScale(2.1f * options_.size.width / shine->getContentSize().width);
    shine->setColor({255, 190, 70});
    shine->setAdditive(true);
    shine->setOpacity(100);
    shine->runAction(action::forever(action::sequence(action::fadeTo(0.6f, 30), action::fadeTo(0.6f, 100))));
    if (radius) pointer_ = addChild(ui::newSpr("#lottery/pointer.png"), 1);
    // Needs light_, pointer_ and at least one cell, so it comes last.
    light(1);
}

Owned<Node> PrizeRing::newHeap(int gold, std::string words) {
    constexpr Size kCell{104, 90};
    // Ascending, as the last threshold not above gold wins: 300 takes "128" from 250. That is
    // entry 3, so its ground is itemBg4.
    static constexpr std::pair<int, const char*> kHeaps[] = {{0, "6"},     {50, "30"},   {100, "98"},
                                                             {250, "128"}, {500, "198"}, {1000, "328"}};
    auto cell = ui::newNode(kCell);
    const char* heap = kHeaps[0].second;
    for (const auto& [from, name] : kHeaps)
        if (gold >= from) heap = name;
    if (gold) {  // the richer, the more precious its ground
        constexpr int kPlainest = 1;
        // Compares pointers, not letters; it finds the entry because heap was taken from this very
        // table.
        const int rank = int(std::ranges::find(kHeaps, heap, &std::pair<int, const char*>::second) - kHeaps);
        cell->addChild(ui::new9Spr("#common/itemBg" + std::to_string(kPlainest + rank) + ".png", kCell),
                       Vec2{kCell.width / 2, kCell.height / 2}, -1)
            ->setOpacity(130);
        cell->addChild(ui::newSpr("#goldBuy/icon_" + std::string(heap) + ".png"),
                       {kCell.width / 2, kCell.height / 2 + 12})
            ->setScale(0.72f);
    } else {  // a cup of tea before the next try
        cell->addChild(ui::newSpr("#nothing/tea.png"), {kCell.width / 2, kCell.height / 2 + 12})->setScale(0.32f);
    }
    Node* label = cell->addChild(
        ui::newLabel(std::move(words), {.size = 20, .color = gold >= 500 ? ui::color::gold : ui::color::def}),
        {kCell.width / 2, 15});
    label->setAnchorPoint({0.5f, 0.5f});
    return cell;
}

void PrizeRing::light(int cell) {
    at_ = cell;
    const Vec2 at = cells_[size_t(cell) - 1]->getPosition();
    light_->setPosition(at);
    if (!pointer_) return;
    constexpr float kBeforeCell = 17;
    const Vec2 way = at - getBox().center();
    // The pointer stands on the line from the centre to the cell, short of it by half its height
    // and 17 more. With cells 84 high and a radius of 180 that is 59 before the cell, 121 from the
    // centre.
    pointer_->setPosition(at - way * ((options_.size.height / 2 + kBeforeCell) / way.length()));
    // x before y measures the angle clockwise from the top: a cell at the right gives 90 degrees.
    pointer_->setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
}

bool PrizeRing::spin(int goal) {
    if (isSpinning() || goal <= 0) return false;
    // Set before end is called, which does nothing while goal_ is 0.
    goal_ = goal;
    light(1);
    if (goal > options_.cells) return end(true), true;  // a prize that this client doesn't know
    sinceStep_ = sinceSlower_ = 0, pace_ = kFast, isSlow_ = false;
    TimerManager::every(running_, 0, [this](float seconds) { step(seconds); });
    return true;
}

void PrizeRing::step(float seconds) {
    sinceStep_ += seconds, sinceSlower_ += seconds;
    if (sinceStep_ > pace_) {
        sinceStep_ = 0;
        light(at_ % options_.cells + 1);
        if (isSlow_ && at_ == goal_) return end(true);
    }
    if (sinceSlower_ <= kSlower) return;
    sinceSlower_ = 0;
    isSlow_ = pace_ + kFast > kSlowest;
    if (!isSlow_) pace_ += kFast;
    else pace_ = kSlowest;
}

void PrizeRing::end(bool isSeen) {
    if (!isSpinning()) return;
    running_.end();
    // Cleared before the callbacks, so a second end, such as the one from onExit, can't collect
    // again. stopped is copied before collect runs and no longer depends on options_ afterwards.
    const int won = std::exchange(goal_, 0);
    const auto stopped = options_.stopped;
    options_.collect(won);
    if (isSeen && stopped) stopped(won);
}
void PrizeRing::onExit() {
    end(false);
    BaseLayer::onExit();
}
