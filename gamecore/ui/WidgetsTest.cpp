#include <filesystem>
#include <fstream>

#include "engine/draw/Renderer.h"
#include "engine/input/Touch.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/ui/FoldingMenu.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/TestStage.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {

using Ints = std::vector<int>;
class Widgets : public TestStage {};

/// What is seen of them.
class Painted : public Widgets {
protected:
    Painted() { Renderer::start({}); }
    ~Painted() override { Renderer::stop(); }
};

/// A row that remembers what the list told it, with a button at its right end.
struct Row : TableCell {
    explicit Row(int* made) {
        ++*made;
        setContentSize({300, 50});
        button = addChild(ui::newHotArea({50, 50}), {275, 25});
    }
    void updateCell(int i) override { index = i; }
    void setCellHighlight(bool on, int slot) override { lit = on ? slot : 0; }
    int getIdxByLocation(Vec2 own) const override { return own.x < 100 ? 1 : own.x < 200 ? 2 : 0; }
    UIButton* button;
    int index = 0, lit = 0;
};

TEST_F(Widgets, AWindowHasItsGroundBackWhenThePageOverItGoes) {
    Node* window = put(ui::newNode({300, 300}));
    window->addChild(ui::newNode({300, 300}))->setName("ground");
    for (const char* when : {"first", "again"}) {
        auto page = ui::newNode({300, 200});
        ui::coverGround(*page);
        Node* shown = window->addChild(std::move(page));
        EXPECT_FALSE(ui::hasGround(*window)) << when;
        shown->removeSelf();
        EXPECT_TRUE(ui::hasGround(*window)) << when;
    }
}

TEST_F(Widgets, AListBuildsOnlyWhatIsOnScreen) {
    int made = 0;
    auto* list = put(
        ui::newTableview<Row>({.count = 10000, .viewSize = {300, 400}, .cellSize = {300, 50}, .selected = 3}, &made));
    EXPECT_EQ(made, 8);
    EXPECT_EQ(static_cast<Row*>(list->getCellByIndex(3))->lit, 1);
    for (const int i : {5000, 9993, 2, 700}) {
        list->scrollToIndex(i);
        EXPECT_EQ(static_cast<Row*>(list->getCellByIndex(i))->index, i);
        EXPECT_EQ(list->getIndexByPosition({10, 399}), i);
    }
    EXPECT_LE(made, 10);
    EXPECT_FALSE(list->getCellByIndex(3));
    for (int i = 700; i < 708; ++i)
        EXPECT_EQ(static_cast<Row*>(list->getCellByIndex(i))->lit, 0) << "a reused cell forgets its highlight";
}

TEST_F(Widgets, ASmallButtonIsReachedBesideItButNeverInPlaceOfAnother) {
    std::string pressed;
    int rows = 0;
    auto* list = put(ui::newTableview<Row>({.count = 8, .viewSize = {300, 400}, .cellSize = {300, 50}}, &rows));
    for (const auto& [name, x] : {std::pair{'a', 100.f}, {'b', 134.f}})
        list->getCellByIndex(1)->addChild(ui::newHotArea({30, 30}), {x, 25})->onClick([&pressed, name = name] {
            pressed += name;
        });
    tap({100, 395});  // above the one
    tap({113, 375});  // in it, near the other
    tap({121, 375});  // in the other
    tap({155, 375});
    tap({165, 375});  // too far away
    EXPECT_EQ(pressed, "aabb");
}

TEST_F(Widgets, WhoComesUnderTheFingerMeanwhileIsNotPressed) {
    std::vector<std::string> people;
    std::string pressed;
    const auto tryPresses = [&](TableView& list) {
        const std::string was = "小明501 3/10 剩余01:59";
        for (const std::string now : {"小明501 3/10 剩余01:59", "小明501 4/10 剩余01:58", "小明502 3/10 剩余01:59"}) {
            people = {was, "another"};
            list.flushView(int(people.size()));
            Touches::down(0, {150, 375});
            people[0] = now;
            list.flushView(int(people.size()));
            Touches::up(0, {150, 375});
            EXPECT_EQ(std::exchange(pressed, {}), now.starts_with("小明501") ? now : "");
        }
        list.removeSelf();
    };
    const TableView::Options room{.viewSize = {300, 400}, .cellSize = {300, 50}};
    tryPresses(*put(ui::newSimpleTableview(
        room, [] { return ui::newCustomButton({}, "?"); },
        [&](UIButton& row, int i) {
            row.setContentSize({300, 50});
            row.setString(people[size_t(i) - 1]);
            row.onClick([&pressed, who = people[size_t(i) - 1]] { pressed += who; });
        })));
    auto* rows = put(ui::newSimpleTableview(
        room, [] { return ui::newLabel(""); }, [&](Label& row, int i) { row.setString(people[size_t(i) - 1]); }));
    rows->setSelectItemHandler([&](int i) { pressed += people[size_t(i) - 1]; });
    frames();
    tryPresses(*rows);  // the row itself is the button
}

