/*
 * Puts up each escort window with made-up data for a look at it. The model is filled first,
 * because the windows read grade, times and end from it while they are built.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/escort/EscortEvents.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/escort/NpcEscortPrisonerInfoView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void somePrisoner(int grade) {
    myRole().attr.level = 80;
    auto& model = EscortModel::getInstance();
    // The best one comes without free draws, so his window shows the price in coins.
    model.level = grade, model.remain = 2, model.freeNum = grade == EscortModel::kBest ? 0 : 2;
    model.escort.type = 1, model.escort.level = grade;
    // 1125 seconds start the clock at 18 minutes and 45 seconds.
    model.endTime = GameGlobal().serverTime + 1125;
}
SHOW_VIEW(NpcEscortPrisonerView) {
    somePrisoner(3);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kOpen);
}
SHOW_VIEW(NpcEscortPrisonerCompleteView) {
    somePrisoner(5);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW, EscortComplete{});
}
SHOW_VIEW(NpcEscortPrisonerInfoView) {
    somePrisoner(5);
    LayerManager().uiLayer->addChild(make<NpcEscortPrisonerInfoView>());
}
