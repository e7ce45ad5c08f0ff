/*
 * Builds the login screen and leads from a name and a server to an authenticated connection. The
 * constructor lays out the parts, and onEnter connects the events and asks for the servers, except
 * with a scanned account, where QrLogin's callback does the asking. The reply passes through
 * applyServerList to chooseInitialServer or setQRDefaultServer, and what they choose ends in
 * selectServer, which fills CommonConfig. The login button then checks name and server before it
 * opens the socket. What must outlive one view, such as the picked server, is kept in the State
 * singleton.
 */
#include "gamecore/modules/login/LoginView.h"

#include "engine/app/Random.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Picture.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/LoginToolView.h"
#include "gamecore/modules/login/QrLogin.h"
#include "gamecore/modules/login/SdkLogin.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/Sdk.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "gamecore/util/VisibleRect.h"

using LoginController::notice;

namespace {

constexpr int kAccountLimit = 50;
constexpr int kAccountOfTool = 1;  // what a message of the desktop tool carries
constexpr const char* kAdvice =
    "抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防受骗上当。\n适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健康生活"
    "。";

// Shared by successive login screens: a new LoginView finds the server picked on the former one,
// and replies are compared with the address asked for last, whichever view asked.
struct State {
    std::string slurl, last_slurl;  // asked, and announced to the server window
    std::string picked;             // by the player: a list that arrives later does not change it
    bool returning = false;         // a login screen was open before
};
State& state() { return singleton<State>(); }

/// Who plays without a publisher types his name.
bool hasAccountBox() {
    const std::string& id = DataGlobal().gamePlatForm;
    // Login by scanning rules the box out, even on a debug platform or the desktop.
    return !DataGlobal().isQRLogin() &&
           (DataGlobal().isdebugPlatform() || GameGlobal().targetPlatform == Platform::Desktop || id == "qudaoceshi" ||
            id == "xinbantiyan");
}

/// Releases show their tools only where no player gets them.
bool isForDevelopers() {
    const std::string_view id = edition().id;
    // The account box is a condition because the tool's buttons call exeView, which writes into
    // account_ without testing it.
    return hasAccountBox() && (GameGlobal().isDebug || id == "debugiosany" || id == "all" || id == "windows");
}

/// One publisher tells when his newest server opens or has opened, and every one that is still to open.
std::string openingOf(const ServerEntry& server) {
    const auto& servers = ServerList::getCurrent().servers;
    const auto record = serverlist().find(server.name);
    // Status "2" in the records counts as news, and so does the first place in the current list.
    const bool isNews = (record != serverlist().end() && record->second.status == "2") ||
                        (!servers.empty() && servers.front().name == server.name);
    const std::string day = isNews && edition().id.starts_with("tesvo_") ? openingDay(server) : "";
    // Without a day there are no brackets either, so selectServer can pass the result on as it is.
    return day.empty() ? day : "(" + day + ")";
}

/// An Android phone calls its player back every noon.
void callBackAtNoon() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    // Noon is that of the phone's own time zone, so the hour must be local and not UTC.
    localtime_r(&now, &local);
    Bridge::call(Bridge::kActivity, "addNoticfy",
                 {"皇上，收装备啦！", "皇上，离线挂机收获海量装备，赶紧上线收取！",
                  secondsToNoon(local.tm_hour, local.tm_min), 300, 86400});
}

}  // namespace

// From 12:00 on the next noon is tomorrow's, hour 36 counted from today's midnight. 9:30 gives 3 *
// 3600 - 1800 = 9000, 12:00 gives 86400 and 13:15 gives 81900. Seconds are not counted, so the
// call can come up to a minute late.
int secondsToNoon(int hour, int minute) { return ((hour < 12 ? 12 : 36) - hour) * 3600 - minute * 60; }

