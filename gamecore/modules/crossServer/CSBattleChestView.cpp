// 宝箱争夺战: two camps gather chests.
#include "gamecore/modules/crossServer/CSBattleChestView.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossServer/BattleChestModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/Player.h"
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

/// A kind of chest and how many of it one has; a tap anywhere on it leads there.
static Owned<Node> newChest(const char* name, const char* picture, int typeId, MultiLabel*& count) {
    constexpr Size kRow{289, 46};
    const auto go = [typeId] { startFindCollect(typeId); };
    auto row = ui::newCustomButton({"#common/menuItem1.png"}, "", 20, kRow);
    row->onClick(go);
    row->addChild(ui::newSpr(picture), {32, kRow.height / 2}, 1);
    row->addChild(
           make<LblBtnLineView>(LblBtnLineView::Options{.text = name, .fontSize = 21, .stroke = true, .onClick = go}),
           {62, kRow.height / 2}, 1)
        ->setAnchorPoint({0, 0.5f});
    count = row->addChild(make<MultiLabel>(MultiLabel::Parts{{"已采集:", ui::color::white}, {"", ui::color::green}},
                                           MultiLabel::Options{.fontSize = 19, .stroke = 1.5f}),
                          {150, kRow.height / 2}, 1);
    count->setAnchorPoint({0, 0.5f});
    return row;
}

CSBattleChestView::CSBattleChestView() : ContestPanel({.title = "宝箱争夺战", .clock = "", .step = 30}) {
    constexpr float kTimes = 168;
    const auto time = [this](const char* caption, Color colour) {
        addLine(caption, colour);
        sameLine();
        return addLine("", colour, kTimes);
    };
    end_ = time("副本剩余时间:", ui::color::green);
    boss_ = time("BOSS刷新时间:", ui::color::red);
    box_ = time("铁宝箱刷新时间:", ui::color::green);
    addWide(newChest("铁宝箱", "#crossServer/chestIron.png", rules().box_type_id, iron_));
    addWide(newChest("铜宝箱", "#crossServer/chestCopper.png", rules().copper_box_type_id, copper_));
    close();
}

void CSBattleChestView::onEnter() {
    ContestPanel::onEnter();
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
    end_->setString(left(MapTime::end()));
    boss_->setString(left(model().times.boss_refresh_time));
    box_->setString(left(model().times.box_refresh_time));
}

MODULE(battleChest) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CS_BATTLE_CHEST_VIEW, [](const OpenClose& how) {
        if (!how.close) CrossHub::enter(Model::kMap);
    });
    MapPanels::provide<CSBattleChestView>(Model::kMap, Model::kMap);
    BattleModule::seize([](const Monster& thing) {  // of each kind he may have so many
        const int kind = thing.mdata.typeid_;
        return GameGlobal().map.mapId == Model::kMap &&
               ((kind == rules().box_type_id && model().taken.num2 < rules().box_limit_num) ||
                (kind == rules().copper_box_type_id && model().taken.num1 < rules().copper_box_limit_num));
    });
    WaysOut::add({.first = Model::kMap,
                  .last = Model::kMap,
                  .leave = WaysOut::quitCrossServer,
                  .isPrivate = true,
                  .opensBar = true});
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
