// 结婚: who proposes, weds and parts.
#include "gamecore/modules/marriage/MarriageController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/marriage.h"
#include "gameconfig/showOff.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/marriage/MarriageEnterView.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageFlowerView.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/marriage/MarriageNPCView.h"
#include "gamecore/modules/marriage/MarriageProposeSuccView.h"
#include "gamecore/modules/marriage/MarriageProposeView.h"
#include "gamecore/modules/marriage/MarriageReceiveProposeView.h"
#include "gamecore/modules/marriage/MarriageView.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/OfRole.h"

using namespace EventType;

namespace {

MarriageModel& model() { return MarriageModel::getInstance(); }

// The answer depends on where he stands at the moment of the call, so it should be asked when it
// is needed and not kept.
int envoy() {
    constexpr int kInCity = 10000314, kAtWedding = 10000315;
    return GameGlobal().map.mapId == MarriageModel::rules().map ? kAtWedding : kInCity;
}
// The first button has no action and merely declines; the second closes the marriage panel and
// then flies to the npc. The window is returned so that a caller can keep it and take it away when
// the question no longer holds.
AlertView* travel(int npc, const std::string& question) {
    return ui::createAlertView({.btns = {{},
                                         {.action =
                                              [npc] {
                                                  Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kClose);
                                                  GameUtil::flyToNpcAndOpen(npc);
                                              }}},
                                .text = question,
                                .silence = AlertView::Silence::Ignore});
}

void rainFlowers() {
    constexpr int kWedding = 431;
    const auto* row = gameconfig::showOff[kWedding];
    // Without a row in showOff the effect is still sent, with a time of 0.
    Dispatcher::dispatchEvent(OPEN_CLOSE_FLOWER_EFFECT_VIEW,
                              FlowerEffect{.type = kWedding, .time = row ? row->showTime : 0});
}

// --- proposals ---

void askNext() {
    // Tested here and once more when the turn comes, for in between the list may have emptied, an
    // acceptance may be under way or a proposal may already be on show. Just the front one is
    // shown, and it stays in the list until closeProposal strikes it out.
    if (model().proposals.empty()) return;
    Unasked::personAsks([] {
        if (model().proposals.empty() || model().isAccepting || PanelManager::getView<MarriageReceiveProposeView>())
            return;
        PanelManager::push(make<MarriageReceiveProposeView>(model().proposals.front()));
    });
}
void closeProposal() {
    auto* shown = PanelManager::getView<MarriageReceiveProposeView>();
    if (!shown) return;
    // The suitor goes from the list before askNext runs, or the same proposal would come up again.
    // Two entries with one role_id both go.
    std::erase_if(model().proposals, [&](const p_proposal& asked) { return asked.role_id == shown->getSuitor(); });
    PanelManager::popView(shown);
    askNext();
}

/// What waited for him while he was away brings no flowers.
bool isFirstOfRun() {
    struct Run {
        bool hasBegun = false;
    };
    // The first call for a role gives true and marks it, the later ones give false. Asking is
    // itself the mark, so a message must ask once and keep the answer.
    return !std::exchange(ofRole<Run>().hasBegun, true);
}
void marriage_propose(const m_marriage_propose_toc& m) {
    constexpr int kQuietly = 1;
    // Asked ahead of the returns below, so an answer that ends early uses up the first time as
    // well.
    const bool isFirst = isFirstOfRun();
    // Without is_show the message answers his own proposal; with it, it brings those of others.
    // The view hears of the answer before the error check, so a refusal counts as one too.
    if (!m.is_show) askOnceOf<MarriageProposeView>().answered();
    if (!Helper::errorHandler(m.err_code, m.reason)) return;
    if (!m.is_show) return NotifyOnScreen::add("求婚已发送");
    for (const p_proposal& asked : m.info) {
        // The flowers are all that op 1 adds; the proposal is noted in either case.
        if (asked.op == kQuietly && !isFirst) rainFlowers();
        model().addProposal(asked);
    }
    askNext();
}

/// One of the two said yes: it was he, or the one whom he had asked.
void marriage_deal_propose(const m_marriage_deal_propose_toc& m) {
    // Cleared before the error check, because askNext shows nothing while isAccepting is set:
    // after a failed acceptance the other suitors would otherwise never come up.
    const bool isOwn = std::exchange(model().isAccepting, false);
    if (!Helper::errorHandler(m.err_code, m.reason)) return askNext();
    // Emptied before closeProposal, whose askNext then finds nobody and does not bring up another
    // suitor after the yes.
    model().proposals.clear();
    closeProposal();
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_NPC_VIEW, kClose);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kClose);
    // His own yes is followed by the view at once; a yes from the other side comes unasked and
    // goes through Unasked::soon.
    const auto tell = [] { Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW, kOpen); };
    if (isOwn) tell();
    else Unasked::soon(tell);
}

// --- the wedding ---

