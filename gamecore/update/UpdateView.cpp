/*
 * Brings the game's data, or the app itself, up to date before the game is entered. reupdate()
 * asks the update page for a manifest, and onManifest() turns to a new app, to the game, or to a
 * list of missing packages. loadNext() and onPackage() then take turns until the list is done, and
 * archives_.size() is their place in it. Failures go through failed(), which tries again after a
 * pause, or stop(), which waits for the button; act() does what upgradestatus_ then says. A filled
 * verb_ makes showLoading() write the progress on every frame, so it has to be emptied before
 * another text can stay.
 */
#include "gamecore/update/UpdateView.h"

#include <cstdio>

#include "engine/app/Clock.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/node/Action.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/Enter.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/Helper.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/update/Packages.h"

using Outcome = PackageLoader::Outcome;

namespace {

constexpr int kTries = 10, kChecks = 6;
constexpr float kPause = 1;  // between two tries
constexpr const char* kApp = "zidizavu.apk";

// Each limit itself still belongs to the smaller unit: 1536 bytes give "1.50K", but exactly 1024
// give "1024.00B".
std::string sizeText(int64_t bytes) {
    constexpr double kKilo = 1024, kMega = 1024 * 1024;
    const double n = double(bytes);
    char text[32];
    if (n > kMega) std::snprintf(text, sizeof text, "%.2fM", n / kMega);
    else if (n > kKilo) std::snprintf(text, sizeof text, "%.2fK", n / kKilo);
    else std::snprintf(text, sizeof text, "%.2fB", n);
    return text;
}

bool isTestChannel() {
    const std::string channel = msd().callBackForScript(2);
    return channel == "debug" || channel == "qudaoceshi" || channel == "banshudebug";
}

/// To those who make the game, about what a player can't.
void report(const std::string& what) {
    const std::string& host = BuildSettings::get("errorHost");
    if (host.empty()) return;
    std::string version = Version().currentVersion;
    std::replace(version.begin(), version.end(), '.', '_');
    // The answer is not waited for or looked at, so a failed report changes nothing for the
    // player.
    Endpoint::fetch(host + "/?error=" + vuzivu::encodeUrl(what + version + "_" + msd().callBackForScript(9)), {});
}

}  // namespace

bool UpdateView::needCheckUpdate() {
    // Comes first, so on a desktop neither the bridge nor the device check is called.
    if (GameGlobal().targetPlatform == Platform::Desktop) return false;
    const std::string channel = Bridge::call(Bridge::kActivity, "getChannelID", {"channel"}).value_or("default");
    if (channel == "justfortest" && GameGlobal().isDebug) {
        Settings::setText("ccterminalIp", BuildSettings::get("logTerminal"));
        Settings::setText("ccterminalPort", "6216");
    }
    // The channel of the platform replaces only a number that is already set. "default", which
    // also stands in when the bridge gives no value, leaves it alone.
    if (!channel.empty() && channel != "default" && !DataGlobal().ChannelNumber.empty())
        DataGlobal().ChannelNumber = channel;
    Endpoint::detectDevelopDevice();
    return !DataGlobal().isDevelopDevice;
}

void UpdateView::startUpdate() {
    if (needCheckUpdate()) LayerManager().fullLayer->addChild(make<UpdateView>());
    else Enter::enterGame();
}

UpdateView::UpdateView() {
    setTitle();
    Layout layout("UpdateView");
    layout.add(this, ui::newSpr("platform/loginLogo.png"), "logo");
    layout.add(this, ui::new9Spr("#common/nameband.png", {900, 104}), "strip", {0.5f, 0.5f});
    const TextStyle style{.size = 21, .color = {252, 250, 175}, .stroke = 2};
    progressLable_ = layout.add(this, ui::newLabel("正在检查是否有更新", style), "progressLable");
    progressLable_->setAlign(Label::Align::Center);
    forceEnter_ = layout.add(this, ui::newRedButton("", {250, 50}), "forceEnter", {0.5f, 0.5f});
    forceEnter_->onClick([this] { act(); });
    versionTxt_ =
        layout.add(this, ui::newLabel("当前版本:" + Version().currentVersion, style), "versionTxt", {0.5f, 0});
}