TEST_F(Widgets, AListTellsItsFirstChoiceOnceAndThenEveryTap) {
    int made = 0;
    Ints told;
    auto* list = put(ui::newTableview<Row>({.count = 100, .viewSize = {300, 400}, .cellSize = {300, 50}}, &made));
    list->setSelectItemHandler([&](int i, int slot) { told.insert(told.end(), {i, slot}); });
    EXPECT_EQ(told, Ints{}) << "the window around it is still being built";
    frames();
    EXPECT_EQ(std::exchange(told, {}), (Ints{1, 1}));

    tap({150, 325});  // row 2, its second thing
    tap({150, 325});
    tap({225, 325});  // nothing there
    tap(*static_cast<Row*>(list->getCellByIndex(4))->button);
    EXPECT_EQ(std::exchange(told, {}), (Ints{2, 2, 2, 2}));
    EXPECT_EQ(static_cast<Row*>(list->getCellByIndex(2))->lit, 2);

    drag({150, 300}, {0, 120});
    EXPECT_GT(list->getContentOffset().y, 400.f - 5000);
    const Vec2 place = list->getContentOffset();
    list->flushView();
    EXPECT_EQ(list->getContentOffset(), place);
    EXPECT_EQ(told, Ints{});
    list->flushView(50, 7);
    EXPECT_EQ(told, (Ints{7, 1}));
}

TEST_F(Widgets, AnEmptyListTellsWhenItsFirstEntriesCome) {
    Ints told;
    auto* list = put(ui::newSimpleTableview(
        {.viewSize = {300, 400}, .cellSize = {100, 100}, .columns = 3}, [] { return ui::newNode({}); },
        [](Node&, int) {}));
    list->setSelectItemHandler([&](int i) { told.push_back(i); });
    frames();
    EXPECT_EQ(told, Ints{});
    list->flushView(5);
    frames();
    tap({150, 250});  // the middle of the second line
    tap({250, 250});  // there is no sixth
    EXPECT_EQ(told, (Ints{1, 5}));
}

TEST_F(Widgets, ARowMayAskForAnotherListWhileItIsFilled) {
    // the third offer finds that it has run out
    std::vector<std::string> offers{"1", "2", "", "4", "5", "6", "7", "8"};
    TableView* list = nullptr;
    list = put(ui::newSimpleTableview(
        {.viewSize = {300, 400}, .cellSize = {300, 50}}, [] { return ui::newLabel(""); },
        [&](Label& label, int i) {
            label.setString(offers.at(size_t(i) - 1));
            if (!label.getString().empty()) return;
            offers = {"1", "2", "4"};
            list->flushView(3);
        }));
    list->flushView(8);
    frames();
    std::string seen;
    for (int i = 1; i <= 8; ++i)
        if (const Node* cell = list->getCellByIndex(i)) seen += static_cast<const Label*>(cell)->getString();
    EXPECT_EQ(seen, "124");
}

