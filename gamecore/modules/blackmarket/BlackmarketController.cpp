// 黑市商人: rare goods for a short time.
#include "gamecore/modules/blackmarket/BlackmarketController.h"

#include <utility>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceEach.h"
#include "gamecore/common/Helper.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/blackmarket/BlackmarketModel.h"
#include "gamecore/modules/blackmarket/BlackmarketView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"

namespace {

// The id of the market's button among the HUD icons; while it is switched off, nothing is asked.
constexpr int kIcon = 2091;

struct State {
    // Holds the timer's id, and 0 while no question is pending.
    int waiting = 0;  // the question that goes out in a moment
    AskOnceEach purchases;
};

/// Many lists of icons within a second ask once.
void updateIconList() {
    // A list that comes before the game is entered is dropped here, which is why GAME_ENTER is
    // heard as well.
    if (!GameGlobal().alreadyEnterGame || !MainUIModel::getInstance().isIconOn(kIcon)) return;
    int& waiting = singleton<State>().waiting;
    // Each new list starts the second afresh. Lists at 0, 0.4 and 0.8 seconds lead to one question
    // at about 1.8.
    TimerManager::clearTimeOut(waiting);
    waiting = TimerManager::addTimeOut(
        [](float) {
            // The timer has run by now; its old id must not be cancelled by the next list.
            singleton<State>().waiting = 0;
            BlackmarketController::askInfo();
        },
        1);
}

}  // namespace

void BlackmarketController::askInfo() { ProtoManager::send(m_black_market_info_tos{}); }
// The type id is the key: a second purchase of the same goods is held back while the first waits
// for its answer, even if the window was closed in between.
void BlackmarketController::buy(int typeId) {
    singleton<State>().purchases.send(typeId, m_black_market_buy_tos{.type_id = typeId});
}

MODULE(blackmarket) {
    // The text is worked out when the HUD asks for it. BlackmarketModel::updateInfo reports a
    // change under the same key, so the two strings must stay equal.
    HudEntries::provide("black_market",
                        {.notice = []() -> RedMark { return BlackmarketModel::getInstance().isNotice() ? "N" : ""; }});
    PanelManager::opens<BlackmarketView>(EventType::OPEN_CLOSE_BLACKMARKET_VIEW);
    Dispatcher::addEventListener(EventType::UPDATE_ICON_LIST, updateIconList);
    Dispatcher::addEventListener(EventType::GAME_ENTER, updateIconList);  // the first list comes before that
    Dispatcher::addEventListener(EventType::NEW_DAY, updateIconList);     // with other goods
    ProtoManager::addListenServer(
        [](const m_black_market_info_toc& m) { BlackmarketModel::getInstance().updateInfo(m); });
    // With Refusals::Heard a refused purchase arrives here too, so its reason is shown and the
    // stock asked for again.
    ProtoManager::addListenServer(
        [](const m_black_market_buy_toc& m) {
            Helper::errorHandler(m.err_code, m.reason);
            BlackmarketController::askInfo();  // also after a refusal: somebody else was faster
        },
        ProtoManager::Refusals::Heard);
}
