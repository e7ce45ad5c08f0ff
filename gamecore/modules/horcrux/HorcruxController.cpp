// 魂器: soul artifacts: who hears what, and what the player reads of it.
#include "gamecore/modules/horcrux/HorcruxController.h"

#include <algorithm>

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/AskOnceEach.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/BuyLieHunView.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/horcrux/HorcruxPages.h"
#include "gamecore/modules/horcrux/HorcruxShareTip.h"
#include "gamecore/modules/horcrux/HorcruxShareView.h"
#include "gamecore/modules/horcrux/HorcruxView.h"
#include "gamecore/modules/horcrux/HunCeView.h"
#include "gamecore/modules/horcrux/HunQiGoodsTipView.h"
#include "gamecore/modules/horcrux/TrainingText.h"
#include "gamecore/modules/horcrux/WuHangZHView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/chat.h"
#include "proto/horcrux.h"

namespace {

using namespace EventType;
HorcruxModel& model() { return HorcruxModel::getInstance(); }

// Remembers which requests still wait for an answer. Each AskOnce is released by the handler of
// its own answer: fetched(), refined(), holeAnswered() and the listener for elements. A handler
// that left this out would leave its request waiting.
struct Asked {
    AskOnce hunt, train, hole, element;
    bool trainsOnce = true;  // the words for an answer follow what was asked
};
// Kept per role, so a request left open by one role does not hold up the next.
Asked& asked() { return ofRole<Asked>(); }

// --- windows ---

bool isStrongEnough() {
    const auto* row = gameconfig::systemOpenLevel[37];
    // Without a row in the table the feature has no level limit.
    if (!row || myRole().attr.level >= row->openLevel) return true;
    NotifyOnScreen::add("人物等级达到" + std::to_string(row->openLevel) + "才开放");
    return false;
}
bool mayOpen() {
    // The level is checked first and ends the check, so a refused player reads one reason and not
    // two.
    if (!isStrongEnough()) return false;
    const int map = GameGlobal().map.mapId;
    // Both ends belong to the closed range: 12001, 12002 and 12003 refuse, 12000 and 12004 do not.
    if (map < 12001 || map > 12003) return true;
    NotifyOnScreen::add("跨服英雄会地图中无法使用此功能！");
    return false;
}
// Refuses with the caller's words while the player has no artifact at all.
bool ownsOne(const char* why) {
    if (model().getCount()) return true;
    NotifyOnScreen::add(why);
    return false;
}

// --- answers ---

void fetched(const m_hunqi_fetch_toc& m) {
    asked().hunt.answered();
    for (const p_goods& goods : m.goods) {
        // A hunt can bring other goods as well. Only item kinds 142 to 146 are passed to the model
        // as artifacts; the rest, and goods without a table row, just get their line of text.
        if (const auto* item = gameconfig::itemVO[goods.typeid_]; item && item->kind >= 142 && item->kind <= 146)
            model().found(goods);
        // A count of 0 still reads as x1.
        NotifyOnScreen::add("恭喜获得【" + GameUtil::getItemName(goods.typeid_) + "】x" +
                            std::to_string(std::max(1, goods.num)));
    }
    // Sent after the loop, so whoever listens finds the whole catch already in the model.
    Dispatcher::dispatchEvent(HORCRUX_HUNTED);
}

void refined(const m_hunqi_refine_toc& m) {
    asked().train.answered();
    const p_hunqi* known = model().find(m.goods_id);
    // The state before the training is copied, because trained() below changes the model and the
    // words are made from the difference. An artifact the model does not know is compared with a
    // blank one of the same type.
    const p_hunqi before = known ? *known : p_hunqi{.goods = {.typeid_ = m.goods_id}};
    // trainsOnce still describes this answer, since train() does not change it while a request is
    // waiting.
    for (const std::string& line : TrainingText::of(before, m, asked().trainsOnce)) NotifyOnScreen::add(line);
    model().trained(m.goods_id, m.cur_level, m.cur_exp);
}

void holeAnswered(const m_hunqi_hole_info_toc& m) {
    // Comes before the check for errors, so a refusal releases the request too and the player can
    // try again.
    asked().hole.answered();
    if (!Helper::errorHandler(m.err_code, m.reason)) return;  // nothing was tried, nothing is lost
    constexpr int kOpens = 2;
    if (m.type == kOpens)
        NotifyOnScreen::add(m.is_succ ? "<font color='#6fdc6a'>恭喜您成功开启魂器孔位！</font>"
                                      : "<font color='#ff7562'>很遗憾，本次开启魂器孔位失败！</font>");
    // After a failed attempt only the number of openings is taken over; the holes stay as they
    // were. The plain question from askAll() comes through here as well, without a notice, since
    // its type is not kOpens.
    if (m.is_succ) model().setHoles(m.hole_info, m.unlock_times);
    else model().setOpenings(m.unlock_times);
}

void shared(const m_hunqi_copy_share_toc& m) {
    // One message serves both sides. With another's role_id it confirms the player's own sharing;
    // with his own it brings what somebody shared with him.
    if (m.role_id != DataGlobal().myId) {
        NotifyOnScreen::add("分享成功");
        return Dispatcher::dispatchEvent(OPEN_CLOSE_HORCRUX_SHARE_VIEW, Somebody{kClose});
    }
    // The name and the type together make the key, so shares of different artifacts or from
    // different people are kept apart. The message is copied into the function, which may run
    // after this handler has ended.
    Unasked::window("horcruxShared" + m.role_name + std::to_string(m.hunqi.typeid_),
                    [m] { PanelManager::pushAnew(make<HorcruxShareTip>(m)); });
}

// Waits separately for each artifact type, so moving one does not hold up another.
struct Moving {
    AskOnceEach asked;
};
/// The buttons of a card name it by its id; the server knows types.
void putOnOrOff(int64_t id) {
    const p_hunqi* artifact = model().findById(id);
    if (!artifact) return;
    // A place other than 0 means worn: such an artifact is taken off with type 2, another is put
    // on with type 1. The answer uses the same numbers.
    const bool isWorn = artifact->goods.loadposition != 0;
    const int type = artifact->goods.typeid_;
    singleton<Moving>().asked.send(type, m_hunqi_equip_tos{.type = isWorn ? 2 : 1, .goods_id = type});
}

}  // namespace

