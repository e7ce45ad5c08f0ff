/*
 * Sets up a small screen with a grey ground and a temporary folder that serves as file root, and
 * takes both down again. Tests write text and pictures into the folder, draw, and compare the
 * colours they read back.
 */
#include "engine/tests/DrawFixture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <filesystem>
#include <fstream>

#include "engine/files/Files.h"
#include "engine/node/Shapes.h"

Drawing::Drawing()
    : folder(testing::TempDir() + "pictures-XXXXXX"), app({.width = 300, .height = 200}), root(Screen::root()) {
    // Replaces the X's in the string itself, so folder holds the real path from here on. The app
    // was made before root, which refers to its screen.
    EXPECT_TRUE(mkdtemp(folder.data()));
    Files::addRoot(folder);
    root.addChild(std::make_unique<ColorBox>(Size{300, 200}, kGround));
}
Drawing::~Drawing() {
    Files::clearRoots();
    std::filesystem::remove_all(folder);
}

void Drawing::write(const std::string& name, const std::string& text) const {
    const std::filesystem::path path = folder + "/" + name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
}

void Drawing::paint(const std::string& name, int width, int height, const std::function<Color(int, int)>& color) const {
    // Makes the folders on the way; the picture then takes the place of the empty file.
    write(name, "");
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Color c = color(x, y);
            // Rows are stepped by pitch, as they may be longer than width × 4. Row 0 is the top
            // one, while `at` counts from below.
            std::memcpy(static_cast<char*>(surface->pixels) + y * surface->pitch + x * 4, &c, 4);
        }
    EXPECT_EQ(IMG_SavePNG(surface, (folder + "/" + name).c_str()), 0);
    SDL_FreeSurface(surface);
}

std::ostream& operator<<(std::ostream& out, Color c) {
    return out << '(' << int(c.r) << ' ' << int(c.g) << ' ' << int(c.b) << ')';
}

testing::AssertionResult isLike(Color seen, Color wanted, int tolerance) {
    const auto far = [&](int a, int b) { return std::abs(a - b) > tolerance; };
    // Alpha is not compared. With a tolerance of 6, 46 still passes for 40.
    if (far(seen.r, wanted.r) || far(seen.g, wanted.g) || far(seen.b, wanted.b))
        return testing::AssertionFailure() << seen << " instead of " << wanted;
    return testing::AssertionSuccess();
}
