#include "gamecore/modules/crossConflict/CrossConflictView.h"

#include "gameconfig/cross_familylol.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossConflict/CrossConflictRankView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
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
    if (!ranks_) return;
    ui::setRedPoint(*ranks_, model().hasReward() ? "N" : "");
    addBracket();
}

void CrossConflictView::showEnterView() {
    if (content_) content_->removeSelf();
    const Size room = getContentSize();
    content_ = addChild(ui::newNode(room));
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
    ranks_ = button(ui::newBlueButton("排名奖励", {140, 56}), room.width - 402, [this] { showRankView(); });
    content_->addChild(ui::newHelpButton(kRules), {room.width - 506, 36});
    refresh();
}

/// From both sides toward the middle, where the champion stands.
void CrossConflictView::addBracket() {
    if (bracket_) bracket_->removeSelf();
    const Size room{getContentSize().width, getContentSize().height - kFoot};
    bracket_ = content_->addChild(ui::newNode(room), {0, kFoot});
    bracket_->setAnchorPoint({0, 0});
    constexpr float kWide = 118, kGap = 8;
    constexpr float kHead = 26;  // names the rounds, each once
    const float height = room.height - kHead, pitch = height / 8;
    const auto line = [&](Vec2 from, Vec2 to) {  // upright or level
        const Size size{std::max(3.f, std::abs(to.x - from.x)), std::max(3.f, std::abs(to.y - from.y))};
        bracket_->addChild(std::make_unique<ColorBox>(size, ui::color::gold.mixedWith(ui::color::black, 0.3f)),
                           {std::min(from.x, to.x), std::min(from.y, to.y)}, -1);
    };
    const auto add = [&](const Model::Box& box, Vec2 at, Size size, bool isLast, const std::string& named = "") {
        Node* frame =
            bracket_->addChild(ui::new9Spr(box.isKnown ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size), at);
        frame->setAnchorPoint({0.5f, 0.5f});
        const auto words = [&](const std::string& text, float y, Color colour, float font) {
            Label* label = frame->addChild(ui::newLabel(text, {.size = font, .color = colour}), {size.width / 2, y});
            label->setAnchorPoint({0.5f, 0.5f});
            label->setScale(std::min(1.f, (size.width - 10) / std::max(1.f, label->getContentSize().width)));
        };
        const float half = size.height / 2, off = isLast ? 14 : 10;
        if (box.title == named) return words(box.name, half, box.isKnown ? ui::color::def : ui::color::grey, 19);
        words(box.title, half + off, isLast ? ui::color::gold : ui::color::plain, isLast ? 22 : 17);
        words(box.name, half - off, box.isKnown ? ui::color::def : ui::color::grey, isLast ? 22 : 17);
    };
    const auto xOf = [&](int round, bool isRight) {
        const float x = 6 + kWide / 2 + float(round - 1) * (kWide + kGap);
        return isRight ? room.width - x : x;
    };
    for (int round = 1; round <= 3; ++round) {
        const auto boxes = model().boxes(round);
        const size_t side = boxes.size() / 2;
        for (const bool isRight : {false, true}) {
            Node* head = bracket_->addChild(ui::newLabel(boxes[0].title, {.size = 18, .color = ui::color::gold}),
                                            {xOf(round, isRight), height + kHead / 2});
            head->setAnchorPoint({0.5f, 0.5f});
        }
        for (size_t i = 0; i < boxes.size(); ++i) {
            const bool isRight = i >= side;
            const float step = height / float(side), y = height - step * (float(i % side) + 0.5f);
            const Vec2 at{xOf(round, isRight), y};
            add(boxes[i], at, {kWide, pitch - 4}, false, boxes[0].title);
            if (round == 3) continue;
            const float out = at.x + (isRight ? -1.f : 1.f) * (kWide + kGap) / 2;
            if (i % 2 == 0) line({out, y}, {out, y - step});
        }
    }
    const float middle = room.width / 2;
    const auto last = model().boxes(4);
    add(last[0], {middle, height * 0.80f}, {kWide + 10, pitch}, false);
    add(last[1], {middle, height * 0.20f}, {kWide + 10, pitch}, false);
    line({middle, height * 0.2f}, {middle, height * 0.8f});
    add(model().boxes(5)[0], {middle, height / 2}, {kWide + 70, 76}, true);
}

void CrossConflictView::showRankView() {
    if (content_) content_->removeSelf();
    bracket_ = nullptr, ranks_ = nullptr;
    content_ = addChild(make<CrossConflictRankView>(getContentSize(), [this] { showEnterView(); }));
}
