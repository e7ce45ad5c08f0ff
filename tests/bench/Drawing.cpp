/*
 * Measures drawing a crowded screen and decoding picture files. The frame benchmark fills the root
 * with moving figures, sprites and labels, then sets a whole App::frame against Renderer::repeat,
 * so that the difference is what the engine adds. The decoding benchmark sets loading a file
 * against copying its finished pixels.
 */
#include <SDL.h>
#include <SDL_image.h>

#include <filesystem>
#include <random>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/node/Label.h"
#include "engine/node/Shapes.h"
#include "engine/node/Sprite.h"
#include "roots.h"
#include "tests/bench/Bench.h"
#include "tests/bench/HiddenScreen.h"
#include "tests/harness/Allocations.h"

namespace {

PicturePtr disc(float size, Color color) {
    // Draws the circle as a small tree of its own and keeps the result as a picture. The renderer
    // must have been started, so HiddenScreen comes first in the benchmark.
    Node tree(Size{size, size});
    tree.addChild(std::make_unique<DrawNode>())->dot({size / 2, size / 2}, size / 2, color);
    return Renderer::render(tree, {size, size});
}

/// As the people on the map: body, clothes, weapon and wings out of their sheets.
class Figure : public Node {
public:
    explicit Figure(const std::array<PicturePtr, 4>& sheets) : sheets_(sheets) {}
    void draw(Painter& painter) override {
        for (const PicturePtr& sheet : sheets_) painter.part(*sheet, {0, 0, 64, 80}, {-32, 0, 64, 80});
    }

private:
    // Borrowed, not copied: the array in the benchmark has to last as long as figures are drawn.
    const std::array<PicturePtr, 4>& sheets_;
};

}  // namespace

BENCH(frame) {
    const HiddenScreen screen;
    // The fixed seed puts everything in the same places on each run, so outcomes can be compared.
    std::mt19937 random(3);
    const auto place = [&] { return Vec2{float(random() % 1280), float(random() % 720)}; };
    const std::array<PicturePtr, 4> sheets{disc(80, {255, 0, 0, 255}), disc(80, {0, 255, 0, 255}),
                                           disc(80, {0, 0, 255, 255}), disc(80, {255, 255, 0, 255})};
    const PicturePtr icon = disc(40, {255, 255, 255, 255});

    Node& root = Screen::root();
    std::vector<Node*> figures;
    for (int i = 0; i < 200; ++i) figures.push_back(root.addChild(std::make_unique<Figure>(sheets), place()));
    for (int i = 0; i < 400; ++i) root.addChild(std::make_unique<Sprite>(icon), place());
    for (int i = 0; i < 300; ++i)
        root.addChild(std::make_unique<Label>("玩家名字" + std::to_string(i), TextStyle{.size = 16, .stroke = 1}),
                      place());

    const auto frame = [&] {
        // Figures walk right by 1 and jump back by 1200 at the edge: from 1199 to 1200, then to 0.
        for (Node* f : figures) f->setPosition(f->getPosition() + Vec2{f->getPosition().x < 1200 ? 1.f : -1200.f, 0});
        App::frame(1 / 60.f);
    };
    // These frames go untimed, so that first-time work weighs less on the medians.
    for (int i = 0; i < 20; ++i) frame();
    const Medians t = takeTurns(200, frame, Renderer::repeat);
    Bench::tell("200 figures, 300 labels, 400 sprites", t.first, t.second, "the same quads straight to SDL");
    // One more frame is run alone, since the counter covers the whole program and takeTurns itself
    // allocates.
    const long before = allocations();
    frame();
    const auto counts = Renderer::lastFrame();
    char text[160];
    std::snprintf(text, sizeof text, "the engine's part: %.3f ms; %d quads in %d draw calls; %ld allocations",
                  t.first - t.second, counts.quads, counts.drawCalls, allocations() - before);
    Bench::note(text);
}

BENCH(decoding) {
    for (const char* name : {"allPlist/common0.webp", "scene/player/loongwing_1_0.webp", "platform/loginBj.jpg"}) {
        const std::string file = std::string(ASSETS_ROOT) + "/" + name;
        SDL_Surface* once = IMG_Load(file.c_str());
        if (!once) {
            Bench::note(std::string("no ") + name);
            continue;
        }
        // pitch is the length of a row in bytes, padding included, so the copy moves the whole
        // decoded picture.
        std::vector<char> copy(size_t(once->pitch) * size_t(once->h));
        const Medians t = takeTurns(
            10, [&] { SDL_FreeSurface(IMG_Load(file.c_str())); },
            [&] { std::memcpy(copy.data(), once->pixels, copy.size()); });
        Bench::tell(std::string(name) + ", " + std::to_string(once->w) + " x " + std::to_string(once->h), t.first,
                    t.second, "memcpy");
        SDL_FreeSurface(once);
    }
}
