/*
 * Lets a player pick solo or team mode, shows the three places of the team and sends the requests
 * to create, leave, get ready, cancel or kick. Requests change nothing on screen by themselves:
 * answers reach ThreeVsThreeModel, whose info and enterTime fields are observed from onEnter(),
 * and refresh() then redraws cards, buttons and facts from the model. A tick each second drives
 * the countdown and ends a search whose time has passed. The selected tab is state of its own
 * beside the model's team type, and refresh() brings the two together once there is a team.
 */
#include "gamecore/modules/crossServer/CSThreeVsThreeView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MenuAt.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/ThreeVsThreeModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "proto/p_team_role.h"

using Model = ThreeVsThreeModel;
static constexpr int kRules = 49, kJoinLevel = 120;
static constexpr const char* kTooYoung = "120级开启";
static Model& model() { return Model::getInstance(); }
// A search is on exactly while enterTime is above zero; there is no separate flag, so setting the
// field to 0 ends it for the whole window.
static bool searches() { return model().enterTime > 0; }
// The first button keeps its defaults and only the second one carries the action. An empty
// function is passed where the box merely tells something.
static void ask(const std::string& question, std::function<void()> yes) {
    ui::createAlertView({.btns = {{}, {"", std::move(yes)}}, .text = question, .silence = AlertView::Silence::Ignore});
}

CSThreeVsThreeView::CSThreeVsThreeView() : BasePanel({.title = "跨服3V3"}) {
    const Rect inner = getInner();
    const bool isAlone = model().own().team_type == Model::Alone;
    // Tab numbers are the values of Mode, which start at 1, so the order of the labels must match
    // the enum: Team first, then Alone.
    modes_ = addChild(make<UITabBar>(UITabBar::Options{.labels = {"组队模式", "单人模式"},
                                                       .defaultSelected = isAlone ? Alone : Team,
                                                       .mayChoose = [this](int mode) { return mayChoose(mode); }}),
                      {inner.x + 6, inner.top() - 6});
    modes_->setAnchorPoint({0, 1});
    modes_->onButtonSelectChanged([this](int mode) {
        // the answer shows the free places; until then his team of one would lead back
        if (mode == Team && model().own().team_type == Model::Alone) ProtoManager::send(m_cross_4v4_team_leave_tos{});
        else refreshSoon();
    });
    facts_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {inner.right() - 60, inner.top() - 30});
    facts_->setAnchorPoint({1, 0.5f});
    addChild(ui::newHelpButton(kRules), {inner.right() - 30, inner.top() - 30});
    for (size_t i = 0; i < 3; ++i) {
        auto area = ui::newHotArea(TeamCard::kSize);
        area->setName("slot" + std::to_string(i + 1));
        area->setAnchorPoint({0.5f, 0.5f});
        UIButton* hot = area.get();
        // The position is worked out at the tap and not here, where the area hasn't been placed
        // yet. The raw pointer holds because the area owns this callback.
        area->onClick([this, i, hot] { tapped(i, hot->toScreen()(hot->getBox().center())); });
        cards_[i] = area->addChild(make<TeamCard>(), area->getBox().center());
        cards_[i]->setAnchorPoint({0.5f, 0.5f});
        // The places lie 296 apart around the middle: i = 0 gives -296, 1 gives 0 and 2 gives
        // +296. Index 1 is thus the centre, which is why solo mode shows only that card.
        addChild(std::move(area), {inner.center().x + (float(i) - 1) * 296, inner.y + 76 + TeamCard::kSize.height / 2});
    }
    addButtons();
}

