/*
 * Turns SDL events into touches, keys, text and pauses of the engine. pump() empties the event
 * queue through tell() and afterwards brings SDL's text input in line with the engine's active
 * field. Positions of mouse and fingers take the same path through toPoint(), which relies on the
 * scale and area that Screen holds at that moment. A window that could not be created leaves a
 * null handle, which the caller has to check.
 */
#include "engine/app/Window.h"

#include <SDL.h>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"

// Finger ids are masked to 31 bits and so never negative, which keeps the mouse apart from them.
static constexpr int kMouse = -1;

// Looked up when a key is let go, so several keys of the keyboard may stand for one of the game.
static constexpr std::pair<SDL_Keycode, int> kKeys[] = {
    {SDLK_ESCAPE, kKeyBack},    {SDLK_AC_BACK, kKeyBack}, {SDLK_LEFT, kKeyLeft}, {SDLK_RIGHT, kKeyRight},
    {SDLK_UP, kKeyUp},          {SDLK_DOWN, kKeyDown},    {SDLK_c, kKeyC},       {SDLK_RETURN, kKeyEnter},
    {SDLK_KP_ENTER, kKeyEnter}, {SDLK_F2, kKeyF2}};

/// They work again and again while they are held.
static constexpr std::pair<SDL_Keycode, TextInput::Edit> kEdits[] = {
    {SDLK_BACKSPACE, TextInput::Edit::Backspace}, {SDLK_DELETE, TextInput::Edit::Delete},
    {SDLK_LEFT, TextInput::Edit::Left},           {SDLK_RIGHT, TextInput::Edit::Right},
    {SDLK_HOME, TextInput::Edit::Home},           {SDLK_END, TextInput::Edit::End}};

// Handles a key press while a field is active. Besides the editing keys it knows only V with Ctrl
// or the GUI key, which pastes; the clipboard text belongs to the caller and has to be given back
// with SDL_free.
static void edit(const SDL_Keysym& key) {
    for (auto& [code, what] : kEdits)
        if (code == key.sym) TextInput::edit(what);
    if (key.sym != SDLK_v || !(key.mod & (KMOD_CTRL | KMOD_GUI))) return;
    if (char* text = SDL_GetClipboardText()) {
        TextInput::insert(text);
        SDL_free(text);
    }
}

// Only the press is filtered here: moves and releases of the same id go to Touches directly.
static void press(int id, Vec2 at) {
    if (!Touches::isTooSoon(at)) Touches::down(id, at);
}

Window::Window(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is a finger and not a mouse besides
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // the game asks before it ends
    // window_ stays null then, as it does when the window itself fails.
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
    // The display index is negative on failure, hence the 0. An unknown rate, or one below 30,
    // counts as 60; 144 Hz gives about 6.9 ms.
    const bool known = SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window_), 0), &mode) == 0;
    return 1.0 / (known && mode.refresh_rate >= 30 ? mode.refresh_rate : 60);
}

// Window units become pixels, then points counted from the lower left of the picture. With a
// window of 1280 × 720 units, 2560 × 1440 pixels and scale 2, (100, 50) becomes pixel (200, 100)
// and point (100, 670). Positions on the bars land outside the picture.
Vec2 Window::toPoint(float x, float y) const {
    // Starts at 1 so that the divisions below hold even if SDL writes nothing.
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const Size all = pixels();
    const Rect area = Screen::area();
    const float scale = Screen::pixelsPerPoint();
    return {(x * all.width / float(width) - area.x) / scale,
            (area.y + area.height - y * all.height / float(height)) / scale};
}

void Window::pump() {
    for (SDL_Event e; SDL_PollEvent(&e);) tell(e);
    // After the events, since one of them may have changed the active field.
    followTextField();
}

