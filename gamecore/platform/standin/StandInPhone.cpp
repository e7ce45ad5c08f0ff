/*
 * Takes the calls the game makes to its phone and lets somebody choose how they turn out. call()
 * notes each call it can serve, opens the method's rows in kAnswers and returns at once what
 * kReplies has for it. Later press() closes the method and runs the chosen row, which speaks to
 * the game through Bridge::tell or the function that came with the call. Rows find the values they
 * need in `calls` through last(), so a call has to be noted before it can be answered.
 */
#include "gamecore/platform/standin/StandInPhone.h"

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/app/App.h"
#include "engine/files/Files.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/standin/PhonePanel.h"
#include "gamecore/platform/standin/Tokens.h"
#include "vuzivu/Proof.h"

using Phone = StandInPhone;

namespace {

constexpr const char *kAccount = "fengling", *kOther = "fengling2";

bool isIos() { return GameGlobal().targetPlatform == Platform::Ios; }

/// In the form of the phone that is played.
void tellSdk(const std::string& android, const std::string& ios) {
    // Just one of the two texts is sent. A row meant for one platform leaves the other's text
    // empty, and nothing here holds an empty one back.
    if (isIos()) Bridge::tell("callSdkGlobalFun", ios);
    else Bridge::tell("javaCallScriptGlobalFun", android);
}
void ready(const Phone&) { tellSdk("init_succ#0#", "onInit#0#()"); }

void loginAs(const Phone& phone, const char* account) {
    const Phone::Call* asked = phone.last("login");
    // There may be no such call: doLogin and the change of account get here without one, and then
    // the way is "qq".
    const bool isWechat = asked && asked->value(0).find("weixin") != std::string::npos;
    const std::string token = Tokens::good(account), way = isWechat ? "weixin" : "qq";
    // For fengling Android hears "login_succ#0#good-token-fengling|fengling|fengling|qq|", an
    // iPhone "onLogin#0#(uid:fengling#token:good-token-fengling#extenparam:#)". Each field of the
    // latter ends with "#", since parseLogin leaves out what doesn't.
    tellSdk("login_succ#0#" + token + "|" + account + "|" + account + "|" + way + "|",
            "onLogin#0#(uid:" + std::string(account) + "#token:" + token + "#extenparam:#)");
    if (isIos()) return;
    Bridge::tell("SetPayToken", token);
    Bridge::tell("javaCallScriptGlobalFun", "SetLoginBtnState#0#");
}

/// The web edition's picture for a phone: nine fields.
void scan(const Phone&, const std::string& token, int64_t expires, const char* server = "1") {
    // With the default server: "1|debug|fengling|1|1|0||good-token-fengling|" and the time in
    // seconds. The seventh field is empty but still counts.
    Bridge::tell("LoginController.onScanResultHandler",
                 "1|debug|" + std::string(kAccount) + "|1|" + server + "|0||" + token + "|" + std::to_string(expires));
}
// Both codes in the table run out a day from now, so the outdated one differs by its token alone.
constexpr int64_t kDay = 24 * 60 * 60;

/// The publisher tells the game's server that he has the money, at the address in the order.
void paid(const Phone& phone) {
    // last() is used unchecked: doPayment on an iPhone, or pay elsewhere, must have been called.
    // press() sees to that, as the row is open only after its method was called.
    const std::string address =
        isIos() ? phone.last("doPayment")->value("notifyURL")
                : nlohmann::json::parse(phone.last("pay")->value(0)).value("cp_notify_url", std::string());
    // An order without an address skips the server, yet the game still hears of success. The
    // server's reply is ignored.
    if (!address.empty()) msd().httpGet(address, {}, [](const vuzivu::HttpResult&) {});
    tellSdk("pay_succ#0#", "onPayment#0#()");
}

// Its files; it touches none but the player's own.
std::string own(const std::string& file) {
    const std::string& profile = Files::profile();
    // With the profile "/p", "/p/a.amr" passes, while "/pq/a.amr" fails for want of the slash and
    // "/p/../a.amr" for its dots. A refused path becomes empty, which the callers turn into doing
    // nothing.
    return file.starts_with(profile + "/") && file.find("..") == file.npos ? file : "";
}
void record(const std::string& file) {
    // Just the signature of an AMR file, without sound: enough for the path to exist afterwards. A
    // missing directory isn't made, and then nothing is written.
    if (!own(file).empty()) std::ofstream(file) << "#!AMR";
}

/// What the phone may answer to a call. Without a method: what happens to phones unasked.
struct Answer {
    // Labels may repeat under different methods, as 登录成功 does for login and doLogin; the open
    // method decides which row is meant.
    const char *method, *label;
    void (*give)(const Phone&);
};
// The order here is the order of the buttons. A row that does nothing, such as 取消分享, still
// matters: pressing it closes the question.
constexpr Answer kAnswers[] = {
    {"start", "就绪", ready},
    {"start", "很久才就绪", [](const Phone& p) { TimerManager::addTimeOut([&p](float) { ready(p); }, 12); }},
    {"login", "登录成功", [](const Phone& p) { loginAs(p, kAccount); }},
    {"login", "登录失败", [](const Phone&) { tellSdk("login_fail#1#17|密码错误", "onLogin#1#()"); }},
    {"doLogin", "登录成功", [](const Phone& p) { loginAs(p, kAccount); }},
    {"doLogin", "登录失败", [](const Phone&) { tellSdk("", "onLogin#1#()"); }},
    {"startScanQRLogin", "有效的码",
     [](const Phone& p) { scan(p, Tokens::good(kAccount), std::time(nullptr) + kDay); }},
    {"startScanQRLogin", "过期的码",
     [](const Phone& p) { scan(p, Tokens::expired(kAccount), std::time(nullptr) + kDay); }},
    {"startScanQRLogin", "别家的码",
     [](const Phone&) { Bridge::tell("LoginController.onScanResultHandler", "https://example.com/?a=1|b"); }},
    {"scanQrCode", "扫码成功", [](const Phone& p) { p.last("scanQrCode")->back("0"); }},
    {"scanQrCode", "取消扫码", [](const Phone& p) { p.last("scanQrCode")->back("1"); }},
    {"doShare", "分享成功", [](const Phone&) { Bridge::tell("ShareController.shareSucc", "QQ"); }},
    {"doShare", "取消分享", [](const Phone&) {}},
    {"openApkFile", "安装新版本", [](const Phone&) { App::quit(); }},  // the old one ends with it
    {"openApkFile", "取消安装", [](const Phone&) {}},
    {"installGameBox", "安装完成", [](const Phone&) { Bridge::tell("onGameBoxHanlder", "installed"); }},
    {"pay", "支付成功", paid},
    {"pay", "取消支付", [](const Phone&) { tellSdk("pay_fail#1#用户取消", ""); }},
    {"doPayment", "支付成功", paid},
    {"doPayment", "取消支付", [](const Phone&) { tellSdk("", "onPayment#1#()"); }},
    {"startFeskoRecognize", "听懂了",
     [](const Phone&) { Bridge::tell("VoiceController.onVoiceResult", "今晚八点攻城，大家准时集合"); }},
    {"startFeskoRecognize", "没听清", [](const Phone&) { Bridge::tell("VoiceController.onVoiceResult"); }},
    {"startRecord", "一直没声音", [](const Phone&) { Bridge::tell("VoiceController.onVoiceEndOfSpeech"); }},
    {"doPutVoice", "上传成功", [](const Phone&) { Bridge::tell("VoicePutLoader.onPutCallback", "1"); }},
    {"doPutVoice", "上传失败", [](const Phone&) { Bridge::tell("VoicePutLoader.onPutCallback", "0"); }},
    {"doGetVoice", "下载成功",
     [](const Phone& p) {
         // The file comes before the message, so that it is there when the game hears of success.
         record(p.last("doGetVoice")->value(1));
         Bridge::tell("VoicePutLoader.onGetCallback", "1");
     }},
    {"doGetVoice", "下载失败", [](const Phone&) { Bridge::tell("VoicePutLoader.onGetCallback", "0"); }},
    {"playVoice", "播完了", [](const Phone&) { Bridge::tell("VoiceController.onPlayVoiceFinish"); }},
    {"", "不能安装", [](const Phone&) { StandInPhone::here().installsApps = false; }},
    {"", "断开WiFi", [](const Phone&) { StandInPhone::here().isOnWifi = false; }},
    {"", "换了帐号", [](const Phone& p) { loginAs(p, kOther); }},
    {"", "退出登录", [](const Phone&) { tellSdk("logout_succ#0#", "onLoginout#0#()"); }},
    {"", "切到后台",
     [](const Phone& p) {
         // The youngest registration counts; without one there is nobody to tell.
         if (auto* call = p.last("registerScriptCallbackOnPause")) call->back("");
     }},
    {"", "回到游戏",
     [](const Phone& p) {
         if (auto* call = p.last("registerScriptCallbackOnResume")) call->back("");
     }},
};

/// What it answers at once.
struct Reply {
    const char* method;
    std::string (*give)(const Phone::Call&);
};
// These run inside the game's call. A method may be in both tables: openApkFile returns "true" or
// "false" at once, and what the player did with the installer follows by a press.
constexpr Reply kReplies[] = {
    {"getDiskCacheDir", [](const Phone::Call&) { return Files::profile() + "/phone"; }},
    {"startRecord", [](const Phone::Call& call) { return record(call.value(0)), std::string(); }},
    {"deleteFile",
     [](const Phone::Call& call) {
         // With an error code a missing or refused file is passed over instead of throwing.
         std::error_code none;
         std::filesystem::remove(own(call.value(0)), none);
         return std::string();
     }},
    {"renameFile",
     [](const Phone::Call& call) {
         std::error_code none;
         std::filesystem::rename(own(call.value(0)), own(call.value(1)), none);
         return std::string();
     }},
    {"rebootApp", [](const Phone::Call&) { return App::quit(), std::string(); }},  // whoever plays starts it again
    {"exitGameNow", [](const Phone::Call&) { return App::quit(), std::string(); }},
    {"exitApplication", [](const Phone::Call&) { return App::quit(), std::string(); }},
    {"getNetStatus", [](const Phone::Call&) { return std::string(StandInPhone::here().isOnWifi ? "1" : "2"); }},
    {"isNetConnected",
     [](const Phone::Call& call) {
         const std::string what = call.value(0);
         const bool isOnWifi = StandInPhone::here().isOnWifi;
         // One of the two is always connected: on WiFi isMobileConnected gets "false", off it
         // isWifiConnected does, and any other question gets "true". This phone is never offline.
         return std::string(
             (what == "isWifiConnected" && !isOnWifi) || (what == "isMobileConnected" && isOnWifi) ? "false" : "true");
     }},
    {"getDeviceInfo",
     [](const Phone::Call&) {
         return std::string(
             R"({"IDFA":"6D92078A-8246-4BA4-AE5B-76104861E7DC","MODEL":"Xianyang 8","SYSTEM_INF":"iOS 11.4"})");
     }},
    {"getDeviceInfByKey",
     [](const Phone::Call& call) { return std::string(call.value(0) == "MODEL" ? "Xianyang A8" : "Android 8.1"); }},
    {"getPhoneIMEI", [](const Phone::Call&) { return std::string("860000000000013"); }},
    {"getFileMD5", [](const Phone::Call& call) { return vuzivu::md5OfFile(call.value(0)); }},
    {"openApkFile",
     [](const Phone::Call& call) {
         // Even after "false" the rows of openApkFile are open, as call() opens them without
         // looking at the reply.
         return std::string(StandInPhone::here().installsApps && std::filesystem::exists(call.value(0)) ? "true"
                                                                                                        : "false");
     }},
    {"logout",
     [](const Phone::Call&) {
         // the SDK takes a moment
         TimerManager::addTimeOut([](float) { tellSdk("logout_succ#0#", "onLoginout#0#()"); }, 0.1f);
         // The game gets this reply first and hears of the logout 0.1 seconds later, not in the
         // middle of its own call.
         return std::string();
     }},
};
constexpr const char* kCannot[] = {"getSecret", "setSecret", "getSFHFKey", "getUniID"};  // as a phone that lacks them

}  // namespace

