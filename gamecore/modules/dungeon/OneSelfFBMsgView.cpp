// 个人BOSS: the panel beside them.
#include "gamecore/modules/dungeon/OneSelfFBMsgView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/KillLine.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

namespace {

constexpr int kMonthCardBoss = 650001;  // its reward is taken once
constexpr int kNoReward = 640012;       // the children's valley
// The fields are copyType, hasButtons and hasWaves: kinds 3 and 6 go without buttons, and 10 is
// the one with waves.
constexpr OneSelfFBMsgView::Kind kKinds[] = {{1}, {3, false}, {5}, {6, false}, {7}, {9}, {10, true, true}};
constexpr int kGodStone = 3;  // only tells what to do
constexpr float kPad = -33, kPitch = 25, kPriceLine = 28;

}  // namespace

// Null for a map without a row as well as for a copyType that kKinds doesn't list; the provider at
// the end uses this to decide whether the panel belongs to a map.
const OneSelfFBMsgView::Kind* OneSelfFBMsgView::kindOf(int mapId) {
    const auto* row = gameconfig::everyDayFBVO[mapId];
    for (const Kind& kind : kKinds)
        if (row && kind.copyType == row->copyType) return &kind;
    return nullptr;
}

// Both lookups are dereferenced at once, so the panel may only be made on a map that kindOf
// accepts, which the provider below sees to. Members are set in the order of their declaration,
// and that order matters: kind_ reads row_, and multiple_ reads both.
OneSelfFBMsgView::OneSelfFBMsgView()
    : BossBaseView({.pad = kPad}),
      row_(*gameconfig::everyDayFBVO[GameGlobal().map.mapId]),
      kind_(*kindOf(row_.mapId)),
      multiple_(kind_.hasWaves ? DungeonRules::Multiple{} : DungeonRules::multipleOf(row_)) {
    Layout layout("OneSelfFBMsgView");
    constexpr const char* kPlaces[] = {"target1", "target2", "target3"};
    for (size_t i = 0; i < std::size(targets_); ++i)
        targets_[i] = layout.add(
            getLayer(),
            make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
            kPlaces[i], Vec2{0, 0.5f});
    // One node carries the reward and the buttons, so that refresh can move them together. Left
    // without children, it tells refresh that the panel ends at the last target.
    rest_ = getLayer()->addChild(ui::newNode(kSize));
    if (row_.mapId == kNoReward || kind_.copyType == kGodStone) return;
    addReward();
    if (kind_.hasButtons) addButtons();
}

void OneSelfFBMsgView::addReward() {
    Layout layout("OneSelfFBMsgView");
    const auto* item = gameconfig::itemVO[row_.award_item];
    // Both reward lines take the item's colour; when the item is unknown, only the experience line
    // is added, in green.
    const Color color = item ? ui::goodsColor(item->color) : ui::color::green;
    const auto line = [&](const std::string& text, const char* place) {
        layout.add(rest_, ui::newLabel(text, {.size = 18, .color = color, .stroke = 1.5f}), place, Vec2{0, 0.5f});
    };
    layout.add(rest_, ui::newLabel("奖励：", {.size = 18, .color = ui::color::white, .stroke = 1.5f}), "reward",
               Vec2{0, 0.5f});
    line("经验 x " + std::to_string(row_.award_exp), "exp");
    if (item) line(std::string(item->name) + " x " + std::to_string(row_.award_itemNum), "item");
}

