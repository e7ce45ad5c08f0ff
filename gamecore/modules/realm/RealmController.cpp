// 转生: rebirth.
#include "gamecore/modules/realm/RealmController.h"

#include "engine/node/Action.h"
#include "gameconfig/flyRaiseVO.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/realm/RealmModel.h"
#include "gamecore/modules/realm/RealmView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/realm.h"

void RealmController::requestGradePanel() { ProtoManager::send(m_grade_pannel_tos{}); }
// The result is that of send. The waiting notice doesn't end the call; it only tells the player
// why nothing new happens.
bool RealmController::requestGradeOperate(Operation what) {
    AskOnce& asking = askOnceOf<RealmView>();  // a level is a high price for a slow line
    if (asking.isWaiting()) NotifyOnScreen::add("不能频繁操作!");
    // An exchange is asked for one at a time; a rise carries a count of 0.
    return asking.send(m_grade_operate_tos{.type = what, .count = what == Exchange ? 1 : 0});
}

/// Also when what it opens has closed the window. The news of that wait for its end.
static void playRise() {
    // Placed on the top layer and not in RealmView, so the effect doesn't depend on that window
    // staying open.
    Node* layer = LayerManager().topLayer;
    Node* stage = layer->addChild(ui::newNode({}), layer->fromScreen(VisibleRect::center()), 1000);
    stage->setName("rise");
    Announcements::playsFirst(*stage);
    // A touch anywhere on the cover ends the show early by removing the stage with all its
    // children.
    stage->addChild(make<ScreenCover>(ScreenCover::Options{.onTouch = [stage] { stage->removeSelf(); }}), -1);
    // Plays once and takes the stage away at its end, the same cleanup as a touch.
    AnimationManager::showEffect(
        stage, {.id = "zhuansheng", .at = {0, -120}, .loop = false, .onEnd = [stage] { stage->removeSelf(); }});
    Node* name = stage->addChild(ui::newCaption(std::string(RealmModel::getGrade().name), 72), {0, 40}, 1);
    // Starts at a fifth of its size and springs to full size within half a second, slightly
    // overshooting on the way.
    name->setScale(0.2f);
    name->runAction(action::scaleTo(0.5f, 1, Ease::BackOut));
}

// Without a HUD entry there is no level to check, so opening is allowed. With openlv 60, level 60
// passes, while 59 gets the notice and is refused.
static bool mayOpen(const OpenClose&) {
    const HudEntry* button = HudEntries::find("realm");
    if (!button || myRole().attr.level >= button->rules.openlv) return true;
    NotifyOnScreen::add(std::string(button->name) + "系统" + std::to_string(button->rules.openlv) + "开放！");
    return false;
}

MODULE(realm) {
    PanelManager::opens<RealmView>(EventType::OPEN_CLOSE_REALM_VIEW, {.may = mayOpen});
    ProtoManager::addListenServer([](const m_grade_pannel_toc& m) {
        RealmModel::getInstance().setModel(&RealmModel::remain_times, m.remain_times, true);
    });
    ProtoManager::addListenServer(
        [](const m_grade_operate_toc& m) {
            // Comes before the error check, so that a refused request also ends the waiting and
            // the player can try again.
            askOnceOf<RealmView>().answered();
            if (!Helper::errorHandler(m.err_code, m.reason)) {
                if (m.type == RealmController::Exchange) NotifyOnScreen::add("兑换失败!");
                return;
            }
            // Reached only on success, and for both operations; listeners tell them apart by the
            // type passed along.
            Dispatcher::dispatchEvent(EventType::UPDRADE_SUCCESS, int(m.type));
            // An exchange succeeds without the effect.
            if (m.type == RealmController::Rise) playRise();
            HudEntries::noticeChanged("realm");
        },
        ProtoManager::Refusals::Heard);

    HudEntries::provide("realm", {.notice = [] { return RealmModel::getInstance().isNotice(); }});
    // The mark is worked out by isNotice only when asked, so each change of level, grade or
    // cultivation has to announce that it may differ.
    const auto again = [] { HudEntries::noticeChanged("realm"); };
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, again);
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, again);
    Dispatcher::addEventListener(EventType::ROLE_NEXT_LEVEL_CULTIVATION_CHANGE, again);
}
