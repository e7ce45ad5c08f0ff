/*
 * Draws the guardian's three windows: his state and growth, the donation, and the end of his
 * fight. The main window paints from GuidePsModel::info and the tables by level, again whenever
 * that info changes. Its buttons either open the donation window or ask the server to begin the
 * fight. Nothing here changes the model; a request goes out, and the answer comes back through the
 * controller.
 */
#include "gamecore/modules/guidePs/GuidePsView.h"

#include "gameconfig/family_defensor_attr.h"
#include "gameconfig/family_defensor_kv.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/guidePs/GuidePsEvents.h"
#include "gamecore/modules/guidePs/GuidePsModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

static GuidePsModel& model() { return GuidePsModel::getInstance(); }

// The right to decide is checked before the question is put, so nobody confirms something he may
// not do. The first button of the alert has no action of its own; the second sends the request and
// closes this window, since the fight takes place on another map.
static void activate() {
    if (!FamilyModel::getInstance().mayDecide()) return NotifyOnScreen::add("只有会长、副会长才可以进行激活操作!");
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [] {
                                           ProtoManager::send(m_family_defensor_active_tos{});
                                           Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_PS_VIEW, kClose);
                                       }}},
                         .text = "是否进入副本挑战守护神?"});
}

GuidePsView::GuidePsView() : BasePanel({.title = "行会守护神"}) {
    const Rect inner = getInner();
    constexpr float kLeft = 384;
    addChild(ui::newPage({kLeft, inner.height}), {inner.x + kLeft / 2, inner.center().y}, -3);
    // What the left page and a gap of 6 leave over belongs to the growth panel.
    const float right = inner.width - kLeft - 6;
    guardian_ = layout_.add(this, make<Stage>(Size{360, 380}), "guardian", -2);
    level_ = layout_.add(
        this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "level");
    // Lies above the guardian, 2 against -2, so the sign stays readable over his figure.
    asleep_ = layout_.add(this, ui::newLayer({356, 38}, {10, 5, 3, 190}), "asleep", {0.5f, 0.5f}, 2);
    asleep_->addChild(ui::newSpr("#guidePs/wjh.png"), asleep_->getBox().center())->setScale(0.6f);
    value_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::green}), "value");
    layout_.add(this, ui::newLabel("庇护值可通过捐献金币获得", {.size = 18, .color = ui::color::plain}), "hint");
    // Buttons are counted from 1 in the order given here: 1 donates, 2 activates. refresh() relies
    // on these numbers.
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{
            .size = {right, inner.height},
            .buttons = {{"捐  献", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DONATE_TIPS_VIEW, kOpen); }},
                        {"激  活", activate}},
            .top = "当前已达最高守护等级"}),
        "step");
    step_->getButton(2)->changeBtnImg(ui::facesOf("redBtn"));  // while it sleeps, nothing else matters
    addChild(ui::newHelpButton(137), {inner.right(), inner.top()}, 4);
}

void GuidePsView::onEnter() {
    BasePanel::onEnter();
    // Changes of the info are painted through refreshSoon(), while entering paints at once below,
    // so the window is filled before any answer has come.
    model().registerModelChanged(scope, &GuidePsModel::info, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_family_defensor_info_tos{}); });
    refresh();
}

// Can run any number of times: it sets every state anew, for the sleeping and the waking guardian
// alike, and takes away the words left by the run before.
void GuidePsView::refresh() {
    using Row = family_defensor_attrRow;
    // Before the first answer a default info stands in, so the rest needs no check for an empty
    // one.
    const m_family_defensor_info_toc info = model().info.value_or(m_family_defensor_info_toc{});
    // The second row is what the next level gives; at the top there is none, and its pointer is
    // null.
    const Row *now = gameconfig::family_defensor_attr[info.level],
              *then = gameconfig::family_defensor_attr[info.level + 1];
    // A level without a row leaves the window as it was.
    if (!now) return;
    // The category picks one of three attack columns by category - 1, so it is held between 1 and
    // 3: a 0 becomes 1 and reads the first column instead of one before the array.
    const int category = std::clamp(myRole().attr.category, 1, 3);
    guardian_->show(gameconfig::family_defensor_kv[1]->boss_id);
    guardian_->furnish("#role/stage.png");  // he has no lair: he lives with the guild
    guardian_->setVeiled(!info.is_active);
    // Unlike the veil, this sign waits until the server has told something; not knowing is not the
    // same as sleeping.
    asleep_->setVisible(model().info && !info.is_active);
    level_->setString(std::to_string(info.level) + "级守护神");
    value_->setString("当前庇护值: " + std::to_string(info.current_value));
    // Takes a pointer to a column, so one lambda reads any value from both rows. At the top the
    // present row serves twice and the value is shown without growth.
    const auto both = [&](const char* what, int32_t Row::*column) {
        return GrowthStep::Attribute(what, now->*column, (then ? then : now)->*column);
    };
    // The same for values that are a demand and not a gain.
    const auto asked = [&](const char* what, int32_t Row::*column) {
        return GrowthStep::Attribute::burden(what, now->*column, (then ? then : now)->*column);
    };
    constexpr int32_t Row::*kAttacks[] = {&Row::attack, &Row::magic, &Row::daoshi};
    constexpr const char* kNames[] = {"攻击：", "魔法：", "道攻："};
    step_->show(
        {.now = std::to_string(info.level) + "级",
         .next = then ? std::to_string(then->level) + "级" : "",
         .attributes = {both(kNames[category - 1], kAttacks[category - 1]), both("伤害：", &Row::amplify),
                        both("免伤：", &Row::immune), both("战斗力：", &Row::power),
                        asked("庇护值达到：", &Row::need_value), asked("每日消耗庇护：", &Row::day_consumes_value)},
         .isTop = !then});
    // A sleeping guardian takes no coins, so donating is grey and dead while activating is on
    // offer; once he is awake the second button vanishes.
    step_->getButton(1)->setGrey(!info.is_active);
    step_->getButton(1)->enable(info.is_active);
    step_->getButton(2)->setVisibleEnable(!info.is_active);
    UIButton* donate = step_->getButton(1);
    // Alone, the button stands in the middle; beside the other it moves to a quarter of the width.
    // This comes before the words below are placed, for they read its position.
    donate->setPosition(step_->getContentSize().width * (info.is_active ? 0.5f : 0.25f), donate->getPosition().y);
    // Without this each refresh would lay new words over the old. The pointer is cleared in the
    // same step, so it never points to a removed node.
    if (why_) std::exchange(why_, nullptr)->removeSelf();
    if (info.is_active) return;
    constexpr float kAbove = 42;
    // One node holds both texts, so a single removal takes them away together. It hangs in step_,
    // in whose coordinates the buttons give their positions.
    why_ = step_->addChild(ui::newNode({}));
    const auto say = [&](const char* words, const UIButton& button, Color color) {
        why_->addChild(ui::newLabel(words, {.size = 18, .color = color}), button.getPosition() + Vec2{0, kAbove})
            ->setAnchorPoint({0.5f, 0.5f});
    };
    say("激活后可捐献", *donate, ui::color::plain);
    say("免费，战胜守护神即激活", *step_->getButton(2), ui::color::green);
}

