// 扫二维码: entering the desktop's game by phone.
#include "gamecore/modules/scanQRCode/ScanQRCodeController.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeEvents.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeModel.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeView.h"
#include "gamecore/platform/Bridge.h"
#include "proto/phone.h"

namespace {

constexpr double kPatience = 10;  // seconds until an answer is given up
constexpr float kFarewell = 2;    // seconds to read that it worked

struct State {
    std::optional<double> asked;  // when; nothing: no answer is awaited
    // Lasts until another name is set; while empty, the platform from DataGlobal is used.
    std::string testPlatform;
};
State& state() { return singleton<State>(); }

std::string loginPage() {
    const std::string& own = BuildSettings::get("qrLoginHost");
    // The path added below begins with a slash, so those at the end are dropped first: "host//"
    // becomes "host/api/loginWebGame".
    std::string host = own.empty() ? msd().callBackForScript(1) : own;
    while (host.ends_with('/')) host.pop_back();
    return host + "/api/loginWebGame";
}

void scanresult(const std::string& code) {
    // Only "0" counts as success. With anything else the game goes on, and the player may scan
    // again.
    if (code != "0") return gprint("the scan failed");
    TimerManager::addTimeOut([](float) { Bridge::call(Bridge::kActivity, "exitGameNow"); }, kFarewell);
}

void qr_code_get_url(const m_qr_code_get_url_toc& m) {
    // Cleared before the phone is called, so that the button works again at once even if the
    // scanner does not open.
    state().asked.reset();
    const std::string& other = state().testPlatform;
    // Off Android the && stops before the bridge is called. The same notice serves when the call
    // itself returns false. The result of the scan comes later, through scanresult.
    const bool isOpen =
        GameGlobal().targetPlatform == Platform::Android &&
        Bridge::call(Bridge::kActivity, "scanQrCode",
                     {myRole().base.account_name, other.empty() ? DataGlobal().gamePlatForm : other, m.url, "ext",
                      loginPage(), BuildSettings::get("qrLoginKey"), std::to_string(m.game_id),
                      std::to_string(GameGlobal().real_server_id), Bridge::Heard(scanresult)});
    if (!isOpen) NotifyOnScreen::add("当前扫码只支持安卓平台");
}

}  // namespace

void ScanQRCodeController::sendQRGetUtl() {
    auto& asked = state().asked;
    // Asked at second 100, a tap at 109 is only told to wait, and one at 110 asks again. A refused
    // tap does not move the start.
    if (asked && Clock::seconds() < *asked + kPatience) return NotifyOnScreen::add("正在请求数据。。。");
    // The time is noted only if the message went out; after a failed send the next tap may try at
    // once.
    if (ProtoManager::send(m_qr_code_get_url_tos{})) asked = Clock::seconds();
}

void ScanQRCodeController::setTestPlatform(const std::string& name) {
    if (!name.empty()) state().testPlatform = name;
}

MODULE(scanQRCode) {
    PanelManager::opens<ScanQRCodeView>(EventType::OPEN_CLOSE_SCANQRCODE_VIEW);
    // Listens from the start and not from the view, so an answer still opens the scanner if the
    // window has been closed.
    ProtoManager::addListenServer(qr_code_get_url);
    // a line that is back at once, as after a moment in the background, is never told as lost
    for (const auto& moment : {EventType::GAME_NET_DISCONNECT, EventType::GAME_ENTER})
        Dispatcher::addEventListener(moment, [] { state().asked.reset(); });
    // A function and not a value, because the server's record comes later and changes the answer.
    HudEntries::provide("scanQRCode", {.isOpen = [] { return ScanQRCodeModel::getInstance().isSupport(); }});
}
