// 交易: two players trade.
#include "gamecore/modules/deal/DealController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/deal/DealEvents.h"
#include "gamecore/modules/deal/DealModel.h"
#include "gamecore/modules/deal/DealView.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/deal.h"

namespace {

DealModel& model() { return DealModel::getInstance(); }
void notice(const std::string& text) { NotifyOnScreen::add(text); }

// --- who asks for a trade ---

using Dialogs = std::map<int64_t, Ref<AlertView>>;
Dialogs& dialogs() { return singleton<Dialogs>(); }

void closeDialog(int64_t role) {
    const auto dialog = dialogs().extract(role);
    if (dialog && dialog.mapped()) dialog.mapped()->removeSelf();
}

void refuse(int64_t role) {
    if (!model().requests.erase(role)) return;
    closeDialog(role);
    ProtoManager::send(m_exchange_refuse_tos{.src_roleid = role});
}
void refuseOthers() {
    const auto all = model().requests;
    for (const auto& [role, name] : all)
        if (role != model().partner.id) refuse(role);
}

void accept(int64_t role) {
    const auto asked = model().requests.find(role);
    if (asked == model().requests.end()) return;
    if (!model().isDealing()) {
        model().begin({role, asked->second});
        ProtoManager::send(m_exchange_agree_tos{.src_roleid = role});
        closeDialog(role);
    }
    refuseOthers();  // during a trade this one, too
}

/// Nobody's request lies over the window that the player uses; by the time he closes it it may have gone.
void showRequest(int64_t role) {
    const std::string timer = "tradeRequest" + std::to_string(role);
    const auto asked = model().requests.find(role);
    if (asked != model().requests.end() && PanelManager::hasView() && !model().isDealing()) {
        if (!TimerManager::hasTimer(timer))
            TimerManager::addTimer(
                timer, [role](float) { showRequest(role); }, 0.5f);
        return;
    }
    TimerManager::clearTimer(timer);
    if (asked == model().requests.end() || dialogs()[role]) return;
    AlertView* dialog =
        ui::createAlertView({.btns = {{"拒 绝", [role] { refuse(role); }}, {"同 意", [role] { accept(role); }}},
                             .text = HtmlUtil::plain(asked->second) + "向你发出交易请求",
                             .silence = AlertView::Silence::Ignore});
    dialog->setCloseBtnCallback([role] { refuse(role); });
    dialogs()[role] = Ref<AlertView>(dialog);
}

void exchange_request(const m_exchange_request_toc& m) {
    if (m.return_self) return notice("你的交易请求已发送");
    model().requests[m.src_role_id] = m.src_role_name;
    Unasked::soon([role = m.src_role_id] { showRequest(role); });
}

// --- the trade itself ---

/// It is over, and nobody has to be told.
void finish() {
    model().end();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEAL_VIEW, kClose);
}

bool isOpen() { return PanelManager::getView<DealView>(); }
/// Agreed to, but the server has not answered yet: what it says of the player's own acts may be about an earlier trade.
bool isAwaited() { return model().isDealing() && !isOpen(); }

/// The server ends a trade with the line of either side.
void forgetAll() {
    model().requests.clear();
    while (!dialogs().empty()) closeDialog(dialogs().begin()->first);
    finish();
}

/// However its window goes, the trade goes with it.
void windowLeft(StackedWindow* window) {
    if (!model().isDealing() || !dynamic_cast<DealView*>(window)) return;
    ProtoManager::send(m_exchange_cancel_tos{.src_roleid = model().partner.id, .cancel_type = 1});
    model().end();
}

void exchange_agree(const m_exchange_agree_toc& m) {
    if (!Helper::errorHandler(m.succ, m.reason)) {
        if (!m.return_self || !isAwaited()) return;  // somebody else agreed meanwhile, and that trade stands
        ProtoManager::send(m_exchange_refuse_tos{.src_roleid = model().partner.id});
        return finish();
    }
    if (m.return_self) {
        if (!model().isDealing()) return;
        notice("你同意了" + HtmlUtil::plain(model().partner.name) + "的交易请求");
    } else {
        model().begin({m.target_role_id, m.target_role_name});
        closeDialog(m.target_role_id);
        notice(HtmlUtil::plain(m.target_role_name) + "同意了你的交易请求");
    }
    BattleModule::setAutoFight(false);
    SkillModule::forceWay();  // nobody trades in passing
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEAL_VIEW, kOpen);
}

