// 新功能开启: what a hero's level has just unlocked.
#include <set>

#include "gameconfig/skillVO.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenAlertView.h"
#include "gamecore/modules/systemOpen/SystemOpenDetailView.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenModel.h"
#include "gamecore/modules/systemOpen/SystemOpenShowView.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/util/VisibleRect.h"

namespace {

/// The rows that wait for their turn.
std::set<const levelNotice3Row*>& celebrated() { return ofRole<std::set<const levelNotice3Row*>>(); }

/// Each of the three is on the screen once at most.
template <class View>
Ref<View> shown;
template <class View>
void close() {
    if (shown<View>) shown<View>->removeSelf();
}
template <class View, class... Args>
void open(Node* layer, Vec2 at, int z, const Args&... args) {
    if (!shown<View>) shown<View> = layer->addChild(make<View>(args...), layer->fromScreen(at), z);
}

void celebrate(const levelNotice3Row* row) {
    if (!row) return;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, kClose);
    Dispatcher::dispatchEvent(EventType::ALERT_SYSTEM_OPEN, SystemOpenAlert{kOpen, row});
}

}  // namespace

MODULE(systemOpen) {
    using namespace SystemOpenModel;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, [](const OpenClose& how) {
        if (how.close) close<SystemOpenDetailView>();
        else  // its row can be seen beside an open window
            open<SystemOpenDetailView>(LayerManager().windowLayer, {MainUIView::stickRight() + 8, 100},
                                       PanelManager::getNextOrder());
    });
    Dispatcher::addEventListener(EventType::ALERT_SYSTEM_OPEN, [](const SystemOpenAlert& alert) {
        if (alert.close) celebrated().clear(), close<SystemOpenAlertView>();
        else if (alert.row && celebrated().insert(alert.row).second)
            Announcements::showInPeace([row = alert.row]() -> Node* {
                if (!celebrated().erase(row)) return nullptr;
                open<SystemOpenAlertView>(LayerManager().topLayer, VisibleRect::center(), 0, *row);
                PanelManager::asksInTheMiddle(*shown<SystemOpenAlertView>);  // nobody else's question lies over it
                return shown<SystemOpenAlertView>.get();
            });
    });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW, [](const SystemOpenShow& what) {
        const bool isEmpty = what.type == SystemOpenShow::Skill && !gameconfig::skillVO[what.sid];
        if (what.close) return close<SystemOpenShowView>();
        if (isEmpty) return;
        const bool isWon = what.type == SystemOpenShow::Skill;  // where he won it
        (isWon ? Announcements::show : Announcements::showInPeace)([what] {
            open<SystemOpenShowView>(LayerManager().alertLayer, VisibleRect::center(), 101, what);
            PanelManager::asksInTheMiddle(*shown<SystemOpenShowView>);
            return shown<SystemOpenShowView>.get();
        });
    });
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED,
                                 [](const LevelChange& c) { celebrate(getAlertDataByRoleLevel(c.oldValue)); });
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED,
                                 [](const RoleChange&) { celebrate(getAlertDataByRoleGrade()); });
    Dispatcher::addEventListener(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK,
                                 [] { celebrate(getAlertDataBySystemDay()); });
}
