#include "engine/draw/Renderer.h"

#include <SDL.h>
#include <SDL_image.h>

#include "engine/app/Screen.h"
#include "engine/draw/Device.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "engine/node/Node.h"

namespace {

Painter& painter() {
    static Painter p;
    return p;
}

void paint(Node& root, float pixelsPerPoint, Rect area, Color background = {0, 0, 0, 255}) {
    Device::clear(background);
    painter().begin(pixelsPerPoint, area);
    root.visit(painter());
    if (!Renderer::isRehearsal) painter().send();
}

void tidy(int newGlyphs) {
    Glyphs::tidy(newGlyphs);
    Device::tidy();
}

/// The first drawing asks for pixels and sharp text, the second has them.
void paintComplete(Node& root, float pixelsPerPoint, Rect area, Color background = {0, 0, 0, 255}) {
    tidy(1'000'000);
    paint(root, pixelsPerPoint, area, background);
    Texture::finishAll();
    paint(root, pixelsPerPoint, area, background);
}

PicturePtr pictureOf(Device::ImagePtr image, int width, int height, Size points) {
    auto picture = std::make_shared<Picture>();
    picture->texture = std::make_shared<Texture>(std::move(image), width, height);
    picture->pixels = {0, 0, float(width), float(height)};
    picture->size = points;
    picture->density = float(width) / points.width;
    return picture;
}

/// A running mean of five along lines of pixels, all colours together.
void smooth(std::vector<uint32_t>& pixels, int lines, int length, int lineStep, int step) {
    constexpr int kRadius = 2;
    constexpr uint64_t kOne = 0x0001'0001'0001'0001;
    std::vector<uint64_t> line(size_t(length + 2 * kRadius + 1));  // each colour in two bytes
    for (int i = 0; i < lines; ++i) {
        uint32_t* start = pixels.data() + ptrdiff_t(i) * lineStep;
        for (int k = 0; k < int(line.size()); ++k) {
            const uint64_t pixel = start[ptrdiff_t(std::clamp(k - kRadius, 0, length - 1)) * step];
            line[size_t(k)] = (pixel & 0xff) | (pixel & 0xff00) << 8 | (pixel & 0xff0000) << 16 | pixel >> 24 << 48;
        }
        uint64_t sum = line[0] + line[1] + line[2] + line[3] + line[4];
        for (int k = 0; k < length; ++k) {
            const uint64_t fifth = (sum * 51 + kOne * 255) >> 8;  // of five bytes at most: nothing runs over
            start[ptrdiff_t(k) * step] = uint32_t((fifth & 0xff) | (fifth >> 8 & 0xff00) | (fifth >> 16 & 0xff0000) |
                                                  (fifth >> 24 & 0xff000000));
            sum += line[size_t(k + 5)] - line[size_t(k)];
        }
    }
}

}  // namespace

bool Renderer::start(const Options& o) { return Device::start(o.window, o.width, o.height); }
void Renderer::stop() { Device::stop(); }
void Renderer::resize(int width, int height) {
    if (!Device::hasWindow()) Device::resize(width, height);
}

void Renderer::draw(Node& root) {
    constexpr int kNewGlyphs = 60;
    Texture::uploadDecoded(0.004);
    tidy(kNewGlyphs);
    const bool isSeen = Device::hasWindow();
    if (!isSeen && !isRehearsal) return;
    painter().begin(Screen::pixelsPerPoint(), Screen::area());
    root.visit(painter());
    if (isSeen) repeat();
}

Renderer::Pixels Renderer::read(Node& root) {
    Pixels all;
    if (!Device::isRunning()) return all;
    const Size size = Device::pixels();
    paintComplete(root, Screen::pixelsPerPoint(), Screen::area());
    all.width = int(size.width), all.height = int(size.height);
    for (const uint32_t pixel : Device::read(all.width, all.height))
        all.colors.push_back({uint8_t(pixel), uint8_t(pixel >> 8), uint8_t(pixel >> 16)});
    return all;
}

bool Renderer::shot(Node& root, const std::string& file) {
    Pixels p = read(root);
    if (p.colors.empty()) return false;
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(p.colors.data(), p.width, p.height, 32, p.width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool ok = IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return ok;
}

PicturePtr Renderer::blurredScreen(Node& root) {
    if (!Device::isRunning()) return nullptr;
    // small and soft: a quarter of the screen, stretched when it is shown
    const Size screen = Screen::size();
    const int width = int(screen.width / 4), height = int(screen.height / 4);
    const Device::ImagePtr canvas = Device::make(width, height);
    if (!canvas) return nullptr;
    Device::aim(canvas.get());
    const float scale = float(width) / screen.width;
    const Rect all{0, 0, float(width), float(height)};
    if (Device::hasWindow()) paint(root, scale, all);
    else paintComplete(root, scale, all);
    std::vector<uint32_t> pixels = Device::read(width, height);
    Device::aim(nullptr);
    for (int round = 0; round < 2; ++round) {
        smooth(pixels, height, width, width, 1);
        smooth(pixels, width, height, 1, width);
    }
    return pictureOf(Device::make(width, height, pixels.data()), width, height, screen);
}

PicturePtr Renderer::render(Node& tree, Size size) {
    const float scale = Screen::pixelsPerPoint();
    const int width = int(std::ceil(size.width * scale)), height = int(std::ceil(size.height * scale));
    Device::ImagePtr canvas = Device::make(width, height);
    if (!canvas) return nullptr;
    Device::aim(canvas.get());
    paintComplete(tree, scale, {0, 0, float(width), float(height)}, {0, 0, 0, 0});
    Device::aim(nullptr);
    return pictureOf(std::move(canvas), width, height, {float(width) / scale, float(height) / scale});
}

void Renderer::repeat() {
    Device::clear({0, 0, 0, 255});
    painter().send();
    Device::show();
}
Renderer::Counts Renderer::lastFrame() { return {painter().drawCalls(), painter().quads}; }