TEST_F(Widgets, WhatScrollsShowsWholeRows) {
    int made = 0;
    constexpr float kCell = 50, kView = 420;
    for (const auto& [columns, gap, count, seen] : {std::tuple{1, 0.f, 100, 8}, {2, 4.f, 100, 16}, {1, 4.f, 7, 7}}) {
        auto* list = put(ui::newTableview<Row>(
            {.count = count, .viewSize = {300, kView}, .cellSize = {140, kCell}, .gap = gap, .columns = columns},
            &made));
        const auto whole = [&] {
            int whole = 0;
            for (int i = 1; i <= count; ++i) {
                const Node* cell = list->getCellByIndex(i);
                const float y = cell ? cell->getBoxInParent().y + list->getContentOffset().y : kView;
                const bool isOut = y > kView - 1 || y<1 - kCell, isIn = y> - 1 && y < kView - kCell + 1;
                EXPECT_TRUE(isOut || isIn) << i << " of " << count << " stands at " << y;
                whole += isIn;
            }
            return whole;
        };
        EXPECT_EQ(whole(), seen);
        for (const float way : {30.f, 137.f, 9000.f}) {
            drag({100, 200}, {0, way});
            frames(4);
            EXPECT_EQ(whole(), seen) << way;
        }
        if (columns > 1) {
            list->scrollToTop();
            EXPECT_EQ(list->getCellByIndex(2)->getPosition().x, 140 + gap + 70) << "columns keep their distance";
        }
        list->removeSelf();
    }
}

TEST_F(Widgets, PagesComeToRestWhole) {
    Ints pages;
    auto options = TableView::Options{.count = 4, .viewSize = {300, 200}, .cellSize = {300, 200}, .horizontal = true};
    int made = 0;
    auto* list = put(ui::newPageTableview<Row>(options, &made));
    list->setPageChangedHandler([&](int page) { pages.push_back(page); });
    frames();
    drag({280, 100}, {-170, 0});
    frames(1);
    list->jumpToPage(4);
    frames(1);
    EXPECT_EQ(pages, (Ints{1, 2, 4}));
    EXPECT_EQ(list->getContentOffset().x, -900);
}

TEST_F(Widgets, TabsTellOnceAndMayRefuse) {
    Ints told;
    auto* bar = put(std::make_unique<UITabBar>(UITabBar::Options{.labels = {"一", "二", "三"},
                                                                 .defaultSelected = 2,
                                                                 .mayChoose = [](int i) { return i != 3; },
                                                                 .notice = [](int i) { return i == 1; }}));
    bar->onButtonSelectChanged([&](int i) { told.push_back(i); });
    frames();
    for (const int i : {3, 1, 1}) tap(*bar->getButtonAtIndex(i));
    bar->onSetButtonSelected(9);
    EXPECT_EQ(told, (Ints{2, 1}));
    EXPECT_TRUE(bar->getButtonAtIndex(1)->getChildByName("redDot"));
    EXPECT_FALSE(bar->getButtonAtIndex(2)->getChildByName("redDot"));
}

TEST_F(Widgets, AButtonMayCloseItsWindowInItsOwnClick) {
    Node* window = put(ui::newNode({400, 300}));
    int clicks = 0, extras = 0;
    auto* button = window->addChild(ui::newHotArea({100, 50}), {100, 100});
    button->onClick([&, window] { ++clicks, window->removeSelf(); });
    button->setExClickEvent([&] { ++extras; });
    tap({100, 100});
    tap({100, 100});
    EXPECT_EQ(clicks * 10 + extras, 11);
}

TEST_F(Widgets, WhatCostsIsAskedForOnceHoweverSlowTheLine) {
    bool asks = true;
    int clicks = 0;
    auto* buy = put(ui::newHotArea({100, 50}));
    buy->setCoolingTime(1);
    buy->onClick([&] {
        ++clicks;
        if (asks) Awaited::ask();
    });
    const auto tapFor = [&](float seconds) {  // who is impatient taps three times a second
        const int before = clicks;
        for (; seconds > 0; seconds -= 0.34f) tap({50, 25}), frames(0.32f);
        return clicks - before;
    };
    const struct {
        const char* what;
        std::function<void()> happens;
    } ends[] = {{"it is answered", [] { Awaited::end(Awaited::count()); }},
                {"it is refused", Awaited::refused},
                {"the line is lost", Awaited::lineLost},
                {"the server has read it and says nothing",
                 [&] {
                     Awaited::heartbeat(), Awaited::heartbeatAnswered();
                     frames(2);
                     EXPECT_TRUE(Awaited::isBy(*buy)) << "an answer may take longer than a heartbeat";
                     frames(2);
                 }},
                {"the button is for something else", [&] { buy->setCoolingTime(1); }}};
    for (const auto& end : ends) {
        EXPECT_EQ(tapFor(8), 1) << "until " << end.what;
        end.happens();
        frames(1);
        EXPECT_EQ(tapFor(0.3f), 1) << "after " << end.what;
        Awaited::refused(), frames(1);
    }
    buy->enable(false);
    EXPECT_EQ(tapFor(2), 0);
    buy->enable(true);
    asks = false;
    EXPECT_EQ(tapFor(1), 3) << "he was told why nothing could be asked: there is nothing to wait for";
}

