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
#include "gamecore/modules/segLoad/PackageArchive.h"
#include "gamecore/modules/setting/SettingModel.h"

namespace {

constexpr int kReward = 100, kTries = 3;
constexpr float kPause = 5;
constexpr int64_t kMostBytes = 256 << 20;

struct Loading {
    int segment = 0, failed = 0;  // 0: nothing is loading
    bool anew = false;            // all marks go when it begins
    bool isRoot = false;          // the game reads what was loaded
    vuzivu::HttpRequest request;
};
Loading& now() { return singleton<Loading>(); }

std::string folder() { return std::filesystem::path(Files::writable("packages/files/x")).parent_path(); }
std::string markOf(int segment) { return "setloadstatus" + std::to_string(segment); }
bool loadsSegments() {
    return GameGlobal().targetPlatform != Platform::Desktop || Settings::getText("windowsnorespackage") == "true";
}

void next();

void finished(int segment, const std::string& why) {
    Loading& s = now();
    s.segment = 0;
    if (!why.empty()) {
        gprint("segment " + std::to_string(segment) + ": " + why);
        if (++s.failed < kTries) TimerManager::addTimeOut([](float) { next(); }, kPause);
        return;
    }
    s.failed = 0;
    Settings::setText(markOf(segment), "loadDone");
    Dispatcher::dispatchEvent(EventType::ENABLE_PACKAGE_REWARD, segment);
    next();
}

/// The first that is missing.
void next() {
    Loading& s = now();
    if (s.segment) return;
    if (std::exchange(s.anew, false)) {
        constexpr int kMarks = 50;  // more than there are segments now
        for (int i = 1; i <= kMarks; ++i) Settings::setText(markOf(i), "000");
        Settings::setText("reloadallsegpackage", "55555");
    }
    for (int i = 1; i <= Version().segments() && !s.segment; ++i)
        if (!SegmentCache::isLoaded(i)) s.segment = i;
    if (!s.segment) return Settings::setText("reloadallsegpackage", "");
    const std::string file = Files::writable("packages/segment.zip");
    s.request = msd().httpDownload(
        Endpoint::address("/segments/" + std::to_string(s.segment) + ".zip", {}), file,
        {.timeout = std::chrono::milliseconds(0), .maxSize = kMostBytes},
        [segment = s.segment, file](const vuzivu::HttpResult& answer) {
            finished(segment, answer.ok() ? PackageArchive::unpack(file, folder()) : answer.reason);
            std::error_code ignored;
            std::filesystem::remove(file, ignored);
        });
}

}  // namespace

std::optional<SegLoadModule::Progress> SegLoadModule::getNowProgress() {
    const Loading& s = now();
    if (!s.segment) return {};
    const int64_t all = std::max<int64_t>(1, s.request.expected());
    return Progress{s.segment, int(std::min<int64_t>(100, s.request.received() * 100 / all))};
}

int SegLoadModule::get_reward_of_packages() {
    const auto& claimed = SettingModel::getInstance().loadedpackage;
    return kReward * std::max(0, Version().segments() - int(claimed.size()));
}

bool SegLoadModule::forcereload() {
    Loading& s = now();
    s.anew = true, s.failed = 0;
    if (!s.segment) return next(), true;
    s.request.cancel();
    s.segment = 0;
    TimerManager::addTimeOut([](float) { next(); }, 1);
    return false;
}

bool SegLoadModule::isHere(int segment) { return !loadsSegments() || SegmentCache::isLoaded(segment); }

MODULE(segLoad) {
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        Loading& s = now();
        s.failed = 0;
        if (!loadsSegments()) return;
        if (!std::exchange(s.isRoot, true)) Files::addRoot(folder());
        next();
    });
}