/// What he is asked holds until he is married, or no longer engaged.
struct Questions {
    Ref<AlertView> come, agree;
    // Serves twice: settle takes open windows away by it, and the calls of Unasked get it as the
    // condition for questions that still wait.
    static bool areOpen() { return model().getStatus() == MarriageModel::Engaged; }
    void settle() {
        for (auto* question : {&come, &agree})
            if (*question && !areOpen()) (*question)->removeSelf();
    }
};
void askForWedding() {
    Ref<AlertView>& shown = singleton<Questions>().agree;
    // A repeated request replaces the open question, so two never stand side by side.
    if (shown) shown->removeSelf();
    const auto answer = [](int op) { return [op] { ProtoManager::send(m_marriage_wedding_req_tos{.op = op}); }; };
    // The first button sends op 3 for no, the second op 2 for yes. There is no close button, so
    // the window itself offers no third way out.
    shown = ui::createAlertView({.btns = {{.action = answer(3)}, {.action = answer(2)}},
                                 .text = "确定与对方完婚？",
                                 .silence = AlertView::Silence::Ignore,
                                 .needCloseBtn = false});
}
void marriage_wedding_req(const m_marriage_wedding_req_toc& m) {
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_NPC_VIEW, kClose);
    // Op 1 asks him, op 3 tells that the other refused, and any other value is taken as a wedding
    // done.
    if (m.op == 1) return Unasked::soon("wedding", askForWedding, Questions::areOpen);
    if (m.op == 3) return NotifyOnScreen::add("对方拒绝你的完婚请求");
    SkillModule::forceWay();  // who was still on his way to the envoy has nothing to ask her any more
    NotifyOnScreen::add("完婚成功");
    Unasked::soon([] { Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen); });
}
void marriage_gather(const m_marriage_gather_toc&) {
    // The envoy and the lover's name are read when the question is finally put, so a change of map
    // while it waits still leads to the right npc.
    const auto ask = [] {
        singleton<Questions>().come =
            travel(envoy(), HtmlUtil::plain(model().getLoverName()) + "正在请求完婚，是否前往？");
    };
    // While an earlier question is still open, a further call adds none.
    if (!singleton<Questions>().come) Unasked::personAsks("wedding", ask, Questions::areOpen);
}

void enter() {
    // Left set, the flag would keep askNext silent for the whole session.
    model().isAccepting = false;  // that answer never comes
    TimerManager::addTimeOut([](float) { MarriageController::m_marriage_info_tos(); }, 1);
}

}  // namespace

void MarriageController::m_marriage_info_tos() { ProtoManager::send(::m_marriage_info_tos{}); }
void MarriageController::goToEnvoy(bool nearest) {
    constexpr int kInCity = 10000314;
    // With nearest unset he is led to the one in the city, even from the wedding map.
    travel(nearest ? envoy() : kInCity, "是否使用飞鞋传送至婚使处？");
}
void MarriageController::giveFlowers() { Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_FLOWER_VIEW, ItemWindow{}); }

MODULE(marriage) {
    const auto may = [](const OpenClose&) { return GameUtil::mayOpen(GameUtil::LaterSystem::Marriage); };
    PanelManager::opens<MarriageView>(OPEN_CLOSE_MARRIAGE_VIEW, {.may = may});
    PanelManager::opens<MarriageNPCView>(OPEN_CLOSE_MARRIAGE_NPC_VIEW, {.may = may});
    PanelManager::opens<MarriageFlowerView>(OPEN_CLOSE_MARRIAGE_FLOWER_VIEW);
    ItemUse::leads({.kinds = {297}}, [](const GoodsModel& flowers) {
        if (DataGlobal().isSingleMan) NotifyOnScreen::add("目前单身状态无法献花");
        else ItemUse::open(OPEN_CLOSE_MARRIAGE_FLOWER_VIEW, flowers);
    });
    PanelManager::opens<MarriageProposeView>(OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW);
    PanelManager::opens<MarriageProposeSuccView>(OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW);
    PanelManager::opens<MarriageEnterView>(OPEN_CLOSE_MARRIAGE_ENTER_VIEW);
    // One event for both directions: closing drops the suitor on show and moves on to the next,
    // opening brings up the first who waits.
    Dispatcher::addEventListener(OPEN_CLOSE_RECEIVE_MARRIAGE_PROPOSE_VIEW,
                                 [](const OpenClose& what) { what.close ? closeProposal() : askNext(); });
    constexpr int kGuide = 10000316;  // who had led him there
    // First and last are the same map, so this way out holds for that one alone.
    WaysOut::add({.first = MarriageModel::rules().map,
                  .last = MarriageModel::rules().map,
                  .question = "确定离开鹊桥仙境？",
                  .leave = [] { WaysOut::toNpc(kGuide); },
                  .autoFight = false});
    Dispatcher::addEventListener(GAME_ENTER, enter);
    // at the next login the server tells of all who still ask
    Dispatcher::addEventListener(GAME_NET_DISCONNECT, [] { model().proposals.clear(); });

    HudEntries::provide("marriage", {.notice = [] { return model().mayBear(); }});
    ProtoManager::addListenServer([](const m_marriage_info_toc& m) {
        // The model comes first, since settle reads the new status from it and the notice asks its
        // mayBear.
        model().setMarriageInfo(m);
        singleton<Questions>().settle();
        HudEntries::noticeChanged("marriage");
    });
    // These two check err_code themselves and have work to do on a refusal, such as clearing
    // isAccepting, so refused answers must reach them.
    ProtoManager::addListenServer(marriage_propose, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(marriage_deal_propose, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(marriage_wedding_req);
    ProtoManager::addListenServer(
        [](const m_marriage_divorce_toc&) { Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_NPC_VIEW, kClose); });
    ProtoManager::addListenServer([](const m_marriage_effects_toc&) { rainFlowers(); });
    ProtoManager::addListenServer(marriage_gather);
}
