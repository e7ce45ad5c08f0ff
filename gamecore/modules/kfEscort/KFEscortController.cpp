// 跨服押镖: carts between the towns of 12006: what the server tells, and what follows from it.
#include "gamecore/modules/kfEscort/KFEscortController.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/kfEscort/KFEscortInfoView.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "gamecore/modules/kfEscort/KFEscortViews.h"
#include "gamecore/modules/mission/NpcSigns.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/OfRole.h"

namespace {

using Model = KFEscortModel;
// The op_type of the end message in both directions: mapChanged() sends GivenUp, end() sends
// HandedOver, and ended() looks for HandedOver in the answer.
enum End { HandedOver = 1, GivenUp };
struct State {
    bool isInside = false;
    int asked = 0;  // answers that are awaited: any other one tells that it is over
    std::vector<Ref<>> dialogs;
};
State& state() { return ofRole<State>(); }
Model& model() { return Model::getInstance(); }

void askCart() { ProtoManager::send(m_cross_yabiao_monster_info_tos{}); }
// The dialog is remembered so that mapChanged() can remove it when the player leaves the map.
void tell(const std::string& text) {
    state().dialogs.emplace_back(ui::createAlertView(
        {.btns = {{}}, .text = text, .alertTag = "sureBtn", .silence = AlertView::Silence::Ignore}));
}

/// His line breaks: whether he has left is the server's to judge, and no cart is given up.
void connectionChanged(bool connected) {
    // Clearing isInside here keeps mapChanged() from taking the next map for a departure, which
    // would give up the cart. Answers still awaited are lost with the line; counting them further
    // would make the message that ends the evening pass for one of them.
    if (!connected) state().isInside = false, state().asked = 0;
}
void mapChanged() {
    // The old value is taken while the new one is stored, which tells arriving, staying and
    // leaving apart.
    const bool wasInside = std::exchange(state().isInside, GameGlobal().map.mapId == Model::kMap);
    if (state().isInside) {
        if (!wasInside)
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GIRL_TIPS_VIEW,
                                      GirlTip{kOpen, "获得势力积分越多，奖励越丰厚哦！为了元宝金币，勇士们冲吧！"});
        // Asked on each map change that ends here, not just on arrival, since the answer also sets
        // the clock and the signs.
        return askCart();
    }
    if (!wasInside) return;
    // Has to come before info is emptied below, because the knowledge that there is a cart goes
    // with it.
    if (model().isEscorting()) ProtoManager::send(m_cross_yabiao_end_tos{.op_type = GivenUp});
    model().setModel(&Model::info, std::optional<m_cross_yabiao_monster_info_toc>(), true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_RANK_VIEW, kClose);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_GET_VIEW, OpenCarts{kClose});
    // The list is emptied before the first dialog is removed. One that was closed in the meantime
    // is skipped.
    for (const Ref<>& dialog : std::exchange(state().dialogs, {}))
        if (dialog) dialog->removeSelf();
}

/// Over who gives a cart while he has none, and over those who take it while he has one.
std::string_view signOf(int npc) {
    // An empty sign leaves the npc to the quests, through the rule set up in the module below. So
    // outside this map the escort changes no signs at all.
    if (!state().isInside) return {};
    if (!model().isEscorting()) return npc == model().startNpc() ? "task_unaccept" : "";
    return std::ranges::count(model().endNpcs(), npc) ? "task_complete" : "";
}

