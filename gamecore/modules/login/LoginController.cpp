// 登录: account, server, hero.
#include "gamecore/modules/login/LoginController.h"

#include <optional>

#include "engine/base/Singleton.h"
#include "gameconfig/errorCode.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/login/CreateRoleView.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoadingView.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/LoginView.h"
#include "gamecore/modules/login/NoticeInfoview.h"
#include "gamecore/modules/login/QrLogin.h"
#include "gamecore/modules/login/SelectServerView.h"
#include "gamecore/modules/login/SystemErrors.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/NetStatus.h"
#include "gamecore/platform/Sdk.h"
#include "gamecore/platform/android/qq/MsdkController.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/login.h"
#include "proto/system.h"

using LoginController::notice;

namespace {

constexpr int kTokenExpired = 3003;

// What the road from login to map shares. The role and the loaded modules come in either order:
// pending holds the one, codeLoaded marks the other, and takeRole acts once both are there.
// startRequested and roleApplied do the same for the map: whichever of startGame and takeRole
// comes second goes in. The account is the one last tried, which the server may still refuse.
struct State {
    std::string account, server;
    QrAccount qrCodeParam;
    bool reinstallPending = false, codeLoaded = false, startRequested = false, roleApplied = false;
    std::optional<m_role_chose_toc> pending;  // chosen, not applied yet
};
State& state() { return singleton<State>(); }

/// One view of the login road at a time; asking for what is open already changes nothing.
template <class View>
Ref<View> shown;
// A View has to bring kZ and leave. Its leave may take a while, as LoadingView's does, and until
// the view is gone an open is ignored. Nothing resets shown here, so a later open relies on Ref
// reading as empty.
template <class View>
void openClose(OpenClose how) {
    if (how.close) {
        if (shown<View>) shown<View>->leave();
    } else if (!shown<View>) {
        shown<View> = LayerManager().fullLayer->addChild(make<View>(), View::kZ);
    }
}

/// Back to the login screen, from wherever on the road: another account may come, and to another server.
void openCloseLogin(OpenClose how) {
    if (!how.close && (shown<CreateRoleView> || shown<LoadingView>)) {
        NetManager::stopAutoReconnect();
        State& s = state();
        // Kept, it would be applied by the next setGameInfo although its account was left.
        s.pending.reset();
        // With startRequested left set the next role would enter the map at once, and with
        // roleApplied left set startGame would go to the old role's place. codeLoaded has to stay:
        // the loader does not call setGameInfo a second time.
        s.startRequested = s.roleApplied = GameGlobal().isNewRole = false;
        openClose<CreateRoleView>(kClose);
        openClose<LoadingView>(kClose);
    }
    if (how.close) openClose<SelectServerView>(kClose);  // a late answer finds it open
    openClose<LoginView>(how);
}

void takeRole() {
    State& s = state();
    if (!s.codeLoaded || !s.pending) return;
    const m_role_chose_toc chosen = std::move(*s.pending);
    // A moved-from optional still counts as filled; without the reset the next call would take the
    // emptied role.
    s.pending.reset();
    const p_role_details& role = chosen.role_details;
    // The exchange stores the new class and returns the old one: with 1 stored and 2 arriving, 2
    // stays and myId is cleared.
    if (std::exchange(DataGlobal().myCategory, role.attr.category) != role.attr.category)
        DataGlobal().myId = 0;  // in another class he begins anew, as another role would
    const RoleEntry entry(role.base.role_id);
    GameGlobalState& global = GameGlobal();
    DataGlobal().mySex = role.base.sex;
    global.serverTime = chosen.server_time;
    global.openedTime = chosen.opened_time;
    RoleModel::getInstance().setRoleDetail(role);
    BagModel::getInstance().setBagGrid(chosen.bags);
    GameUtil::saveCurrHeroInfoToRecord(s.server, role.attr.category, role.attr.level);
    s.roleApplied = true;
    // The SDK hears of the entry alone, not of a role that is sent again while the game runs.
    if (SdkInterface* sdk = Sdk::getCurSdk(); sdk && !SceneModule::alreadyEnterGame()) sdk->enterGame(global.isNewRole);
    LoadingView::addFigures(role);
    // Before the entry roleInfoHandler has just turned the handlers off for this role, and
    // LoadingView::finish, which would turn them on, is already past. The flag stays set in the
    // game, so a role that is sent again goes straight to its map.
    if (s.startRequested) {
        // it came late, when the loading screen had opened the road already
        ProtoManager::enableHandler();
        LoginController::startGame();
    }
}

void sendQRCodeAuthRequest() {
    const QrAccount& account = state().qrCodeParam;
    // Noted before the check, because roleAuthInfoHandler compares it with the last login. Without
    // a token nothing is sent.
    state().account = account.account_name;
    if (account.token.empty()) return;
    ProtoManager::send(m_qr_code_auth_tos{.account_name = account.account_name,
                                          .token = account.token,
                                          .token_expire_time = std::to_string(account.token_expire_time),
                                          .login_platform = DataGlobal().gamePlatForm,
                                          .client_version = Version().currentVersion,
                                          .fac_no = Device::facNo(),
                                          .brand = Device::model(),
                                          .brand_type = Device::system(),
                                          .channel_tag = LoginController::channelTag(),
                                          .server_id = int(account.server_id)},
                       true);
}

/// The developers' desktop: how long an account of QQ or WeChat is tells which of the two it is.
std::string platformOf(const std::string& account) {
    const std::string id = LoginController::loginPlatform();
    // Off the desktop, or with neither part in the id, the id goes out unchanged. Otherwise 32
    // characters give "qq", 28 give "weixin", and another length gives an empty name.
    const bool isEither = id.find("_qq_") != id.npos || id.find("_weixin_") != id.npos;
    if (GameGlobal().targetPlatform != Platform::Desktop || !isEither) return id;
    return MsdkController::loginPlatform(id, account.size() == 32 ? "qq" : account.size() == 28 ? "weixin" : "");
}

// --- answers of the server ---

/// On the way into the game there is nothing left to wait for.
void endTheWay() {
    // Opening the login also drops the role and closes the other screens of the road, see
    // openCloseLogin. Once the game is loaded, the player stays in it.
    if (!GameGlobal().loaded) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
}

void roleAuthInfoHandler(const m_role_auth_toc& reply) {
    NetManager::onAuthenticated(reply.err_code == 0);
    if (reply.err_code != 0) {
        // Comes before the QR step, which needs the login view that this opens.
        endTheWay();
        const auto* row = gameconfig::errorCode[reply.err_code];
        // The reason "upgrade" is a signal and not a text to show. Otherwise the server's own
        // words come before those of the table, and the bare number is the last resort.
        if (reply.reason == "upgrade") LoginController::noticeUprade();
        else if (!reply.reason.empty()) notice(reply.reason);
        else notice(row ? std::string(row->codeReason) : "登录失败，错误码：" + std::to_string(reply.err_code));
        if (reply.err_code == kTokenExpired && DataGlobal().isQRLogin()) {
            // The stored QR login has run out, so it is forgotten and a new scan is offered, the
            // latter only where a login view is open.
            QrLogin::forget();
            if (auto* view = static_cast<LoginView*>(shown<LoginView>.get())) view->showQRScanView();
        }
        return;
    }
    State& s = state();
    GameGlobal().systemErrorNo = 0;
    GameGlobal().isLogined = true;
    DataGlobal().agent_name = reply.agent_name;
    // what the device remembers belongs to the account that got in
    if (s.account != GameUtil::getLastLoginName()) {
        // Has to happen before saveCurrServerToRecentList below, or the new entry would be cleared
        // together with those of the former account.
        GameUtil::clearLastLoginServerList();
        GameUtil::clearAllServerHeroInfo();
        GameUtil::setLastLoginName(s.account);
    }
    if (reply.role_infos.empty()) {
        // The next screen opens before the login closes, so no gap shows between them. After a
        // reconnect in the loaded game no loading screen opens.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kOpen);
    } else {
        GameUtil::saveCurrServerToRecentList(s.server);
        if (!GameGlobal().loaded) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
        // the line broke after the server had created the role
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kClose);
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kClose);
}

