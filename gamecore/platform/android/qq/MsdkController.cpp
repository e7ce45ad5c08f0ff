/*
 * Gathers what the phone tells of a QQ or WeChat player and hands it to the game server when a
 * connection begins. init sets up the exchange with the phone: tokens come in under "Set" names,
 * are kept in one shared Tokens, and go out again under "Get" names. What the SDK knows of the
 * player is not copied but asked of it each time. loginConnect then joins both with facts about
 * the device and the edition into one request. The remaining listeners show the phone's notices,
 * its waiting sign and the result of a purchase.
 */
#include "gamecore/platform/android/qq/MsdkController.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/NetStatus.h"
#include "gamecore/platform/PlatformEvents.h"
#include "gamecore/platform/Sdk.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/phone.h"

namespace {

/// Empty: the phone has not told it.
struct Tokens {
    std::string pf, pfKey, payToken;
};
Tokens& tokens() { return singleton<Tokens>(); }

/// What is missing is sent as "-1"; the server decides what that means.
std::string orNone(const std::string& text) { return text.empty() ? "-1" : text; }

/// The phone keeps its tokens with the game, and asks for them.
void keep(const std::string& name, std::string Tokens::*token) {
    // "Qqpf" makes the pair "SetQqpf" and "GetQqpf". The pointer to a member lets one function
    // serve all three tokens.
    Bridge::hear("Set" + name, [token](const std::string& text) { tokens().*token = text; });
    Bridge::answer("Get" + name, [token]() -> std::optional<std::string> {
        // An empty token is answered with nothing rather than with an empty text, so the phone can
        // tell that none is kept.
        return (tokens().*token).empty() ? std::nullopt : std::optional(tokens().*token);
    });
}
/// The same of what the SDK knows of the player.
void tellOfPlayer(const char* name, const std::string& (SdkInterface::*fact)() const) {
    Bridge::answer(name, [fact]() -> std::optional<std::string> {
        // Asked anew at each question, so the answer follows the latest login. With an SDK but
        // before a login the phone gets an empty text; nothing comes back only without an SDK.
        const SdkInterface* sdk = Sdk::getCurSdk();
        return sdk ? std::optional((sdk->*fact)()) : std::nullopt;
    });
}

/// What the phone has to say: a strip at the top that stays until it is closed.
void AlerView(const std::string& text) {
    constexpr Size kSize{800, 80};
    auto strip = ui::new9Spr("other/tishitiaoBJ2.png", kSize);
    strip->setName("AlerView");
    // The strip is moved into the layer below, so its address is taken now for the button. The
    // button is the strip's own child and goes with it.
    Node* shown = strip.get();
    auto label = ui::newLabel(text, {.size = 22, .color = ui::color::red});
    // 800 - 90 = 710 wide, which leaves room for the close button at 770.
    label->setDimensions(kSize.width - 90);
    strip->addChild(std::move(label), Vec2{kSize.width / 2 - 20, kSize.height / 2});
    strip->addChild(ui::newCloseButton(), Vec2{kSize.width - 30, kSize.height / 2})->onClick([shown] {
        shown->removeSelf();
    });
    LayerManager().alertLayer->addChild(std::move(strip), Vec2{VisibleRect::center().x, VisibleRect::leftTop().y - 60},
                                        2000);
}

}  // namespace

std::string MsdkController::loginPlatform(const std::string& edition, const std::string& way) {
    const size_t first = edition.find('_'), second = first == edition.npos ? first : edition.find('_', first + 1);
    // Only an id of exactly three parts is changed: there must be a second "_" and no third.
    const bool hasThree = second != edition.npos && edition.find('_', second + 1) == edition.npos;
    if (!hasThree || (way != "qq" && way != "weixin")) return edition;
    // For "a_qq_b" the underscores are at 1 and 4: "a_" is kept, the way put in, and "_b" added.
    // "a_qq", "a_b_c_d" or a way other than these two leaves the id as it was.
    return edition.substr(0, first + 1) + way + edition.substr(second);
}

void MsdkController::loginConnect(const std::string& account) {
    const SdkInterface* sdk = Sdk::getCurSdk();
    const std::string way = sdk ? sdk->getPlatformName() : "";
    // The SDK's user name comes before the account that was passed, which counts only when there
    // is no SDK. The four tokens are told apart by their places alone: pf, pfKey, payToken, login
    // token. One that is missing must therefore still be sent, as "-1".
    ProtoManager::send(m_qq_auth_tos{.imei = msd().getPhoneIMEI(),
                                     .qq_token = {orNone(tokens().pf), orNone(tokens().pfKey),
                                                  orNone(tokens().payToken), sdk ? orNone(sdk->getLoginToken()) : "-1"},
                                     .brand = Device::model(),
                                     .brand_type = Device::system(),
                                     .account_name = orNone(sdk ? sdk->getUserName() : account),
                                     .os_type = int(GameGlobal().targetPlatform),
                                     .login_platform = LoginController::loginPlatform(),
                                     .sdk_channel = way,
                                     .client_version = Version().currentVersion,
                                     .server_id = CommonConfig().serverId,
                                     .fac_no = Device::facNo(),
                                     .channel_tag = LoginController::channelTag(),
                                     .netstatus = get_net_status()},
                       true);
}

// In this order, and empty where the phone has told nothing; the "-1" belongs to the server's
// request only.
std::vector<std::string> MsdkController::getTokens() { return {tokens().pf, tokens().pfKey, tokens().payToken}; }

void MsdkController::startzhifubao(const std::array<std::string, 8>& order) {
    Bridge::call(Bridge::kApp, "zhifubaopay", Bridge::Values(order.begin(), order.end()));
}

void MsdkController::init() {
    keep("Qqpf", &Tokens::pf);
    keep("QqpfKey", &Tokens::pfKey);
    keep("PayToken", &Tokens::payToken);
    tellOfPlayer("GetQqopenId", &SdkInterface::getUserName);
    tellOfPlayer("GetQqaccessToken", &SdkInterface::getLoginToken);
    Bridge::answer("GetPhonePLatForm", [] { return DataGlobal().gamePlatForm; });
    Bridge::answer("GetLoginPlatformInJava", [] {
        const SdkInterface* sdk = Sdk::getCurSdk();
        // Until a login has named its platform, the answer is the same as for GetPhonePLatForm.
        return sdk && !sdk->getPlatformName().empty() ? sdk->getPlatformName() : DataGlobal().gamePlatForm;
    });
    Bridge::hear("SetLoginBtnState", [](const std::string&) {
        // The event goes out from a timer and not from within the bridge's call. AndroidFusionSdk
        // passes the SDK's own message on under this same name, so both ways end here.
        TimerManager::addTimeOut([](float) { Dispatcher::dispatchEvent(EventType::ANDROID_SDK_LOGIN_RESULT); }, 0.064f);
    });
    Bridge::hear("controWaitingInScript", [](const std::string& how) {
        // Every word but "open" ends the waiting.
        how == "open" ? NetManager::startWaiterEffect() : NetManager::stopWaiterEffect();
    });
    Bridge::hear("AlerView", AlerView);
    ProtoManager::addListenServer([](const m_qq_info_toc&) {});
    ProtoManager::addListenServer([](const m_qq_buy_gold_toc&) { NotifyOnScreen::add("充值成功"); });
}