LoginView::LoginView() : loginName_(GameUtil::getLastLoginName()) {
    Endpoint::detectDevelopDevice();
    if (Node* background = setTitle()) {
        // the land comes slowly nearer and goes back
        const float scale = background->getScaleX();
        // Half of the height by which the background exceeds the visible area. A centred picture
        // raised by more would show its lower edge: 700 over 640 leaves 30, so it moves the full
        // 14, while 660 leaves 10.
        const float room = (background->getBoxInParent().height - getVisible().height) / 2;
        background->setPosition(background->getPosition() + Vec2{0, std::min(room, 14.f)});
        // Both targets are multiples of the scale found at the start, so the fit to the screen is
        // kept. One round takes 40 seconds.
        background->runAction(
            action::forever(action::sequence(action::scaleTo(20, scale * 1.05f), action::scaleTo(20, scale))));
    }
    addChild(std::make_unique<Particles>(Particles::Options{.picture = Pictures::find("particle/spark.png"),
                                                            .count = 60,
                                                            .life = {7, 2},
                                                            .angle = {70, 25},
                                                            .area = {getVisible().width / 2, 20},
                                                            .size = {9, 5},
                                                            .endSize = {3},
                                                            .color = {255, 190, 90},
                                                            .endColor = {255, 90, 20, 0},
                                                            .additive = true,
                                                            .speed = {70, 30}}),
             Vec2{getVisible().center().x, getVisible().y});
    Layout layout("LoginView");
    logo_ = layout.add(this, ui::newSpr("platform/loginLogo.png"), "logo");
    if (hasAccountBox()) buildAccount();
    // Comes before buildLogin, whose SDK callback shows and hides panel_.
    buildServer();
    buildLogin();
    layout.add(this, ui::newLabel(kAdvice, {.size = 17, .color = ui::color::greywhite2, .stroke = 2}), "advice");
    auto version =
        ui::newLabel("当前版本:" + Version().currentVersion, {.size = 17, .color = ui::color::white, .stroke = 2});
    if (isForDevelopers())
        addChild(make<LoginToolView>(Size{getVisible().width, getVisible().height},
                                     [this](const std::string& account) {
                                         // The name passes the same checks as a typed one. A
                                         // refused name leaves loginName_ empty for the handler
                                         // that follows.
                                         exeView(account);
                                         onLoginBtnClickedHandler();
                                     }),
                 Vec2{getVisible().x, getVisible().y}, 5);
    version->setName("version");
    version->setAnchorPoint({1, 1});
    addChild(std::move(version), Vec2{getVisible().right() - 12 - VisibleRect::side(), getVisible().top() - 10});
}

// Scanning and the plain button exclude each other: with QrLogin this returns early and login_
// stays null, which is why onEnter tests it before use.
void LoginView::buildLogin() {
    if (DataGlobal().isQRLogin()) {
        qr_ = addChild(make<QrLogin>(QrLogin::Screen{.onAccount =
                                                         [this](const QrAccount& account) {
                                                             CommonConfig().platform_name = account.platform_name;
                                                             loginName_ = account.account_name;
                                                             // Also clears the player's pick. Otherwise
                                                             // setQRDefaultServer would find the pick made for
                                                             // the former account in the list and keep it.
                                                             forgetServer();  // the account has its own
                                                             requestServerList();
                                                         },
                                                     .login = [this] { onLoginBtnClickedHandler(); }}));
        return;
    }
    UIButton* login =
        Layout("LoginView").add(this, ui::newCustomButton({"#login/login.png"}), "loginBtn", {0.5f, 0.5f});
    login->setName("login");
    login->onClick([this] { onLoginBtnClickedHandler(); });
    // Set before SdkLogin is made, since its callback uses login_ untested.
    login_ = login;
    if (Sdk::getCurSdk())
        addChild(make<SdkLogin>(getVisible(), state().returning,
                                [this](bool shown) {
                                    panel_->setVisible(shown);
                                    login_->setVisible(shown);
                                }),
                 4);
}

void LoginView::buildAccount() {
    account_ = Layout("LoginView")
                   .add(this,
                        ui::newEditBox({.size = {436, 54},
                                        .text = loginName_,
                                        .placeholder = "登陆名称",
                                        .fontSize = 24,
                                        .centered = true,
                                        .frame = "#login/serverbg.png"}),
                        "account", {0.5f, 0.5f});
    account_->setName("account");
    account_->onEvent = [this](EditBox::Event event) {
        // Checks the name when Return is pressed. A login pressed while the box is still being
        // edited is caught in onLoginBtnClickedHandler.
        if (event == EditBox::Event::Return) onAccountTyped();
    };
}

bool LoginView::onAccountTyped() {
    const std::string typed = account_->getString();
    // Length is tested first and before trimming, so blanks at the ends count. Then any byte above
    // 127 is refused, which covers every UTF-8 character outside ASCII. The cast matters where
    // char is signed: such bytes would be negative and never exceed 127.
    const char* refused = GameUtil::calStrTotalByte(typed, true) > kAccountLimit ? "账号名字不能超过50个字符!"
                          : std::any_of(typed.begin(), typed.end(), [](char c) { return uint8_t(c) > 127; })
                              ? "账号名字不能包含中文！"
                              : nullptr;
    if (refused) {
        notice(refused);
        account_->setString("");
    }
    // Read from the box again, not from typed: after a refusal the box is empty, so neither the
    // refused name nor an earlier one remains in loginName_.
    loginName_ = trimmed(account_->getString());
    return !refused;
}