void createRoleHandler(const m_role_add_toc& reply) {
    if (reply.succ) {
        GameGlobal().isNewRole = true;
        GameUtil::saveCurrServerToRecentList(state().server);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
    } else {
        notice(reply.reason.empty() ? "创建角色失败" : reply.reason);
    }
    // Sent before the close, so that an open creation screen can still hear it. After a refusal
    // that screen stays for another try.
    Dispatcher::dispatchEvent(EventType::CREATE_ROLE_ANSWERED, reply.succ);
    if (reply.succ) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kClose);
}

// Handlers turned off here come on again in LoadingView::finish, in takeRole if that screen was
// faster, or with the next LOGIN_CONNECTED. In the game they stay on, since no loading follows
// that would enable them.
void roleInfoHandler(const m_role_chose_toc& reply) {
    if (!reply.succ) {
        endTheWay();
        return notice("账号" + state().account + "数据错误");
    }
    // until the features listen nothing may get lost in half-made models; the server tells it again on entry
    if (!SceneModule::alreadyEnterGame()) ProtoManager::disableHandler();
    GameGlobal().real_server_id = reply.server_id;
    DataGlobal().reloginToken = reply.relogin_token;
    state().pending = reply;
    takeRole();
}

}  // namespace

void LoginController::notice(const std::string& text) {
    // in the game a dialog comes with it, which would hide it
    NotifyOnScreen::add(text, {.parent = GameGlobal().loaded ? LayerManager().alertLayer : LayerManager().fullLayer});
}

std::string LoginController::channelTag() {
    const DataGlobalState& data = DataGlobal();
    return data.ChannelNumber == "arpg" ? data.gamePlatForm : data.ChannelNumber;
}
std::string LoginController::loginPlatform() {
    const DataGlobalState& data = DataGlobal();
    // A platform chosen by hand wins over the edition. The QqWechat way at the end needs a current
    // SDK, whose platform name it passes on.
    if (!data.manulSelectPlatform.empty()) return data.manulSelectPlatform;
    if (edition().login != Edition::Login::QqWechat) return data.gamePlatForm;
    return MsdkController::loginPlatform(data.gamePlatForm, Sdk::getCurSdk()->getPlatformName());
}

