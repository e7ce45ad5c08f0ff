#pragma once
#include <SDL.h>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "roots.h"

/// A window that nobody sees, on the graphics card if there is one; without a display the picture stays in memory.
struct HiddenScreen {
    SDL_Window* window = nullptr;
    HiddenScreen() {
        SDL_SetHint(SDL_HINT_RENDER_VSYNC, "0");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
            SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
            SDL_InitSubSystem(SDL_INIT_VIDEO);
        }
        window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        Renderer::start({window, 1280, 720});
        Screen::setPixels(1280, 720);
        Files::addRoot(ASSETS_ROOT);
    }
    ~HiddenScreen() {
        App::close();
        Renderer::stop();
        if (window) SDL_DestroyWindow(window);
        Files::clearRoots();
    }
};
