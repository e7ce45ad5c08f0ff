#include "engine/draw/Renderer.h"

#include <SDL.h>
#include <SDL_image.h>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Device.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "engine/node/Node.h"

namespace {
struct State {
    SDL_Renderer* device = nullptr;
    SDL_Surface* memory = nullptr;  // instead of a window
    int generation = 0;
    bool software = false;
    Painter painter;
    Renderer::Counts counts;
};
State& state() {
    static State s;  // outlives the client: tests start many clients on one device
    return s;
}

void paint(Node& root, float scale, int width, int height) {
    State& s = state();
    s.painter.begin(scale, {float(width), float(height)});
    root.visit(s.painter);
    s.painter.end();
    s.counts = {s.painter.drawCalls, s.painter.quads};
}

/// The first drawing asks for the pixels, the second has them.
void paintComplete(Node& root, float scale, int width, int height) {
    for (int round = 0; round < 2; ++round) {
        Texture::finishAll();
        SDL_SetRenderDrawColor(state().device, 0, 0, 0, 255);
        SDL_RenderClear(state().device);
        paint(root, scale, width, height);
    }
}

SDL_Texture* canvas(int width, int height) {
    SDL_Texture* t = SDL_CreateTexture(state().device, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!t) return nullptr;
    SDL_SetTextureBlendMode(t, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(t, SDL_ScaleModeLinear);
    return t;
}

PicturePtr pictureOf(SDL_Texture* texture, int width, int height) {
    auto picture = std::make_shared<Picture>();
    picture->texture = std::make_shared<Texture>(texture, width, height);
    picture->pixels = {0, 0, float(width), float(height)};
    picture->size = {float(width), float(height)};
    return picture;
}

/// A running mean along rows (step 4 bytes) or columns, there and back.
void smooth(std::vector<uint8_t>& px, int count, int length, int countStep, int step, int radius) {
    std::vector<uint8_t> line(size_t(length) * 4);
    for (int i = 0; i < count; ++i) {
        uint8_t* start = px.data() + ptrdiff_t(i) * countStep;
        for (int c = 0; c < 3; ++c) {
            const auto at = [&](int k) { return int(start[ptrdiff_t(std::clamp(k, 0, length - 1)) * step + c]); };
            int sum = 0;
            for (int k = -radius; k <= radius; ++k) sum += at(k);
            for (int k = 0; k < length; ++k) {
                line[size_t(k)] = uint8_t(sum / (2 * radius + 1));
                sum += at(k + radius + 1) - at(k - radius);
            }
            for (int k = 0; k < length; ++k) start[ptrdiff_t(k) * step + c] = line[size_t(k)];
        }
    }
}
}  // namespace

SDL_Renderer* Device::renderer() { return state().device; }
int Device::generation() { return state().generation; }
bool Device::isSoftware() { return state().software; }

bool Renderer::start(const Options& o) {
    stop();
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
    State& s = state();
    ++s.generation;
    if (o.window) {
        s.device = SDL_CreateRenderer(static_cast<SDL_Window*>(o.window), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
        if (!s.device) s.device = SDL_CreateRenderer(static_cast<SDL_Window*>(o.window), -1, 0);
    } else {
        s.memory = SDL_CreateRGBSurfaceWithFormat(0, o.width, o.height, 32, SDL_PIXELFORMAT_RGBA32);
        s.device = SDL_CreateSoftwareRenderer(s.memory);
    }
    SDL_RendererInfo info{};
    s.software = s.device && SDL_GetRendererInfo(s.device, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE;
    return s.device != nullptr;
}

void Renderer::stop() {
    State& s = state();
    if (s.device) SDL_DestroyRenderer(std::exchange(s.device, nullptr));
    if (s.memory) SDL_FreeSurface(std::exchange(s.memory, nullptr));
}

void Renderer::resize(int width, int height) {
    if (state().memory && (state().memory->w != width || state().memory->h != height)) start({nullptr, width, height});
}

void Renderer::draw(Node& root) {
    State& s = state();
    Texture::uploadDecoded(0.004);
    if (!s.device || s.memory) return;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(s.device, &width, &height);
    SDL_SetRenderDrawColor(s.device, 0, 0, 0, 255);
    SDL_RenderClear(s.device);
    paint(root, Screen::pixelsPerPoint(), width, height);
    SDL_RenderPresent(s.device);
}

bool Renderer::shot(Node& root, const std::string& file) {
    State& s = state();
    if (!s.device) return false;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(s.device, &width, &height);
    paintComplete(root, Screen::pixelsPerPoint(), width, height);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    const bool ok = SDL_RenderReadPixels(s.device, nullptr, SDL_PIXELFORMAT_RGBA32, picture->pixels, picture->pitch) == 0 &&
                    IMG_SavePNG(picture, file.c_str()) == 0;
    SDL_FreeSurface(picture);
    return ok;
}

PicturePtr Renderer::blurredScreen(Node& root) {
    State& s = state();
    if (!s.device) return nullptr;
    // small and soft: a quarter of the screen, smoothed twice, stretched when it is shown
    const Size screen = Screen::size();
    const int width = int(screen.width / 4), height = int(screen.height / 4);
    SDL_Texture* target = canvas(width, height);
    if (!target) return nullptr;
    SDL_SetRenderTarget(s.device, target);
    if (s.memory) {
        paintComplete(root, 0.25f, width, height);
    } else {
        SDL_RenderClear(s.device);
        paint(root, 0.25f, width, height);
    }
    std::vector<uint8_t> px(size_t(width) * height * 4);
    SDL_RenderReadPixels(s.device, nullptr, SDL_PIXELFORMAT_RGBA32, px.data(), width * 4);
    SDL_SetRenderTarget(s.device, nullptr);
    SDL_DestroyTexture(target);
    for (int round = 0; round < 2; ++round) {
        smooth(px, height, width, width * 4, 4, 2);
        smooth(px, width, height, 4, width * 4, 2);
    }
    for (size_t i = 3; i < px.size(); i += 4) px[i] = 255;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(px.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_Texture* texture = SDL_CreateTextureFromSurface(s.device, surface);
    SDL_FreeSurface(surface);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return pictureOf(texture, width, height);
}

PicturePtr Renderer::render(Node& tree, Size size) {
    State& s = state();
    SDL_Texture* target = s.device ? canvas(int(size.width), int(size.height)) : nullptr;
    if (!target) return nullptr;
    SDL_SetRenderTarget(s.device, target);
    Texture::finishAll();
    SDL_SetRenderDrawColor(s.device, 0, 0, 0, 0);
    SDL_RenderClear(s.device);
    paint(tree, 1, int(size.width), int(size.height));
    SDL_SetRenderTarget(s.device, nullptr);
    return pictureOf(target, int(size.width), int(size.height));
}

Renderer::Counts Renderer::lastFrame() { return state().counts; }
