/*
 * Two windows for one dungeon: the first enters it, sweeps it or leads to the reward, the second
 * claims the experience. Both draw from TDBossFBModel::info, and the first clears it on entering
 * and asks again. When the answer shows experience unclaimed, the claim window is pushed on top,
 * and until it is claimed neither entering nor sweeping goes through. Requests go to the server
 * from here, while the replies are written to the model elsewhere and come back as model changes.
 */
#include "gamecore/modules/tdBossFB/TDBossFBEntryView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/tdFb.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/baiFu/BaiFuEvents.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr int kMap = TDBossFBModel::kMap;

static TDBossFBModel& model() { return TDBossFBModel::getInstance(); }
static int entryLevel() { return gameconfig::mapServerVO[kMap]->enter_level; }

TDBossFBEntryView::TDBossFBEntryView() : BasePanel({.style = 2, .size = {740, 440}, .title = "古域台"}) {
    Layout layout("TDBossFBEntryView");
    layout.add(this, ui::newPage({getInner().width, 284}), "back", -2);
    // The level is compared once, as the window is built, so this line keeps its colour while the
    // window is open.
    const MultiLabel::Parts condition{
        {"进入等级："},
        {std::to_string(entryLevel()) + "级", myRole().attr.level >= entryLevel() ? ui::color::green : ui::color::red}};
    layout.add(this, make<MultiLabel>(condition), "condition", {0, 0.5f});
    left_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "left", {0, 0.5f});
    layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"时间限制："}, {"6分半钟", ui::color::green}}), "time",
               {0, 0.5f});
    layout.add(this, make<Stage>(Size{276, 264}), "land", -1)->showLand(kMap);
    addRules(TDBossFBModel::rule().desc, layout.at("desc"));
    // Keeps the buttons in the order they are added, and refresh() reaches them by index: 0
    // claims, 1 sweeps, 2 enters. A new button belongs at the end.
    const auto add = [&](Owned<UIButton> button, const char* place, std::function<void()> click) {
        buttons_.push_back(layout.add(this, std::move(button), place));
        buttons_.back()->onClick(std::move(click));
        buttons_.back()->setCoolingTime(1);  // the second of two taps would pay again
    };
    add(ui::newGreenButton("领取奖励"), "fetechExpBtn", [] {
        if (model().getGotExp() > 0) PanelManager::pushAnew(make<TDBossFBClaimView>());
        else NotifyOnScreen::add("当前没有可领取的经验");
    });
    add(ui::newBlueButton("扫荡副本"), "employ_btn", [this] { sweep(); });
    add(ui::newRedButton("进入副本"), "enterBtn", [this] { enter(); });
}

/// Each begins with a mark, which its further lines leave free.
void TDBossFBEntryView::addRules(std::string_view rules, Vec2 at) {
    constexpr std::string_view kBreak = "<br/>", kMark = "◆";
    while (!rules.empty()) {
        // After the last break find() gives npos, which min() cuts to the rest of the text, so the
        // last rule needs no break behind it.
        const size_t end = std::min(rules.find(kBreak), rules.size());
        std::string_view rule = rules.substr(0, end);
        // Steps over the rule and its break but not past the end, which remove_prefix() doesn't
        // allow. For ten bytes left and no break, end is 10, and 10 + 5 is cut back to 10.
        rules.remove_prefix(std::min(end + kBreak.size(), rules.size()));
        // The mark is drawn as a label of its own to the left, so it is taken out of the text; a
        // rule without one is given it all the same.
        if (rule.starts_with(kMark)) rule.remove_prefix(kMark.size());
        const HtmlLabel::Options style{.width = 400, .fontSize = 18, .lineGap = 4};
        addChild(ui::newLabel(std::string(kMark), {.size = 14, .color = ui::color::gold}), at + Vec2{8, -12});
        Node* text = addChild(make<HtmlLabel>(std::string(rule), style), at + Vec2{20, 0});
        // Held at its top left, so that longer text grows downwards. The next rule starts below
        // its height and a gap of 20: after 44 of text, 64 lower.
        text->setAnchorPoint({0, 1});
        at.y -= text->getContentSize().height + 20;
    }
}

void TDBossFBEntryView::onEnter() {
    BasePanel::onEnter();
    model().info.reset();  // asked anew: until the answer nothing can be pressed
    // The claim window comes up by itself when there is something to claim. The check for an open
    // one matters because info can change again while it stands there, and a second would be
    // stacked on it.
    model().registerModelChanged(scope, &TDBossFBModel::info, [this] {
        refresh();
        if (model().getGotExp() > 0 && !PanelManager::getView<TDBossFBClaimView>())
            PanelManager::push(make<TDBossFBClaimView>());
    });
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refresh(); });
    // A sweep's reward isn't read from its own reply: info is asked for again, and that answer
    // opens the claim window through the listener above.
    Dispatcher::addEventListener(scope, EventType::M_COPY_SWEEP_TOC, [](int map) {
        if (map == kMap) ProtoManager::send(m_td_info_tos{.map_id = kMap});
    });
    // Drawn with info still empty, which disables the buttons; the requests follow last, when the
    // listeners are in place.
    refresh();
    askAnew(scope, [] {
        DungeonController::requestInfoFBEnterNum();
        ProtoManager::send(m_td_info_tos{.map_id = kMap});
    });
}

