// What the engine can do, to look at and to drive: a window with a scrolling list and fields to type into.
#include <cstdio>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/files/Files.h"
#include "engine/node/Action.h"
#include "engine/node/EditBox.h"
#include "engine/node/ScrollArea.h"

namespace {

constexpr Color kGold = Color::hex(0xe8c477), kDark = Color::hex(0x241a12), kRow = Color::hex(0x3b2b1e);

Owned<Node> named(std::string name, Owned<Node> node) {
    node->setName(std::move(name));
    return node;
}

Owned<Node> button(const std::string& text, std::function<void()> click) {
    auto box = std::make_unique<ColorBox>(Size{110, 40}, Color::hex(0x8a3b1f));
    box->addChild(std::make_unique<Label>(text, TextStyle{.size = 20, .stroke = 1.5f}), {55, 20});
    box->setTouch({.ended = [box = box.get(), click = std::move(click)](const Touch& t) {
        if (box->isHit(t.at)) click();
    }});
    return box;
}

Owned<Node> field(Size size, bool multiLine, const char* placeholder) {
    auto box = std::make_unique<EditBox>(
        size, EditBox::Options{.placeholder = placeholder, .maxLength = 60, .multiLine = multiLine});
    box->addChild(std::make_unique<ColorBox>(size, kDark), -1);
    return box;
}

void open() {
    Node* window = Screen::root().addChild(named("window", std::make_unique<ColorBox>(Size{760, 480}, kRow)));
    window->setAnchorPoint({0.5f, 0.5f});
    window->setPosition(Screen::size().width / 2, Screen::size().height / 2);
    window->setScale(0.9f);
    window->runAction(action::scaleTo(0.2f, 1, Ease::BackOut));
    Label* title = window->addChild(
        std::make_unique<Label>("引擎", TextStyle{.size = 34, .color = kGold, .face = Face::Title, .stroke = 2}),
        {380, 446});

    Node* list = window->addChild(named("list", std::make_unique<ScrollArea>(Size{340, 380})), {20, 20});
    constexpr int kRows = 40;
    auto rows = std::make_unique<Node>(Size{340, kRows * 52});
    for (int i = 1; i <= kRows; ++i) {
        const std::string name = "第" + std::to_string(i) + "行";
        Node* row =
            rows->addChild(named(name, std::make_unique<ColorBox>(Size{340, 48}, kDark)), {0, float(kRows - i) * 52});
        row->addChild(std::make_unique<Label>(name), {60, 24});
        row->addChild(button("选择", [=] { title->setString(name); }), {222, 4});
    }
    static_cast<ScrollArea*>(list)->setContent(std::move(rows));

    window->addChild(named("name", field({360, 44}, false, "输入名字")), {560, 370});
    window->addChild(named("letter", field({360, 160}, true, "写一封信")), {560, 250});
    window->addChild(button("重开",
                            [=] {
                                window->removeSelf();
                                open();
                            }),
                     {630, 20});
}

}  // namespace

int main(int argc, char** argv) {
    const App::Options options =
        App::parse(argc, argv, {.title = "engine", .width = 960, .height = 640, .assets = "build/assets"});
    if (!options.error.empty()) return std::fprintf(stderr, "%s\n", options.error.c_str()), 2;
    Files::addRoot(options.assets);
    return App::run(options, open);
}
