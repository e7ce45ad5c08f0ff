#pragma once
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

class Node;

/// Shows the tree of nodes: in a window, or in memory when there is no display.
namespace Renderer {
struct Options {
    void* window = nullptr;  // SDL_Window*; none: draws into memory
    int width = 960, height = 640;
};
bool start(const Options& options);
void stop();
void resize(int width, int height);  // of memory; a window knows by itself

/// Draws a tree as one frame. Without a window nothing is drawn until somebody wants a picture.
void draw(Node& root);
/// Then all is made ready for a graphics card that isn't there, and nothing painted: what a frame costs.
inline bool isRehearsal = false;
/// Pictures that the screen shows, or will soon, are on their way. Never where nobody looks.
bool isReading();
/// Waits for all pictures on their way, draws, saves a PNG.
bool shot(Node& root, const std::string& file);
/// The same as pixels, row by row from the top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<Color> colors;
    Color at(int x, int y) const { return colors[size_t(y) * size_t(width) + size_t(x)]; }  // y down
};
Pixels read(Node& root);
/// The screen as it is now, blurred: the backdrop of dialogs.
PicturePtr blurredScreen(Node& root);
/// A tree drawn into a picture of its own.
PicturePtr render(Node& tree, Size size);

struct Counts {
    int drawCalls = 0, quads = 0;
};
Counts lastFrame();
/// Shows the last frame again as the device got it: what the frame would cost without the engine.
void repeat();
}  // namespace Renderer