// A load may still be running when the screen goes.
UpdateView::~UpdateView() { loader_.cancel(); }

void UpdateView::onEnter() {
    scope.add(Keys::released().connect([](int code) {
        if (code == kKeyBack) Helper::exitConfirm();
    }));
    // showLoading() may change the text and with it the width of the label, so the box is measured
    // afterwards. Otherwise the waiter would stand one frame behind, beside the old text.
    scope.add(Clock::frames().connect([this](float) {
        showLoading();
        const Rect text = progressLable_->getBoxInParent();
        if (waiterqq_) waiterqq_->setPosition(text.x - 36, text.center().y);
    }));
    reupdate();
}

// The meaning of the button is whatever stop() or reupdate() set last.
void UpdateView::act() {
    switch (upgradestatus_) {
        case Upgrade::Retry:
            progressLable_->setString("正在连接中，请稍候。。。");
            return reupdate();
        case Upgrade::LoadApp:
            return startDownloadApk();
        case Upgrade::Enter:
            return clear();
        case Upgrade::Nothing:
            return;
    }
}

// --- the game's data ---

void UpdateView::reupdate() {
    // Every try starts here from the beginning, with a fresh manifest. Only the counters,
    // startindex_ and proved_ carry over from the try before.
    upgradestatus_ = Upgrade::Retry;
    forceEnter_->setVisible(false);
    startWaiterEffect();
    createUpdateProgress();
    // The index moves on with each try, so a failed one is followed by a question under the next
    // index. at_ is kept because loadNext() takes the packages from the same set of addresses as
    // the page.
    at_ = UpdatePage::addresses(startindex_++);
    Endpoint::setDomain(at_.base);
    UpdatePage::ask(at_.page, [view = Ref<UpdateView>(this)](UpdatePage::Answer answer, const Manifest& manifest) {
        if (view) view->onManifest(answer, manifest);
    });
}

void UpdateView::onManifest(UpdatePage::Answer answer, const Manifest& manifest) {
    // Goes the way of a broken package load, so both share one counter and one pause. The Network
    // branch returns before it looks at missing_, which may still be empty here.
    if (answer == UpdatePage::Answer::Unreachable) return onPackage(Outcome::Network, "no update page");
    // Not tried again by itself: the player has to press.
    if (answer == UpdatePage::Answer::Forged) return stop("未知错误", "点击再次连接", Upgrade::Retry);
    manifest_ = manifest;
    if (isTestChannel()) versionTxt_->setString("当前版本:" + Version().currentVersion + "  to  " + manifest_.version);
    // A newer app goes before data: no package is loaded until the app is new enough or the player
    // enters by force.
    if (manifest_.appVersion > DataGlobal().getCppVersion()) return tellNewApp();
    missing_ = manifest_.missingFor(Version().currentVersion);
    if (missing_.empty()) {
        progressLable_->setString("已经是最新版本");
        return clear();
    }
    // loadNext() counts by the size of this list, so it must be empty before the first package.
    // What an earlier try already loaded is passed over there by means of proved_.
    archives_.clear();
    total_ = before_ = 0;
    for (const Package& package : missing_) total_ += package.size;
    // If the free space can't be found out, the check is skipped and loading goes on. Otherwise
    // packages of 100 MB in all need 200 MB free.
    std::error_code unknown;
    const auto disk = std::filesystem::space(Packages::folder(), unknown);
    // archives and what is in them lie side by side for a while
    if (!unknown && disk.available < uintmax_t(total_) * 2) return tellFullDisk();
    verb_ = "资源更新中，请稍后";
    loadNext();
}