void Window::tell(const SDL_Event& e) {
    // SDL gives finger positions as fractions of the window, so they are multiplied by its size
    // before toPoint() can take them. Its 64-bit id is cut to what fits a non-negative int.
    const auto finger = [&](void (*what)(int, Vec2)) {
        int width = 0, height = 0;
        SDL_GetWindowSize(window_, &width, &height);
        what(int(e.tfinger.fingerId & 0x7fffffff), toPoint(e.tfinger.x * float(width), e.tfinger.y * float(height)));
    };
    switch (e.type) {
        case SDL_QUIT:
            return App::quit();
        case SDL_WINDOWEVENT:
            if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
                Screen::fitInto(int(pixels().width), int(pixels().height));
            // The release may go to another window, and a touch would otherwise stay down.
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Touches::cancelAll();
            // Losing focus and being minimized may both arrive; setAway() ignores the repeat.
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST || e.window.event == SDL_WINDOWEVENT_MINIMIZED)
                Audio::setAway(true);
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED || e.window.event == SDL_WINDOWEVENT_RESTORED)
                Audio::setAway(false);
            return;
        case SDL_APP_DIDENTERBACKGROUND:
            Audio::setAway(true);
            Touches::cancelAll();
            // Before the flush, so that settings changed by listeners can still be written.
            App::paused()();
            Settings::flush();  // the system may end the game any time from here on
            return;
        case SDL_APP_WILLENTERFOREGROUND:
            Audio::setAway(false);
            return App::resumed()();
        case SDL_RENDER_TARGETS_RESET:
        case SDL_RENDER_DEVICE_RESET:  // while the game was away another one got the graphics memory
            Renderer::start({window_, int(pixels().width), int(pixels().height)});
            return;
        case SDL_MOUSEBUTTONDOWN:
            if (e.button.button == SDL_BUTTON_LEFT) press(kMouse, toPoint(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEMOTION:
            return Touches::move(kMouse, toPoint(float(e.motion.x), float(e.motion.y)));
        case SDL_MOUSEBUTTONUP:
            if (e.button.button == SDL_BUTTON_LEFT) Touches::up(kMouse, toPoint(float(e.button.x), float(e.button.y)));
            return;
        case SDL_MOUSEWHEEL:
            return Touches::wheel(toPoint(float(e.wheel.mouseX), float(e.wheel.mouseY)), e.wheel.preciseY);
        case SDL_FINGERDOWN:
            return finger(press);
        case SDL_FINGERMOTION:
            return finger(Touches::move);
        case SDL_FINGERUP:
            return finger(Touches::up);
        case SDL_TEXTINPUT:
            return TextInput::insert(e.text.text);
        case SDL_TEXTEDITING:
            return TextInput::compose(e.edit.text);
        case SDL_KEYDOWN:
            // SDL repeats this event while a key is held, which is what repeats the edits.
            if (TextInput::isActive()) edit(e.key.keysym);
            return;
        case SDL_KEYUP:
            for (auto& [key, code] : kKeys)
                if (key == e.key.keysym.sym) Keys::release(code);
            return;
        default:
            return;
    }
}

void Window::followTextField() {
    // types_ still says what was asked of SDL, so a difference here did not come from this class.
    if (types_ && !SDL_IsTextInputActive()) TextInput::stop();  // the player put the phone's keyboard away
    const Node* node = TextInput::field();
    if (node) tellPlaceOf(*node);  // first: a phone moves the picture by it when the keyboard opens
    // exchange() returns the former state, so SDL is told only when typing begins or ends, not in
    // every frame.
    if (std::exchange(types_, bool(node)) != bool(node)) node ? SDL_StartTextInput() : SDL_StopTextInput();
}

/// The words that an input method offers stand below the field.
void Window::tellPlaceOf(const Node& node) {
    // The upright box around the field, even if the field is turned.
    const Rect field = node.toScreen().box(node.getBox());
    // This runs in every frame with a field, but SDL hears only of a new place.
    if (std::exchange(textField_, field) == field) return;
    int width = 0;
    SDL_GetWindowSize(window_, &width, nullptr);
    const Rect area = Screen::area();
    const float scale = Screen::pixelsPerPoint(), perPixel = float(width) / pixels().width;
    // SDL wants the upper-left corner in window units, y down: the reverse of toPoint(). With a
    // picture 1440 pixels high at the window's top, scale 2 and half a unit per pixel, a field
    // whose top is at 700 points starts at (1440 − 1400) / 2 = 20.
    const SDL_Rect rect{int((area.x + field.x * scale) * perPixel),
                        int((area.y + area.height - field.top() * scale) * perPixel),
                        int(field.width * scale * perPixel), int(field.height * scale * perPixel)};
    SDL_SetTextInputRect(&rect);
}
