#pragma once
#include <string>

#include "engine/base/Geometry.h"

class Node;
struct SDL_Window;
union SDL_Event;

/// The window of the game. What the player does in it becomes presses, keys and text of the engine.
class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    SDL_Window* handle() const { return window_; }  // none: there is no display
    Size pixels() const;
    double frameTime() const;  // seconds from one picture of the display to the next
    /// Tells what happened since the last call.
    void pump();

private:
    void tell(const SDL_Event& event);
    Vec2 toPoint(float x, float y) const;  // from the window's own coordinates
    void followTextField();
    void tellPlaceOf(const Node& textField);

    SDL_Window* window_ = nullptr;
    bool types_ = false;  // into a field
    Rect textField_;
};
