// 转生: rebirth.
#include "gamecore/modules/realm/RealmController.h"

#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/realm/RealmModel.h"
#include "gamecore/modules/realm/RealmView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/realm.h"

void RealmController::requestGradePanel() { ProtoManager::send(m_grade_pannel_tos{}); }
void RealmController::requestGradeOperate(Operation what) {
    ProtoManager::send(m_grade_operate_tos{.type = what, .count = what == Exchange ? 1 : 0});
}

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
            if (!Helper::errorHandler(m.err_code, m.reason)) {
                if (m.type == RealmController::Exchange) NotifyOnScreen::add("兑换失败!");
                return;
            }
            Dispatcher::dispatchEvent(EventType::UPDRADE_SUCCESS, int(m.type));
            HudEntries::noticeChanged("realm");
        },
        ProtoManager::Refusals::Heard);

    HudEntries::provide("realm", {.notice = [] { return RealmModel::getInstance().isNotice(); }});
    const auto again = [] { HudEntries::noticeChanged("realm"); };
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, again);
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, again);
    Dispatcher::addEventListener(EventType::ROLE_NEXT_LEVEL_CULTIVATION_CHANGE, again);
}
