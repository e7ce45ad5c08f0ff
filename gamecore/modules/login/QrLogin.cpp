/*
 * Logs a player in with an account scanned from a QR code. The code's text is parsed, kept in
 * Secrets and handed to the owner through onAccount, which asks for that account's servers. The
 * owner reports back with onServerList, and only then do the login and change buttons appear. On
 * entering, an account kept from before is used again if its token has not expired.
 */
#include "gamecore/modules/login/QrLogin.h"

#include <algorithm>
#include <charconv>
#include <chrono>

#include "gamecore/manager/NetManager.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/Secrets.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr const char* kKept = "qrlogin_accountinfo";
constexpr size_t kFields = 9, kLongest = 512, kLongestName = 64;

// Seconds since the Unix epoch, compared with token_expire_time.
int64_t now() {
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

class ScanLoginView : public BaseLayer {
public:
    /// Without `back` there is no account to go on with.
    explicit ScanLoginView(std::function<void()> back) {
        setName("ScanLoginView");
        setContentSize({650, 290});
        setAnchorPoint({0.5f, 0.5f});
        addChild(ui::new9Spr("#scanLogin/bg.png", getContentSize()), getBox().center(), -1);
        Layout layout("ScanLoginView");
        layout.add(this, ui::newSpr("#scanLogin/scan.png"), "scan");
        layout.add(this, ui::newSpr("#scanLogin/text.png"), "title");
        if (back) layout.add(this, ui::newCloseButton(), "closeBtn", 2)->onClick(std::move(back));
        layout.add(
            this,
            ui::newLabel("点击下方“扫一扫”按钮，\n再次扫描页游“手机登录”\n按钮界面中的二维码\n即可登录手机端游戏",
                         {.size = 22, .color = ui::color::white}),
            "tips", {0, 0.5f});
        layout.add(this, ui::newCustomButton({"#scanLogin/btn.png"}, "扫一扫"), "btn", {0.5f, 0.5f})->onClick([] {
            // call returns false where the scanner could not be started, and the player is told
            // so.
            if (!Bridge::call(Bridge::kActivity, "startScanQRLogin")) LoginController::notice("当前扫码只支持安卓平台");
        });
    }
};

}  // namespace

std::optional<QrAccount> QrAccount::parse(std::string_view text) {
    // Nine fields need exactly eight bars. Overlong text and control characters are refused before
    // anything is read.
    if (text.size() > kLongest || size_t(std::count(text.begin(), text.end(), '|')) != kFields - 1 ||
        std::any_of(text.begin(), text.end(), [](char c) { return uint8_t(c) < ' '; }))
        return {};
    QrAccount a;
    // Each position is filled in exactly one of the two tables, which decides how the field is
    // read. "7|p|n|3|12|r||t|1700000000" gives game 7, agent 3, server 12 and an empty ext.
    int64_t* const numbers[kFields] = {&a.game_id, 0, 0, &a.agent_id, &a.server_id, 0, 0, 0, &a.token_expire_time};
    std::string* const texts[kFields] = {0, &a.platform_name, &a.account_name, 0, 0, &a.role_id, &a.ext, &a.token, 0};
    for (size_t i = 0; i < kFields; ++i) {
        const std::string_view field = text.substr(0, text.find('|'));
        // The last field has no bar after it; min keeps the cut within the text.
        text.remove_prefix(std::min(text.size(), field.size() + 1));
        if (texts[i]) *texts[i] = field;
        else if (const auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), *numbers[i]);
                 error != std::errc() || end != field.data() + field.size() || *numbers[i] < 0)
            return {};
    }
    const bool isNamed = !a.platform_name.empty() && !a.account_name.empty() && !a.token.empty();
    if (!isNamed || a.platform_name.size() > kLongestName || a.account_name.size() > kLongestName) return {};
    return a;
}

QrLogin::QrLogin(Screen screen) : screen_(std::move(screen)) {
    Layout layout("LoginView");
    auto login = ui::newCustomButton({"#login/login.png"});
    login->onClick([this] { screen_.login(); });
    login_ = layout.add(this, std::move(login), "loginBtn", {0.5f, 0.5f});
    auto change = ui::newCommonButton("切换帐号");
    change->onClick([this] { showQRScanView(); });
    change_ = layout.add(this, std::move(change), "qrChangeAccountBtn", {0.5f, 0.5f});
    // Hidden until onServerList, since there is no server to enter before that.
    showQRBtn(false);
}

void QrLogin::onEnter() {
    Node::onEnter();
    Bridge::hear("LoginController.onScanResultHandler", [view = Ref<QrLogin>(this)](const std::string& text) {
        if (view) view->onScanResultHandler(text);
    });
    auto kept = QrAccount::parse(Secrets::get(kKept));
    // The kept text passes the same parser as a fresh scan. An expired or unreadable one is
    // forgotten and the scan panel opens.
    if (kept && kept->token_expire_time > now()) return take(std::move(*kept));
    forget();
    showQRScanView();
}

void QrLogin::forget() { Secrets::set(kKept, ""); }

void QrLogin::onScanResultHandler(const std::string& text) {
    auto account = QrAccount::parse(text);
    if (!account) return LoginController::notice("这不是手机登录的二维码，请重新扫描");
    // The raw text is kept, so that onEnter can parse it again.
    Secrets::set(kKept, text);
    take(std::move(*account));
}

void QrLogin::take(QrAccount account) {
    account_ = std::move(account);
    // Set before onAccount, which starts the request whose reply onServerList accepts by this
    // flag.
    wantsServers_ = true;
    screen_.onAccount(*account_);
}

void QrLogin::showQRScanView() {
    NetManager::stopAutoReconnect();
    // A list still on its way for the former account will now be ignored and cannot close the
    // panel.
    wantsServers_ = false;
    std::function<void()> back;
    // Must be asked before showQRBtn(false) below. Going back is offered if the buttons were on
    // show and an account is kept.
    if (change_->isVisible() && !Secrets::get(kKept).empty())
        back = [this] {
            panel_->removeSelf();
            showQRBtn(true);
        };
    showQRBtn(false);
    // An earlier call may have left its panel open; two would lie on each other.
    if (panel_) panel_->removeSelf();
    panel_ = Layout("LoginView").add(this, make<ScanLoginView>(std::move(back)), "scanView", {0.5f, 0.5f}, 1);
}

void QrLogin::onServerList() {
    // Clears the flag as it reads it, so a further list for the same account changes nothing here.
    if (!std::exchange(wantsServers_, false)) return;  // meanwhile another account is being scanned
    if (panel_) panel_->removeSelf();
    showQRBtn(true);
}

void QrLogin::showQRBtn(bool shown) {
    login_->setVisible(shown);
    change_->setVisible(shown);
}
