/*
 * Keeps one table from event name to an entry that holds the payload's type, an optional window
 * opener and the listeners. Listening creates the entry; dispatching, removing and asking only
 * look it up, so a name nobody listened to leaves no trace. Payloads travel as untyped pointers,
 * which is why the type is compared when a listener comes and again when an event goes out, before
 * the listener casts it back.
 */
#include "gamecore/manager/Dispatcher.h"

#include <chrono>
#include <string>
#include <unordered_map>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "gamecore/config/selfDev.h"
#include "gamecore/log/Log.h"

namespace {
struct Slot : ListenerList::Slot {
    std::function<void(const void*)> fn;
};
struct Entry {
    const std::type_info* type;
    bool (*openClose)(std::string_view, OpenClose);
    ListenerList list;
};
struct Table {
    std::unordered_map<std::string_view, std::unique_ptr<Entry>> events;  // names are constants of the program
};
Table& table() { return singleton<Table>(); }
/// Names a listener that held up the game, while the developers' switch is on.
struct Stopwatch {
    using Clock = std::chrono::steady_clock;
    std::string_view event;
    Clock::time_point from = selfDev::timing ? Clock::now() : Clock::time_point();

    ~Stopwatch() {
        if constexpr (!selfDev::timing) return;
        const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - from).count();
        if (took > 100) debugprint(std::string(event) + " ---- " + std::to_string(took) + " ms");
    }
};
Entry* find(std::string_view event) {
    const auto it = table().events.find(event);
    return it == table().events.end() ? nullptr : it->second.get();
}
/// Two headers declare one event, each with its own payload: who listens would never hear who calls.
bool agrees(std::string_view event, const Entry& entry, const std::type_info& type) {
    if (*entry.type == type) return true;
    gprint("事件：" + std::string(event) + " has two payload types: " + entry.type->name() + ", " + type.name());
    return false;
}
}  // namespace

Subscription Dispatcher::add(const Key& key, Listener listener, Identity id) {
    auto& entry = table().events[key.event];
    // The first listener fixes the event's payload type and its opener; later ones are measured
    // against it.
    if (!entry) entry = std::make_unique<Entry>(&key.type, key.openClose);
    if (!agrees(key.event, *entry, key.type)) return {};
    // Lambdas and listeners bound to a scope come without a function address, so equal ones may
    // stand side by side.
    if (id.function) {
        bool known = false;
        entry->list.each([&](ListenerList::Slot& s) { known |= s.owner == id.function; });
        if (known) {
            gprint("事件：" + std::string(key.event) + "已经定义过了，本次监听无效");
            return {};
        }
    }
    auto slot = std::make_shared<Slot>();
    slot->fn = std::move(listener);
    slot->owner = id.function;
    entry->list.add(slot);
    return entry->list.subscription(slot);
}

void Dispatcher::remove(std::string_view event, Identity id) {
    if (Entry* entry = find(event)) entry->list.removeOwner(id.function);
}

bool Dispatcher::dispatch(std::string_view event, const std::type_info& type, const void* payload) {
    Entry* entry = find(event);
    if (!entry || !agrees(event, *entry, type)) return false;
    bool heard = false;
    entry->list.each([&](ListenerList::Slot& s) {
        // Set before the call, so a listener that fails still counts as having heard the event.
        heard = true;
        // One watch per listener: it is destroyed after the guarded call, so the time covers this
        // listener and whatever it dispatched itself.
        const Stopwatch watch{event};
        guarded(event, [&] { static_cast<Slot&>(s).fn(payload); });
    });
    return heard;
}

bool Dispatcher::openByName(std::string_view event, OpenClose how) {
    const Entry* entry = find(event);
    // The opener builds a default payload, puts `how` into it and comes back through dispatch,
    // whose answer is returned.
    return entry && entry->openClose && entry->openClose(event, how);
}

bool Dispatcher::hasListener(std::string_view event) {
    const Entry* entry = find(event);
    return entry && !entry->list.empty();
}
