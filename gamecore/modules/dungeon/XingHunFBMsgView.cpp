// 星魂: the panel of their dungeon.
#include "gamecore/modules/dungeon/XingHunFBMsgView.h"

#include "engine/base/Singleton.h"
#include "gameconfig/xinghunFB_monster.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/BossFloors.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/KillLine.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kUntilExit = 30;  // seconds

/// The one told last: a floor's may be told before its panel is there.
struct Last {
    p_dabao_boss boss;
};

// Takes the first row of this map whose bounds hold the hero's grade, both ends included: with
// jingjie1 = 2 and jingjie2 = 4, grades 2, 3 and 4 fit. Null when no row does, and whoever uses
// floor_ has to reckon with that.
const xinghunFB_monsterRow* floorHere() {
    const int grade = myRole().attr.grade;
    for (const auto* row : gameconfig::xinghunFB_monster[GameGlobal().map.mapId])
        if (row->jingjie1 <= grade && grade <= row->jingjie2) return row;
    return nullptr;
}
bool isLast(const xinghunFB_monsterRow& floor) {
    // Compares the floor's number with the count of keys in the table: with 10 keys, a floor whose
    // mission is 10 or higher is the last. A map added to the table therefore moves the end.
    return floor.mission >= int(gameconfig::xinghunFB_monster.keys().size());
}

}  // namespace

// floor_ is const and chosen once here, so a grade gained while the panel is open doesn't switch
// the floor.
XingHunFBMsgView::XingHunFBMsgView() : BossBaseView({.pad = -52, .clock = "副本时间："}), floor_(floorHere()) {
    Layout layout("XingHunFBMsgView");
    const auto line = [&](const std::string& text, const char* place, Color color) {
        layout.add(getLayer(), ui::newLabel(text, {.size = 19, .color = color, .stroke = 1.5f}), place, {0, 0.5f});
    };
    line("当前关数：" + std::to_string(floor_ ? floor_->mission : 1), "floor", ui::color::white);
    const auto text = [&](const char* place, float width, Vec2 anchor) {
        return layout.add(
            getLayer(),
            make<HtmlLabel>(
                "", HtmlLabel::Options{.width = width, .fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
            place, anchor);
    };
    target_ = text("target", 0, {0, 0.5f});
    line("成功击杀BOSS可进入下一关", "rule", ui::color::green);
    line("通关要点说明：", "hintTitle", ui::color::gold);
    text("hint", 280, {0, 1})->setString(floor_ ? std::string(floor_->explain) : "");
    nextBtn_ = layout.add(getLayer(), ui::newGreenButton("下一关", {124, 46}), "nextBtn");
    nextBtn_->setCoolingTime(1);
    // Stays grey until updateMonster hears of the kill; next() tests the state again for itself
    // and says why it doesn't go on.
    nextBtn_->setGrey(true);
    nextBtn_->onClick([this] { next(); });
}

void XingHunFBMsgView::onEnter() {
    BossBaseView::onEnter();
    if (!floor_) return;
    target_->setString(killLine("击杀：", {floor_->monster, 1}));
    Dispatcher::addEventListener(scope, EventType::M_DABAO_FB_BOSS_UPDATE_TOC,
                                 [this](const p_dabao_boss& boss) { updateMonster(boss); });
    const p_dabao_boss& last = singleton<Last>().boss;
    // The note may still be about the floor before, since going from one floor to the next doesn't
    // clear it; so its typeid_ has to match this floor's monster.
    if (last.typeid_ == floor_->monster) updateMonster(last);
}

void XingHunFBMsgView::updateMonster(const p_dabao_boss& boss) {
    isFallen_ = boss.state == BossFloor::Returns;
    target_->setString(killLine("击杀：", {boss.typeid_, 1, isFallen_}));
    // floor_ can't be null here: without one, onEnter returns before it connects or calls this
    // method.
    const bool leadsOn = isFallen_ && !isLast(*floor_);
    nextBtn_->setGrey(!leadsOn);
    if (!leadsOn) SystemGuideModule::removeGuideOnViewChild(nextBtn_);
    else
        SystemGuideModule::addGuideOnViewChild(nextBtn_, {.text = "前往下一关",
                                                          .dir = GuideTip::Dir::BelowRight,
                                                          .levelCheck = false,
                                                          .waits = PlayerGuideModule::hasLoot});
    // No next floor follows the last one, so the kill starts the way out, with kUntilExit seconds
    // to go.
    if (isFallen_ && !leadsOn) exit_.leaveIn(kUntilExit);
}

void XingHunFBMsgView::next() {
    // Tested before the kill, so that on the last floor no request goes out even when the boss has
    // fallen.
    if (floor_ && isLast(*floor_)) NotifyOnScreen::add("已经是最后一关");
    else if (!isFallen_) NotifyOnScreen::add("击杀本关BOSS后方可前往下一关");
    else ProtoManager::send(m_xinghun_fb_next_tos{});
}

MODULE(starSouls) {
    static const auto isFloor = [](int map) { return gameconfig::xinghunFB_monster[map].size() > 0; };
    // Bound to no scope, unlike the panel's own listener, so the news is kept also while no panel
    // exists.
    Dispatcher::addEventListener(EventType::M_DABAO_FB_BOSS_UPDATE_TOC,
                                 [](const p_dabao_boss& boss) { singleton<Last>().boss = boss; });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {  // the next visit begins anew
        if (!isFloor(GameGlobal().map.mapId)) singleton<Last>().boss = {};
    });
    MapPanels::provide(isFloor, [] { return make<XingHunFBMsgView>(); });
}