TEST_F(Painted, WhatCannotBeDoneNowHasOneLook) {
    const auto look = [&](Owned<UIButton> made, const std::function<void(UIButton&)>& change) {
        UIButton* button = put(std::move(made), {100, 100});
        change(*button);
        frames(0.2f);
        const Renderer::Pixels seen = Renderer::read(Screen::root());
        button->removeSelf();
        std::vector<uint8_t> colors;
        for (int x = 100; x < 250; ++x)
            for (const Color c = seen.at(x, seen.height - 128); const uint8_t part : {c.r, c.g, c.b})
                colors.push_back(part);
        return colors;
    };
    const auto off = look(ui::newBlueButton("强 化"), [](UIButton& b) { b.enable(false); });
    EXPECT_EQ(look(ui::newBlueButton("强 化"), [](UIButton& b) { b.setGrey(true); }), off);
    EXPECT_EQ(look(ui::newRedButton("强 化"), [](UIButton& b) { b.setGrey(true); }), off);
    EXPECT_NE(look(ui::newBlueButton("强 化"), [](UIButton& b) { b.setGrey(true), b.setGrey(false); }), off);
}

TEST_F(Painted, AnArrowTellsThatThereIsMoreBelow) {
    int made = 0;
    auto* list =
        put(ui::newTableview<Row>({.count = 5, .viewSize = {300, 150}, .cellSize = {300, 50}}, &made), {0, 100});
    const auto isTold = [&] {
        frames();
        const Renderer::Pixels seen = Renderer::read(Screen::root());
        const Color arrow = seen.at(150, seen.height - 95), beside = seen.at(20, seen.height - 95);
        return arrow.r > beside.r + 40;
    };
    EXPECT_TRUE(isTold());
    list->scrollToBottom();
    EXPECT_FALSE(isTold());
}

TEST_F(Widgets, RichTextWrapsAndKnowsItsLinks) {
    std::vector<std::string> links;
    const char* markup =
        "<a href='event:npc|1'>甲</a>，<font color=\"#ff0000\"><a "
        "href=\"chat_item=7=3=1\">乙乙</a></font><br>123456789<cs id='$01'/>";
    auto* label = put(std::make_unique<HtmlLabel>(markup, HtmlLabel::Options{.fontSize = 20},
                                                  [&](const std::string& href, Vec2) { links.push_back(href); }),
                      {100, 100});
    const Size size = label->getContentSize();
    EXPECT_EQ(label->getText(), "甲，乙乙\n123456789$01");
    tap(Vec2{110, 100 + size.height - 10});
    tap(Vec2{150, 100 + size.height - 10});
    tap(Vec2{150, 110});
    EXPECT_EQ(links, (std::vector<std::string>{"event:npc|1", "chat_item=7=3=1"}));
    label->setString("甲");
    EXPECT_FALSE(label->getTouch()) << "what lies behind it is reached";
    label->setString(markup);
    EXPECT_TRUE(label->getTouch());

    const auto widthOf = [](const char* words) { return HtmlLabel(words, {.fontSize = 20}).getContentSize().width; };
    EXPECT_EQ(widthOf("卖<cs id='$99'/>元"), widthOf("卖$99元")) << "a price that is no emote stays readable";

    const HtmlLabel narrow("数字1234567890，不拆开", {.width = 130, .fontSize = 20});
    EXPECT_GT(narrow.getContentSize().height, 2 * 20.f) << "the number goes to the next line as a whole";
    constexpr const char* kSpoken = "一二三四五六，七八九十甲乙，丙丁戊己庚辛";
    EXPECT_GT(HtmlLabel(kSpoken, {.width = 202, .fontSize = 20, .phrases = true}).getContentSize().height,
              HtmlLabel(kSpoken, {.width = 202, .fontSize = 20}).getContentSize().height)
        << "each phrase has a line of its own where two would not fit";
    const auto centred = [](const char* words, float width) {
        return HtmlLabel(words, {.width = width, .fontSize = 20, .centered = true}).getContentSize().height;
    };
    EXPECT_EQ(centred("一二三四五，六七八九十甲乙丙丁，戊己庚辛", 342),
              centred("一二三四五六七八九十甲乙丙丁戊己庚辛", 300))
        << "a short rest is shared out among two lines, not three";
    const auto heightOf = [](const char* words, int lines) {
        return HtmlLabel(words, {.width = 100, .fontSize = 20, .lines = lines}).getContentSize().height;
    };
    const float two = heightOf("一二三四五六", 0);
    EXPECT_EQ(heightOf("一二三四五六", 2), two);
    for (const char* longer :
         {"一二三四五六七八九十甲乙丙", "一<br>二<br>三", "一二三四五<a href='x'>六七八九十甲乙丙</a>"})
        EXPECT_EQ(heightOf(longer, 2), two) << longer;
    for (const char* bent :
         {"<", "<font", "a<b", "</font></b>", "<font size='x' color='#12'>t", "<a href=>t</a>", "<cs/>", ""})
        EXPECT_GT(HtmlLabel(bent).getContentSize().height, 0) << bent;
    EXPECT_EQ(HtmlLabel("攻击<100且防御>50<b>！</b>&lt;b><x y='1'>").getText(), "攻击<100且防御>50！<b><x y='1'>");
}