// --- requests ---

void HorcruxController::askAll() {
    ProtoManager::send(m_hunqi_depot_info_tos{});
    ProtoManager::send(m_hunqi_info_tos{});
    // Type 1 only reads the holes, while openHole() sends type 2 to open one. It goes past
    // asked().hole, so it does not block an attempt.
    ProtoManager::send(m_hunqi_hole_info_tos{.type = 1});
    ProtoManager::send(m_hunqi_refine_times_tos{});
}
void HorcruxController::hunt() { asked().hunt.send(m_hunqi_fetch_tos{.type = 2}); }
void HorcruxController::train(int type, bool asOftenAsItGoes) {
    // Checked before trainsOnce is touched: a second tap during the wait would otherwise change
    // the words for the answer still to come.
    if (!asked().train.may()) return;
    asked().trainsOnce = !asOftenAsItGoes;
    ProtoManager::send(m_hunqi_refine_tos{.type = asOftenAsItGoes ? 2 : 1, .goods_id = type});
}
void HorcruxController::openHole(int position) {
    asked().hole.send(m_hunqi_hole_info_tos{.type = 2, .position = position});
}
void HorcruxController::changeElement(int type, bool forGold) {
    asked().element.send(m_hunqi_wuxing_tos{.type = forGold ? 2 : 1, .goods_id = type});
}
void HorcruxController::showCard(const p_goods& artifact, bool withButtons) {
    Dispatcher::dispatchEvent(OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW,
                              HorcruxCard{.data = artifact, .isBtnVisable = withButtons});
}
/// The chat finds worn ones by their hole, in a bag of their own.
void HorcruxController::showInChat(int hole) {
    constexpr int kWorn = 888;
    ProtoManager::send(m_goods_show_goods_tos{.channel_sign = "channel_world", .bag_id = kWorn, .goods_id = hole});
}

