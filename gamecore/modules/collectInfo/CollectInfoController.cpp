// 手机验证: a gift for who confirms a phone.
#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/collectInfo/CollectInfoEvents.h"
#include "gamecore/modules/collectInfo/CollectInfoModel.h"
#include "gamecore/modules/collectInfo/CollectInfoView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/smallGifts.h"

static CollectInfoModel& model() { return CollectInfoModel::getInstance(); }

// With the end at 1030 and the server at 1000 it gives 30. An end of 0 or in the past gives 0, one
// far ahead at most 60. The clamp works on 64 bits, so the cast to int can't overflow.
int CollectInfoModel::getCodeRest() const {
    return int(std::clamp<int64_t>(endCodeTime - GameGlobal().serverTime, 0, 60));
}
/// Only some editions have somebody who sends the codes.
bool CollectInfoModel::getOpenStatus() const {
    const std::string& edition = DataGlobal().gamePlatForm;
    // An empty optional does not equal false, so the entry stays shut until the server has said
    // that the phone is not verified.
    return isVerified == false && (edition == "debug" || edition == "tesvo_tesvo_dovel2");
}
// Empty text is refused by hand, since all_of is true for it.
bool CollectInfoModel::isDigits(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}
bool CollectInfoModel::isPhoneNumber(std::string_view text) { return text.size() == 11 && isDigits(text); }

MODULE(collectInfo) {
    PanelManager::opens<CollectInfoView>(EventType::OPEN_CLOSE_COLLECTION_INFO_VIEW);
    HudEntries::provide("shoujiyanzheng", {.isOpen = [] { return model().getOpenStatus(); }});
    // The question goes out one second after entering; until its answer comes isVerified stays
    // empty.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_kefu_info_tos{}); }, 1);
    });
    ProtoManager::addListenServer([](const m_kefu_info_toc& m) {
        // Any number but 0 means verified. The model is set before the icons are asked to change,
        // because the entry's isOpen reads it.
        model().setModel(&CollectInfoModel::isVerified, m.phone != 0);
        Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{3});
    });
    // The end of the wait comes from the server; the window hears of it through the model and
    // starts its countdown.
    ProtoManager::addListenServer(
        [](const m_kefu_get_code_toc& m) { model().setModel(&CollectInfoModel::endCodeTime, m.time, true); });
    ProtoManager::addListenServer(
        [](const m_kefu_award_toc& m) {
            // Phone is 2, the same number that CollectInfoView::verify sends.
            enum { Talk = 1, Phone };
            if (m.type == Talk) NotifyOnScreen::add("提交成功！");
            // errorHandler is true when there was no error, so a success ends here. Just a refused
            // code goes on: end 0 leaves no rest, which makes the button for a new code usable at
            // once and empties the code field.
            if (m.type != Phone || Helper::errorHandler(m.err_code)) return;
            model().setModel(&CollectInfoModel::endCodeTime, 0, true);  // he may ask for another one
        },
        ProtoManager::Refusals::Heard);
}

// The fields are set directly, without a server, to show the window before and after verifying.
SHOW_VIEW(CollectInfoView) {
    model().isVerified = false;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLECTION_INFO_VIEW, kOpen);
}
SHOW_VIEW(CollectInfoDone) {
    model().isVerified = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLECTION_INFO_VIEW, kOpen);
}
