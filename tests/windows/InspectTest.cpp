// The judge of all windows has to see what is wrong.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/files/Files.h"
#include "gamecore/ui/ui.h"
#include "tests/windows/Inspect.h"

TEST(Inspect, SeesTextsOutsideTheirBoxAndElementsOffTheScreen) {
    Screen::setPixels(960, 640);
    const auto place = [](const char* name, Owned<Node> node, Vec2 at, Node& parent = Screen::root()) {
        node->setName(name);
        return parent.addChild(std::move(node), at);
    };
    // The row is 100 wide: the label of two characters fits in, the one of eight sticks out at the
    // sides.
    Node* row = place("row", ui::newNode({100, 30}), {100, 100});
    place("fits", ui::newLabel("四字"), {50, 15}, *row);
    place("long", ui::newLabel("一二三四五六七八"), {50, 15}, *row);
    auto cut = ui::newLabel("一二三四五六七八九十");
    // The box of 90 by 25 lies within the row, so only the height of the wrapped text can give
    // this label away.
    cut->setDimensions(90, 25);
    place("cut", std::move(cut), {50, 15}, *row);
    // From 900 on, a width of 100 goes past the right edge at 960. The next one lies in the same
    // place, but is invisible.
    place("edge", ui::newLayer({100, 30}, {255, 0, 0, 255}), {900, 10});
    place("hidden", ui::newLayer({100, 30}, {255, 0, 0, 255}), {900, 10})->setVisible(false);
    place("veil", ui::newLayer({2000, 2000}, {0, 0, 0, 99}), {-100, -100});
    Node* clip = place("clip", std::make_unique<ClipNode>(Size{60, 60}), {850, 10});
    // It would reach 1150, but the clip shows only its first 60, up to 910.
    place("clipped", ui::newLayer({300, 30}, {255, 0, 0, 255}), {}, *clip);

    std::vector<std::string> seen;
    const auto findings = inspect(Screen::root());
    for (auto& f : findings) seen.push_back(f.what + " " + f.names[0]);
    // The order matters below too, where findings are picked by index: both labels have the row
    // among their names, the edge has not.
    EXPECT_EQ(seen, (std::vector<std::string>{"text-outside long", "text-outside cut", "off-screen edge"}));

    const auto folder = std::filesystem::temp_directory_path();
    std::ofstream(folder / "Some.layout")
        << "long 1 2\n# allow text-outside row: names may be long\n# allow off-screen edge\n";
    Files::addRoot(folder.string());
    const auto allowed = exceptionsOf("Some.layout");
    ASSERT_EQ(allowed.size(), 1u) << "an exception needs its reason";
    EXPECT_TRUE(allowed[0].covers(findings[0]) && allowed[0].covers(findings[1]) && !allowed[0].covers(findings[2]));
    destroySingletons();
}
