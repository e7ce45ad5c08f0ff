/*
 * Leads the player through a queue of loot, the front piece being the one on show. updateView()
 * replaces the queue, startNext() shows its front, and onOneRollFinish() takes a piece out and
 * shows what is then in front. Meanwhile tick() runs once a second, counting down and in the end
 * asking whether to give up. When the queue is empty or the server's end time has come, the panel
 * asks by event to be closed.
 */
#include "gamecore/modules/bossFB/TeamBossDropView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static constexpr int kSeconds = 30;  // for each piece
// Sent to the server as the type of the answer, so the values 1 and 2 matter.
enum Choice { Rolls = 1, GivesUp };

TeamBossDropView::TeamBossDropView(const m_team_boss_roll_info_toc& record)
    : BasePanel({.style = 2, .size = {520, 330}, .title = "摇骰子"}) {
    Layout layout("TeamBossDropView");
    item_ = layout.add(this, make<GoodsItem>(p_goods{}, GoodsItem::Options{}), "item");
    name_ = layout.add(this, ui::newLabel("", {.size = 22}), "name", Vec2{0, 0.5f});
    layout.add(this, ui::newLabel("点数最高者获得", {.size = 18, .color = ui::color::plain}), "hint", Vec2{0, 0.5f});
    layout.add(this, ui::newSpr("#teamBossDrop/dice.png"), "dice");
    bar_ = layout.add(this, make<ProgressBar>(ProgressBar::Options{.size = {456, 26}, .percent = 100}), "bar");
    dice_ = layout.add(this, ui::newRedButton("摇骰子"), "diceBtn");
    dice_->onClick([this] { roll(); });
    dice_->setCoolingTime(1);  // the second of two taps would be for the next piece, unseen
    // An empty record would lead startNext() to ask for the closing of a panel that is still being
    // built.
    if (!record.roll_info.empty()) updateView(record);
}

void TeamBossDropView::onEnter() {
    BasePanel::onEnter();
    TimerManager::every(scope, 1, [this](float) { tick(); });
}
void TeamBossDropView::onExit() {
    BasePanel::onExit();
    // The question is a view of its own and its answer holds a pointer to this panel, so it must
    // not outlast it.
    if (question_) question_->removeSelf();
}

void TeamBossDropView::updateView(const m_team_boss_roll_info_toc& record) {
    endTime_ = record.end_time;
    pieces_ = record.roll_info;
    id_ = 0;  // what was asked is out of date
    startNext();
}

void TeamBossDropView::startNext() {
    if (pieces_.empty()) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_BOSS_DROP_VIEW, BossLoot{kClose});
    const p_team_boss_roll& piece = pieces_.front();
    // The front can stay the same when a piece further back was taken out; then the question and
    // the throw still hold.
    if (piece.id != id_ && question_) question_->removeSelf();
    if (piece.id != id_) hasRolled_ = false;
    dice_->setGrey(hasRolled_);
    id_ = piece.id, ticks_ = 0, waits_ = false;
    // Almost no time, so that the bar jumps back to full, whereas tick() lets it glide for a
    // second.
    ui::setProgressPercent(*bar_, 100, {.seconds = 0.01f});
    bar_->setString(std::to_string(kSeconds) + "秒");
    const auto* row = gameconfig::itemVO[piece.typeid_];
    item_->setGoods({.typeid_ = piece.typeid_, .num = 1, .bind = row && row->bind});
    item_->setClickEnable(row != nullptr);
    name_->setString(row ? std::string(row->name) : "");
    name_->setColor(row ? ui::goodsColor(row->color) : ui::color::def);
}

void TeamBossDropView::tick() {
    if (endTime_ <= GameGlobal().serverTime)  // whatever is asked
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_BOSS_DROP_VIEW, BossLoot{kClose});
    // The countdown stops here, but the end time above is still watched.
    if (waits_ || hasRolled_) return;
    // The first tick shows 29 and the thirtieth 0. The next raises ticks_ to 31 and still shows 0,
    // and only the one after that asks.
    if (ticks_ > kSeconds) {
        // waits_ stays false here, so it is tried again every second until the panel can be seen.
        if (PanelManager::isCovered(*this) || PanelManager::isAsked()) return;  // he sees no loot to give up
        waits_ = true;
        return giveUp();
    }
    const int left = std::max(0, kSeconds - ++ticks_);
    ui::setProgressPercent(*bar_, float(left) * 100 / kSeconds, {.seconds = 1});
    bar_->setString(std::to_string(left) + "秒");
}

/// Who has thrown has thrown: the others are awaited, however long they think.
void TeamBossDropView::roll() {
    if (hasRolled_) return NotifyOnScreen::add("已摇过骰子，等待其他玩家");
    // Takes the result of sending: if that fails, the player may throw again.
    hasRolled_ = ProtoManager::send(m_team_boss_roll_tos{.id = id_, .type = Rolls});
    dice_->setGrey(hasRolled_);
    if (hasRolled_ && question_) question_->removeSelf();
}

void TeamBossDropView::giveUp() {
    if (question_) return;
    // The id is copied, so that the answer goes to the piece that was asked about.
    const auto yes = [this, id = id_] {
        ProtoManager::send(m_team_boss_roll_tos{.id = id, .type = GivesUp});
        onOneRollFinish(id);
    };
    question_ = ui::createAlertView(
        {.btns = {{}, {"", yes}},
         .text = "是否放弃本次摇色子?<br/>" + HtmlUtil::font(name_->getString(), name_->getColor(), 24),
         .silence = AlertView::Silence::Ignore});
}

void TeamBossDropView::onOneRollFinish(int id) {
    // An id no longer in the queue takes nothing out, and the front is shown again.
    const auto piece = std::find_if(pieces_.begin(), pieces_.end(), [id](auto& p) { return p.id == id; });
    if (piece != pieces_.end()) pieces_.erase(piece);
    startNext();
}

void TeamBossDropView::onCloseClickedHandler() {
    // After a throw, closing moves on to the next piece; with an empty queue startNext() closes
    // the panel; otherwise he is asked first.
    if (hasRolled_) onOneRollFinish(id_);  // nothing is left for him to decide
    else pieces_.empty() ? startNext() : giveUp();
}