void CSThreeVsThreeView::addButtons() {
    const Rect inner = getInner();
    const float y = inner.y + 38, right = inner.right() - 86;
    const auto add = [&](Owned<UIButton> button, float x, std::function<void()> press) {
        UIButton* added = addChild(std::move(button), {x, y});
        added->setCoolingTime(0.5f);
        // Whether the button is grey is read at the moment of the press, since refresh() may
        // change it at any time. A grey button still answers, with the reason instead of the
        // action.
        added->onClick(
            [added, press = std::move(press)] { added->isGrey() ? NotifyOnScreen::add(kTooYoung) : press(); });
        return added;
    };
    add(ui::newBlueButton("荣誉兑换", {140, 54}), inner.x + 82, [] {
        if (!Dispatcher::openByName("OPEN_CLOSE_EXCHANGE_SHOP_VIEW", OpenClose{.index = 2}))
            NotifyOnScreen::add("系统尚未开放");
    });
    // Buttons share places: this one, start_ and cancel_ all stand at `right`, list_ and leave_
    // both at right - 166. They overlap unless refresh() hides the ones that don't apply.
    create_ = add(ui::newRedButton("创建战队", {150, 56}), right, [] {
        ProtoManager::send(m_cross_4v4_team_create_tos{.type = Model::Team, .join_limit = kJoinLevel});
    });
    list_ = add(ui::newBlueButton("战队列表", {150, 56}), right - 166,
                [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW, kOpen); });
    leave_ = add(ui::newCommonButton("退出战队", {150, 56}), right - 166,
                 [] { ask("你确定退出战队吗？", [] { ProtoManager::send(m_cross_4v4_team_leave_tos{}); }); });
    start_ = add(ui::newRedButton("开始匹配", {150, 56}), right, [this] { start(); });
    cancel_ = add(ui::newCommonButton("取消匹配", {150, 56}), right,
                  [] { ask("确定要取消匹配？", [] { ProtoManager::send(m_cross_4v4_team_cancel_tos{}); }); });
    create_->setName("create"), list_->setName("list"), start_->setName("start");
    clock_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::green}), {inner.center().x - 120, y});
    clock_->setAnchorPoint({0, 0.5f});
}

void CSThreeVsThreeView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::info, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::enterTime, [this] { refreshSoon(); });
    // The signal comes for scores of other types too; only honour is shown here.
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == Model::kHonour) refreshSoon();
    });
    askAnew(scope, [] {
        ProtoManager::send(m_cross_4v4_team_info_tos{});
        ExchangeShopController::askScore(Model::kHonour);
    });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    refresh();
}

// Called before a tab changes; false keeps the old one. Choosing the present tab is refused
// without a word. Being in a real team is checked before searching, so a team member who is also
// searching is told to leave the team first.
bool CSThreeVsThreeView::mayChoose(int mode) const {
    if (mode == modes_->getSelectedIndex()) return false;
    const char* why = mode == Alone && model().own().team_type == Model::Team
                          ? "加入多人战队无法切换单人模式,请先退出多人战队！"
                      : searches() ? "匹配中，无法进行模式切换！"
                                   : nullptr;
    if (why) NotifyOnScreen::add(why);
    return !why;
}

// The leader isn't marked in the member's own data but found by comparing his id with the team's
// owner.
static p_team_role shownAs(const p_cross_member& m, int64_t owner) {
    return {.role_id = m.role_id,
            .role_name = m.role_name,
            .is_leader = m.role_id == owner,
            .level = m.level,
            .category = m.category,
            .sex = m.sex,
            .skin = m.skin};
}

