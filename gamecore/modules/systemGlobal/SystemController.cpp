// 系统: clock, heartbeat, messages of the server.
#include <cstdlib>

#include "gameconfig/errorCode.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/caishen/CaishenEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/systemGlobal/RoleFeedback.h"
#include "proto/system.h"

namespace {

/// "人物等级未到达|string|级": each stretch between bars is the place of one value.
std::string filled(std::string text, const std::vector<std::string>& values) {
    size_t from = 0;
    for (const std::string& value : values) {
        from = text.find('|', from);
        const size_t to = from == text.npos ? from : text.find('|', from + 1);
        if (to == text.npos) break;
        const std::string words = HtmlUtil::plain(value);  // no colour, no link
        text.replace(from, to - from + 1, words);
        from += words.size();  // what a value says is no place
    }
    return text;
}

void common_error(const m_common_error_toc& m) {
    // text alone may be mere news: whoever was refused so waits until the server is surely done with his request
    if (m.error_code) Awaited::refused();
    const auto notice = [](const std::string& text) { NotifyOnScreen::add(text); };
    if (!m.error_str.empty()) notice(m.error_str);
    if (m.error_code == 1105 || m.error_code == 1108) DataGlobal().change_map_callback = nullptr;
    const auto* row = gameconfig::errorCode[m.error_code];
    if (!row) return notice("未知错误码：" + std::to_string(m.error_code));
    if (!m.error_str.empty()) return;
    switch (m.error_code) {
        case 8:  // material
            if (const auto* item = m.params.empty() ? nullptr : gameconfig::itemVO[std::atoi(m.params[0].c_str())])
                return notice(std::string(item->name) + "不足");
            return notice(std::string(row->codeReason));
        case 4:
        case 181001:
        case 188012:
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_VIEW, OpenClose{.index = 1});
            return notice(GameConstants::NOT_ENOUGH_GOLD);
        case 21:
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW,
                                      OpenShop{.typeId = 21000116, .isNeedGuide = true});
            return notice(GameConstants::NOT_ENOUGH_BGOLD);
        case 5:
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAISHEN_VIEW, kOpen);
            return notice(GameConstants::NOT_ENOUGH_SILVER);
        case 9999995:
            ui::createAlertView(
                {.btns = {{}}, .text = "你涉嫌使用加速外挂", .alertTag = "net", .silence = AlertView::Silence::Ignore});
            return;
        default:
            notice(filled(std::string(row->codeReason), m.params));
    }
}

}  // namespace

MODULE(systemGlobal) {
    ProtoManager::addListenServer(common_error, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::REQUEST_REFUSED, [](const Refusal& why) {
        Awaited::refused();
        if (why.code) Helper::errorHandler(why.code, why.reason);
        else Helper::errorHandler(false, why.reason);
    });
    RoleFeedback::init();
    ProtoManager::addListenServer([](const m_system_info_toc& m) {
        const bool before = GameGlobal().isMerge.value_or(false);
        GameGlobal().isMerge = m.is_merge;
        Dispatcher::dispatchEvent(EventType::GET_SYSTEM_INFOR);
        // merged servers wait for no day: what the main screen promises for one is there
        if (before != m.is_merge && GameGlobal().alreadyEnterGame)
            Dispatcher::dispatchEvent(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK);
    });
}
