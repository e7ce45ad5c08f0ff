#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/escort/EscortEvents.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/escort/NpcEscortPrisonerCompleteView.h"
#include "gamecore/modules/escort/NpcEscortPrisonerInfoView.h"
#include "gamecore/modules/escort/NpcEscortPrisonerView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"

namespace {

constexpr int kCity = 100002, kFinished = 2, kTimeUp = 3, kAnother = 2;

struct State {
    bool atGiver = false;  // he stands before the one who gives prisoners
    Ref<NpcEscortPrisonerInfoView> panel;
};
State& state() { return singleton<State>(); }
EscortModel& model() { return EscortModel::getInstance(); }

void ask(bool atGiver) {
    if (model().isEscorting()) return NotifyOnScreen::add("请先完成当前押送任务");
    state().atGiver = atGiver;
    ProtoManager::send(m_send_npc_type_tos{});
}

void openComplete(bool isSwep) {
    EscortComplete open;
    open.isSwep = isSwep;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW, open);
}

/// Out in the fields he is asked whether he wants the next one.
void goOnSendNpc(int remain) {
    if (GameGlobal().map.mapId == kCity || remain <= 0) return;
    ui::createAlertView({.btns = {{"自动寻路", [] { GameUtil::findNpcAndOpen(EscortModel::kGiver); }},
                                  {"立即传送", [] { GameUtil::carryToNpcAndOpen(EscortModel::kGiver); }}},
                         .text = "今天还能参加" + std::to_string(remain) + "次每日押送,是否找押送NPC？",
                         .alertTag = "sendnpctips",
                         .silence = AlertView::Silence::Offer});
}

void send_npc_type(const m_send_npc_type_toc& m) {
    model().remain = m.remain;
    model().changed();
    if (m.status == kFinished) openComplete(true);
    else if (std::exchange(state().atGiver, false))
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kOpen);
    else goOnSendNpc(m.remain);
}
void send_npc_random(const m_send_npc_random_toc& m) {
    if (m.type == kAnother) NotifyOnScreen::add("刷新成功，当前囚犯为" + EscortModel::getName(m.level));
    model().level = m.level;
    model().freeNum = m.free_num;
    model().changed();
}
void send_npc_info(const m_send_npc_info_toc& m) {
    model().escort = m;
    model().endTime = GameGlobal().serverTime + m.countdown;
    model().changed();
    if (!state().panel)
        state().panel = LayerManager().uiLayer->addChild(make<NpcEscortPrisonerInfoView>(),
                                                         {Screen::size().width, Screen::size().height - 206}, 11);
}
void send_npc_end(const m_send_npc_end_toc& m) {
    model().escort = {};
    model().changed();
    if (auto& panel = state().panel) panel->removeSelf();
    if (m.type == kTimeUp) NotifyOnScreen::add("押送失败");
    if (const auto* item = gameconfig::itemVO[m.gift])
        NotifyOnScreen::add("押送奖励" + std::string(item->name) + "已发送到邮箱，请查收");
    ask(false);
}

bool isOldEnough(const OpenClose&) {
    constexpr int kEscort = 8;
    const auto* row = gameconfig::systemOpenLevel[kEscort];
    if (!row || myRole().attr.level >= row->openLevel) return true;
    NotifyOnScreen::add("人物等级达到" + std::to_string(row->openLevel) + "才开放");
    return false;
}

}  // namespace

MODULE(escort) {
    Dispatcher::addEventListener(EventType::REQUEST_SEND_NPC_TYPE, [] { ask(true); });
    PanelManager::opens<NpcEscortPrisonerView>(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, {.may = isOldEnough});
    PanelManager::opens<NpcEscortPrisonerCompleteView>(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW);
    ProtoManager::addListenServer(send_npc_type);
    ProtoManager::addListenServer(send_npc_random);
    ProtoManager::addListenServer(send_npc_info);
    ProtoManager::addListenServer(send_npc_end);
    ProtoManager::addListenServer([](const m_send_npc_start_toc&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kClose);
        GameUtil::findNpcAndOpen(EscortModel::kTaker);
    });
    ProtoManager::addListenServer([](const m_send_npc_gold_finish_toc&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kClose);
        openComplete(true);
    });
}
