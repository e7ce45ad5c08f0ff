// 金币副本, 远古之锤: dungeons beside each other at one door.
#include "gamecore/modules/silverFb/SilverFbView.h"

#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/silverFb/SilverFbModel.h"
#include "gamecore/modules/silverFb/SilverFbMsgView.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// The panel is also opened by this text through Dispatcher::openByName(), so the string must stay
// as the callers write it.
static constexpr Event<OpenClose> OPEN_CLOSE_SILVERFB_VIEW{"OPEN_CLOSE_SILVERFB_VIEW"};

namespace {
// day does more than set the opening day. When it is not 0, the entry condition is the role's
// grade instead of its level, and the best reward comes from the dungeon's config row instead of
// the purity bands.
struct Kind {
    int map;
    const char* title;
    int help, day;  // the server's day from which it opens; 0: the level decides
};
// The index in an opening request picks the row, counted from 1, so the order here is part of what
// callers rely on.
constexpr Kind kKinds[] = {
    {SilverFbModel::kMap, "金币副本", 94, 0}, {640007, "远古之锤", 117, 8}, {640008, "神化套装", 118, 11}};
constexpr int kRebirth = 4;
// Stands in for the monster when the config names none: three crystals, playing their standing
// animation, in front of the map's picture.
void showCrystals(Stage& stage) {
    stage.showLand(SilverFbModel::kMap);
    constexpr std::pair<const char*, Vec2> kCrystals[] = {
        {"crystal_violet", {66, 112}}, {"crystal_red", {204, 122}}, {"crystal_orange", {134, 66}}};
    for (const auto& [kind, at] : kCrystals) {
        Node* crystal = stage.addChild(make<AnimationView>(AnimationManager::TYPE_COLLECT, kind), at);
        static_cast<AnimationView*>(crystal)->startPlay(AnimationManager::ACTION_STAND);
        crystal->setScale(1.4f);
    }
}
// An index outside the table is drawn to its nearest end: 0 gives the first row and 9 the third.
const Kind& kindOf(const OpenClose& how) { return kKinds[std::clamp(how.index, 1, int(std::size(kKinds))) - 1]; }
}  // namespace

SilverFbView::SilverFbView(const OpenClose& how)
    : BasePanel({.style = 2, .title = kindOf(how).title}), map_(kindOf(how).map) {
    Layout layout("SilverFbView");
    const Kind& kind = kindOf(how);
    layout.add(this, ui::newPage({getInner().width, getInner().height}), "back", -2);
    const auto* rules = gameconfig::mapServerVO[map_];
    // Without a config row the required level is 0.
    const int level = rules ? rules->enter_level : 0;
    const auto& role = myRole().attr;
    isReady_ = kind.day ? role.grade >= kRebirth : role.level >= level;
    const MultiLabel::Parts condition{{kind.day ? "进入条件：" : "进入等级："},
                                      {kind.day ? std::to_string(kRebirth) + "转" : std::to_string(level) + "级",
                                       isReady_ ? ui::color::green : ui::color::red}};
    layout.add(this, make<MultiLabel>(condition), "condition", {0, 0.5f});
    // With day 8, the seventh day is still shut and the eighth is open. A merged server does not
    // wait, and an unset isMerge counts as not merged. This comes after the condition label was
    // coloured, so that label can be green while the day still bars the way.
    if (GameUtil::getFewDaysAfterOpenSever() < kind.day && !GameGlobal().isMerge.value_or(false)) {
        isReady_ = false;
        layout.add(
            this, ui::newLabel("开服第" + std::to_string(kind.day) + "天可挑战", {.size = 20, .color = ui::color::red}),
            "day", {0, 0.5f});
    }
    left_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "left", {0, 0.5f});
    const auto* row = gameconfig::everyDayFBVO[map_];
    auto* stage = layout.add(this, make<Stage>(Size{270, 356}), "land", -1);
    // The crystal dungeon and the other two share this place; what stands on it depends on the
    // config row alone.
    if (row && row->monster1) stage->show(row->monster1);
    else showCrystals(*stage);
    const std::string desc = row && !row->desc.empty() ? std::string(row->desc) : "没有副本描述";
    layout.add(this,
               make<HtmlLabel>(
                   desc, HtmlLabel::Options{.width = 300, .fontSize = 20, .color = ui::color::plain, .lineGap = 6}),
               "desc", {0, 1});
    // For the crystals the best reward is the one for a purity of 99, which gives 10 gold bars.
    // The other dungeons show the single award of their config row.
    const std::vector<Reward> best = kind.day && row ? std::vector<Reward>{{row->award_item, row->award_itemNum}}
                                                     : SilverFbModel::getRewardByPurity(99);
    layout.add(this, ui::newLabel("最高奖励", {.size = 20, .color = ui::color::def}), "rewardText", {0, 0.5f});
    layout.add(this, make<RewardRow>(best), "rewards", {0, 0});
    layout.add(this, ui::newHelpButton(kind.help), "helpBtn");
    enter_ = layout.add(this, ui::newRedButton("进入副本"), "enterBtn");
    // The window closes as soon as the request is out; it does not wait for an answer.
    enter_->onClick([this] {
        DungeonController::requestEnterFB(map_);
        onCloseClickedHandler();
    });
}

void SilverFbView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { showLeft(); });
    // Shows the stored count right away. The listener is already in place when the request below
    // goes out, so an update that follows is not missed.
    showLeft();
    DungeonController::requestInfoFBEnterNum();
}
// Joins the two halves of the entry rule: isReady_ was settled once in the constructor, while the
// count may change under an open window. A role that is ready but has 0 entries left still sees a
// grey button.
void SilverFbView::showLeft() {
    const int left = DungeonModel::getInstance().getFBRemainNum(map_);
    left_->setString("剩余次数：" + std::to_string(left) + "次");
    left_->setColor(left > 0 ? ui::color::plain : ui::color::red);
    enter_->setGrey(!isReady_ || left <= 0);
}

MODULE(silverFb) {
    PanelManager::opens<SilverFbView>(OPEN_CLOSE_SILVERFB_VIEW);
    MapPanels::provide<SilverFbMsgView>(SilverFbModel::kMap, SilverFbModel::kMap);
    // This listener belongs to no panel, so totals are kept even when they arrive before the
    // crystal panel is up. Each message replaces the former one whole, and setModel() is the way
    // by which the registered panel hears of it.
    ProtoManager::addListenServer([](const m_copy_silver_fb_toc& m) {
        SilverFbModel::getInstance().setModel(&SilverFbModel::fbInfo, std::optional(m), true);
    });
    // the next visit begins anew
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        // A change that ends on the crystal map itself keeps the totals. The field is emptied
        // directly, not through setModel(); refresh() would return on an empty value anyway.
        if (GameGlobal().map.mapId != SilverFbModel::kMap) SilverFbModel::getInstance().fbInfo.reset();
    });
}