void OneSelfFBMsgView::addButtons() {
    Layout layout("OneSelfFBMsgView");
    const auto button = [&](const char* face, const std::string& text, const char* place, float width) {
        return layout.add(rest_, ui::newCustomButton(ui::facesOf(face), text, 20, {width, 46}), place);
    };
    fetchBtn_ = button("greenBtn", "领取奖励", multiple_.times ? "fetchBtn" : "fetchBtnAlone", 138);
    fetchBtn_->onClick([this] { fetchReward(1); });
    why_ = layout.add(rest_, ui::newLabel("", {.size = 17, .color = ui::color::yellow, .stroke = 1.5f}), "whyAlone",
                      Vec2{0.5f, 0.5f});
    // Without a multiple fetchBtnMul_ and price_ stay null, which is why the other methods test
    // them before use.
    if (!multiple_.times) return;
    fetchBtnMul_ = button("yellowBtn", std::to_string(multiple_.times) + "倍领取", "fetchBtnMul", 138);
    fetchBtnMul_->onClick([this] { claimMultiple(); });
    price_ = layout.add(rest_, ui::newLabel("", {.size = 17, .color = ui::color::pink, .stroke = 1.5f}), "price",
                        Vec2{0.5f, 0.5f});
}

void OneSelfFBMsgView::onEnter() {
    BossBaseView::onEnter();
    DungeonModel::getInstance().registerModelChanged(scope, &DungeonModel::run, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { showPrice(); });
    if (kind_.hasWaves)
        Dispatcher::addEventListener(scope, EventType::NEXT_WAVE_BOSS, [this](const m_copy_next_wave_toc& m) {
            if (m.secs) return;          // its boss is announced
            constexpr int kWarning = 3;  // seconds
            // The notices come after 0, 1 and 2 seconds and read 3, 2 and 1.
            for (int left = kWarning; left > 0; --left)
                TimerManager::after(scope, float(kWarning - left),
                                    [left] { NotifyOnScreen::add("下一波的怪物来袭:" + std::to_string(left)); });
        });
    // The run may have been told before the panel opened, so the first state is drawn here without
    // waiting for a change.
    showPrice();
    refresh();
}

/// A kill changes its own line only.
void OneSelfFBMsgView::refresh() {
    const DungeonModel::Run& run = DungeonModel::getInstance().run;
    if (run.mapId != row_.mapId) return;  // nothing was told about this one yet
    std::vector<std::string> lines;
    if (kind_.hasWaves)
        lines.push_back("波数：当前第" + std::to_string(run.wave) + "波 (" + std::to_string(run.wave) + "/" +
                        std::to_string(run.waves) + ")");
    for (const KillTarget& target : run.targets) lines.push_back(killLine("击杀", target));
    // No line still reserves the room of one, and five are cut to the three labels there are. The
    // resize below then fills up with empty strings, which clear labels no longer needed.
    const size_t shown = std::clamp<size_t>(lines.size(), 1, std::size(targets_));
    lines.resize(std::size(targets_));
    for (size_t i = 0; i < lines.size(); ++i)
        if (targets_[i]->getString() != lines[i]) targets_[i]->setString(lines[i]);
    // With one line shown this is 25 * (3 - 1) = 50: rest_ moves up by 50 and the panel gets as
    // much shorter.
    const float unused = kPitch * float(std::size(targets_) - shown);  // few targets hide less of the map
    rest_->setPosition(0, unused);
    const bool mayFetch = !run.isRewarded && run.isCleared();
    if (price_) price_->setVisible(mayFetch);  // beside the reason it would read as a reward
    if (why_) why_->setString(mayFetch ? "" : run.isRewarded ? "已领取" : "通关后可领");
    constexpr float kBelowLine = 18;  // where nothing is to be had, the panel ends below the last target
    // With a reward the height is kSize.height - 33 - unused, less another 28 when neither a price
    // nor a reason needs its line: one target and no buttons give kSize.height - 111. Without a
    // reward it is measured from the lowest label in use.
    setBackgroundHeight(rest_->getChildren().empty()
                            ? kSize.height - kHead - targets_[shown - 1]->getPosition().y + kBelowLine
                            : kSize.height + kPad - unused - (price_ || (why_ && !mayFetch) ? 0 : kPriceLine));
    for (UIButton* button : {fetchBtn_, fetchBtnMul_})
        if (button) button->setGrey(!mayFetch);
    showGuide();
}

