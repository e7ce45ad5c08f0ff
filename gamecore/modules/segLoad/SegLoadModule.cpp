// 资源加载: the rest of the game, loaded while one plays.
#include "gamecore/modules/segLoad/SegLoadModule.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Singleton.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "gamecore/SegmentCache.h"
#include "gamecore/Version.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/segLoad/ZiyuanjiazaiView.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/update/PackageArchive.h"
#include "gamecore/update/PackageLoader.h"
#include "gamecore/update/Packages.h"
#include "gamecore/update/UpdatePage.h"

namespace {

// The third failure in a row sets no new timer, so there are two further attempts, 5 seconds
// apart. Entering the game or a forced reload starts the count again.
constexpr int kReward = 100, kTries = 3;
constexpr float kPause = 5;

struct Loading {
    int segment = 0, failed = 0;  // 0: nothing is loading
    bool anew = false;            // all that is here goes on being used until the first new one has come
    bool isRoot = false;          // the game reads what was loaded
    bool isAsking = false;        // the update page
    // Fetched once and then kept, so later segments need no further request.
    std::optional<Manifest> manifest;
    PackageLoader loader;
};
Loading& now() { return singleton<Loading>(); }

// The name in the settings: "setloadstatus3" for segment 3. ZiyuanjiazaiView.cpp spells it out for
// its phone preview, so both must change together.
std::string markOf(int segment) { return "setloadstatus" + std::to_string(segment); }
bool loadsSegments() {
    // A desktop takes part only if the setting asks for it.
    return GameGlobal().targetPlatform != Platform::Desktop || Settings::getText("windowsnorespackage") == "true";
}

void next();

void failed(const std::string& why) {
    gprint("segments: " + why);
    // Tries again through next(), which looks anew for what is missing instead of insisting on the
    // same segment.
    if (++now().failed < kTries) TimerManager::addTimeOut([](float) { next(); }, kPause);
}

void finished(int segment, const std::string& why) {
    Loading& s = now();
    // Freed before anything else; otherwise next() would turn back at its first check and the
    // loading would stop here.
    s.segment = 0;
    if (!why.empty()) return failed(std::to_string(segment) + ", " + why);
    s.failed = 0;
    // Taken back with the first new segment, so the marks are wiped once per reload and those set
    // afterwards stay.
    if (std::exchange(s.anew, false)) {
        constexpr int kMarks = 50;  // more than there are segments now
        // Has to come before this segment's own mark is set below, or that would be wiped too.
        for (int i = 1; i <= kMarks; ++i) Settings::setText(markOf(i), "000");
        // Stays set until next() finds nothing missing and empties it.
        Settings::setText("reloadallsegpackage", "55555");
    }
    Settings::setText(markOf(segment), "loadDone");
    Dispatcher::dispatchEvent(EventType::ENABLE_PACKAGE_REWARD, segment);
    next();
}

/// How one knows them again.
void askForManifest() {
    // While a request runs, further ones are dropped; the one answer goes on for all of them.
    if (std::exchange(now().isAsking, true)) return;
    UpdatePage::ask(UpdatePage::addresses(1).page, [](UpdatePage::Answer answer, const Manifest& manifest) {
        // Cleared before both outcomes, since either can lead to another request.
        now().isAsking = false;
        if (answer != UpdatePage::Answer::Good) return failed("no update page");
        now().manifest = manifest;
        // Looks for the missing segment afresh, as time has passed since the request.
        next();
    });
}

/// The first that is missing.
void next() {
    Loading& s = now();
    // One at a time. Timers, answers and the entry into the game all call this, so a call during a
    // load must do nothing.
    if (s.segment) return;
    // A reload begins with segment 1 although it is marked as loaded, and the loop is then
    // skipped. Otherwise, with 1 to 4 loaded, the loop stops at 5.
    int missing = s.anew ? 1 : 0;
    for (int i = 1; i <= Version().segments() && !missing; ++i)
        if (!SegmentCache::isLoaded(i)) missing = i;
    if (!missing) return Settings::setText("reloadallsegpackage", "");
    // The answer calls next() again, which then gets past this line.
    if (!s.manifest) return askForManifest();
    const Package* package = s.manifest->segment(missing);
    if (!package) return failed("the update page knows no " + std::to_string(missing));
    // Set only once the package is known; getNowProgress relies on that when it looks the package
    // up in the manifest without a check.
    s.segment = missing;
    PackageLoader::Order order{Endpoint::address("/segments/" + package->name + ".zip", {}),
                               Packages::folder() / ("segment" + package->name + ".zip"), *package,
                               [folder = Packages::segments()](const std::filesystem::path& file) {
                                   return PackageArchive::unpack(file, folder);
                               }};
    s.loader = PackageLoader(std::move(order), [missing](PackageLoader::Outcome outcome, const std::string& why) {
        // finished() takes an empty text for success, so a failure that gives no reason gets one
        // here.
        finished(missing, outcome == PackageLoader::Outcome::Done ? "" : why.empty() ? "not loaded" : why);
    });
}

}  // namespace

std::optional<SegLoadModule::Progress> SegLoadModule::getNowProgress() {
    const Loading& s = now();
    if (!s.segment) return {};
    const int64_t all = s.manifest->segment(s.segment)->size;
    // Whole percent, rounded down: 3 of 8 MB give 37.
    return Progress{s.segment, int(std::min<int64_t>(100, s.loader.received() * 100 / all))};
}

int SegLoadModule::get_reward_of_packages() {
    const auto& claimed = SettingModel::getInstance().loadedpackage;
    // With 29 segments and 3 claimed this is 2600. The max keeps it from going below zero if more
    // were claimed than this version has.
    return kReward * std::max(0, Version().segments() - int(claimed.size()));
}

bool SegLoadModule::forcereload() {
    Loading& s = now();
    // Gives the tries back as well, so a reload also revives a loading that had given up.
    s.anew = true, s.failed = 0;
    if (!s.segment) return next(), true;
    s.loader.cancel();
    // Cleared here so that next() does not turn back when the timer calls it a second later.
    s.segment = 0;
    TimerManager::addTimeOut([](float) { next(); }, 1);
    return false;
}

bool SegLoadModule::isHere(int segment) { return !loadsSegments() || SegmentCache::isLoaded(segment); }

MODULE(segLoad) {
    RewardHall::provide(RewardHall::Packages,
                        {.label = "资源加载",
                         .make = [](Size room) { return make<ZiyuanjiazaiView>(room); },
                         .notice = [] { return SettingModel::getInstance().isHasLoadedReward.value_or(false); }});
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        Loading& s = now();
        s.failed = 0;
        if (!loadsSegments()) return;
        // a phone has read them since it started
        const bool isPhone = GameGlobal().targetPlatform != Platform::Desktop;
        // The game can be entered several times, but the folder is added as a root only once. On a
        // phone the && stops early and isRoot stays false.
        if (!isPhone && !std::exchange(s.isRoot, true)) Files::addRoot(Packages::segments());
        next();
    });
}
