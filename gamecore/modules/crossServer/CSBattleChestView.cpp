#include "gamecore/modules/crossServer/CSBattleChestView.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossServer/BattleChestModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using Model = BattleChestModel;
static Model& model() { return Model::getInstance(); }
static const crossCollectRow& rules() { return *gameconfig::crossCollect[1]; }

const IdCount* BattleChestModel::nearest(int typeId, int x, int y) const {
    if (camp != 1 && camp != 2) return nullptr;
    const bool isIron = typeId == rules().box_type_id;
    const auto& places = isIron ? (camp == 1 ? rules().collect_point1 : rules().collect_point2)
                                : (camp == 1 ? rules().copper_collect_point1 : rules().copper_collect_point2);
    const IdCount* best = nullptr;
    const auto distance = [&](const IdCount& at) { return std::max(std::abs(at.id - x), std::abs(int(at.count) - y)); };
    for (const IdCount& place : places)
        if (!best || distance(place) <= distance(*best)) best = &place;
    return best;
}

static void startFindCollect(int typeId) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const Tile at = me ? me->gridPosition() : Tile{};
    const IdCount* place = me ? model().nearest(typeId, at.x, at.y) : nullptr;
    if (place) SkillModule::mapMove(Model::kMap, place->id, int(place->count), [typeId] { Fight::gather(typeId); });
}

CSBattleChestView::CSBattleChestView() : BossBaseView({.title = "", .clock = "副本剩余时间:"}) {
    getLayer()
        ->addChild(ui::newCaption("宝箱争夺战", 24), Vec2{kSize.width / 2 - 10, kSize.height - kHead / 2})
        ->setAnchorPoint({0.5f, 0.5f});
    float y = kSize.height - kHead - 46;
    const auto line = [&](const char* caption, Color colour, float x = 14) {
        auto* made = getLayer()->addChild(make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::white}, {"", colour}},
                                                           MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}),
                                          {x, y});
        made->setAnchorPoint({0, 0.5f});
        y -= 30;
        return made;
    };
    boss_ = line("BOSS刷新时间:", ui::color::red);
    box_ = line("铁宝箱刷新时间:", ui::color::green);
    addWay("铁宝箱", rules().box_type_id, y);
    iron_ = line("已采集:", ui::color::green, 100);
    addWay("铜宝箱", rules().copper_box_type_id, y);
    copper_ = line("已采集:", ui::color::green, 100);
    setBackgroundHeight(kSize.height - kHead - y - 8);
}
void CSBattleChestView::addWay(const char* name, int typeId, float y) {
    getLayer()
        ->addChild(
            make<LblBtnLineView>(LblBtnLineView::Options{
                .text = name, .fontSize = 21, .stroke = true, .onClick = [typeId] { startFindCollect(typeId); }}),
            {14, y})
        ->setAnchorPoint({0, 0.5f});
}

void CSBattleChestView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &Model::taken, [this] { refresh(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_collect_info_tos{}); });
    refresh();
    tick();
}
void CSBattleChestView::refresh() {
    iron_->setString(std::to_string(model().taken.num2) + "/" + std::to_string(rules().box_limit_num));
    copper_->setString(std::to_string(model().taken.num1) + "/" + std::to_string(rules().copper_box_limit_num));
}
void CSBattleChestView::tick() {
    const auto left = [](int64_t time) {  // what nobody has told yet stays blank
        return time ? GameUtil::secondFormatTime(std::max<int64_t>(0, time - GameGlobal().serverTime)) : "";
    };
    boss_->setString(left(model().times.boss_refresh_time));
    box_->setString(left(model().times.box_refresh_time));
}

MODULE(battleChest) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CS_BATTLE_CHEST_VIEW, [](const OpenClose& how) {
        if (!how.close) CrossHub::enter(Model::kMap);
    });
    MapPanels::provide<CSBattleChestView>(Model::kMap, Model::kMap);
    WaysOut::add({.first = Model::kMap, .last = Model::kMap, .leave = WaysOut::quitCrossServer, .isPrivate = true});
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        if (GameGlobal().map.mapId == Model::kMap) return;
        model().times = {}, model().taken = {}, model().camp = 0;
    });
    ProtoManager::addListenServer([](const m_cross_collect_info_toc& m) {
        model().setModel(&Model::times, m);
        if (m.copy_remain_time) MapTime::set(m.copy_remain_time);
    });
    ProtoManager::addListenServer([](const m_cross_collect_num_toc& m) { model().setModel(&Model::taken, m, true); });
    ProtoManager::addListenServer([](const m_cross_collect_camp_toc& m) { model().setModel(&Model::camp, m.camp); });
}
