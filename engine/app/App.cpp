#include "engine/app/App.h"

#include <SDL.h>

#include <cstdio>
#include <ctime>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/app/Tally.h"
#include "engine/app/Window.h"
#include "engine/audio/Audio.h"
#include "engine/base/SharedClock.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/drive/Drive.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/node/Node.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr double kLongest = 0.1, kStall = 1;  // seconds; a longer stall is a game that was put aside

/// Seconds, also those that the device sleeps through.
double wallSeconds() {
#ifdef CLOCK_BOOTTIME
    constexpr clockid_t kClock = CLOCK_BOOTTIME;
#else
    constexpr clockid_t kClock = CLOCK_MONOTONIC;
#endif
    timespec now{};
    clock_gettime(kClock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

/// What workers hand over. They may do so at any time, also before the first frame and after the last.
struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> fns;

    std::vector<std::function<void()>> take() {
        const std::lock_guard lock(mutex);
        return std::exchange(fns, {});
    }
};
Posted& posted() {
    static Posted p;
    return p;
}

struct State {
    ~State() { posted().take(); }  // meant for this client, not for the next one in the process
    Signal<> paused, resumed;
    bool running = false;
    int status = 0;
    double sinceChores = 0;
};
State& state() { return singleton<State>(); }

/// How long each frame lasts.
class Pace {
public:
    /// `least`: what a frame takes at any rate, where no display holds the loop back (none, or a hidden window).
    Pace(double beat, double least) : beat_(beat), least_(least), last_(wallSeconds()) {}

    float next() {
        while (sinceLast() < least_) SDL_Delay(1);
        const double measured = sinceLast() + carried_;
        last_ = wallSeconds();
        // the times tremble around the display's beat; what moves by them would tremble as well
        const double beats = std::round(measured / beat_) * beat_;
        const bool steady = beats > 0 && std::abs(measured - beats) < beat_ * 0.2;
        carried_ = steady ? measured - beats : 0;
        // after a stall the game goes on where it was instead of jumping
        return float(std::min(steady ? beats : measured, kLongest));
    }
    /// How long the game was put aside beyond a frame, if it was; told once.
    double putAside() {
        const double away = sinceLast() - kLongest;
        if (away < kStall) return 0;
        last_ += away;
        return away;
    }

private:
    double sinceLast() const { return wallSeconds() - last_; }
    double beat_, least_, last_, carried_ = 0;
};

}  // namespace

Signal<>& App::paused() { return state().paused; }
Signal<>& App::resumed() { return state().resumed; }

void App::post(std::function<void()> fn) {
    const std::lock_guard lock(posted().mutex);
    posted().fns.push_back(std::move(fn));
}

void App::quit(int status) {
    state().running = false;
    state().status = status;
}

void App::frame(float seconds) {
    for (auto& fn : posted().take()) fn();
    Pictures::deliver();
    Clock::advance(seconds);
    if ((state().sinceChores += seconds) > 1) {
        state().sinceChores = 0;
        Settings::save();
        Files::checkChanges();
    }
    Renderer::draw(Screen::root());
    Node::bury();
}

App::Options App::parse(int argc, char** argv, Options o,
                        const std::function<bool(const std::string&, const std::string&)>& other) {
    const std::pair<std::string_view, std::string*> texts[] = {{"--profile", &o.profile},
                                                               {"--assets", &o.assets},
                                                               {"--drive", &o.drive},
                                                               {"--show", &o.show},
                                                               {"--shot", &o.shot}};
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--headless" || name == "--tally") {
            (name == "--tally" ? o.tally : o.headless) = true;
            continue;
        }
        if (i + 1 == argc) {
            o.error = name + ": unknown, or its value is missing";
            break;
        }
        const std::string value = argv[++i];
        const auto text = std::find_if(std::begin(texts), std::end(texts), [&](auto& t) { return t.first == name; });
        if (text != std::end(texts)) *text->second = value;
        else if (name == "--pace") o.pace = std::atof(value.c_str());
        else if (name == "--clock") o.clock = std::atoi(value.c_str());
        else if (name == "--size") {
            if (std::sscanf(value.c_str(), "%dx%d", &o.width, &o.height) != 2 || std::min(o.width, o.height) < 100)
                o.error = "--size wants WIDTHxHEIGHT, not " + value;
        } else if (!other || !other(name, value)) o.error = "unknown argument " + name;
    }
    return o;
}

int App::run(const Options& o, const std::function<void()>& start) {
    if (!o.profile.empty()) Files::setProfile(o.profile);
    std::unique_ptr<Window> window;
    if (!o.headless) {
        window = std::make_unique<Window>(o.title, o.width, o.height);
        if (!window->handle()) {
            std::fprintf(stderr, "no display: %s (--headless runs without one)\n", SDL_GetError());
            return 1;
        }
        Audio::start();
    }
    const Size pixels = window ? window->pixels() : Size{float(o.width), float(o.height)};
    if (!Renderer::start({window ? window->handle() : nullptr, int(pixels.width), int(pixels.height)})) {
        std::fprintf(stderr, "cannot draw: %s\n", SDL_GetError());
        return 1;
    }
    Screen::setPixels(int(pixels.width), int(pixels.height));

    State& s = state();
    s.running = true;
    start();
    Glyphs::whiteSpot();  // opens the fonts: later a frame would wait for it
    if (!o.drive.empty()) Drive::play(o.drive);
    const double speed = window ? 1 : o.pace, beat = window ? window->frameTime() : kFrame / std::max(speed, 0.01);
    std::unique_ptr<SharedClock> clock;
    if (!window && o.clock >= 0) clock = std::make_unique<SharedClock>(o.clock);
    Texture::onlyWhenDrawn = clock != nullptr;
    if (speed != 1 || clock) Clock::setUnixTime(clock ? clock->began() : std::time(nullptr));
    Pace pace(beat, window ? beat * 0.75 : beat);
    std::optional<Tally> tally;
    if (o.tally) tally.emplace();
    while (s.running) {
        if (clock) {
            if (tally) tally->begin();
            frame(float(kFrame));
            if (tally) tally->end();
            clock->tick(kFrame);
            continue;
        }
        if (window) {
            Clock::skip(pace.putAside());  // first, or a finger that has just come down would count as resting
            window->pump();                // where a phone waits until the player is back
            Clock::skip(pace.putAside());
        }
        frame(speed > 0 ? pace.next() * float(speed) : float(kFrame));
    }

    tally.reset();
    const int status = s.status;
    close();
    Renderer::stop();
    return status;
}

void App::close() {
    // views may still ask their models while they leave
    Screen::root().removeAllChildren();
    Node::bury();
    destroySingletons();
    Node::bury();
}
