#include "engine/app/Window.h"

#include <SDL.h>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

static constexpr int kMouse = -1;

static int keyCode(SDL_Keycode key) {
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

/// Keys that work again and again while they are held.
static void edit(const SDL_Keysym& key) {
    switch (key.sym) {
        case SDLK_BACKSPACE: return TextInput::edit(TextInput::Edit::Backspace);
        case SDLK_DELETE: return TextInput::edit(TextInput::Edit::Delete);
        case SDLK_LEFT: return TextInput::edit(TextInput::Edit::Left);
        case SDLK_RIGHT: return TextInput::edit(TextInput::Edit::Right);
        case SDLK_HOME: return TextInput::edit(TextInput::Edit::Home);
        case SDLK_END: return TextInput::edit(TextInput::Edit::End);
        case SDLK_v:
            if (!(key.mod & (KMOD_CTRL | KMOD_GUI))) return;
            if (char* text = SDL_GetClipboardText()) {
                TextInput::insert(text);
                SDL_free(text);
            }
            return;
        default: return;
    }
}

Window::Window(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is a finger and not a mouse besides
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return;
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_StopTextInput();  // until a field asks for it; else an input method swallows the game's keys
}

Window::~Window() {
    if (window_) SDL_DestroyWindow(window_);
    SDL_Quit();
}

Size Window::pixels() const {
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(window_, &width, &height);
    return {float(width), float(height)};
}

double Window::frameTime() const {
    SDL_DisplayMode mode{};
    const bool known = SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window_), 0), &mode) == 0;
    return 1.0 / (known && mode.refresh_rate >= 30 ? mode.refresh_rate : 60);
}

Vec2 Window::toPoint(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const Size all = pixels();
    const Rect area = Screen::area();
    const float scale = Screen::pixelsPerPoint();
    return {(x * all.width / float(width) - area.x) / scale, (area.y + area.height - y * all.height / float(height)) / scale};
}

void Window::pump() {
    for (SDL_Event e; SDL_PollEvent(&e);) tell(e);
    followTextField();
}

void Window::tell(const SDL_Event& e) {
    const auto finger = [&](void (*what)(int, Vec2)) {
        int width = 0, height = 0;
        SDL_GetWindowSize(window_, &width, &height);
        what(int(e.tfinger.fingerId & 0x7fffffff), toPoint(e.tfinger.x * float(width), e.tfinger.y * float(height)));
    };
    switch (e.type) {
        case SDL_QUIT: return App::quit();
        case SDL_WINDOWEVENT:
            if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::fitInto(int(pixels().width), int(pixels().height));
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Touches::cancelAll();
            return;
        case SDL_APP_DIDENTERBACKGROUND:
            Touches::cancelAll();
            App::paused()();
            Settings::flush();  // the system may end the game any time from here on
            return;
        case SDL_APP_WILLENTERFOREGROUND: return App::resumed()();
        case SDL_MOUSEBUTTONDOWN:
            if (e.button.button == SDL_BUTTON_LEFT) Touches::down(kMouse, toPoint(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEMOTION: return Touches::move(kMouse, toPoint(float(e.motion.x), float(e.motion.y)));
        case SDL_MOUSEBUTTONUP:
            if (e.button.button == SDL_BUTTON_LEFT) Touches::up(kMouse, toPoint(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEWHEEL: return Touches::wheel(toPoint(float(e.wheel.mouseX), float(e.wheel.mouseY)), e.wheel.preciseY);
        case SDL_FINGERDOWN: return finger(Touches::down);
        case SDL_FINGERMOTION: return finger(Touches::move);
        case SDL_FINGERUP: return finger(Touches::up);
        case SDL_TEXTINPUT: return TextInput::insert(e.text.text);
        case SDL_TEXTEDITING: return TextInput::compose(e.edit.text);
        case SDL_KEYDOWN:
            if (TextInput::isActive()) edit(e.key.keysym);
            return;
        case SDL_KEYUP:
            if (const int code = keyCode(e.key.keysym.sym)) Keys::release(code);
            return;
        default: return;
    }
}

void Window::followTextField() {
    const Node* node = TextInput::field();
    if (bool(node) != bool(SDL_IsTextInputActive())) node ? SDL_StartTextInput() : SDL_StopTextInput();
    if (!node) return;
    // the words that an input method offers stand below the field
    const Rect field = node->toScreen().box(node->getBox());
    if (std::exchange(textField_, field) == field) return;
    int width = 0;
    SDL_GetWindowSize(window_, &width, nullptr);
    const Rect area = Screen::area();
    const float scale = Screen::pixelsPerPoint(), perPixel = float(width) / pixels().width;
    const SDL_Rect rect{int((area.x + field.x * scale) * perPixel), int((area.y + area.height - field.top() * scale) * perPixel),
                        int(field.width * scale * perPixel), int(field.height * scale * perPixel)};
    SDL_SetTextInputRect(&rect);
}
