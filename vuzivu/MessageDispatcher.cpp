/*
 * Joins the game to its server, the web and the device. Socket events reach the functions in
 * `handlers_` through two lambdas set up on construction; `pump` lets the socket and HTTP work
 * first, then hands out queued desktop messages. `isNetConnected` asks the phone hook before it
 * falls back on what the desktop can tell. File-system calls report through error codes, so their
 * failures become an empty string or −1.
 */
#include "vuzivu/MessageDispatcher.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <thread>
#include <utility>

extern char** environ;

namespace vuzivu {
namespace {

/// Calls a copy: a handler may replace itself or be removed while it runs.
template <class... Parameters, class... Arguments>
void call(std::function<void(Parameters...)> handler, Arguments&&... arguments) {
    if (handler) handler(std::forward<Arguments>(arguments)...);
}

// An interface counts when it is running, isn't the loopback and has an IPv4 or IPv6 address.
// Whether the internet lies behind it isn't tested.
bool hasNetwork() {
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return false;
    bool found = false;
    for (const ifaddrs* each = interfaces; each && !found; each = each->ifa_next) {
        const bool address =
            each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
        found = address && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(interfaces);
    return found;
}

}  // namespace

MessageDispatcher::MessageDispatcher() {
    // Both lambdas hold `this`, so the dispatcher must stay at the address where it was built.
    // They look the handler up at each event, which lets one be registered or replaced later.
    socket_.onState = [this](NetState state) { call(handlers_.netState, state); };
    socket_.onFrame = [this](const Frame& frame) {
        call(handlers_.message, frame.moduleId, frame.methodId, frame.size(), frame.body);
    };
}

void MessageDispatcher::pump() {
    socket_.pump();
    http_.pump();
    while (handlers_.desktopTool && !toolMessages_.empty()) {
        // Taken off the queue before the call, so that the handler may queue more messages without
        // spoiling this one. The loop tests the handler again each time: if it unregisters itself,
        // the rest waits.
        const ToolMessage message = std::move(toolMessages_.front());
        toolMessages_.erase(toolMessages_.begin());
        call(handlers_.desktopTool, message.kind, message.a, message.b, message.text);
    }
}

std::string MessageDispatcher::getFileContentByUrl(const std::string& url) {
    const HttpResult result = http_.getNow(url, {.timeout = std::chrono::seconds(5)});
    return result.ok() ? result.body : std::string();
}

std::string MessageDispatcher::callBackForScript(int query, std::string_view) const {
    switch (query) {
        case 1:
            return app_.baseUrl;
        case 2:
            return app_.editionId;
        case 8:
            return app_.appVersion;
        case 9:
            return app_.libraryVersion;
        default:
            return {};
    }
}

std::string MessageDispatcher::keyOfSomeThing(std::string_view name, std::string_view baseUrl) const {
    uint64_t hash = 14695981039346656037u;  // FNV-1a; the same on every device and in every build
    // The bytes are unsigned because a signed char above 127 would spread its sign over the upper
    // bits. An empty address leaves the start value: name "v" gives "v-14695981039346656037".
    for (const unsigned char c : baseUrl) hash = (hash ^ c) * 1099511628211u;
    return std::string(name) + "-" + std::to_string(hash);
}

std::string MessageDispatcher::getDiskCacheDir() const {
    if (app_.cacheDir.empty()) return {};
    std::error_code failure;
    std::filesystem::create_directories(app_.cacheDir, failure);
    return failure ? std::string() : app_.cacheDir.string();
}

bool MessageDispatcher::openApkFile(const std::string& path) { return askPhone("openApkFile", path) == "true"; }

bool MessageDispatcher::openUrl(const std::string& url) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) return false;
    // no shell: an address is never a command
    std::string browser = app_.browser, address = url;
    char* const arguments[] = {browser.data(), address.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, browser.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    // Somebody must wait for the child, or it stays a zombie after its end. The thread holds only
    // a copy of the process id, so it may outlive the dispatcher.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}

void MessageDispatcher::arpgexit(const std::string& title, const std::string& text, const std::string& ok,
                                 const std::string& cancel) {
    if (app_.exitDialog) app_.exitDialog(title, text, ok, cancel);
}

void MessageDispatcher::sayFromDesktopTool(int kind, int a, int b, std::string text) {
    toolMessages_.push_back({kind, a, b, std::move(text)});
}

bool MessageDispatcher::isNetConnected(std::string_view what) const {
    // Only "true" or "false" from the phone settles the question; no answer or another text falls
    // through to the desktop's own checks.
    if (const auto answer = askPhone("isNetConnected", std::string(what)); answer == "true" || answer == "false")
        return answer == "true";
    // Callers ask for Wi-Fi to spare the player's mobile data; a desktop's line is as free.
    if (what == "isNetConnected" || what == "isWifiConnected") return hasNetwork();
    return what == "ExistSDCard" && !getDiskCacheDir().empty();
}

int MessageDispatcher::jniReturnIntNoParam(std::string_view name) const {
    if (name == "getDisplayRotation") return 0;
    if (name != "getExternalStorageAvailableSize" && name != "getInternalStorageAvailableSize") return -1;
    std::error_code failure;
    const auto space = std::filesystem::space(app_.cacheDir.empty() ? "." : app_.cacheDir, failure);
    // Bytes to MB: 5368709120 >> 20 is 5120. The cap keeps a huge disk within an int.
    return failure ? -1 : int(std::min<uintmax_t>(space.available >> 20, INT32_MAX));
}

}  // namespace vuzivu
