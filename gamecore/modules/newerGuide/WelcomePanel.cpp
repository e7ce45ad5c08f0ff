/*
 * Greets a new player by name on a card over the darkened screen. The constructor builds it all,
 * and the start button leads to onCloseClickedHandler. That handler removes the panel, brings the
 * main screen back, sends the hero to his task and has the server record the step.
 */
#include "gamecore/modules/newerGuide/WelcomePanel.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/login.h"

static constexpr int kReadWelcome = 30;  // step of a new player's record

WelcomePanel::WelcomePanel() {
    setName("WelcomePanel");
    const Size screen = Screen::size();
    setContentSize(screen);
    TalkLayer::waitsFor(this);
    addChild(ui::newLayer(screen, {0, 0, 0, 150}), -2);
    Layout layout("WelcomePanel");
    // Placed and anchored at its middle, so that the scaling below opens it evenly to all sides.
    Node* card = addChild(ui::newNode({720, 320}), {screen.width / 2, screen.height / 2});
    card->setAnchorPoint({0.5f, 0.5f});
    card->addChild(ui::new9Spr("#common/tipsPanel.png", card->getContentSize()), card->getBox().center());
    card->addChild(ui::newPage({700, 300}), card->getBox().center());
    layout.add(card, ui::newSpr("icon/head/halfhead/n001.png"), "elder", {0.5f, 0})
        ->setScale(0.74f);  // he fits the card
    layout.add(card, ui::newCaption("欢迎来到咸阳城", 34), "title");
    // The name goes through HtmlUtil::plain before it joins the markup; the rest of the text is
    // markup on purpose.
    const std::string words =
        "<font color='#FFD700'>" + HtmlUtil::plain(myRole().base.role_name) +
        "</font>，昨夜你替这座城挡下了第一刀。<br/>养好伤，披上甲，城里城外还有许多事等着你：<br/>"
        "<font color='#18d757'>左边的任务</font>，点一下就带你去。";
    layout.add(card,
               std::make_unique<HtmlLabel>(words, HtmlLabel::Options{.width = 420, .fontSize = 20, .lineGap = 10}),
               "words", {0, 1});
    UIButton* start = layout.add(card, ui::newRedButton("开始冒险", {180, 60}), "start", {0.5f, 0.5f});
    start->onClick([this] { onCloseClickedHandler(); });
    start->addChild(ui::newGuideTip({.dir = GuideTip::Dir::Right}), start->getBox().center(), 5);
    card->setScale(0.9f);
    // Grows from 0.9 to full size within 0.2 seconds, slowing toward the end.
    card->runAction(action::scaleTo(0.2f, 1, 1, Ease::QuadOut));
    bindCloseKey();
}

void WelcomePanel::onCloseClickedHandler() {
    // The panel goes first, and nothing after this line touches a member of it.
    removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    MissionModel::getInstance().autoFindTarget();
    // Sent on closing and not on opening: whoever leaves the game with the card still up has not
    // had this step recorded here.
    ProtoManager::send(m_step_record_write_tos{.num = kReadWelcome});
}