void cartTold(const m_cross_yabiao_monster_info_toc& m) {
    // The model comes first, since checkNpcSigns() leads to signOf(), which reads it. Outside the
    // map the cart is stored and nothing more is done.
    model().setModel(&Model::info, std::optional(m), true);
    if (!state().isInside) return;
    checkNpcSigns();
    MapTime::set(m.end_time);
    KFEscortController::askPlaces();
}
void placesTold(const m_cross_yabiao_info_toc& m) {
    // The same message serves as an answer and as the notice of the end. With asked at 1, the
    // first to arrive is the answer and brings it to 0; another one then counts as unasked and,
    // outside the map, announces the finish window.
    const bool isAnswer = state().asked > 0;
    if (isAnswer) --state().asked;
    model().setModel(&Model::place, std::optional(m.item), true);
    if (!isAnswer && !state().isInside)
        // each evening has its own
        Unasked::window("kfEscort " + std::to_string(GameGlobal().serverTime),
                        [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_FINISH_VIEW, kOpen); });
}
void ended(const m_cross_yabiao_end_toc& m) {
    if (!state().isInside) return;
    // The reward is worked out before askCart(), as the answer to that replaces info and with it
    // the kind of cart. isEscorting() is also what permits reading info and task_type without a
    // test.
    if (m.op_type == HandedOver && model().isEscorting()) {
        const auto reward = Model::rewardOf(*model().info->task_type);
        tell("恭喜你押镖成功。获得奖励积分" + std::to_string(reward.score) +
             (reward.gold ? ", 绑定元宝" + std::to_string(reward.gold) : "") + "！");
    }
    askCart();
}
void robbed(const m_cross_yabiao_rob_notice_toc& m) {
    // The text is made at once because m is gone when the dialog comes up. The robber's name is
    // free text and goes through HtmlUtil::plain.
    const std::string text = "你押送的" + std::string(m.task_type == Model::Ordinary ? "普通镖车" : "高级镖车") +
                             "已被【" + HtmlUtil::plain(m.rob_server_name + " " + m.rob_role_name) +
                             "】击毁，现返回积分" + std::to_string(m.return_score) + "，绑定元宝" +
                             std::to_string(m.return_gold) + "。";
    // The second function lets the dialog appear only if the player is still on the map by then.
    Unasked::soon(
        "robbed", [text] { tell(text); }, [] { return state().isInside; });
}

}  // namespace

void KFEscortController::askPlaces() {
    // Requests have to go through here to be counted. One sent directly would have its answer
    // taken for the end of the escort.
    ++state().asked;
    ProtoManager::send(m_cross_yabiao_info_tos{});
}
void KFEscortController::end(int npc) {
    ProtoManager::send(m_cross_yabiao_end_tos{.op_type = HandedOver, .npc_id = npc});
}

MODULE(kfEscort) {
    using namespace EventType;
    PanelManager::opens<KFEscortView>(OPEN_CLOSE_KFESCORT_VIEW);
    PanelManager::opens<KFEscortRewardView>(OPEN_CLOSE_KFESCORT_REWARD_VIEW);
    PanelManager::opens<KFEscortRankInfoView>(OPEN_CLOSE_KFESCORT_RANK_VIEW);
    PanelManager::opens<KFEscortGetView>(OPEN_CLOSE_KFESCORT_GET_VIEW);
    PanelManager::opens<KFEscortFinishView>(OPEN_CLOSE_KFESCORT_FINISH_VIEW);
    MapPanels::provide<KFEscortInfoView>(Model::kMap, Model::kMap);
    WaysOut::add({.first = Model::kMap,
                  .last = Model::kMap,
                  .leave = WaysOut::quitCrossServer,
                  .isPrivate = true,
                  .barClosed = "跨服押镖期间不能打开功能区"});
    // Keeps the rule that was in force and puts the escort's sign before it. The old rule is
    // captured before the assignment; looking it up inside the call would find this function again
    // and recurse.
    ElementsManager::rules().npcSign = [quests = ElementsManager::rules().npcSign](int npc) {
        const std::string_view sign = signOf(npc);
        return sign.empty() && quests ? quests(npc) : sign;
    };
    Dispatcher::addEventListener(SCENE_NET_CONNECTED, connectionChanged);
    Dispatcher::addEventListener(CHANGED_MAP, mapChanged);
    ProtoManager::addListenServer(cartTold);
    ProtoManager::addListenServer(placesTold);
    ProtoManager::addListenServer([](const m_cross_yabiao_start_toc&) {
        // The answer's content isn't used: the cart is asked for afresh, and cartTold() does the
        // rest.
        if (state().isInside) askCart();
    });
    ProtoManager::addListenServer(ended);
    ProtoManager::addListenServer(robbed);
    ProtoManager::addListenServer(
        [](const m_cross_yabiao_rank_toc&) { ProtoManager::send(m_cross_yabiao_rank_score_tos{}); });
    ProtoManager::addListenServer([](const m_cross_yabiao_rank_score_toc& m) { model().setCamps(m.list); });
    ProtoManager::addListenServer([](const m_cross_yabiao_task_count_toc& m) { model().setRuns(m.list); });
}
