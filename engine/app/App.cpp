#include "engine/app/App.h"

#include <SDL.h>

#include <cstdio>
#include <mutex>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/drive/Drive.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

namespace {

struct State {
    Signal<> paused, resumed;
    bool running = false;
    int status = 0;
    double sinceChores = 0;
};
State& state() { return singleton<State>(); }

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> fns;
};
Posted& posted() {
    static Posted p;
    return p;
}

constexpr int kMouse = -1;

Vec2 pointOf(float x, float y) {  // device pixels, y down
    const float scale = Screen::pixelsPerPoint();
    return {x / scale, Screen::size().height - y / scale};
}

int keyCode(SDL_Keycode key) {
    switch (key) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return kKeyBack;
        case SDLK_LEFT: return kKeyLeft;
        case SDLK_RIGHT: return kKeyRight;
        case SDLK_UP: return kKeyUp;
        case SDLK_DOWN: return kKeyDown;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return kKeyEnter;
        case SDLK_c: return kKeyC;
        default: return 0;
    }
}

void handle(const SDL_Event& e, SDL_Window* window) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    switch (e.type) {
        case SDL_QUIT: return App::quit();
        case SDL_WINDOWEVENT:
            if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::setPixels(width, height);
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Touches::cancelAll();
            return;
        case SDL_APP_DIDENTERBACKGROUND:
            Touches::cancelAll();
            Settings::flush();
            state().paused();
            return;
        case SDL_APP_WILLENTERFOREGROUND: return state().resumed();
        case SDL_MOUSEBUTTONDOWN:
            if (e.button.which != SDL_TOUCH_MOUSEID && e.button.button == SDL_BUTTON_LEFT)
                Touches::down(kMouse, pointOf(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEMOTION:
            if (e.motion.which != SDL_TOUCH_MOUSEID) Touches::move(kMouse, pointOf(float(e.motion.x), float(e.motion.y)));
            return;
        case SDL_MOUSEBUTTONUP:
            if (e.button.which != SDL_TOUCH_MOUSEID && e.button.button == SDL_BUTTON_LEFT)
                Touches::up(kMouse, pointOf(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            return Touches::wheel(pointOf(float(x), float(y)), e.wheel.preciseY);
        }
        case SDL_FINGERDOWN:
            return Touches::down(int(e.tfinger.fingerId & 0xffff), pointOf(e.tfinger.x * float(width), e.tfinger.y * float(height)));
        case SDL_FINGERMOTION:
            return Touches::move(int(e.tfinger.fingerId & 0xffff), pointOf(e.tfinger.x * float(width), e.tfinger.y * float(height)));
        case SDL_FINGERUP:
            return Touches::up(int(e.tfinger.fingerId & 0xffff), pointOf(e.tfinger.x * float(width), e.tfinger.y * float(height)));
        case SDL_TEXTINPUT: return TextInput::insert(e.text.text);
        case SDL_TEXTEDITING: return TextInput::compose(e.edit.text);
        case SDL_KEYDOWN:
            if (!TextInput::isActive()) return;
            if (e.key.keysym.sym == SDLK_BACKSPACE) TextInput::backspace();
            if (e.key.keysym.sym == SDLK_v && (e.key.keysym.mod & KMOD_CTRL)) {
                char* text = SDL_GetClipboardText();
                TextInput::insert(text);
                SDL_free(text);
            }
            return;
        case SDL_KEYUP:
            if (const int code = keyCode(e.key.keysym.sym)) Keys::release(code);
            return;
        default: return;
    }
}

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
    std::vector<std::function<void()>> fns;
    {
        const std::lock_guard lock(posted().mutex);
        std::swap(fns, posted().fns);
    }
    for (auto& fn : fns) fn();
    Pictures::deliver();
    Clock::advance(seconds);
    if ((state().sinceChores += seconds) > 1) {
        state().sinceChores = 0;
        Settings::flush();
        Files::checkChanges();
    }
    Renderer::draw(Screen::root());
    Node::bury();
}

App::Options App::parse(int argc, char** argv, Options o, const std::function<bool(const std::string&, const std::string&)>& other) {
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--headless") {
            o.headless = true;
            continue;
        }
        const std::string value = i + 1 < argc ? argv[++i] : "";
        if (name == "--size" && std::sscanf(value.c_str(), "%dx%d", &o.width, &o.height) == 2) continue;
        if (name == "--profile") o.profile = value;
        else if (name == "--assets") o.assets = value;
        else if (name == "--drive") o.drive = value;
        else if (name == "--show") o.show = value;
        else if (name == "--shot") o.shot = value;
        else if (!other || !other(name, value)) o.error = "unknown argument " + name;
    }
    return o;
}

int App::run(const Options& o, const std::function<void()>& start) {
    if (!o.profile.empty()) Files::setProfile(o.profile);
    SDL_Window* window = nullptr;
    if (o.headless) {
        Renderer::start({nullptr, o.width, o.height});
        Screen::setPixels(o.width, o.height);
    } else {
        if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_AUDIO) != 0) {
            std::fprintf(stderr, "no display: %s (--headless runs without one)\n", SDL_GetError());
            return 1;
        }
        window = SDL_CreateWindow(o.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, o.width, o.height,
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        Renderer::start({window, o.width, o.height});
        Audio::start();
        Screen::setPixels(o.width, o.height);
    }
    State& s = state();
    s.running = true;
    start();
    if (!o.drive.empty()) Drive::play(o.drive);

    uint64_t last = SDL_GetPerformanceCounter();
    const double ticks = double(SDL_GetPerformanceFrequency());
    while (s.running) {
        for (SDL_Event e; window && SDL_PollEvent(&e);) handle(e, window);
        uint64_t now = SDL_GetPerformanceCounter();
        // without a display nothing else holds the loop back
        while (o.headless && double(now - last) / ticks < 1.0 / 60) {
            SDL_Delay(1);
            now = SDL_GetPerformanceCounter();
        }
        // after a stall the game goes on where it was instead of jumping
        const float seconds = float(std::min(double(now - last) / ticks, 0.1));
        last = now;
        frame(seconds);
    }
    const int status = s.status;
    Settings::flush();
    destroySingletons();
    Renderer::stop();
    Audio::stop();
    if (window) {
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
    return status;
}