void LoginController::authenticate(const std::string& account) {
    // A QR login comes first, whatever the edition, and uses what setQrCodeParam stored instead of
    // the account given here. In the QqWechat edition no request leaves from here: the account is
    // noted and MsdkController takes over.
    if (DataGlobal().isQRLogin()) return sendQRCodeAuthRequest();
    if (edition().login != Edition::Login::QqWechat) return sendAuthRequest(account);
    state().account = account;
    MsdkController::loginConnect(account);
}

void LoginController::setQrCodeParam(const QrAccount& account) { state().qrCodeParam = account; }

void LoginController::sendAuthRequest(const std::string& name) {
    // Spaces around the name do not count: "  " is refused, and " a1 " goes out as "a1", which is
    // also what the device remembers after the login.
    if (trimmed(name).empty()) return notice("用户名不能为空");
    State& s = state();
    s.account = trimmed(name);
    const SdkInterface* sdk = Sdk::getCurSdk();
    ProtoManager::send(
        m_role_auth_tos{.account_name = s.account,
                        .key = sdk ? sdk->getLoginToken() : "key",  // without a publisher there is no token
                        .extra_params = sdk ? sdk->getExtraParams() : std::vector<std::string>(),
                        .fac_no = Device::facNo(),
                        .imei = msd().getPhoneIMEI(),
                        .brand = Device::model(),
                        .brand_type = Device::system(),
                        .channel_tag = channelTag(),
                        .login_platform = platformOf(s.account),
                        .client_version = Version().currentVersion,
                        .server_id = CommonConfig().serverId,
                        .netstatus = get_net_status()},
        true);
}

void LoginController::sendRoleNameRequest(int sex) { ProtoManager::send(m_role_gen_name_tos{.sex = sex}, true); }

void LoginController::sendCreateRoleRequest(const std::string& name, int sex, int category) {
    ProtoManager::send(m_role_add_tos{.role_name = name,
                                      .sex = sex,
                                      .head = 1,
                                      .category = category,
                                      .task_id = 1,
                                      .msic_param = Device::model() + " " + Device::system(),
                                      .channel_tag = channelTag(),
                                      .platform = loginPlatform(),
                                      .fac_no = Device::facNo(),
                                      .server_id = CommonConfig().serverId},
                       true);
}

void LoginController::m_step_record_write_tos(int num) {
    // Inside this function its own name hides the message of the same name; the leading :: reaches
    // the message.
    ProtoManager::send(::m_step_record_write_tos{.num = num}, true);
}

bool LoginController::isNeedConsiderStatus() { return Endpoint::isDeveloper(); }

void LoginController::setGameInfo() {
    // To be called when the modules are ready, because takeRole fills the models at once if the
    // role is already waiting.
    state().codeLoaded = true;
    takeRole();
}

bool LoginController::startGame() {
    State& s = state();
    // Noted before the check, so that a role which comes later opens the map by itself; until then
    // the caller gets false.
    s.startRequested = true;
    if (!s.roleApplied) return notice("等待中，请稍后"), false;
    const p_role_pos& at = RoleModel::getInstance().pos;
    SceneModule::preEnterMap(at.map_id, at.pos.tx, at.pos.ty);
    return true;
}

void LoginController::setCurrentServer(const std::string& name) { state().server = name; }
const std::string& LoginController::getCurrentServer() { return state().server; }
// Nothing here takes it back, so from then on each LOGIN_CONNECTED ends in the upgrade notice
// instead of a login.
void LoginController::setReinstallPending() { state().reinstallPending = true; }

MODULE(login) {
    Sdk::init();
    ProtoManager::addListenServer([](const m_qr_code_auth_toc&) {});
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_LOGIN_VIEW, openCloseLogin);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, openClose<CreateRoleView>);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, openClose<LoadingView>);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, openClose<SelectServerView>);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_NOTICE_VIEW, openClose<NoticeInfoview>);
    Dispatcher::addEventListener(EventType::LOGIN_CONNECTED, [](const std::string& account) {
        ProtoManager::enableHandler();  // it may have been off when the line broke
        if (!state().reinstallPending) return LoginController::authenticate(account);
        NetManager::onAuthenticated(false);
        LoginController::noticeUprade();  // who presses again reads again what is missing
    });
    ProtoManager::addListenServer(
        [](const m_role_gen_name_toc& m) { Dispatcher::dispatchEvent(EventType::ROLE_NAME_RECEIVED, m.name); });
    // These three look at succ or err_code themselves, so refusals have to reach them: that is
    // where the notice is shown and, where needed, the login opened again.
    ProtoManager::addListenServer(createRoleHandler, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(roleInfoHandler, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(roleAuthInfoHandler, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_role_relogin_toc&) {});
    ProtoManager::addListenServer(system_error_changeHandler);
}