void UpdateView::loadNext() {
    // Must not be called once archives_ is as long as missing_: the index would be past the end.
    const Package& package = missing_[archives_.size()];
    const std::filesystem::path folder = Packages::folder(), file = folder / (package.sha256 + ".zip");
    // Added before it is loaded, so that the list handed to the install is complete and
    // onPackage() finds the current package at size() - 1.
    archives_.push_back(file);
    const bool isLast = archives_.size() == missing_.size();
    // The last one is ordered even if proved, because the install hangs on its order; this also
    // ends the recursion. With three packages and the first two proved, before_ takes both sizes
    // and only the third is ordered.
    if (!isLast && proved_.contains(package.sha256)) return before_ += package.size, loadNext();
    PackageLoader::Order order{at_.packages + package.name + ".zip", file, package, {}};
    // Only the last order installs, and it installs all archives together, so a break halfway
    // leaves the installed data as it was. It holds copies and needs nothing from the view.
    if (isLast)
        order.use = [folder, version = manifest_.version, archives = archives_](const std::filesystem::path&) {
            return Packages::install(folder, version, archives);
        };
    loader_ = PackageLoader(std::move(order), [view = Ref<UpdateView>(this)](Outcome outcome, const std::string& why) {
        if (view) view->onPackage(outcome, why);
    });
}

void UpdateView::onPackage(Outcome outcome, const std::string& why) {
    if (!why.empty()) gprint("update: " + why);
    // With verb_ empty, showLoading() no longer writes over the message that follows.
    if (outcome != Outcome::Done) loader_ = {}, verb_.clear();
    if (outcome == Outcome::Network) {
        progressLable_->setString("正在连接中，请稍候。。。");
        return failed(retrychecktime_, "网络好像有问题", "点击再次连接");
    }
    if (outcome == Outcome::File) return tellFullDisk();
    // What is left is a bad address or damaged content. No archive counts as proved after that, so
    // the next try orders all of them again.
    if (outcome != Outcome::Done) {
        proved_.clear();
        // This counter is not reset by a package that succeeds. If it were, the good packages
        // before a damaged one would clear it in every round and the tries would never end.
        return failed(retryuncompresschecktime_, "未发现更新包，请稍后重试或联系客服", "再次尝试");
    }
    const Package& package = missing_[archives_.size() - 1];
    before_ += package.size;
    proved_.insert(package.sha256);
    retrychecktime_ = 0;  // the line holds: only failures in a row count
    loader_ = {};
    if (archives_.size() < missing_.size()) return loadNext();
    // Emptied first, or the next frame would replace the closing message, which stands for half a
    // second.
    verb_.clear();
    stoptWaiterEffect();
    progressLable_->setString("恭喜，资源更新已完成！");
    runAction(action::sequence(action::wait(0.5f), action::call([this] { clear(); })));
}

// The caller passes the counter of its kind of failure. Failures one to ten each lead to a new try
// after kPause; the eleventh stops and sets the counter to zero, so a press of the button grants
// the full number again.
void UpdateView::failed(int& times, const std::string& last, const std::string& action) {
    if (++times > kTries) {
        times = 0;
        return stop(last, action, Upgrade::Retry);
    }
    runAction(action::sequence(action::wait(kPause), action::call([this] { reupdate(); })));
}

/// Trying again by itself would load the same for nothing, perhaps over mobile data.
void UpdateView::tellFullDisk() { stop("存储空间不足，请清理后再试", "再次尝试", Upgrade::Retry); }

/// Nothing goes on before the player says so.
void UpdateView::stop(const std::string& status, const std::string& action, Upgrade upgrade) {
    // An empty action hides the button, which leaves the player with the text alone.
    stoptWaiterEffect();
    progressLable_->setString(status);
    forceEnter_->setString(action);
    forceEnter_->setVisible(!action.empty());
    if (groove_) groove_->setVisible(false);  // it comes back with the next package
    upgradestatus_ = upgrade;
}