void exchange_refuse(const m_exchange_refuse_toc& m) {
    if (!m.succ) return;
    if (!m.return_self) {
        notice("对方拒绝与您交易");
    } else if (m.role_id && m.role_name.empty()) {  // who asked has gone
        notice("交易请求已取消");
        model().requests.erase(m.role_id);
        closeDialog(m.role_id);
    }
    // somebody else's refusal leaves the trade alone
    if (model().isDealing() && (m.role_id == 0 || m.role_id == model().partner.id)) finish();
}

void exchange_lock(const m_exchange_lock_toc& m) {
    if (!Helper::errorHandler(m.succ, m.reason)) {
        model().isLocking = false;
    } else if (!isOpen()) {
        return;
    } else if (m.return_self) {
        notice("你的交易物品已被锁定!");
        model().own.isLocked = true;
    } else {
        model().other.isLocked = true;
        model().offered = {m.goods, m.gold, m.silver};
    }
    model().changed();
}

void exchange_confirm(const m_exchange_confirm_toc& m) {
    if (!isOpen()) return;  // late, about a trade that was left: the next one may be agreed to already
    if (!m.succ) {
        const bool isOwnFull = m.return_self && BagModel::getInstance().isFull();
        notice(isOwnFull ? "您的背包已满，此次交易失败" : "对方背包已满，此次交易失败");
        return finish();
    }
    (m.return_self ? model().own : model().other).isConfirmed = true;
    model().changed();
    if (model().own.isConfirmed && model().other.isConfirmed) {
        notice("此次交易完成");
        finish();
    } else {
        notice(m.return_self ? "你确定了交易。" : "对方已确定交易。");
    }
}

void exchange_cancel(const m_exchange_cancel_toc& m) {
    if (!m.succ) return;
    notice(m.return_self ? "你成功取消了交易!" : "对方取消了交易!");
    if (!m.return_self || !isAwaited()) finish();
}

}  // namespace

void DealController::lock(int64_t gold, int64_t silver) {
    m_exchange_lock_tos offer{.gold = gold, .silver = silver};
    model().forgetMissing();
    for (const int64_t id : model().slots)
        if (id) offer.goods.push_back(id);
    model().isLocking = true;
    model().changed();
    ProtoManager::send(offer);
}
void DealController::confirm() { ProtoManager::send(m_exchange_confirm_tos{}); }

MODULE(deal) {
    using enum ProtoManager::Refusals;
    PanelManager::opens<DealView>(EventType::OPEN_CLOSE_DEAL_VIEW, {.may = [](auto&) {
                                      if (!model().isDealing()) return false;
                                      PanelManager::clearView();
                                      return true;
                                  }});
    Dispatcher::addEventListener(EventType::VIEW_POPPED, windowLeft);
    Dispatcher::addEventListener(EventType::EXCHANGE_REQUEST_TOS, [](const Somebody& who) {
        ProtoManager::send(m_exchange_request_tos{.target_roleid = who.role_id});
    });
    // a line that is back at once, as after a moment in the background, is never told as lost
    for (const auto& moment : {EventType::GAME_NET_DISCONNECT, EventType::GAME_ENTER})
        Dispatcher::addEventListener(moment, forgetAll);
    ProtoManager::addListenServer(exchange_request);
    ProtoManager::addListenServer(exchange_agree, Heard);
    ProtoManager::addListenServer(exchange_refuse, Heard);
    ProtoManager::addListenServer(exchange_lock, Heard);
    ProtoManager::addListenServer(exchange_confirm, Heard);
    ProtoManager::addListenServer(exchange_cancel, Heard);
}