// Needs account_. The developer tool exists only together with the box, and the desktop tool's
// handler tests for it.
void LoginView::exeView(const std::string& account) {
    account_->setString(std::string(trimmed(account)));
    onAccountTyped();
}

void LoginView::buildServer() {
    Node* panel = panel_ = Layout("LoginView").add(this, ui::newSpr("#login/serverbg.png"), "server");
    const Size size = panel->getContentSize();
    mark_ = panel->addChild(ui::newSpr("#login/status_baoman.png"), Vec2{34, size.height / 2});
    // Hidden until updateServerStatus has a server whose state it can show.
    mark_->setVisible(false);
    status_ = panel->addChild(ui::newLabel("", {.size = 18, .color = ui::color::green, .stroke = 2}),
                              Vec2{74, size.height / 2});
    const MultiLabel::Options style{.fontSize = 22, .color = ui::color::white, .stroke = 2};
    // setString counts the parts from 1: the first is the server's name, the second its opening
    // day in red.
    serverName_ = panel->addChild(
        make<MultiLabel>(MultiLabel::Parts{{"请选择服务器"}, {.text = "", .color = ui::color::red, .size = 20}}, style),
        Vec2{size.width / 2 - 6, size.height / 2});
    serverName_->setAnchorPoint({0.5f, 0.5f});
    auto change = ui::newHotArea({116, 56});
    change->setString("点击换区");
    change->setAnchorPoint({0.5f, 0.5f});
    change_ = panel->addChild(std::move(change), Vec2{size.width - 66, size.height / 2});
    change_->setName("changeServer");
    change_->getLabel()->setStyle({.size = 19, .color = ui::color::gold, .stroke = 2});
    change_->onClick([this] { startEffect(); });
}

void LoginView::onEnter() {
    GameMusicManager::playLoginMusic();
    // True for the first login screen of a run, and not in debug. buildLogin has handed the old
    // value of returning to SdkLogin by now, as it runs in the constructor.
    mayShowNotice_ = !std::exchange(state().returning, true) && !GameGlobal().isDebug;
    // their edges would look out from behind the news
    Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_NOTICE_VIEW, [this](const OpenClose& news) {
        // Opacity is changed rather than visibility, which SdkLogin's callback controls for
        // login_. The two do not undo each other.
        for (Node* part : {logo_, login_})
            if (part) part->setOpacity(news.close ? 255 : 0);
    });
    // not before the player is known: the news are those of his publisher
    SdkInterface* sdk = Sdk::getCurSdk();
    // With an SDK the news wait for its login, except in the QqWechat edition, which goes on to
    // the second case. There they come at once, but not on iOS. For a scanned account they come
    // with the server list.
    if (sdk && edition().login != Edition::Login::QqWechat) sdk->loggedIn.connect(scope, [this] { showNoticeView(); });
    else if (!qr_ && GameGlobal().targetPlatform != Platform::Ios) showNoticeView();
    Dispatcher::addEventListener(scope, EventType::SELECT_SERVER_CHANGED, [this](const ServerEntry& server) {
        // Remembered by name, because a later list brings new entries, in which
        // chooseInitialServer looks the name up again.
        state().picked = server.name;
        selectServer(server);
    });
    if (GameGlobal().targetPlatform == Platform::Android) callBackAtNoon();
    if (qr_) return;  // the servers are those of the scanned account
    // The second call works with the list still held from an earlier screen, so a server is shown
    // before the reply comes. With no list it does nothing, and the reply chooses.
    TimerManager::after(scope, 0.1f, [this] {
        requestServerList();
        chooseInitialServer();
    });
    msd().registerScriptHandler(&vuzivu::ScriptHandlers::desktopTool,
                                [view = Ref<LoginView>(this)](int kind, int, int, const std::string& text) {
                                    // The handler is registered outside this view, so a message
                                    // may come when the view is gone or on a screen without an
                                    // account box.
                                    if (view && view->account_ && kind == kAccountOfTool) view->exeView(text);
                                });
}

void LoginView::showNoticeView() {
    // The flag is cleared as it is read, so the several callers together open the window once at
    // most.
    if (std::exchange(mayShowNotice_, false)) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kOpen);
}

