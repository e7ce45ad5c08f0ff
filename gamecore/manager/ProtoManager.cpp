#include "gamecore/manager/ProtoManager.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <unordered_map>
#include <vector>

#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "proto/system.h"
#include "vuzivu/Frame.h"

namespace {

constexpr int kPerUpdate = 6;  // messages that queue mode delivers in one frame

struct Received {
    int moduleId, methodId;
    size_t length;
    std::string body;
};
struct State {
    std::unordered_map<uint32_t, std::shared_ptr<std::function<bool(std::string_view)>>> listeners;
    std::unordered_map<uint32_t, int> counts;
    std::deque<Received> queue;
    std::function<void(uint32_t, const std::string&)> wire;
    bool handling = true, queued = false, monitor = false;
    int64_t sent = 0, received = 0;
};
State& state() { return singleton<State>(); }

std::string nameOf(std::string_view name, uint32_t key) {
    return name.empty() ? std::to_string(key) : std::string(name);
}

bool isQuiet(std::string_view name) {
    return name.starts_with("m_move_walk") || name.starts_with("m_system_heartbeat");
}

void process(int moduleId, int methodId, size_t length, std::string_view body) {
    State& s = state();
    const uint32_t key = uint32_t(moduleId) * 65536 + uint32_t(methodId);
    s.received += int64_t(length);
    if (key == m_system_heartbeat_toc::kKey) Awaited::heartbeatAnswered();
    else Awaited::answered(key);
    const std::string_view name = ccprotoName::reply(key);
    if (!name.empty()) ++s.counts[key];  // there are sixteen million others
    if (s.monitor && !isQuiet(name)) gprint("接收协议:" + nameOf(name, key));
    const auto it = s.listeners.find(key);
    const bool isWanted = s.handling || key == m_system_error_toc::kKey;  // it says why the session ends
    if (it == s.listeners.end() || !isWanted) {
        if (!GameGlobal().isDebug) return;
        if (name.empty()) return gprint("接收数据错误:" + std::to_string(moduleId) + "," + std::to_string(methodId));
        return gprint((s.handling ? "收到协议没有监听:" : "忽略这个协议:") + std::string(name));
    }
    const auto listener = it->second;  // it may unlisten
    guarded(name, [&] {
        if (!(*listener)(body)) debugprint("unreadable message " + nameOf(name, key));
    });
}

std::string sizeText(int64_t bytes) {
    char text[32];
    if (bytes > 1 << 20) std::snprintf(text, sizeof text, "%.2fM", double(bytes) / (1 << 20));
    else if (bytes > 1024) std::snprintf(text, sizeof text, "%.2fK", double(bytes) / 1024);
    else std::snprintf(text, sizeof text, "%.2fB", double(bytes));
    return text;
}

}  // namespace

void ProtoManager::init() {
    state().queued = Settings::getText("needtimerproto") == "needtimerproto";
    msd().registerScriptHandler(&vuzivu::ScriptHandlers::message, receive);
    if (!state().queued) return;
    TimerManager::addTimer(
        "protoManager",
        [](float) {
            auto& queue = state().queue;
            for (int i = 0; i < kPerUpdate && !queue.empty(); ++i) {
                const Received next = std::move(queue.front());
                queue.pop_front();
                process(next.moduleId, next.methodId, next.length, next.body);
            }
        },
        0);
}

void ProtoManager::receive(int moduleId, int methodId, size_t length, std::string_view body) {
    if (state().queued) state().queue.push_back({moduleId, methodId, length, std::string(body)});
    else process(moduleId, methodId, length, body);
}

bool ProtoManager::isSendable(uint32_t key, bool force) {
    if (GameGlobal().netState != 0) return false;
    if (force || GameGlobal().alreadyEnterGame) return true;
    gprint("注意发送失败:" + std::to_string(key >> 16) + " , " + std::to_string(key & 0xffff));
    return false;
}

bool ProtoManager::sendBody(uint32_t key, const std::string& body) {
    if (key == m_system_heartbeat_tos::kKey) Awaited::heartbeat();
    else Awaited::ask(key);
    if (state().wire) return state().wire(key, body), true;
    const std::string frame = vuzivu::Frame{uint8_t(key >> 16), uint16_t(key), body}.encode();
    if (!msd().sendMessageToServer(frame)) return false;
    state().sent += int64_t(frame.size());
    const std::string_view name = ccprotoName::request(key);
    if (state().monitor && !isQuiet(name)) gprint("发送协议:" + nameOf(name, key));
    return true;
}

void ProtoManager::setWire(std::function<void(uint32_t, const std::string&)> wire) { state().wire = std::move(wire); }

bool ProtoManager::refused(int code, std::string_view reason) {
    Dispatcher::dispatchEvent(EventType::REQUEST_REFUSED, Refusal{code, std::string(reason)});
    return false;
}
void ProtoManager::addListener(uint32_t key, Listener listener) {
    auto& place = state().listeners[key];
    if (place) return gprint("重复监听协议名：-----" + nameOf(ccprotoName::reply(key), key) + "-----");
    place = std::make_shared<Listener>(std::move(listener));
}
void ProtoManager::removeListener(uint32_t key) { state().listeners.erase(key); }

void ProtoManager::disableHandler() { state().handling = false; }
void ProtoManager::enableHandler() { state().handling = true; }
bool ProtoManager::isHandling() { return state().handling; }

int64_t ProtoManager::getSSize() { return state().sent; }
int64_t ProtoManager::getRSize() { return state().received; }
void ProtoManager::setSendMonitorStatus() { state().monitor = !state().monitor; }
void ProtoManager::sendForTest() {
    std::string block(25, '\0');
    block[1] = 23;
    if (GameGlobal().netState == 0 && msd().sendMessageToServer(block)) state().sent += int64_t(block.size());
}
void ProtoManager::printNetSize() {
    debugprint("发送:" + sizeText(getSSize()));
    debugprint("接收:" + sizeText(getRSize()));
}
void ProtoManager::printprotostatistics(int limit) {
    std::vector<std::pair<int, uint32_t>> all;
    for (auto& [key, count] : state().counts) all.emplace_back(count, key);
    std::sort(all.rbegin(), all.rend());
    for (auto& [count, key] : all)
        if (limit-- > 0) gprint(std::to_string(count) + " " + nameOf(ccprotoName::reply(key), key));
}