TEST_F(Widgets, AChangedLayoutMovesOpenViews) {
    const std::filesystem::path root = testing::TempDir() + "layouts";
    std::filesystem::create_directories(root / "gamecore/ui");
    const auto write = [&](const char* text) { std::ofstream(root / "gamecore/ui/StageView.layout") << text; };
    write("# a view of this test\ntitle 10 20\n");
    Files::addRoot(root.string());
    Layout::takeUsed();
    Layout layout("StageView");
    Node* title = layout.add(&Screen::root(), ui::newNode({}), "title");
    Node* other = layout.add(&Screen::root(), ui::newNode({}), "other");
    EXPECT_EQ(title->getPosition(), (Vec2{10, 20}));
    EXPECT_EQ(other->getPosition(), Vec2{});
    EXPECT_EQ(Layout::takeUsed().missing, std::vector<std::string>{"gamecore/ui/StageView.layout: other"});
    write("title 11 20.5\nother -3 4\n");
    frames(1.2f);
    EXPECT_EQ(title->getPosition(), (Vec2{11, 20.5f}));
    EXPECT_EQ(other->getPosition(), (Vec2{-3, 4}));
}

TEST_F(Widgets, ANumberStaysInItsRange) {
    std::vector<int64_t> told;
    auto* number = put(make<NumberSelect>(NumberSelect::Options{.max = 9,
                                                                .start = 8,
                                                                .onChange = [&](int64_t n) { told.push_back(n); },
                                                                .isNumAvailable = [](int64_t n) { return n != 5; }}));
    const auto press = [&](const char* name) { tap(*number->getChildByName(name)); };
    press("plus"), press("plus"), press("minus");
    for (const int wanted : {100, -3, 5}) number->setNum(wanted);
    EXPECT_EQ(told, (std::vector<int64_t>{9, 8, 9, 1}));
}

TEST_F(Widgets, AFoldingMenuOpensOneTitle) {
    std::string events;
    auto* menu =
        put(make<FoldingMenu>(FoldingMenu::Options{.viewSize = {300, 200},
                                                   .itemSize = {290, 45},
                                                   .tabList = {"武器", "衣服"},
                                                   .getItemNum = [](int tab) { return tab * 2; },
                                                   .createItem =
                                                       [](int, int) {
                                                           return ui::newNode({280, 40});
                                                       },
                                                   .expand = [&](int tab) { events += "+" + std::to_string(tab); },
                                                   .collapse = [&](int tab) { events += "-" + std::to_string(tab); }}));
    menu->selectTab(1);
    EXPECT_EQ(menu->getItemList().size(), 2u);
    menu->selectTab(2);
    EXPECT_EQ(menu->getItemList().size(), 4u);
    tap(*menu->getTabButton(2));
    EXPECT_EQ(events, "+1-1+2-2");
}

}  // namespace
