/*
 * Plays the talk of one stage, row after row, from a table. toNextTalk loads a row with its
 * speaker, and type, driven by one repeating timer, first adds the letters and then counts down
 * the pause. When the pause is over, or on a touch, toNextTalk is called again. After the last row
 * the view removes itself and then calls onEnd.
 */
#include "gamecore/modules/newerGuide/PlotTalkView.h"

#include "engine/app/Screen.h"
#include "engine/draw/Font.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/newplays.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr float kWords = 960, kLetter = 0.05f, kPatience = 5;

/// "10|12|11": the own class's, or the only one.
static std::string forClass(std::string_view cell) {
    // Cuts one field off the front for each class before his own. Class 2 turns "10|12|11" into
    // "12|11" and gets "12"; a cell without a bar is left whole.
    for (int i = 1; i < DataGlobal().myCategory; ++i)
        if (const size_t bar = cell.find('|'); bar != cell.npos) cell.remove_prefix(bar + 1);
    return std::string(cell.substr(0, cell.find('|')));
}

PlotTalkView::PlotTalkView(int plotType, std::function<void()> onEnd)
    : TalkLayer(0, ""), onEnd_(std::move(onEnd)), rows_(gameconfig::newplaysConfig[plotType]) {
    setName("PlotTalkView");
    Layout layout("PlotTalkView");
    const float width = Screen::size().width;
    text_ =
        layout.add(this,
                   std::make_unique<HtmlLabel>(
                       "", HtmlLabel::Options{.width = std::min(kWords, width - 80), .fontSize = 27, .lineGap = 12}),
                   "talk", {0, 1}, 1);
    // On a screen 1280 wide the block of 960 is centred by starting at 160. On a narrow one the
    // layout's own left edge wins.
    text_->setPosition(std::max(text_->getPosition().x, (width - kWords) / 2), text_->getPosition().y);
    // These places are measured from the right edge, so the screen's width is added to them.
    const auto corner = [&](auto node, const char* element) {
        auto* added = layout.add(this, std::move(node), element, {1, 0.5f}, 1);
        added->setPosition(added->getPosition() + Vec2{width, 0});
        return added;
    };
    corner(ui::newLabel("点击跳过", {.size = 20, .color = ui::color::gold}), "skip");
    countDown_ = corner(ui::newLabel("", {.size = 20, .color = ui::color::white, .stroke = 1.5f}), "countDown");
}

void PlotTalkView::onEnter() {
    TalkLayer::onEnter();
    toNextTalk();
    TimerManager::every(scope, kLetter, [this](float) { type(); });
}

void PlotTalkView::toNextTalk() {
    if (next_ >= rows_.size()) {
        // Moved into a local first, because the view may be gone after removeSelf and no member
        // should be read then.
        const auto then = std::move(onEnd_);
        removeSelf();
        if (then) then();
        return;
    }
    const newplaysRow& row = *rows_[next_++];
    const bool isSelf = row.npcname == "0";
    if (head_) std::exchange(head_, nullptr)->removeSelf();
    name_ = isSelf ? "天命之人：" : GameUtil::getMonsterName(std::atoi(forClass(row.npcname).c_str())) + "：";
    if (auto head = newSpeaker(forClass(row.skin))) {
        const float side = isSelf ? 0 : Screen::size().width;
        head->setFlipped(!isSelf);  // both look toward the middle
        head->setAnchorPoint({isSelf ? 0.f : 1.f, 0});
        head_ = addChild(std::move(head), Vec2{side, 186}, -1);
    }
    rest_ = row.content;
    typed_.clear();
    // The pause is set here but only runs down once the line is complete. A touch in the middle of
    // a line goes straight to the next one.
    left_ = kPatience;
    countDown_->setString("");
    type();
}

void PlotTalkView::type() {
    if (!rest_.empty()) {
        const std::string_view before = rest_;
        Font::next(rest_);
        typed_ += before.substr(0, before.size() - rest_.size());
        return text_->setString("<font color='#FFD700' size='30'>" + name_ + "</font><br/>" + typed_);
    }
    left_ -= kLetter;
    if (left_ <= 0) return toNextTalk();
    // Rounded up for the eye: 4.95 shows 5s, 0.3 shows 1s, and 0s never appears.
    countDown_->setString(std::to_string(int(left_) + 1) + "s");
}

void PlotTalkView::onCloseClickedHandler() { toNextTalk(); }
