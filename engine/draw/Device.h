#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

/// The graphics device, for engine/draw only: a window's, or plain memory without one. Both draw alike. Colours of
/// pictures and corners are multiplied by their alpha; a glow is a colour with alpha 0, so everything goes out
/// together.
namespace Device {

struct Corner {
    Vec2 at;  // pixels, y down
    Color color;
    Vec2 texel;  // 0…1 over the image
};

struct Image;  // pixels on the device's side; one that is dropped stays until `tidy`, a frame may still need it
struct Drop {
    void operator()(Image* image) const;
};
using ImagePtr = std::unique_ptr<Image, Drop>;

bool start(void* window, int width, int height);  // SDL_Window*; none: memory of this size
void stop();
bool isRunning();
bool hasWindow();
void resize(int width, int height);  // memory only; a window knows by itself
Size pixels();                       // of the screen

/// Without pixels it is transparent and can be drawn into.
ImagePtr make(int width, int height, const uint32_t* rgba = nullptr);
/// Its pixels follow, by `change`; until all are there they may be anything.
ImagePtr reserve(int width, int height);
void change(Image& image, int x, int y, int width, int height, const uint32_t* rgba);
/// False once its device was stopped: then it has to be made again.
bool isCurrent(const Image& image);

/// Everything is drawn into this image from here on; null: onto the screen. Returns what it was before.
Image* aim(Image* image);
void clear(Color color);
void draw(const Image* image, std::span<const Corner> corners, std::span<const int> triangles);
std::vector<uint32_t> read(int width, int height);  // from the upper left of where it is drawn
void show();                                        // the finished frame, in the window
void tidy();

}  // namespace Device