// Called on entering and again when the VIP level changes, since the level decides between the
// hint and the price.
void OneSelfFBMsgView::showPrice() {
    if (price_)
        price_->setString(myRole().attr.super_vip_level <= 0 ? "VIP1可领取多倍"
                                                             : std::to_string(multiple_.gold) + "元宝(优先绑定元宝)");
}

// Puts the guide on one button at most. The multiple is preferred when the player is a VIP and
// both sorts of gold together cover it: 30 and 70 are enough for a price of 100.
void OneSelfFBMsgView::showGuide() {
    const DungeonModel::Run& run = DungeonModel::getInstance().run;
    const auto& role = myRole().attr;
    const bool mayPay = role.super_vip_level > 0 && role.gold + role.gold_bind >= multiple_.gold;
    UIButton* best = fetchBtnMul_ && mayPay ? fetchBtnMul_ : fetchBtn_;
    // This comes before the returns below, so that a guide also goes away once the reward is taken
    // or the other button has become the better one.
    for (UIButton* button : {fetchBtn_, fetchBtnMul_})
        if (button && (button != best || run.isRewarded || !run.isCleared()))
            SystemGuideModule::removeGuideOnViewChild(button);
    if (run.isRewarded || !run.isCleared()) return;
    if (row_.mapId == kNoReward || kind_.copyType == kGodStone) return;
    if (DungeonModel::isJinjieFB(row_.mapId)) return;  // a card with the same choice lies over this panel
    // Kinds without buttons open the window instead. `best` is null for them, so this return has
    // to stay ahead of the lines that use it.
    if (!kind_.hasButtons) {
        DungeonReward reward;
        reward.mapId = row_.mapId;
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, reward);
    }
    // A plain claim and the month card boss read 点击领奖; otherwise the multiple is named, as in
    // 点击3倍领取 for 3.
    const bool once = best == fetchBtn_ || row_.mapId == kMonthCardBoss;
    // A refresh can lead here again while the reward waits; a tip that already hangs on the button
    // is left as it is.
    if (best->getChildByName("guideTip")) return;
    SystemGuideModule::addGuideOnViewChild(
        best, {.text = once ? "点击领奖" : "点击" + std::to_string(multiple_.times) + "倍领取",
               .dir = fetchBtnMul_ && best == fetchBtn_ ? GuideTip::Dir::BelowLeft : GuideTip::Dir::Right,
               .levelCheck = false,
               .waits = PlayerGuideModule::hasLoot});
}

void OneSelfFBMsgView::claimMultiple() {
    // A VIP's tap goes through the same checks as the plain claim; others are offered the recharge
    // and no request is sent.
    if (myRole().attr.super_vip_level > 0) return fetchReward(multiple_.times);
    const auto recharge = [] { openRecharge(); };
    ui::createAlertView({.btns = {{}, {"成为VIP", recharge}},
                         .text = "充值6元即可成为VIP1，可以领取多倍奖励！是否升级VIP？",
                         .alertTag = "goToBeVIP0",
                         .silence = AlertView::Silence::Ignore});
}

// Tells the reason when nothing can be claimed. The map is compared too, because the model holds a
// single run, which may still describe another dungeon.
void OneSelfFBMsgView::fetchReward(int times) {
    const DungeonModel::Run& run = DungeonModel::getInstance().run;
    if (run.isRewarded) return NotifyOnScreen::add("已领取奖励");
    if (run.mapId != row_.mapId || !run.isCleared())
        return NotifyOnScreen::add(kind_.hasWaves ? "请先通关副本" : "当前任务未完成，奖励不可领取。");
    DungeonController::requestReward(times);
}

MODULE(soloDungeon) {
    MapPanels::provide([](int map) { return OneSelfFBMsgView::kindOf(map) != nullptr; },
                       [] { return make<OneSelfFBMsgView>(); });
}