std::string StandInPhone::Call::value(std::string_view name) const {
    const auto found = std::find_if(values.begin(), values.end(), [&](auto& v) { return v.name == name; });
    // A name that is absent and one with an empty value look the same to the caller.
    return found == values.end() ? "" : found->text();
}

void StandInPhone::Call::back(const std::string& text) const {
    for (const Bridge::Value& value : values)
        if (auto* fn = std::get_if<Bridge::Heard>(&value.is)) return (*fn)(text);
}

static StandInPhone* played = nullptr;
// Valid only while a phone lives: the constructor sets the pointer and the destructor clears it.
StandInPhone& StandInPhone::here() { return *played; }
StandInPhone::~StandInPhone() { played = nullptr; }

StandInPhone::StandInPhone() {
    played = this;
    // No call asks for this, so the question whether the SDK is ready is opened here, and only for
    // editions with a login.
    if (edition().login != Edition::Login::None) open_.insert("start");
}

std::optional<std::string> StandInPhone::call(std::string_view, std::string_view method, const Bridge::Values& values) {
    // No value at all, unlike the empty text at the end, and the call is neither noted nor shown
    // on the panel.
    if (std::find(std::begin(kCannot), std::end(kCannot), method) != std::end(kCannot)) return {};
    // Noted first, because the reply below is given from calls.back().
    calls.push_back({std::string(method), values});
    const bool isAnswered =
        std::any_of(std::begin(kAnswers), std::end(kAnswers), [&](auto& a) { return method == a.method; });
    // A set: asking twice before an answer leaves one open question.
    if (isAnswered) open_.emplace(method);
    // A recording that was stopped can no longer report silence.
    if (method == "stopRecord") open_.erase("startRecord");
    if (changed) changed();
    for (const Reply& reply : kReplies)
        if (method == reply.method) return reply.give(calls.back());
    return "";
}

