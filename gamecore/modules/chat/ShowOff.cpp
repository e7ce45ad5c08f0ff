#include "gamecore/modules/chat/ShowOff.h"

#include "gameconfig/showOff.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "proto/chat.h"

namespace {

enum ShowType { Line = 1, Banner = 2, VerticalBanner = 4, ActivityNotice = 5 };
enum GeneralType { GeneralBanner = 2909, GeneralLine = 2910, BannerAndLine = 2915 };

constexpr NotifyOnScreen::Options plate(float width, float height) {
    return {.delay = 5, .width = width, .height = height};
}

/// Three times, so that nobody misses it.
void showThrice(const std::string& text, const NotifyOnScreen::Options& how) {
    NotifyOnScreen::add(text, how);
    for (const float after : {8.f, 16.f})
        TimerManager::addTimeOut([=](float) { NotifyOnScreen::add(text, how); }, after);
}

/// Notices that some templates give besides their row's way. True: that was all.
bool showNotice(const showOffRow& row, const std::string& text) {
    switch (row.id) {
        case 85:
        case 150:
            showThrice(text, {.delay = 5});
            return false;
        case 244:
        case 245:
        case 246:
            showThrice(text, plate(730, 55));
            return false;
        case 273:
            showThrice(text, plate(600, 55));
            Dispatcher::dispatchEvent(EventType::YIJIERUQING_FLESH_GUIDE);
            return false;
        case 280:
        case 281:
        case 282:
            NotifyOnScreen::add(text, {.delay = 5, .background = "other/tishitiaoBJ2.png"});
            return false;
        default:
            if (row.specialType == 1) showThrice(text, plate(520, 50));
            return row.specialType == 1;
    }
}

void showBanner(const showOffRow& row, const std::string& text) {
    if (row.id < 408 || row.id > 413) return BroadcastMessage::addMsg(text);
    const FlowerEffect flowers{.type = row.id, .time = row.showTime};
    BroadcastMessage::addMsg(text, float(row.showTime), [flowers] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FLOWER_EFFECT_VIEW, flowers);
    });
}

}  // namespace

void ShowOff::show(const m_broadcast_show_off_toc& m) {
    const showOffRow* row = gameconfig::showOff[m.template_];
    if (row && row->mobileShowType == ActivityNotice) return ActivityCalls::announce(m.params);
    const Text text = row ? fill(*row, m.params) : Text{};
    if (text.full.empty()) return debugprint("nothing to show of announcement " + std::to_string(m.template_));
    if (showNotice(*row, text.plain)) return;
    const std::string mark = ChatMarkup::colored("【系】", "#f40600");
    switch (row->mobileShowType) {
        case VerticalBanner:
            return BroadcastMessageVer::addMsg(text.plain);
        case Line:
            break;
        default:
            showBanner(*row, mark + text.plain);
            if (row->mobileShowType == Banner) return;
    }
    ChatModel& chat = ChatModel::getInstance();
    if (chat.isReceived(ChatChannel::System))
        chat.addSystemMessage({.contentmsg = mark + text.full, .showOff = m.template_, .params = m.params});
}

void ShowOff::show(const m_broadcast_general_toc& m) {
    const std::string banner = ChatMarkup::colored("【系】", "#f40600") + m.content;
    for (const int type : m.type) {
        if (type == GeneralBanner) BroadcastMessage::addMsg(banner);
        if (type != GeneralLine) continue;
        ChatModel& chat = ChatModel::getInstance();
        if (!chat.isReceived(ChatChannel::System)) return;
        if (m.sub_type != BannerAndLine) continue;
        BroadcastMessage::addMsg(banner);
        chat.onBroadcast(m.content);
    }
}