void LoginView::onExit() {
    GameMusicManager::stopMusic();
    // A view left while the player waits must take its waiting sign down itself, as no reply will
    // reach it to do so.
    endWaiting();
}

void LoginView::onLoginBtnClickedHandler() {
    // An account still being edited has not passed through Return, so loginName_ would be out of
    // date. A refused one ends the attempt here.
    if (account_ && account_->isEditing() && !onAccountTyped()) return;
    // The SDK's name replaces whatever was there, even if it is empty; the test further down then
    // decides.
    if (const SdkInterface* sdk = Sdk::getCurSdk()) loginName_ = sdk->getUserName();
    if (CommonConfig().ip.empty() || !server_) {
        // While the list is on its way the press is remembered in waits_, and the reply carries on
        // from here if it brings a server.
        if (!qr_ && asksForServers_) {  // in a moment there is one to enter
            waits_ = true;
            return NetManager::startWaiterEffect();
        }
        // No request is running at this point. The new one sets asksForServers_, so the next press
        // waits for it instead of being refused.
        if (!qr_ && ServerList::getCurrent().servers.empty()) requestServerList();  // there was no network for it
        return notice(qr_ ? "请先选择服务器!" : "请先选择服务器");
    }
    // that of a scanned account was looked at when it was found
    if (const std::string why = qr_ ? "" : whyClosed(server_->name); !why.empty()) return notice(why);
    // with QQ the server finds the account by what the phone tells
    if (loginName_.empty() && edition().login != Edition::Login::QqWechat)
        return notice(qr_ ? "登录名不能为空" : "登陆名不能为空");
    // The chosen server, the scanned account and the name are handed over before the socket is
    // opened. authenticate follows only if loginLinkServerSocket reports success.
    CommonConfig().serverId = serverNumber(server_->name);
    GameGlobal().server_name = server_->name;
    LoginController::setCurrentServer(server_->name);
    if (qr_) LoginController::setQrCodeParam(*qr_->getAccount());
    NetManager::setCurrentAccount(loginName_);
    if (NetManager::loginLinkServerSocket()) LoginController::authenticate(loginName_);
}

// --- the servers ---

void LoginView::requestServerList() {
    Endpoint::Values values = Endpoint::edition();
    values.insert(values.end(), {{"device", Endpoint::deviceKind()},
                                 {"version", Version().currentVersion},
                                 {"uuid", Device::facNo()},
                                 {"libver", std::to_string(DataGlobal().getWiVersion())}});
    // Keeps the address of the latest request. The reply carries its own copy, and a reply to an
    // older address is dropped without touching asksForServers_, because the newer request is
    // still out.
    const std::string url = state().slurl = Endpoint::address("/newnewserverlists.php", values);
    asksForServers_ = true;
    Endpoint::fetch(url, [view = Ref<LoginView>(this), url](const vuzivu::HttpResult& answer) {
        if (!view || url != state().slurl) return;  // meanwhile other servers were asked for
        view->asksForServers_ = false;
        // A failed or unreadable reply does not end the work: the list already held stays current,
        // and the choice below is made from it.
        if (answer.ok()) view->applyServerList(answer.body);
        else notice("获取服务器列表失败1");
        if (!view->qr_) {
            view->chooseInitialServer();
            // Has to be worked out before endWaiting, which clears waits_. The waiting sign is
            // gone before the login goes on.
            const bool goesOn = view->waits_ && view->server_;
            view->endWaiting();
            return goesOn ? view->onLoginBtnClickedHandler() : void();
        }
        // QrLogin first takes down the scan panel and shows its buttons, then the news may open,
        // and last the account's server is looked up.
        view->qr_->onServerList();
        view->showNoticeView();
        view->setQRDefaultServer();
    });
}

void LoginView::endWaiting() {
    // The flag makes sure that only a waiting sign started by this view is stopped, not one that
    // something else has put up.
    if (std::exchange(waits_, false)) NetManager::stopWaiterEffect();
}

void LoginView::applyServerList(const std::string& reply) {
    // Without a usable list it returns before setCurrent, so the former list remains.
    auto list = ServerList::parse(reply, Version().currentVersion, [] { return double(Random::fraction()) * 100; });
    if (!list) return notice("获取服务器列表失败2");
    ServerList::setCurrent(std::move(*list));
    // exchange returns the address announced before. For replies from A, A and B the window is
    // told after the first and the third; the second replaces the list without an event.
    if (std::exchange(state().last_slurl, state().slurl) == state().slurl) return;
    Dispatcher::dispatchEvent(EventType::UPDATE_SELECT_SERVER_VIEW);
}