MODULE(horcrux) {
    PanelManager::opens<HorcruxView>(OPEN_CLOSE_HORCRUX_VIEW, {.may = [](auto&) { return mayOpen(); }});
    PanelManager::opens<HorcruxShareView>(OPEN_CLOSE_HORCRUX_SHARE_VIEW,
                                          {.may = [](auto&) { return isStrongEnough(); }});
    PanelManager::opens<LieHunWindow>(OPEN_CLOSE_LIE_HUN_VIEW);
    PanelManager::opens<LianHunWindow>(OPEN_CLOSE_LIAN_HUN_VIEW,
                                       {.may = [](auto&) { return ownsOne("请前往猎魂界面获取魂器"); }});
    PanelManager::opens<HunCeView>(OPEN_CLOSE_HUN_CE_VIEW);
    PanelManager::opens<WuHangZHView>(OPEN_CLOSE_WUHANGZH_view, {.may = [](auto&) {
                                          // Hole 0 stands for none, so the window opens only when
                                          // something is worn.
                                          if (model().firstWornHole()) return true;
                                          NotifyOnScreen::add("请装备魂器！");
                                          return false;
                                      }});
    PanelManager::opens<BuyLieHunView>(OPEN_CLOSE_BUY_LIE_HUN_VIEW);
    PanelManager::opens<HunQiGoodsTipView>(OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW);

    HudEntries::provide("horcrux", {.notice = [] { return model().isNotice(); }});
    // Static, so these listeners last as long as the program and do not depend on any window being
    // open.
    static Scope always;
    model().registerModelChanged(always, &HorcruxModel::state, [] { HudEntries::noticeChanged("horcrux"); });
    // The notice is worked out anew when the amount of the training material changes; other kinds
    // in the bag are ignored.
    BagModel::getInstance().kindsChanged.connect(always, [](const BagModel::KindChange& kind) {
        if (kind.typeid_ == HorcruxModel::getRules().refine_consume_item) HudEntries::noticeChanged("horcrux");
    });
    // The four requests follow 1.5 seconds after the renewal, not in the same step.
    renewDaily([] { TimerManager::addTimeOut([](float) { HorcruxController::askAll(); }, 1.5f); });
    Dispatcher::addEventListener(M_HORCRUX_PUTON_PUTOUT, putOnOrOff);

    ProtoManager::addListenServer([](const m_hunqi_info_toc& m) { model().setWorn(m.equip_list); });
    ProtoManager::addListenServer([](const m_hunqi_depot_info_toc& m) { model().setDepot(m.goods_lst); });
    // Received without effect: the depot is set from m_hunqi_depot_info_toc.
    ProtoManager::addListenServer([](const m_hunqi_depot_update_toc&) {});
    ProtoManager::addListenServer([](const m_hunqi_equip_toc& m) {
        // An answer without an artifact changes nothing. Type 1 means it was put on, as in
        // putOnOrOff().
        if (!m.equip.empty()) model().moved(m.equip.front(), m.type == 1);
    });
    ProtoManager::addListenServer(fetched);
    ProtoManager::addListenServer(refined);
    ProtoManager::addListenServer([](const m_hunqi_refine_times_toc& m) {
        // A negative remainder is kept as 0, so readers of `trainings` need not expect less.
        model().setModel(&HorcruxModel::trainings, std::max(0, m.left_refine_times));
    });
    ProtoManager::addListenServer([](const m_hunqi_wuxing_toc& m) {
        asked().element.answered();
        Dispatcher::dispatchEvent(HORCRUX_CONVERTED, m.wuxing);  // first the light runs, then the change is seen
        model().setElement(m.goods_id, m.wuxing);
    });
    // Refusals have to reach this handler as well, since it releases the waiting request and reads
    // err_code itself.
    ProtoManager::addListenServer(holeAnswered, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(
        [](const m_hunqi_share_list_toc& m) { model().setModel(&HorcruxModel::shareable, m.list, true); });
    ProtoManager::addListenServer(shared);
}