// Packages are mounted before the game is entered, so that it starts on the new data. After
// removeSelf() no member is used, since the view may have lost its last holder.
void UpdateView::clear() {
    removeSelf();
    Packages::mount();
    Enter::enterGame();
}

// --- the app itself ---

void UpdateView::tellNewApp() {
    // Android loads the app here, iOS shows only the text without a button, and elsewhere the
    // button goes to clear() and enters with the data as it is.
    const Platform platform = GameGlobal().targetPlatform;
    const bool isAndroid = platform == Platform::Android, isIos = platform == Platform::Ios;
    stop("主程序升级，请安装新版本",
         isAndroid ? "点击开始下载"
         : isIos   ? ""
                   : "点击强行进入",
         isAndroid ? Upgrade::LoadApp
         : isIos   ? Upgrade::Nothing
                   : Upgrade::Enter);
}

void UpdateView::startDownloadApk() {
    const std::string folder = msd().getDiskCacheDir(), root = UpdatePage::addresses(startindex_++).root;
    // Without a folder to write to, the page is opened instead; the button keeps its meaning and
    // can be pressed again.
    if (folder.empty()) return void(msd().openUrl(root + "/android/newestapk.html"));
    // Takes the button away while loading. stop() also hides the bar, but the verb_ set next lets
    // showLoading() bring it back.
    stop("正在准备下载，请稍后", "", Upgrade::Nothing);
    verb_ = "主程序升级中，下载进度";
    total_ = manifest_.app.size, before_ = 0;
    const std::string name = GameGlobal().isDebug ? "debug_arpg.apk" : "release_arpg.apk";
    // Debug and release files are both stored as kApp, the one name under which the checksum and
    // the installer look for it.
    loader_ = PackageLoader({root + "/android/apk/" + name, std::filesystem::path(folder) / kApp, manifest_.app, {}},
                            [view = Ref<UpdateView>(this)](Outcome outcome, const std::string& why) {
                                if (!why.empty()) gprint("app: " + why);
                                if (view) view->printLoadStatus(outcome);
                            });
}

void UpdateView::printLoadStatus(Outcome status) {
    // Also reached from checkandupgrade() with Damaged, when loading itself went well.
    loader_ = {};
    verb_.clear();
    switch (status) {
        case Outcome::Done:
            return checkandupgrade(1, {});
        case Outcome::File:
            return stop("不能创建文件!请下载重新安装", "点击开始下载", Upgrade::LoadApp);
        case Outcome::Network:
            return stop("网络错误!请下载重新安装", "点击开始下载", Upgrade::LoadApp);
        case Outcome::Address:
            return stop("3地址无效!请下载重新安装", "点击开始下载", Upgrade::LoadApp);
        case Outcome::Damaged:
            stop("校验错误，安装包已损坏，请点击开始重新下载", "点击开始重新下载", Upgrade::LoadApp);
            return report("md5error_" + Device::facNo());
    }
}

/// The manifest knows the file already; the checksum page tells whether it also is what its host meant to send.
void UpdateView::checkandupgrade(int attempt, const std::string& known) {
    constexpr int kHasChecksum = 1009;
    constexpr size_t kDigest = 32;
    // Older apps skip the checksum and go straight to the installer.
    if (DataGlobal().getWiVersion() < kHasChecksum) return openInstaller();
    const std::string file = msd().getDiskCacheDir() + "/" + kApp;
    // Worked out on the first attempt only and handed on to the later ones, as the file does not
    // change between them.
    const std::string md5 =
        attempt > 1 ? known : Bridge::call(Bridge::kActivity, "getFileMD5", {file}).value_or(std::string());
    // Starts from the first index again, so the six attempts ask under indexes 1 to 6.
    if (attempt == 1) startindex_ = 1;
    const std::string page = UpdatePage::addresses(startindex_++).root + "/android/apk/apkmd5.php";
    Endpoint::fetch(page, [view = Ref<UpdateView>(this), attempt, md5](const vuzivu::HttpResult& answer) {
        if (!view) return;
        // The length is checked too: if the bridge gave no digest, md5 is empty, and an empty
        // answer must not pass as equal.
        if (answer.ok() && answer.body.size() == kDigest && answer.body == md5) return view->openInstaller();
        if (attempt < kChecks) return view->checkandupgrade(attempt + 1, md5);
        std::error_code ignored;
        // Removed before the player is told, so that the next press can't meet the rejected file
        // again.
        std::filesystem::remove(msd().getDiskCacheDir() + "/" + kApp, ignored);
        view->printLoadStatus(Outcome::Damaged);
    });
}

