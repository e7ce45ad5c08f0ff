/*
 * Offers two cards, cart or soldier, each with a figure, name and description taken from the buff
 * of the player's camp. choose() moves the mark between them, and go() keeps the choice in the
 * model, sends it and closes the window. The button leads to go(), and so does the countdown that
 * onEnter() starts. Leaving the map closes the window without sending anything.
 */
#include "gamecore/modules/crossConflict/CrossConflictChooseView.h"

#include "gameconfig/buffVO.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossConflict/CrossConflictEvents.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

/// Somebody who looks so.
static int monsterLike(int picture) {
    // The table keeps the picture as text, so the number is compared in its decimal form. The
    // first match wins, and 0 means that nobody looks so.
    for (const auto& row : gameconfig::monsterVO.rows())
        if (row.npcPicId == std::to_string(picture)) return row.typeid_;
    return 0;
}

CrossConflictChooseView::CrossConflictChooseView(const OpenClose& how)
    : BasePanel({.style = 2, .size = {800, 540}, .title = "选择兵种"}), arms_(CrossConflictModel::getInstance().arms) {
    const Rect inner = getInner();
    // Index 2 is the second camp; any other value, 0 included, takes the first.
    const auto* camp = gameconfig::cross_familylol_camp[how.index == 2 ? 2 : 1];
    // With an inner width of 760 a card is 362 wide. The centres at 190 and 570 then leave 18
    // between the cards and 9 at the sides. The 92 below are for the button.
    const Size card{inner.width / 2 - 18, inner.height - 92};
    for (int i = 0; i < 2; ++i) {
        // Card 0 is the cart and card 1 the soldier, sent as 1 and 2. Without a camp or buff the
        // card is still built, with empty texts and no figure.
        const auto* buff = camp ? gameconfig::buffVO[i ? camp->soldier_buffid : camp->car_buffid] : nullptr;
        auto made = ui::newHotArea(card);
        made->setName("arms" + std::to_string(i + 1));
        made->addChild(ui::new9Spr("#common/celBg1_1.png", card), made->getBox().center(), -1);
        Stage* stage = made->addChild(make<Stage>(Size{card.width - 12, card.height - 96}),
                                      {card.width / 2, 90 + (card.height - 96) / 2});
        stage->setAnchorPoint({0.5f, 0.5f});
        if (buff) stage->show(monsterLike(buff->body_skin));
        stage->furnish("#role/lair.png");  // a cart needs level ground
        made->addChild(ui::newCaption(buff ? std::string(buff->buff_name) : "", 26), {card.width / 2, 72})
            ->setAnchorPoint({0.5f, 0.5f});
        made->addChild(
                make<HtmlLabel>(
                    buff ? std::string(buff->desc) : "",
                    HtmlLabel::Options{.width = card.width - 32, .fontSize = 18, .phrases = true, .centered = true}),
                {card.width / 2, 33})
            ->setAnchorPoint({0.5f, 0.5f});
        marks_[i] = made->addChild(ui::new9Spr("#common/goodsBjSelected.png", card), made->getBox().center(), 2);
        made->onClick([this, i] { choose(i + 1); });
        addChild(std::move(made), {inner.x + inner.width * (i ? 0.75f : 0.25f), inner.top() - 8 - card.height / 2});
    }
    UIButton* go = addChild(ui::newRedButton("变身对战", {180, 58}), {inner.center().x, inner.y + 40});
    go->setCoolingTime(1);
    go->onClick([this] { this->go(); });
    left_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {inner.center().x + 104, inner.y + 40});
    left_->setAnchorPoint({0, 0.5f});
    // Comes last because it needs both marks, which the loop has just made.
    choose(arms_);
}
void CrossConflictChooseView::onEnter() {
    constexpr int kThinks = 10;  // seconds: the battle goes on meanwhile
    BasePanel::onEnter();
    ui::createCountDown(*left_, kThinks, [this](Label& label, int64_t left) {
        label.setString(std::to_string(left) + "秒后自动变身");
        // At 0 the marked arms are taken as if he had pressed the button. It follows the text,
        // since go() closes the window that the label belongs to.
        if (left <= 0) go();
    });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [] {
        if (!CrossConflictModel::isInMap())
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW, kClose);
    });
}
void CrossConflictChooseView::go() {
    // Kept so that the next window starts with the same mark.
    CrossConflictModel::getInstance().arms = arms_;
    ProtoManager::send(m_cross_familylol_change_skin_tos{.type = arms_});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW, kClose);
}
void CrossConflictChooseView::choose(int arms) {
    arms_ = arms;
    for (int i = 0; i < 2; ++i) marks_[i]->setVisible(i + 1 == arms);
}
// The cross just reminds him to choose and leaves the window open.
void CrossConflictChooseView::onCloseClickedHandler() { NotifyOnScreen::add("请选择兵种！"); }
