// 邮件: letters, and what lies in them.
#include "gamecore/modules/social/MailController.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/social/MailModel.h"
#include "gamecore/modules/social/MailView.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/OfRole.h"

namespace {

MailModel& model() { return MailModel::getInstance(); }

void unpush() { MainUIPushView::removePush(PushType::Letter); }
void push() {
    MainUIPushView::addPush(PushType::Letter, [] {
        if (DataGlobal().is_cross_server) return NotifyOnScreen::add("跨服活动中无法使用此功能");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, LetterWindow());
        unpush();
    });
}
bool isInPlot() { return GameUtil::isInPlotFBMap(GameGlobal().map.mapId); }

/// Nothing disturbs the story: what came meanwhile is told when it is over.
void remind() {
    // The flag stands in for the push while a plot map is shown, and leaveMap turns it into one
    // later. Outside the plot it is written false, so a reminder pushed now is not pushed again at
    // the next map change.
    model().isHeldBack = isInPlot();
    if (!isInPlot()) push();
}
void leaveMap() {
    // The order of the tests matters. In a plot map the first one stops, so the flag survives a
    // change from one plot map to another. Elsewhere exchange clears it before checkMailList is
    // asked, so a letter settled meanwhile leaves no flag behind.
    if (!isInPlot() && std::exchange(model().isHeldBack, false) && !model().checkMailList()) push();
}

void letter_get(const m_letter_get_toc& m) {
    model().mail_remain_num = m.remain_num;
    model().updateSimpleMailList(m.letters);
    if (model().checkMailList()) unpush();
    else remind();
}

// The model marks the letter as read first; if it was the last one waiting, the reminder goes.
void letter_open(const m_letter_open_toc& m) {
    model().updateMailInfo(m.result);
    if (model().checkMailList()) unpush();
}

// One message serves two cases: the answer to a letter the player sent, refused or not, and a
// letter that arrives from somebody else. Only the first signals answered.
void letter_send(const m_letter_send_toc& m) {
    if (!m.succ) {
        NotifyOnScreen::add(m.reason);
        return model().answered(false);
    }
    if (MailModel::isOwn(m.letter.sender)) {
        NotifyOnScreen::add("发送邮件成功");
        return model().answered(true);
    }
    if (MailModel::isOwn(m.letter.receiver) || m.letter.type == MailModel::FAMILY ||
        m.letter.type == MailModel::SYSTEM) {
        model().addMail(m.letter);
        remind();
        // In a plot the reminder is held back, and this return holds back the notice as well.
        if (isInPlot()) return;
    }
    NotifyOnScreen::add("收到新邮件");
}

void letter_delete(const m_letter_delete_toc& m) {
    model().delMail(m.letters);
    if (model().checkMailList()) unpush();
    NotifyOnScreen::add("删除成功");
    if (model().mail_remain_num > 0) MailController::receive();
}

/// Whose goods were asked for, the oldest request first: the answers do not say it, and by then another letter may be
/// open.
struct Asked : std::deque<std::vector<p_letter_key>> {};
Asked& asked() { return ofRole<Asked>(); }

void letter_accept_goods(const m_letter_accept_goods_toc& m) {
    bool isOpened = true;
    // The oldest request belongs to this answer. With letter 2 asked for and letter 3 opened
    // since, front holds key 2 and mail_info.id is 3, so letter 3 keeps its goods. With no request
    // on record the opened letter is taken to be meant.
    if (!asked().empty()) {
        const p_letter_info& opened = model().mail_info;
        isOpened = std::ranges::any_of(
            asked().front(), [&](const p_letter_key& l) { return l.key == opened.id && l.val == opened.table; });
        // Popped before the check for errors: a refusal answers a request too, and an entry left
        // here would be matched with the next answer.
        asked().pop_front();
    }
    if (!Helper::errorHandler(m.succ, m.reason)) return;
    if (isOpened) model().updateRecvMailGoods(m.goods_list);
    if (!m.goods_list.empty()) NotifyOnScreen::add("背包已满，部分附件仍在信中");
    MailController::receive();
}

void enter() {
    asked().clear();
    MailController::receive();
}

}  // namespace

void MailController::receive() { ProtoManager::send(m_letter_get_tos{}); }
void MailController::open(const p_letter_simple& letter) {
    ProtoManager::send(m_letter_open_tos{
        .letter_id = letter.id, .table = letter.table, .is_self_send = MailModel::isOwn(letter.sender)});
}
void MailController::send(const std::string& receiver, const std::string& text, std::vector<p_letter_goods> goods) {
    ProtoManager::send(m_letter_p2p_send_tos{.receiver = receiver, .text = text, .goods_list = std::move(goods)});
}
void MailController::sendToFamily(const std::string& text) {
    ProtoManager::send(m_letter_family_send_tos{.text = text});
}
void MailController::take(std::vector<p_letter_key> letters) {
    // The message gets a copy because the keys are needed again here. Only what went out is
    // recorded, else the queue would run ahead of the answers.
    if (ProtoManager::send(m_letter_accept_goods_tos{.letters = letters})) asked().push_back(std::move(letters));
}
void MailController::remove(const p_letter_info& letter) {
    ProtoManager::send(m_letter_delete_tos{
        .letters = {{.letter_id = letter.id, .table = letter.table, .is_self_send = MailModel::isOwn(letter.sender)}}});
}

MODULE(social) {
    // an open window turns to whom it is asked for
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_MAIL_VIEW, [](const LetterWindow& asked) {
        MailView* shown = PanelManager::getView<MailView>();
        if (shown && !asked.close) shown->writeTo(asked);
    });
    PanelManager::opens<MailView>(EventType::OPEN_CLOSE_MAIL_VIEW);
    ProtoManager::addListenServer(letter_get);
    ProtoManager::addListenServer(letter_open);
    ProtoManager::addListenServer(letter_send, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(letter_delete);
    ProtoManager::addListenServer([](const m_letter_delete_all_toc&) {
        NotifyOnScreen::add("清理成功");
        MailController::receive();  // what is left
    });
    // Refusals have to reach the handler, since each one must take its request off the queue.
    ProtoManager::addListenServer(letter_accept_goods, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::GAME_ENTER, enter);
    Dispatcher::addEventListener(EventType::CHANGED_MAP, leaveMap);
}