// Runs for a change of info and for a change in the turns left, as the two arrive separately.
// Being enabled hangs on info alone, while the grey look tells whether there is a turn left and
// the level is reached.
void TDBossFBEntryView::refresh() {
    const int left = DungeonModel::getInstance().getFBRemainNum(kMap);
    left_->setString("剩余次数：" + std::to_string(left) + "次");
    left_->setColor(left > 0 ? ui::color::plain : ui::color::red);
    for (UIButton* button : buttons_) button->enable(model().info.has_value());
    const bool mayFight = left > 0 && myRole().attr.level >= entryLevel();
    ui::setWhyGrey(*buttons_[0], model().getGotExp() <= 0, "暂无经验可领");
    buttons_[1]->setGrey(!mayFight);
    buttons_[2]->setGrey(!mayFight);
}

// Not a plain question: when it answers true it has also put a notice on the screen. Call it for
// something the player did, not while drawing.
bool TDBossFBEntryView::isHaveCanFecthExp() const {
    if (model().getGotExp() <= 0) return false;
    NotifyOnScreen::add("你当前还有未领取的奖励，请先领取！");
    return true;
}

// Unclaimed experience stops this before the level is looked at. The base class is called by name
// to close, which goes round this window's own handler and its reminder.
void TDBossFBEntryView::enter() {
    if (isHaveCanFecthExp()) return;
    if (myRole().attr.level < entryLevel())
        return NotifyOnScreen::add("等级达到" + std::to_string(entryLevel()) + "级后才可以进入古域台");
    DungeonController::requestEnterFB(kMap);
    BasePanel::onCloseClickedHandler();
}

void TDBossFBEntryView::sweep() {
    if (isHaveCanFecthExp()) return;
    if (myRole().attr.level < entryLevel())
        return NotifyOnScreen::add(std::to_string(entryLevel()) + "级之后才可以扫荡此副本");
    const auto& row = *gameconfig::everyDayFBVO[kMap];
    // A feast changes both the price in the question and the line about the fivefold reward, so
    // the two must be read from the same answer.
    const bool isFeast = DungeonModel::isHaveCeleBrationActivity();
    // Nothing is spent before the second button is pressed; the first has no action.
    ui::createAlertView(
        {.btns = {{}, {"", [] { DungeonController::requestSweepReward(kMap, false); }}},
         .text = "确定花费" + std::to_string(isFeast ? row.jieri_weituo_gold : row.weituo_gold) +
                 "个元宝扫荡古域台副本吗？(优先绑定元宝)" +
                 (isFeast ? "<br/><font color=\"#ff7562\" size=\"24\">（庆典活动期间，可获5倍奖励）</font>" : ""),
         .alertTag = "employBtn",
         .silence = AlertView::Silence::Ignore});
}

/// Reminds once of what waits; nobody is locked in.
void TDBossFBEntryView::onCloseClickedHandler() {
    // The exchange comes first, so the reminder is used up by the first attempt. With experience
    // waiting, that attempt shows the notice and the window stays; the next one closes it.
    if (!std::exchange(isReminded_, true) && isHaveCanFecthExp()) return;
    BasePanel::onCloseClickedHandler();
}

TDBossFBClaimView::TDBossFBClaimView() : BasePanel({.style = 4, .size = {560, 362}, .title = "领取经验"}) {
    Layout layout("TDBossFBClaimView");
    constexpr int kExperience = 22800100;
    layout.add(this, make<Stage>(Size{520, 190}, Stage::Hall::Empty), "land", -2)->showLand(kMap);
    // Cuts the rays off at 512 by 182, just inside the picture of 520 by 190, which they would
    // otherwise spill over.
    Node* light = layout.add(this, make<ClipNode>(Size{512, 182}), "land", {0.5f, 0.5f}, -2);
    light->addChild(ui::newLayer(light->getContentSize(), {12, 4, 0, 130}));
    // The rays are placed in the clip's own coordinates, whose centre (256, 91) lies on "land". An
    // item 10 to the right of "land" and 20 above it puts them at (266, 111), right behind the
    // item.
    light->addChild(ui::newRays(), light->getBox().center() + layout.at("item") - layout.at("land"));
    layout.add(this, ui::newGoodsItem(kExperience, 1, 1.2f), "item", {0.5f, 0.5f});
    layout.add(this, ui::new9Spr("#common/nameband.png", {500, 44}), "exp", -1);
    exp_ =
        layout.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 22, .color = ui::color::def, .stroke = 1}),
                   "exp", {0.5f, 0.5f});
    const auto& rule = TDBossFBModel::rule();
    // One better offer stands beside the plain one, and the first that fits wins: 8 times for 500
    // gold, then 5 times for mult3 in a celebration, else 3 times for mult2. With both events
    // running it is the 8 times. It is chosen at building and stays for as long as the window
    // does.
    const ClaimButtons::Offer more = isBaiFuOpen() ? ClaimButtons::Offer{.times = 8, .gold = 500}
                                     : DungeonModel::isHaveCeleBrationActivity()
                                         ? ClaimButtons::Offer{.times = 5, .gold = rule.mult3}
                                         : ClaimButtons::Offer{.times = 3, .gold = rule.mult2};
    // The claim is merely sent, with the chosen multiple. The window stays until the controller's
    // td_exp() gets the answer and pops it.
    layout.add(this,
               make<ClaimButtons>(ClaimButtons::Options{
                   .offers = {{}, more},
                   .claim = [](int times) { ProtoManager::send(m_td_exp_tos{.map_id = kMap, .mult = times}); }}),
               "claims");
}
void TDBossFBClaimView::onEnter() {
    BasePanel::onEnter();
    // The sum can change while the window is open, so it is drawn again on a change as well as on
    // entering.
    model().registerModelChanged(scope, &TDBossFBModel::info, [this] { refresh(); });
    refresh();
}
void TDBossFBClaimView::refresh() {
    exp_->setString("你当前未领取的储备经验:" +
                    HtmlUtil::font(std::to_string(model().getGotExp()), ui::color::green, 22));
}
