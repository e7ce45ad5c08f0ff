// The road from the account to the map, with an operator who has opened dozens of servers.
#include <cstdio>

#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/login/CreateRoleView.h"
#include "gamecore/modules/login/FullScreenView.h"
#include "gamecore/modules/login/LoadingView.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/NoticeInfoview.h"
#include "gamecore/modules/login/QrLogin.h"
#include "gamecore/modules/login/ServerList.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

static constexpr int kServers = 48;
// The second part repeats every seventh server and the number keeps names apart: servers 1 and 8
// both take kNames[1].
static std::string nameOf(int server) {
    static constexpr const char* kNames[] = {"龙腾四海", "剑指咸阳", "风起长城", "月照函谷",
                                             "铁骑如云", "渭水长歌", "九鼎归秦"};
    return "双线" + std::to_string(server) + "区 " + kNames[server % 7];
}

// Sets the global state that the login screens are shown with, so it runs before openLogin(). With
// `played` there are also records of servers entered before.
static void openServers(bool played) {
    ServerList list;
    for (int i = kServers; i >= 1; --i) {
        char opens[24];
        // Days stay within 1 to 28, which every month has, and later servers open later: i = 27
        // gives month 11 and day 28, i = 28 gives month 12 and day 1.
        std::snprintf(opens, sizeof opens, "2026-%02d-%02d 10:00:00", 11 + i / 28, i % 28 + 1);
        // Server 47 gets "2", servers 4, 11, 18 and so on up to 46 get "1", the others "0", so
        // each status is on show.
        const char* status = i == kServers - 1 ? "2" : i % 7 == 4 ? "1" : "0";
        list.servers.push_back({nameOf(i), "127.0.0.1", "1", status, opens});
    }
    // The loop counts down, so the front is server 48. The name is copied before the list is moved
    // away.
    list.suggested = list.servers.front().name;
    ServerList::setCurrent(std::move(list));
    // Cleared before the early return, so that a first-time view shows no records left by a view
    // shown earlier.
    GameUtil::clearLastLoginServerList();
    GameUtil::clearAllServerHeroInfo();
    if (!played) return;
    for (const int i : {14, 3, 12}) {
        const std::string name = nameOf(i);
        GameUtil::saveCurrServerToRecentList(name);
        // Server 14 gets 3 and level 126, server 3 gets 1 and level 27, server 12 gets 1 and level
        // 108.
        GameUtil::saveCurrHeroInfoToRecord(name, i % 3 + 1, i * 9);
    }
}

// The notice is closed after the login view opens, so that one coming up with it does not cover
// the screen.
static void openLogin() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kClose);
}

SHOW_VIEW(LoginView) {
    openServers(false);
    // It has to live until the block ends, so that openLogin() runs under it; LoginToolView goes
    // without it and gets the developers' screen.
    const ViewRegistry::AsPlayer asPlayer;
    openLogin();
}
SHOW_VIEW(LoginToolView) {  // the same, as developers see it
    openServers(true);
    openLogin();
}
SHOW_VIEW(ScanLoginView) {  // of somebody who may still go on as who he was
    struct Title : FullScreenView {
        Title() {
            setTitle();
            Layout("LoginView").add(this, ui::newSpr("platform/loginLogo.png"), "logo");
        }
    };
    // Both callbacks do nothing, so the screen stays as it is whatever is chosen on it.
    QrLogin* login = LayerManager()
                         .fullLayer->addChild(make<Title>())
                         ->addChild(make<QrLogin>(QrLogin::Screen{[](const QrAccount&) {}, [] {}}));
    Bridge::tell("LoginController.onScanResultHandler", "1|debug|hero|1|1|0||token|1800000000");
    login->onServerList();
    login->showQRScanView();
    QrLogin::forget();
}
SHOW_VIEW(SelectServerView) {
    openServers(true);
    const ViewRegistry::AsPlayer asPlayer;
    openLogin();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kOpen);
}
SHOW_VIEW(SelectServerViewFirstTime) {
    openServers(false);
    const ViewRegistry::AsPlayer asPlayer;
    openLogin();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kOpen);
}
SHOW_VIEW(CreateRoleView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kOpen);
    // The view has to be open by now, for the name reaches it as an event.
    Dispatcher::dispatchEvent(EventType::ROLE_NAME_RECEIVED, std::string("慕容剑心"));
}
SHOW_VIEW(LoadingView) {  // on its way: here everything is loaded, and no server would answer
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::STOP_GAME);
    // The cast holds only while the loading view is the last child of the layer; a view added
    // after it would be taken for it.
    static_cast<LoadingView&>(*LayerManager().fullLayer->getChildren().back()).update_progress(64);
}
SHOW_VIEW(NoticeInfoview) {
    const ViewRegistry::AsPlayer asPlayer;
    std::string text =
        "<font color='#ffdd67' "
        "size='24'>诸侯争霸，剑指咸阳</font><br/>亲爱的玩家，服务器将于今日更新，更新内容如下：<br/>";
    // Raised before it is used, so the ten lines are numbered from 1 to 10.
    int number = 0;
    for (const char* news :
         {"东门外的郊野新增首领，每两小时出现一次，击败后有机会获得极品装备。",
          "行会攻城战每周六晚八点开战，胜者入主咸阳。", "十二神殿开放噩梦难度，九十级可以挑战。",
          "市场新增关键字搜索，找一件装备只要三个字。", "邮件附件可以一键提取。",
          "坐骑新增第十二阶，旧坐骑的经验全部保留。", "离线挂机的仓库由三十格增加到五十格。",
          "古域台的妖魔不再绕过祭台。", "商城新增坐骑装备，限时八折。", "修复了邮件偶尔不能删除的问题。"})
        text += "<br/><font color='#23e342'>" + std::to_string(++number) + "、</font>" + news;
    text += "#####<font color='#ffdd67' size='24'>开服活动</font><br/>登录即送新手装备一套。";
    openLogin();
    // openLogin() has closed any notice by now, so this one is added last, and the cast below
    // relies on that.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kOpen);
    static_cast<NoticeInfoview&>(*LayerManager().fullLayer->getChildren().back()).show(text);
}