DonateTipsView::DonateTipsView() : BasePanel({.style = 3, .size = {501, 300}, .title = "捐 献", .isQuestion = true}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    addChild(ui::newInLight("#asked/coins.png"), {inner.x + 84, inner.top() - 82});
    float x = inner.center().x + 72;
    addChild(ui::newLabel("捐献金币：", {.size = 22, .color = ui::color::def}), {x - 116, inner.top() - 56});
    // Nine characters stay well within the twelve digits that whyNot() accepts.
    box_ = addChild(ui::newEditBox({.size = {150, 46}, .placeholder = "输入数量", .maxLength = 9}),
                    {x + 10, inner.top() - 56});
    box_->setName("box");
    // The player types units of ten thousand, not coins: 5 means 50000. This label, the rate below
    // and GuidePsModel::kUnit all state the same measure.
    addChild(ui::newLabel("万", {.size = 22, .color = ui::color::def}), {x + 106, inner.top() - 56});
    addChild(ui::newLabel("1万金币  =  1庇护值", {.size = 20, .color = ui::color::plain}), {x, inner.top() - 112});
    x = inner.center().x;
    addChild(ui::newCommonButton("取 消"), {x - 92, inner.y + 44})->onClick([this] { onCloseClickedHandler(); });
    addChild(ui::newRedButton("确 定"), {x + 92, inner.y + 44})->onClick([this] { donate(); });
}

// Checks the purses here to spare a vain request. After a refusal the window stays open with an
// empty box for another try; after sending it closes without waiting, and the controller tells of
// the success.
void DonateTipsView::donate() {
    const std::string typed = box_->getString();
    if (const std::string why = GuidePsModel::whyNot(typed, myRole().attr.silver, myRole().attr.silver_bind);
        !why.empty()) {
        box_->setString("");
        return NotifyOnScreen::add(why);
    }
    // Units are sent as typed, not multiplied into coins.
    ProtoManager::send(m_family_defensor_donate_tos{.value = std::atoll(typed.c_str())});
    onCloseClickedHandler();
}

// The window is 510 high after a victory, to make room for the guardian's figure, and 280 after a
// defeat, where the words stand near the middle.
GuidePsFinishView::GuidePsFinishView(const GuardianResult& result)
    : BasePanel({.style = 4, .size = {501, result.isActive ? 510.f : 280.f}, .isQuestion = true}) {
    PanelManager::standsInTheMiddle(*this);
    const Size size = getContentSize();
    ui::addOutcome(*this, result.isActive, !result.isActive);
    constexpr float kWords = 126;
    // The figure's place is measured from that of the words, so both move together when kWords
    // changes.
    if (result.isActive)  // who serves them from now on
        addChild(make<Stage>(Size{440, 310}, Stage::Hall::Yes), {size.width / 2, kWords + 178})
            ->show(gameconfig::family_defensor_kv[1]->boss_id);
    addChild(ui::newLabel(result.isActive ? "挑战成功，激活行会守护神！" : "挑战失败，请提高战力再战！",
                          {.size = 24, .color = result.isActive ? ui::color::green : ui::color::red}),
             {size.width / 2, result.isActive ? kWords : size.height / 2 + 4});
    addChild(ui::newRedButton("确 定"), {size.width / 2, 56})->onClick([this] { onCloseClickedHandler(); });
}
