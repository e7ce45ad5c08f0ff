#include "engine/draw/Device.h"

#include <SDL.h>

#include "engine/draw/Raster.h"

struct Device::Image : Bitmap {
    SDL_Texture* texture = nullptr;  // instead of pixels of its own
    int device = 0;
};

namespace {
struct State {
    SDL_Renderer* card = nullptr;
    SDL_Window* window = nullptr;
    Device::Image screen;  // where there is no graphics card
    Device::Image* target = nullptr;
    std::vector<Device::Image*> dropped;
    int starts = 0;
    bool running = false;
};
State& state() {
    static State* s = new State;  // outlives everything that has an image
    return *s;
}
const SDL_BlendMode kBlend =
    SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                               SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}  // namespace

bool Device::start(void* window, int width, int height) {
    stop();
    State& s = state();
    ++s.starts;
    s.running = true;
    s.window = static_cast<SDL_Window*>(window);
    if (s.window) s.card = SDL_CreateRenderer(s.window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (s.card && SDL_SetRenderDrawBlendMode(s.card, kBlend) != 0) SDL_DestroyRenderer(std::exchange(s.card, nullptr));
    if (!s.card) resize(width, height);
    return true;
}

void Device::stop() {
    tidy();
    State& s = state();
    if (s.card) SDL_DestroyRenderer(std::exchange(s.card, nullptr));
    s.screen = {};
    s.target = nullptr;
    s.window = nullptr;
    s.running = false;
}

bool Device::isRunning() { return state().running; }
bool Device::hasWindow() { return state().window != nullptr; }

void Device::resize(int width, int height) {
    Image& screen = state().screen;
    screen.width = width, screen.height = height;
    screen.pixels.assign(size_t(width) * size_t(height), 0);
}

Size Device::pixels() {
    State& s = state();
    int width = s.screen.width, height = s.screen.height;
    if (s.card) {
        SDL_GetRendererOutputSize(s.card, &width, &height);
    } else if (SDL_Surface* surface = s.window ? SDL_GetWindowSurface(s.window) : nullptr) {
        if (surface->w != width || surface->h != height) resize(width = surface->w, height = surface->h);
    }
    return {float(width), float(height)};
}

// --- images ---

static Device::ImagePtr newImage(int width, int height, SDL_TextureAccess access) {
    State& s = state();
    if (!s.running || width <= 0 || height <= 0) return nullptr;
    Device::ImagePtr image(new Device::Image);
    image->width = width, image->height = height;
    image->device = s.starts;
    if (!s.card) return image;
    image->texture = SDL_CreateTexture(s.card, SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!image->texture) return nullptr;
    SDL_SetTextureBlendMode(image->texture, kBlend);
    SDL_SetTextureScaleMode(image->texture, SDL_ScaleModeLinear);
    return image;
}

Device::ImagePtr Device::make(int width, int height, const uint32_t* rgba) {
    ImagePtr image = newImage(width, height, rgba ? SDL_TEXTUREACCESS_STATIC : SDL_TEXTUREACCESS_TARGET);
    if (!image) return nullptr;
    if (!image->texture) {
        if (rgba) image->pixels.assign(rgba, rgba + size_t(width) * size_t(height));
        else image->pixels.assign(size_t(width) * size_t(height), 0);
    } else if (rgba) {
        SDL_UpdateTexture(image->texture, nullptr, rgba, width * 4);
    } else {
        Image* before = aim(image.get());
        clear({0, 0, 0, 0});
        aim(before);
    }
    return image;
}
Device::ImagePtr Device::reserve(int width, int height) {
    ImagePtr image = newImage(width, height, SDL_TEXTUREACCESS_STATIC);
    if (image && !image->texture) image->pixels.resize(size_t(width) * size_t(height));
    return image;
}

void Device::Drop::operator()(Image* image) const { state().dropped.push_back(image); }
void Device::tidy() {
    for (Image* image : state().dropped) {
        // the textures of an earlier device went with it
        if (image->texture && isCurrent(*image)) SDL_DestroyTexture(image->texture);
        delete image;
    }
    state().dropped.clear();
}

void Device::change(Image& image, int x, int y, int width, int height, const uint32_t* rgba) {
    if (image.texture) {
        const SDL_Rect at{x, y, width, height};
        SDL_UpdateTexture(image.texture, &at, rgba, width * 4);
        return;
    }
    for (int row = 0; row < height; ++row)
        std::copy_n(rgba + ptrdiff_t(row) * width, width, image.pixels.data() + ptrdiff_t(y + row) * image.width + x);
}

bool Device::isCurrent(const Image& image) { return state().running && image.device == state().starts; }

// --- drawing ---

Device::Image* Device::aim(Image* image) {
    State& s = state();
    if (s.card && image != s.target) SDL_SetRenderTarget(s.card, image ? image->texture : nullptr);
    return std::exchange(s.target, image);
}

static Bitmap& canvas() {
    State& s = state();
    return s.target ? *s.target : s.screen;
}

void Device::clear(Color c) {
    State& s = state();
    if (s.card) {
        SDL_SetRenderDrawColor(s.card, c.r, c.g, c.b, c.a);
        SDL_RenderClear(s.card);
        return;
    }
    uint32_t pixel;
    std::memcpy(&pixel, &c, sizeof pixel);
    std::ranges::fill(canvas().pixels, pixel);
}

void Device::draw(const Image* image, std::span<const Corner> corners, std::span<const int> triangles) {
    State& s = state();
    if (!s.card) return rasterize(canvas(), image, corners, triangles);
    static_assert(sizeof(Color) == sizeof(SDL_Color));
    constexpr int kStride = sizeof(Corner);
    SDL_RenderGeometryRaw(s.card, image ? image->texture : nullptr, &corners[0].at.x, kStride,
                          reinterpret_cast<const SDL_Color*>(&corners[0].color), kStride, &corners[0].texel.x, kStride,
                          int(corners.size()), triangles.data(), int(triangles.size()), sizeof(int));
}

std::vector<uint32_t> Device::read(int width, int height) {
    State& s = state();
    std::vector<uint32_t> pixels(size_t(width) * size_t(height));
    if (s.card) {
        const SDL_Rect all{0, 0, width, height};
        SDL_RenderReadPixels(s.card, &all, SDL_PIXELFORMAT_RGBA32, pixels.data(), width * 4);
        return pixels;
    }
    const Bitmap& from = canvas();
    for (int y = 0; y < std::min(height, from.height); ++y)
        std::copy_n(from.pixels.data() + ptrdiff_t(y) * from.width, std::min(width, from.width),
                    pixels.data() + ptrdiff_t(y) * width);
    return pixels;
}

void Device::show() {
    State& s = state();
    if (s.card) return SDL_RenderPresent(s.card);
    SDL_Surface* surface = s.window ? SDL_GetWindowSurface(s.window) : nullptr;
    if (!surface) return;
    SDL_Surface* frame = SDL_CreateRGBSurfaceWithFormatFrom(s.screen.pixels.data(), s.screen.width, s.screen.height, 32,
                                                            s.screen.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetSurfaceBlendMode(frame, SDL_BLENDMODE_NONE);
    SDL_BlitSurface(frame, nullptr, surface, nullptr);
    SDL_FreeSurface(frame);
    SDL_UpdateWindowSurface(s.window);
}