const StandInPhone::Call* StandInPhone::last(std::string_view method) const {
    const auto found = std::find_if(calls.rbegin(), calls.rend(), [&](auto& call) { return call.method == method; });
    // Points into `calls`, so it holds only until the next call() adds an entry.
    return found == calls.rend() ? nullptr : &*found;
}

std::vector<std::string> StandInPhone::answers(bool always) const {
    std::vector<std::string> out;
    for (const Answer& answer : kAnswers)
        if (*answer.method ? open_.contains(answer.method) : always) out.push_back(answer.label);
    return out;
}

bool StandInPhone::press(std::string_view label) {
    for (const Answer& answer : kAnswers) {
        // Rows without a method can be pressed at any time, whether or not the panel shows them.
        if (label != answer.label || (*answer.method && !open_.contains(answer.method))) continue;
        // Closed before the answer is given: the game may react by calling the same method again,
        // and erasing afterwards would close that new question. It closes all rows of the method,
        // so one call can't both succeed and fail.
        open_.erase(answer.method);
        answer.give(*this);
        if (changed) changed();
        return true;
    }
    // The label is unknown, or nobody is waiting for it now.
    return false;
}

void StandInPhone::start() {
    // The panel keeps a shared pointer of its own, so the phone lives at least as long as its
    // buttons.
    auto phone = std::make_shared<StandInPhone>();
    Bridge::connect(phone);
    PhonePanel::show(phone);
}
