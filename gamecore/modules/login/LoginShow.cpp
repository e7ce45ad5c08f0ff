// The road from the account to the map, with an operator who has opened two dozen servers.
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/login/CreateRoleView.h"
#include "gamecore/modules/login/LoadingView.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/NoticeInfoview.h"
#include "gamecore/modules/login/QrLogin.h"
#include "gamecore/modules/login/ServerList.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static void openServers(bool played) {
    ServerList list;
    for (int i = 24; i >= 1; --i) {
        const std::string number = std::to_string(i), day = (i < 10 ? "0" : "") + number;
        const char* status = i == 23 ? "2" : i % 7 ? "0" : "1";
        list.servers.push_back(
            {"双线" + number + "区 龙腾四海", "127.0.0.1", "1", status, "2026-12-" + day + " 10:00:00"});
    }
    list.suggested = list.servers.front().name;
    ServerList::setCurrent(std::move(list));
    GameUtil::clearLastLoginServerList();
    GameUtil::clearAllServerHeroInfo();
    if (!played) return;
    for (const int i : {14, 3, 12}) {
        const std::string name = "双线" + std::to_string(i) + "区 龙腾四海";
        GameUtil::saveCurrServerToRecentList(name);
        GameUtil::saveCurrHeroInfoToRecord(name, i % 3 + 1, i * 9);
    }
}

SHOW_VIEW(LoginView) {
    openServers(true);
    const ViewRegistry::AsPlayer asPlayer;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kClose);
}
SHOW_VIEW(LoginToolView) {  // the same, as developers see it
    openServers(true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kClose);
}
SHOW_VIEW(ScanLoginView) {
    Node* screen = LayerManager().windowLayer->addChild(ui::newNode({960, 640}));
    screen->setAnchorPoint({0.5f, 0.5f});
    screen->setPosition(LayerManager().windowLayer->fromScreen(VisibleRect::center()));
    screen->addChild(make<QrLogin>(QrLogin::Screen{[](const QrAccount&) {}, [] {}}));
}
SHOW_VIEW(SelectServerView) {
    openServers(true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kOpen);
}
SHOW_VIEW(SelectServerViewFirstTime) {
    openServers(false);
    const ViewRegistry::AsPlayer asPlayer;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kOpen);
}
SHOW_VIEW(CreateRoleView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kOpen); }
SHOW_VIEW(LoadingView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen); }
SHOW_VIEW(NoticeInfoview) {
    std::string text =
        "<font color='#ffdd67' "
        "size='24'>诸侯争霸，剑指咸阳</font><br/>亲爱的玩家，服务器将于今日更新，更新内容如下：<br/>";
    for (int i = 1; i <= 12; ++i)
        text += "<br/><font color='#23e342'>" + std::to_string(i) +
                "、</font>东门外的郊野新增首领，每两小时出现一次，击败后有机会获得极品装备。";
    text += "#####<font color='#ffdd67' size='24'>开服活动</font><br/>登录即送新手装备一套。";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kOpen);
    static_cast<NoticeInfoview&>(*LayerManager().fullLayer->getChildren().back()).show(text);
}
