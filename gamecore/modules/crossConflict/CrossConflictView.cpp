/*
 * Shows either the enter page, with the bracket and the buttons, or the rank view, and holds
 * whichever is open in content_. showEnterView() builds the page and calls refresh(), which draws
 * the bracket anew from Model::boxes() and runs again when the bracket or the rewards change.
 * showRankView() replaces the page and gets back by a callback. bracket_ and ranks_ point into the
 * page, so they must not outlive it when content_ is replaced.
 */
#include "gamecore/modules/crossConflict/CrossConflictView.h"

#include "gameconfig/cross_familylol.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossConflict/CrossConflictRankView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

using Model = CrossConflictModel;
static constexpr int kRules = 157;
static constexpr float kFoot = 72;
static Model& model() { return Model::getInstance(); }

CrossConflictView::CrossConflictView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    showEnterView();
}
void CrossConflictView::onEnter() {
    askAnew(scope, [] { ProtoManager::send(m_cross_familylol_fight_tos{}); });
    model().registerModelChanged(scope, &Model::bracket, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::rewards, [this] { refreshSoon(); });
}
void CrossConflictView::refresh() {
    // While the rank view is open there is no page to draw on; a bracket that arrives then is
    // drawn when showEnterView() runs again.
    if (!ranks_) return;
    ui::setRedPoint(*ranks_, model().hasReward() ? "N" : "");
    addBracket();
}

void CrossConflictView::showEnterView() {
    if (content_) content_->removeSelf();
    const Size room = getContentSize();
    content_ = addChild(ui::newNode(room));
    const Size land{room.width, room.height - kFoot};
    Node* palace =  // what they fight for
        content_->addChild(ui::newScene("#warOfCity/gate.png", land), {land.width / 2, kFoot + land.height / 2}, -3);
    palace->addChild(ui::newLayer(land, {16, 8, 6, 130}));
    // The old bracket went with the old page; without the reset addBracket() would remove it a
    // second time.
    bracket_ = nullptr;
    const auto line = [&](const char* text, float y) {
        content_->addChild(ui::newLabel(text, {.size = 18, .color = ui::color::plain}), {16, y})
            ->setAnchorPoint({0, 0.5f});
    };
    line("报名时间：周一21:00-周四22:00", 48);
    line("比赛时间：周五周六20:00-22:30", 22);
    const auto button = [&](Owned<UIButton> made, float x, std::function<void()> press) {
        UIButton* added = content_->addChild(std::move(made), {x, 36});
        added->setCoolingTime(1);
        added->onClick(std::move(press));
        return added;
    };
    button(ui::newRedButton("进入战场", {160, 56}), room.width - 92, [] {
        const auto* rules = gameconfig::cross_familylol[1];
        CrossHub::enter(rules ? rules->mapid : Model::kMap);
    });
    button(ui::newBlueButton("报名参赛", {140, 56}), room.width - 252,
           [] { ProtoManager::send(m_cross_familylol_apply_tos{}); });
    // Kept for refresh(), which sets the red dot, so it has to be assigned before the call at the
    // end.
    ranks_ = button(ui::newBlueButton("排名奖励", {140, 56}), room.width - 402, [this] { showRankView(); });
    content_->addChild(ui::newHelpButton(kRules), {room.width - 506, 36});
    refresh();
}