// The order is the player's pick, the server now shown, the recent ones from the front of their
// list, then the suggested one. For the last, the list's suggested name must be one of its own
// servers.
void LoginView::chooseInitialServer() {
    const ServerList& list = ServerList::getCurrent();
    if (list.servers.empty()) return;
    const ServerEntry* choice = list.find(state().picked);
    if (!choice && server_) choice = list.find(server_->name);  // he sees it, and may be on his way there
    for (const std::string& last : GameUtil::getRecentServers()) {
        if (choice) break;
        choice = list.find(last);
    }
    selectServer(choice ? *choice : *list.find(list.suggested));
}

void LoginView::setQRDefaultServer() {
    const auto& servers = ServerList::getCurrent().servers;
    if (servers.empty() || !qr_->getAccount()) return;  // the player knows already that there is no list
    // A pick made since the account was scanned goes first; forgetServer has removed older ones.
    if (ServerList::getCurrent().find(state().picked)) return;
    const int64_t wanted = qr_->getAccount()->server_id;
    const auto found = std::find_if(servers.begin(), servers.end(),
                                    [&](const ServerEntry& server) { return serverNumber(server.name) == wanted; });
    // Without a matching number, or with a closed server whose status isNeedConsiderStatus does
    // not set aside, nothing is selected. server_ then keeps what it had, so after forgetServer a
    // login is still refused.
    if (found == servers.end() || (found->status == "1" && !LoginController::isNeedConsiderStatus()))
        return notice(DataGlobal().server_maintain_str);
    // A copy, so that the debug address below goes into the selection and not into the shared
    // list. Name and number stay those of the real server.
    ServerEntry server = *found;
    if (const std::string& debug = BuildSettings::get("debugServer"); GameGlobal().isDebug && !debug.empty())
        server.ip = debug, server.port = "6228";
    selectServer(server);
}

void LoginView::showQRScanView() {
    if (qr_) qr_->showQRScanView();
}

void LoginView::selectServer(const ServerEntry& server) {
    // Kept by value: the next setCurrent replaces the list this entry may come from.
    server_ = server;
    CommonConfig().ip = server.ip;
    CommonConfig().port = std::atoi(server.port.c_str());
    serverName_->setString(server.name, 1);
    serverName_->setString(openingOf(server), 2);
    constexpr float kRoom = 190;  // between the mark and the button
    // Shrinks long names and never enlarges short ones: 250 wide gives 0.76, 150 gives 1. The
    // inner max keeps the division from zero.
    serverName_->setScale(std::min(1.f, kRoom / std::max(serverName_->getContentSize().width, 1.f)));
    updateServerStatus();
}

void LoginView::forgetServer() {
    state().picked.clear();
    // An empty server_ is enough to stop the login button, whatever address CommonConfig still
    // holds.
    server_.reset();
    serverName_->setString("请选择服务器", 1);
    serverName_->setString("", 2);
    // An earlier long name may have left it smaller.
    serverName_->setScale(1);
    mark_->setVisible(false);
    status_->setString("");
}

void LoginView::updateServerStatus() {
    const auto record = serverlist().find(server_->name);
    // The record fetched by name goes before the status the list came with. server_ must be set,
    // as it is in selectServer.
    const std::string& status = record == serverlist().end() ? server_->status : record->second.status;
    // Closed goes before new, so a suggested server under maintenance shows as closed. What is
    // neither is shown as full.
    const bool isClosed = status == "1", isNew = server_->name == ServerList::getCurrent().suggested;
    ui::changeSpr(mark_, isClosed ? "#login/status_weihu.png"
                         : isNew  ? "#login/status_xinfu.png"
                                  : "#login/status_baoman.png");
    mark_->setVisible(true);
    status_->setString(isClosed ? "维护" : isNew ? "新服" : "爆满");
    status_->setColor(isClosed ? ui::color::grey : isNew ? ui::color::green : ui::color::red);
}

void LoginView::startEffect() {
    change_->setScale(0);
    change_->runAction(action::sequence(action::scaleTo(0.15f, 1.25f), action::scaleTo(0.1f, 1), action::call([this] {
                                            // The window opens at once with the list already held.
                                            // A fresh list from another address reaches it later
                                            // through UPDATE_SELECT_SERVER_VIEW.
                                            requestServerList();
                                            if (!ServerList::getCurrent().servers.empty())
                                                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW,
                                                                          kOpen);
                                        })));
}