void CSThreeVsThreeView::refresh() {
    const auto& team = model().own();
    // An existing team decides the tab, whatever was chosen before. Without a team the player's
    // choice stays, so both modes can be looked at freely.
    if (model().hasTeam() && modes_->getSelectedIndex() != (team.team_type == Model::Alone ? Alone : Team))
        modes_->onSetButtonSelected(team.team_type == Model::Alone ? Alone : Team);
    const bool isAlone = modes_->getSelectedIndex() == Alone;
    const auto& me = myRole();
    for (size_t i = 0; i < 3; ++i) {
        // The card's parent is the hot area made in the constructor; hiding it takes away the card
        // and its tap together.
        cards_[i]->getParent()->setVisible(!isAlone || i == 1);
        // Solo mode draws the player from his own role data, so the card is filled even before any
        // team exists. In team mode, places beyond the member list are shown as free, and only the
        // owner of an existing team gets the flag for it.
        if (isAlone)
            cards_[i]->show({.role_name = me.base.role_name,
                             .level = me.attr.level,
                             .category = me.attr.category,
                             .sex = me.base.sex,
                             .skin = me.attr.skin});
        else if (i < team.member_list.size()) cards_[i]->show(shownAs(team.member_list[i], team.owner_id));
        else cards_[i]->showFree(int(i) + 1, model().hasTeam() && team.owner_id == me.base.role_id);
    }
    const auto shown = Model::buttons(isAlone, team.team_type, searches());
    create_->setVisible(shown.create), list_->setVisible(shown.list), leave_->setVisible(shown.leave);
    start_->setVisible(shown.start), cancel_->setVisible(shown.cancel);
    // The limit is kJoinLevel: at level 119 these are grey, at 120 they are not. A hidden button
    // gets an empty reason, because others stand at the same place and its text would show there.
    for (UIButton* button : {create_, list_, start_})
        ui::setWhyGrey(*button, me.attr.level < kJoinLevel, button->isVisible() ? kTooYoung : "");
    facts_->setString("今天已挑战:" + std::to_string(model().info.today_times) +
                      "次    荣誉:" + std::to_string(ExchangeShopModel::getInstance().getScoreByType(Model::kHonour)) +
                      "    连胜:" + std::to_string(model().info.lianshen));
    // Sets the clock at once; otherwise it would lag up to a second behind a search that has just
    // begun or ended.
    tick();
}
void CSThreeVsThreeView::tick() {
    // With enterTime 1000, server time 990 shows 10 seconds and 1000 shows 0. At 1001 the text is
    // still held at 0, but the search is cleared, and the observer of enterTime brings a refresh.
    const int64_t left = model().enterTime - GameGlobal().serverTime;
    clock_->setString(searches() ? "进入战场倒计时:" + std::to_string(std::max<int64_t>(0, left)) + "秒" : "");
    if (searches() && left < 0) model().setModel(&Model::enterTime, 0);
}

// A solo player without a team needs a team of one first, so a create request goes out in place of
// the ready request. If he already has one, or the team tab is selected, it is the ready request.
void CSThreeVsThreeView::start() const {
    const bool isAlone = modes_->getSelectedIndex() == Alone;
    if (isAlone && !model().hasTeam()) ProtoManager::send(m_cross_4v4_team_create_tos{.type = Model::Alone});
    else ProtoManager::send(m_cross_4v4_team_ready_tos{});
}

void CSThreeVsThreeView::tapped(size_t slot, Vec2 at) const {
    const auto& team = model().own();
    const int64_t me = myRole().base.role_id;
    if (modes_->getSelectedIndex() == Alone || team.member_list.empty()) return;
    // With two members, slots 0 and 1 are people and slot 2 is free. On a free place the owner
    // gets the invite list and others get a hint.
    if (slot >= team.member_list.size()) {
        if (team.owner_id != me) return NotifyOnScreen::add("你不是队长,无法邀请好友/公会成员加入战队！");
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INVITE_LIST_VIEW, kOpen);
    }
    // Copied, because the menu's listener runs later, when the model's member list may have been
    // replaced.
    const p_cross_member who = team.member_list[slot];
    if (who.role_id == me) return;
    DropDownMenu::Options menu{.names = {"私聊", "查看", "加为好友", "发送邮件"}, .title = who.role_name};
    // This must stay the last name: the listener handles picks 1 to 4 one by one and takes
    // whatever remains as the removal. Only the owner has a fifth entry, so nobody else reaches
    // it.
    if (team.owner_id == me) menu.names.emplace_back("移除战队");
    menu.listener = [who](int picked) {
        const Somebody him{{}, who.role_id, who.role_name};
        if (picked == 1) return Dispatcher::dispatchEvent(EventType::REQUEST_PRIVATE_CHAT, him);
        if (picked == 2) return Dispatcher::dispatchEvent(EventType::REQUEST_LOOKUP_PLAYER, him);
        if (picked == 3) return FriendController::add(who.role_name, who.role_id);
        if (picked == 4)
            return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW,
                                             LetterWindow{{.index = LetterWindow::Write}, who.role_name});
        ask("确定将" + HtmlUtil::plain(who.role_name) + "移除战队吗?",
            [id = who.role_id] { ProtoManager::send(m_cross_4v4_team_kick_tos{.kick_id = id}); });
    };
    ui::showMenuAt(std::move(menu), at);
}

// During a search the window stays open and only a notice appears; its second button does nothing,
// so the search has to be cancelled first.
void CSThreeVsThreeView::onCloseClickedHandler() {
    if (searches()) ask("当前正在匹配中,不能退出，请取消匹配后再退出？", {});
    else BasePanel::onCloseClickedHandler();
}