/// From both sides toward the middle, where the champion stands. Two quarter-finals meet between themselves.
void CrossConflictView::addBracket() {
    if (bracket_) bracket_->removeSelf();
    constexpr float kEdge = 10;
    const Size room{getContentSize().width - 2 * kEdge, getContentSize().height - kFoot - kEdge};
    bracket_ = content_->addChild(ui::newNode(room), {kEdge, kFoot + kEdge});
    bracket_->setAnchorPoint({0, 0});
    constexpr float kWide = 118, kGap = 7, kLine = 3;
    constexpr float kHead = 32;  // names the rounds, each once
    const float height = room.height - kHead, pitch = height / 8, middle = room.width / 2;
    const auto line = [&](Vec2 from, Vec2 to) {  // upright or level
        // The side without extent gets the thickness: from {10, 50} to {10, 20} makes a strip of 3
        // by 30 around {10, 35}.
        const Size size{std::max(kLine, std::abs(to.x - from.x)), std::max(kLine, std::abs(to.y - from.y))};
        bracket_
            ->addChild(std::make_unique<ColorBox>(size, ui::color::gold.mixedWith(ui::color::black, 0.3f)),
                       (from + to) * 0.5f, -1)
            ->setAnchorPoint({0.5f, 0.5f});
    };
    const auto add = [&](const Model::Box& box, Vec2 at, Size size, const std::string& named = "") {
        Node* frame =
            bracket_->addChild(ui::new9Spr(box.isKnown ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size), at);
        frame->setAnchorPoint({0.5f, 0.5f});
        const auto words = [&](const std::string& text, float y, Color colour) {
            Label* label = frame->addChild(ui::newLabel(text, {.size = 17, .color = colour}), {size.width / 2, y});
            label->setAnchorPoint({0.5f, 0.5f});
            // Shrinks long text and leaves short text alone: a box 118 wide has 109 for the words,
            // so a label 218 wide is halved. The inner max() avoids a division by zero for an
            // empty label.
            label->setScale(std::min(1.f, (size.width - 9) / std::max(1.f, label->getContentSize().width)));
        };
        const float half = size.height / 2;
        const Color colour = box.isKnown ? ui::color::def : ui::color::grey;
        // A title that the column head already shows is dropped and the name centred; another
        // title gets a line of its own. The semi-finals pass no head and so show both.
        if (box.title == named) return words(box.name, half, colour);
        words(box.title, half + 11, ui::color::gold);
        words(box.name, half - 11, colour);
    };
    const auto xOf = [&](int round, bool isRight) {
        // Centres at 59, 184 and 309 from the left for rounds 1 to 3, mirrored at the right.
        const float x = kWide / 2 + float(round - 1) * (kWide + kGap);
        return isRight ? room.width - x : x;
    };
    for (int round = 1; round <= 3; ++round) {
        const auto boxes = model().boxes(round);
        // 8, 4 and 2 boxes a side; the first half of the list stands left, the second right.
        const size_t side = boxes.size() / 2;
        for (const bool isRight : {false, true}) {
            Node* head = bracket_->addChild(ui::newLabel(boxes[0].title, {.size = 18, .color = ui::color::gold}),
                                            {xOf(round, isRight), height + kHead / 2});
            head->setAnchorPoint({0.5f, 0.5f});
        }
        for (size_t i = 0; i < boxes.size(); ++i) {
            const bool isRight = i >= side;
            // Rows count from the top. The step doubles with each round, which sets a box at the
            // middle of the two that feed it: rows 0 and 1 of round 1 lie 0.5 and 1.5 pitches
            // down, row 0 of round 2 lies 1 pitch down.
            const float step = height / float(side), y = height - step * (float(i % side) + 0.5f);
            const Vec2 at{xOf(round, isRight), y};
            add(boxes[i], at, {kWide, pitch - 4}, boxes[0].title);
            // The quarter-finals are joined by the lines to the semi-finals further down.
            if (round == 3) continue;
            const float inward = isRight ? -1.f : 1.f, edge = at.x + inward * kWide / 2, out = edge + inward * kGap / 2;
            line({edge, y}, {out, y});
            // The upper box of a pair draws the upright for both and the stub to the next round.
            if (i % 2) continue;
            line({out, y}, {out, y - step});
            line({out, y - step / 2}, {edge + inward * kGap, y - step / 2});
        }
    }
    const auto last = model().boxes(4);
    // The champion gets what the columns leave: 309 + 59 + 7 + 2 = 377 goes off at each side.
    const Size semi{kWide, pitch + 12}, winner{room.width - 2 * (xOf(3, false) + kWide / 2 + kGap + 2), 176};
    for (const bool isRight : {false, true}) {
        const float x = xOf(3, isRight);
        add(last[isRight], {x, height / 2}, semi);
        // Runs from the edge of the semi-final to that of a quarter-final, whose centre lies
        // height / 4 away and whose half height is pitch / 2 - 2.
        for (const float up : {-1.f, 1.f})
            line({x, height / 2 + up * semi.height / 2}, {x, height / 2 + up * (height / 4 - pitch / 2 + 2)});
        line({x + (isRight ? -kWide : kWide) / 2, height / 2},
             {middle + (isRight ? winner.width : -winner.width) / 2, height / 2});
    }
    addChampion({middle, height / 2}, winner);
}

void CrossConflictView::addChampion(Vec2 at, Size size) {
    const auto box = model().boxes(5)[0];
    bracket_->addChild(ui::newRays(), at + Vec2{0, 24}, -3)->setScale(box.isKnown ? 0.8f : 0.5f);
    Node* frame =
        bracket_->addChild(ui::new9Spr(box.isKnown ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size), at);
    frame->setAnchorPoint({0.5f, 0.5f});
    const float x = size.width / 2;
    frame->addChild(ui::newSpr("#rewardSquare/cup1.png"), {x, size.height - 52})->setScale(0.66f);
    frame->addChild(ui::newCaption(box.title, 24), {x, 62});
    Label* name = frame->addChild(
        ui::newLabel(box.name, {.size = 20, .color = box.isKnown ? ui::color::def : ui::color::grey}), {x, 28});
    name->setScale(std::min(1.f, (size.width - 12) / std::max(1.f, name->getContentSize().width)));
    name->setAnchorPoint({0.5f, 0.5f});
}

void CrossConflictView::showRankView() {
    if (content_) content_->removeSelf();
    bracket_ = nullptr, ranks_ = nullptr;
    content_ = addChild(make<CrossConflictRankView>(getContentSize(), [this] { showEnterView(); }));
}
