#include "gamecore/log/Log.h"

#include <cstdio>
#include <string>

#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/config/selfDev.h"
#include "gamecore/log/ErrorListener.h"

namespace {
struct State {
    bool open = false, telling = false;
    std::function<void(const std::string&)> onError;
};
State& state() { return singleton<State>(); }

void write(std::string_view text, const std::source_location& at) {
    if (!state().open) return;
    std::string_view file = at.file_name();
    file.remove_prefix(file.rfind('/') + 1);
    std::fprintf(stderr, "[\"%.*s\":%u]\t%.*s\n", int(file.size()), file.data(), at.line(), int(text.size()),
                 text.data());
}
}  // namespace

void Log::init() {
    const std::string terminal = Settings::getText("ccterminalIp", "127.0.0.1");
    state().open = GameGlobal().isDebug ||
                   (Settings::getText("forceopenterminal") == "succ" && !terminal.empty() && terminal != "127.0.0.1");
}
void Log::open() { state().open = true; }
void Log::close() { state().open = false; }
bool Log::isOpen() { return state().open; }

void Log::channel(std::string_view name, std::string_view text, std::source_location at) {
    if (state().open && selfDev::isChannelOn(name)) write(text, at);
}
void gprint(std::string_view text, std::source_location at) { write(text, at); }

void logFailure(std::string_view what, std::string_view why) {
    // a failure of our own code is worth a line in every build
    std::fprintf(stderr, "failed: %.*s: %.*s\n", int(what.size()), what.data(), int(why.size()), why.data());
    State& s = state();
    if (!s.onError || std::exchange(s.telling, true)) return;  // whoever shows it may fail, too
    s.onError(std::string(what) + ": " + std::string(why));
    s.telling = false;
}
void Log::onError(std::function<void(const std::string&)> listener) { state().onError = std::move(listener); }