void UpdateView::openInstaller() {
    // Both outcomes keep LoadApp, so a press goes through startDownloadApk() and the checksum once
    // more before the installer opens.
    const std::string file = msd().getDiskCacheDir() + "/" + kApp;
    // it lies there: who presses again, having said no to the installer, loads nothing
    if (msd().openApkFile(file)) stop("主程序升级，请安装新版本", "点击安装", Upgrade::LoadApp);
    else stop("无法自动安装，请打开文件安装：\n" + file, "再次尝试", Upgrade::LoadApp);
}

// --- what one sees ---

void UpdateView::showLoading() {
    // The second condition also guards the division below.
    if (verb_.empty() || total_ <= 0) return;
    createUpdateProgress();
    // Finished packages plus what the running one has so far: 3 MB done and 1 MB received of 8 MB
    // make 50 percent. The limit keeps it from passing 100.
    const int64_t done = std::min(total_, before_ + loader_.received());
    const int percent = int(done * 100 / total_);
    // At 100 percent the load may not be over, as the outcome has yet to arrive; until then a text
    // without numbers stands here.
    progressLable_->setString(percent < 100 ? verb_ + " " + std::to_string(percent) + "%  " + sizeText(done) + "/" +
                                                  sizeText(total_)
                                            : "下载完成，请稍后...");
    updateprocess_->setPercentage(float(percent));
    const float width = updateprocess_->getContentSize().width;
    // Positions count from the middle of the bar: at a width of 400 and 25 percent the circle
    // stands at 100 - 200, that is 100 left of it.
    circle_->setPosition(updateprocess_->getPosition() + Vec2{width * float(percent) / 100 - width / 2, 0});
}

void UpdateView::createUpdateProgress() {
    // Called on each frame of a load, so the nodes are made once and later only shown again.
    if (groove_) return groove_->setVisible(true);
    groove_ = Layout("UpdateView").add(this, ui::newSpr("other/loginProBj.png"), "bar");
    const Vec2 middle = groove_->getBox().center();
    updateprocess_ = groove_->addChild(ui::newProgress(Progress::Kind::FromLeft, "other/loginProImg.png", 0), middle);
    circle_ = groove_->addChild(ui::newSpr("other/circle.png"),
                                middle - Vec2{updateprocess_->getContentSize().width / 2, 0}, 1);
}

void UpdateView::startWaiterEffect() {
    if (waiterqq_) return;
    waiterqq_ = addChild(ui::newSpr("other/waiterqq.png"));
    waiterqq_->setScale(0.6f);
    waiterqq_->runAction(action::forever(action::rotateBy(1.6f, 360)));
}
void UpdateView::stoptWaiterEffect() {
    // The pointer is emptied along with the removal, because the frame handler moves the waiter
    // for as long as it is set.
    if (Node* waiter = std::exchange(waiterqq_, nullptr)) waiter->removeSelf();
}

// Opens the screen directly, without asking needCheckUpdate().
SHOW_VIEW(UpdateView) { LayerManager().fullLayer->addChild(make<UpdateView>()); }
