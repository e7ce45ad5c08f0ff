/*
 * Reacts to error pushes of the game server and leads the player through replacing the whole app.
 * noticeUprade() asks the upgrade page, with repeats; wantedApp() takes the version out of the
 * answer, and a dialog offers the download. Its button fetches the manifest, loads the apk into
 * the cache directory and hands it to the system installer; if that fails, the player is told
 * where the file lies. The steps run in callbacks, so each one captures by value what the next one
 * needs.
 */
#include "gamecore/modules/login/SystemErrors.h"

#include "engine/app/App.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TimeDialog.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/update/PackageLoader.h"
#include "gamecore/update/UpdatePage.h"
#include "proto/system.h"

using LoginController::notice;

namespace {

// The first request counts too: six requests with up to five pauses between them.
constexpr int kTries = 6;
constexpr float kPause = 2;

// The text is markup, so the path goes through HtmlUtil::plain before it is put in.
void tellWhereItLies(const std::string& file) {
    ui::createAlertView(
        {.btns = {{}},
         .text = "无法自动安装，请打开文件安装：<br/>" + HtmlUtil::font(HtmlUtil::plain(file), ui::color::gold, 20),
         .silence = AlertView::Silence::Ignore});
}

/// The installer gets what the manifest knows, and nothing else. An iPhone has its store for that.
void loadApp(const std::string& url) {
    if (GameGlobal().targetPlatform == Platform::Ios) return;
    UpdatePage::ask(UpdatePage::addresses(1).page, [url](UpdatePage::Answer answer, const Manifest& manifest) {
        const std::string dir = msd().getDiskCacheDir();
        // No good manifest, a manifest without an app and a missing cache directory end alike: the
        // player reads one general notice, and nothing is loaded.
        if (answer != UpdatePage::Answer::Good || manifest.app.size == 0 || dir.empty()) {
            gprint("no app to load");
            return notice("网络好像有问题");
        }
        notice("主程序升级中，请稍候");
        const std::string file = dir + "/zidizavu.apk";
        PackageLoader({url, file, manifest.app, {}}, [file](PackageLoader::Outcome outcome, const std::string& why) {
            // The comma does both before returning: the exact reason goes to the log, the player
            // gets a general text.
            if (outcome != PackageLoader::Outcome::Done)
                return gprint("app: " + why), notice("网络错误!请下载重新安装");
            if (!msd().openApkFile(file)) tellWhereItLies(file);
        });
    });
}

// The pending mark is set on each call, but while `open` holds a dialog no second one is put on
// top of it.
void tellReinstall(const std::string& version) {
    LoginController::setReinstallPending();
    static Ref<> open;
    if (open) return;
    open = ui::createAlertView(
        {.btns = {{"确 定",
                   [version] {
                       // The version stands in the path twice: 1.0.0.8000 gives
                       // /android/1.0.0.8000/apk/release_1.0.0.8000.apk.
                       loadApp(Endpoint::address("/android/" + version + "/apk/release_" + version + ".apk", {}));
                   }}},
         .text = "亲爱的玩家,很抱歉,本次更新需要重新安装游戏，请卸载重新安装",
         .silence = AlertView::Silence::Ignore});
}

void askForUpgrade(int attempt) {
    const std::string url =
        Endpoint::address(GameGlobal().targetPlatform == Platform::Ios ? "/ios/upgrade.php" : "/android/upgrade.php",
                          {{"channelnumber", DataGlobal().ChannelNumber}, {"version", Version().currentVersion}});
    Endpoint::fetch(url, [attempt](const vuzivu::HttpResult& answer) {
        // A body without an underscore cannot be a verdict such as "true_1.0.0.8000" and is
        // treated like a failed request. One with an underscore ends the asking, even if it names
        // no app. After the last try the player is told nothing.
        if (!answer.ok() || answer.body.find('_') == std::string::npos) {
            if (attempt < kTries) TimerManager::addTimeOut([attempt](float) { askForUpgrade(attempt + 1); }, kPause);
        } else if (const std::string version = wantedApp(answer.body); !version.empty()) {
            tellReinstall(version);
        }
    });
}

}  // namespace

// Takes what stands between "true_" and the next underscore, or the end if there is none. The
// result becomes part of a download address, so it must pass isVersion and have at least three
// dots: "true_1.0.8000" gives an empty string.
std::string wantedApp(std::string_view answer) {
    constexpr std::string_view kYes = "true_";
    if (!answer.starts_with(kYes)) return {};
    answer.remove_prefix(kYes.size());
    const std::string version(answer.substr(0, answer.find('_')));
    return Endpoint::isVersion(version) && std::count(version.begin(), version.end(), '.') >= 3 ? version
                                                                                                : std::string();
}

void LoginController::noticeUprade() { askForUpgrade(1); }

void system_error_changeHandler(const m_system_error_toc& push) {
    // Stored before the switch, so that the codes that return silently leave their number behind
    // as well.
    GameGlobal().systemErrorNo = push.error_no;
    switch (push.error_no) {
        case 10014:
            // Set before the warning appears, so it already holds while the player reads it;
            // closing the app is left to the callback.
            GameGlobal().forbidReconnect = true;
            ui::showWarnView(push.error_info, 15, [] { App::quit(); });
            return;
        case 10005:
        case 10011:
        case 10012:
        case 10015:
            return;
        case 10006:
        case 10017:
            return gprint(push.error_info);
        case 10003:
            ui::createAlertView({.btns = {{}},
                                 .text = "你已经被踢下线",
                                 .alertTag = "kickrole",
                                 .silence = AlertView::Silence::Ignore});
            return;
        // Shows its text like an unlisted code, but marks the reinstall as pending first.
        case 10036:
            LoginController::setReinstallPending();
            [[fallthrough]];
        default:
            NotifyOnScreen::add(push.error_info);
    }
}

// Brings up the dialog with a fixed path, without a download or a failed installation before it.
SHOW_VIEW(NoInstaller) { tellWhereItLies("/storage/emulated/0/Android/data/com.vembra.xianyang/cache/zidizavu.apk"); }
