// The toolkit's own pages: every widget in every state.
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/DragItem.h"
#include "gamecore/ui/FoldingMenu.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TextArea.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

/// A window whose inner area is `page`.
struct Page {
    // Plain pointers: the window is handed to PanelManager and the page to the window, so a Page
    // can go out of scope at the end of a view while what it built stays on screen.
    BasePanel* window;
    Node* page;
    explicit Page(const char* title) : window(PanelManager::push(make<BasePanel>(BasePanel::Options{.title = title}))) {
        const Rect inner = window->getInner();
        // As large as the inner area and set at its corner, so the views below count positions
        // from the lower-left corner inside the frame, not from that of the window.
        page = window->addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    }
    template <class T>
    T* add(Owned<T> node, Vec2 at) {
        // The typed pointer comes back after the node has joined the page, so callers can go on
        // with steps that need a parent, such as turning a point into screen coordinates.
        return page->addChild(std::move(node), at);
    }
    void caption(const char* text, Vec2 at) {
        // Anchored at the middle of its left edge: x is where the text begins, whatever its
        // length, and y is the middle of the row it names.
        add(ui::newLabel(text, {.size = 18, .color = ui::color::def}), at)->setAnchorPoint({0, 0.5f});
    }
    // The box is given by its corner but the plate is placed by its middle. Depth -1 keeps it
    // behind the widgets, whether they are added before or after it.
    void area(Rect box) { page->addChild(ui::newPage({box.width, box.height}), box.center(), -1); }
};

}  // namespace

SHOW_VIEW(GalleryButtons) {
    Page p("按 钮");
    p.area({4, 4, 890, 496});
    // Runs parallel to names below: the loop goes by the size of makers, so a new maker needs a
    // name at the same place.
    Owned<UIButton> (*const makers[])(std::string, Size) = {ui::newBlueButton, ui::newRedButton, ui::newYellowButton,
                                                            ui::newGreenButton, ui::newCommonButton};
    const char* const names[] = {"强 化", "购 买", "领 取", "前 往", "返 回"};
    // Plays the start of a touch by hand at a point 20, 20 inside the button. No end follows, so
    // the button keeps its pressed look. The point has to be in screen coordinates, hence the
    // button must already stand on the page.
    const auto press = [](UIButton* button) { button->getTouch()->began({.at = button->toScreen()({20, 20})}); };
    p.caption("平时", {20, 462});
    p.caption("按下", {20, 398});
    p.caption("不可用", {20, 334});
    p.caption("灰色", {20, 270});
    for (size_t i = 0; i < std::size(makers); ++i) {
        // Five columns 158 apart, at 172, 330, 488, 646 and 804, each with the same button in the
        // four states named by the captions at the left.
        const float x = 172 + 158 * float(i);
        p.add(makers[i](names[i], {}), {x, 462});
        press(p.add(makers[i](names[i], {}), {x, 398}));
        p.add(makers[i](names[i], {}), {x, 334})->enable(false);
        p.add(makers[i](names[i], {}), {x, 270})->setGrey(true);
    }
    p.caption("小按钮", {20, 206});
    p.add(ui::newBlueButtonSmall("使 用", {}), {160, 206});
    p.add(ui::newRedSmallButton("丢 弃", {}), {275, 206});
    p.add(ui::newCloseButton(), {370, 206});
    p.add(ui::newWenHaoButton(), {430, 206});
    p.add(ui::newBlueButton("超出按钮宽度的长文字", {}), {530, 206});
    p.add(make<UIButton>(UIButton::Options{.images = {"#common/redBtn31.png", "#common/redBtn32.png", ""},
                                           .btnName = "#common/sure.png"}),
          {730, 206});
    p.caption("红点", {20, 136});
    // A mark can be made from a flag, a number or a text, and this row has each kind. 8 and 128
    // differ in width, and 0 shows what a count of nothing looks like.
    const RedMark marks[] = {true, 8, "N", "!", 128, 0};
    for (size_t i = 0; i < std::size(marks); ++i)
        ui::setRedPoint(*p.add(ui::newCommonButton("背 包", {110, 50}), {160 + 122 * float(i), 136}), marks[i]);
    p.page->addChild(ui::newJiangFlag(), {860, 136});
    p.caption("选择", {20, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取", .ticked = true}), {170, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取"}), {320, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取", .ticked = true}), {470, 66})
        ->enable(false);
    // What the two radio buttons share. The loop below copies it before setting caption and tick,
    // so neither button changes the options of the other.
    const CheckBoxButton::Options radio{.off = "#common/radioBtn2.png", .on = "#common/radioBtn1.png", .radio = true};
    for (const bool on : {true, false}) {
        auto options = radio;
        options.caption = on ? "全部" : "可穿戴";
        options.ticked = on;
        p.add(make<CheckBoxButton>(options), {on ? 610.f : 720.f, 66});
    }
}

SHOW_VIEW(GalleryTabs) {
    // A builder, not a page: all three tabs of the window are given this same function, and each
    // call makes its own side bar, menu and table to fit the size it gets.
    const auto page = [](Size size) -> Owned<Node> {
        auto node = ui::newNode(size);
        node->addChild(ui::newPage(size), {size.width / 2, size.height / 2}, -1);
        UITabBar* side = node->addChild(
            std::make_unique<UITabBar>(UITabBar::Options{.labels = {"战士", "法师", "道士", "坐骑", "翅膀", "神兵"},
                                                         .vertical = true,
                                                         .off = "#common/menuBtn1.png",
                                                         .on = "#common/menuBtn2.png",
                                                         .btnSize = {160, 61},
                                                         .gap = 10,
                                                         .defaultSelected = 2}),
            {14, size.height - 14});
        // With the upper-left corner as anchor, the position above means 14 from the left and 14
        // from the top, and the bar hangs down from there at any page height.
        side->setAnchorPoint({0, 1});
        // 414 is the view height of 400 plus a margin of 14, which brings the top level with the
        // side bar. Opened with its first title, the content is 3 * 48 + 5 * 45 = 369 high, less
        // than the view, so it does not scroll.
        node->addChild(make<FoldingMenu>(FoldingMenu::Options{.viewSize = {311, 400},
                                                              .itemSize = {296, 45},
                                                              .tabList = {"武器", "衣服", "头盔"},
                                                              .getItemNum = [](int) { return 5; },
                                                              .createItem =
                                                                  [](int, int i) {
                                                                      return ui::newCustomButton(
                                                                          {"#common/menuItem1.png", "", ""},
                                                                          "屠龙刀" + std::to_string(i), 20, {280, 42});
                                                                  }}),
                       Vec2{200, size.height - 414})
            ->selectTab(1);
        // Made before the table, because the table's row function keeps this pointer to ask which
        // span is chosen. Both are children of the same node.
        auto* spans = node->addChild(std::make_unique<UITabBar>(UITabBar::Options{.labels = {"日", "月", "年"},
                                                                                  .off = "#common/blank.png",
                                                                                  .on = "#common/tab_light.png",
                                                                                  .btnSize = {100, 41}}),
                                     {530, size.height - 60});
        // No count is given here; the number of rows is set through flushView when a span is
        // chosen.
        auto* ranks =
            node->addChild(ui::newSimpleTableview(
                               {.viewSize = {340, size.height - 84}, .cellSize = {340, 44}, .scrollBar = true},
                               [] { return ui::newLabel("", {.size = 20, .color = ui::color::plain}); },
                               [spans](Label& label, int i) {
                                   // The chosen index counts from 1, the array from 0. Raising the
                                   // index to at least 1 makes a bar with nothing chosen read as
                                   // the first span instead of reaching before the array.
                                   static constexpr const char* kSpans[] = {"今日", "本月", "今年"};
                                   label.setString(kSpans[std::max(1, spans->getSelectedIndex()) - 1] +
                                                   ("第 " + std::to_string(i)) + " 名");
                               }),
                           Vec2{530, 16});
        // The first span gives 12 rows, the second 6 and the third 4, so a change can be seen in
        // the length as well as in the words. The division needs a span of at least 1.
        spans->onButtonSelectChanged([ranks](int span) { ranks->flushView(12 / span); });
        return node;
    };
    // The notice function is asked by tab index and answers 3 for index 2 and 0 for the others, so
    // one tab carries a number.
    PanelManager::push(
        make<UITabBasePanel>(BasePanel::Options{.title = "页 签"},
                             std::vector<UITabBasePanel::Tab>{{"背包", page}, {"仓库", page}, {"商城", page}},
                             UITabBasePanel::TabOptions{.notice = [](int i) -> RedMark { return i == 2 ? 3 : 0; }}));
}

SHOW_VIEW(GalleryTexts) {
    PlayerFacts& player = PlayerFacts::getInstance();
    // The instance is shared, so these sums replace what it held and outlast this page. They are
    // set before the money widgets further down are built.
    player.gold = 1288, player.gold_bind = 560, player.silver = 98765432, player.silver_bind = 3200;
    Page p("文 字");
    p.area({4, 4, 440, 496});
    p.area({450, 4, 444, 496});
    // Like Page::add, but sets the anchor to the middle of the left edge, so a row of texts of
    // different sizes starts at a given x. It returns a plain Node, which is enough for measuring
    // the width.
    const auto left = [&p](Owned<Node> text, Vec2 at) {
        Node* shown = p.add(std::move(text), at);
        shown->setAnchorPoint({0, 0.5f});
        return shown;
    };
    p.caption("字号", {20, 476});
    float x = 20;
    // Each sample starts 14 after the end of the one before, by its measured width, so other sizes
    // or words need no new positions. This works because left() makes x the left edge.
    for (const float size : {30.f, 24.f, 20.f, 16.f})
        x += left(ui::newLabel("烈火剑法", {.size = size, .color = ui::color::plain}), {x, 442})
                 ->getContentSize()
                 .width +
             14;
    p.caption("标题、描边与阴影", {20, 398});
    left(ui::newCaption("沙城争霸", 40), {20, 356});
    left(ui::newLabel("描边与阴影", {.size = 24, .stroke = 2, .strokeColor = ui::color::brown, .shadow = {2, -2}}),
         {230, 356});
    p.caption("品质", {20, 310});
    // Five to a row: q = 5 stands at 356, 280 and q = 6 starts the next row at 20, 252. The row is
    // divided as whole numbers before it becomes a float; otherwise the names would slope down.
    // Qualities count from 1, the names from 0.
    for (int q = 1; q <= 9; ++q)
        left(ui::newLabelViaGoodsColor(std::string(ui::color_names[q - 1]) + "装备", 18, q),
             {20 + 84 * float((q - 1) % 5), 280 - 28 * float((q - 1) / 5)});
    p.caption("价格、链接与倒计时", {20, 210});
    left(make<MultiLabel>(
             MultiLabel::Parts{{"价格："}, {"588", ui::color::gold}, {.picture = "#common/gold.png"}, {"  限购1次"}}),
         {20, 178});
    left(make<LblBtnLineView>(LblBtnLineView::Options{.text = "查看排行"}), {244, 178});
    // Not passed through left(), which gives back a Node: the countdown needs the Label itself.
    // The left anchor is therefore set by hand, and the text keeps its start while the digits
    // change.
    Label* time = p.add(ui::newLabel("", {.size = 20, .color = ui::color::green}), {346, 178});
    time->setAnchorPoint({0, 0.5f});
    // 5025 seconds are 1 hour, 23 minutes and 45 seconds. Without a callback the countdown writes
    // the formatted time into the label itself, starting at once, which is why the label is made
    // with no text.
    ui::createCountDown(*time, 5025);
    p.caption("数字与货币", {20, 134});
    left(ui::newLabelAtlas("1234567890", "number/xiuweinum.png", 17, 23), {20, 98});
    left(make<MoneyLabel>(Money::BoundSilver, "10万", MoneyLabel::Options{.background = "#common/normalBj.png"}),
         {220, 98});
    left(make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold, Money::BoundGold, Money::Silver}, .step = 130}),
         {16, 30});

    // One text with many spellings: attributes in single and double quotes, colours with # and
    // with 0x, and three forms of the line break. The pieces join without anything between them,
    // so a space at the end of a piece is part of the text, and often what parts a tag from its
    // attribute.
    const char* const markup =
        "<font color='#23e342'>[主线]</font>前往<a href='event:npc|1001'><u><font "
        "color=\"#23f58b\">老村长</font></u></a>处领取奖励<br/>"
        "<font color=\"0xff7562\" size='28'>大号红字</font>与<b>粗体</b>、<u>下划线</u>混排，数字 123456789 与 English "
        "words 不会被拆开。</br>"
        "<font start_color='#ffec83' end_color='#ff9408' size='26'>渐变金色装备</font> <cs id=\"$01\"/><cs "
        "id=\"$07\"/> 表情<br>"
        "<font face='font18'>标点不会出现在行首，即使这一行文字非常长非常长非常长，也会自动换行。</font>";
    p.caption("图文混排", {467, 476});
    HtmlLabel* rich = p.add(std::make_unique<HtmlLabel>(markup, HtmlLabel::Options{.width = 410}), {467, 456});
    // Hung by its upper-left corner, so the text grows downwards from just below its caption,
    // however many lines the wrapping makes.
    rich->setAnchorPoint({0, 1});
    rich->setLinkHandler([](const std::string&, Vec2) {});
    p.caption("居中", {467, 228});
    // 672 is the middle of the right-hand area, 450 + 444 / 2, and also 467 + 410 / 2: a block 410
    // wide centred there begins in line with the captions.
    p.add(std::make_unique<HtmlLabel>("居中的一段说明文字，\n第二行较短。",
                                      HtmlLabel::Options{.width = 410, .centered = true}),
          {672, 184});
    p.caption("滚动", {467, 140});
    std::string rules;
    // Nine lines at size 18 need at least 162 in height, while the view below has 100, so there is
    // something to scroll. With fewer than six lines that would no longer be sure.
    for (int i = 1; i <= 9; ++i) rules += std::to_string(i) + "、这里写得下的规则不止三条，其余的可以向上滑动。\n";
    p.add(ui::newTextArea(make<HtmlLabel>(rules, HtmlLabel::Options{.width = 400, .fontSize = 18}), {410, 100}, 18, 2),
          {467, 22});
}

SHOW_VIEW(GalleryLists) {
    Page p("列 表");
    p.area({4, 4, 300, 496});
    p.area({310, 4, 300, 496});
    p.area({616, 4, 278, 496});
    // The first function makes an empty label, the second writes the text for a given index. As
    // the text comes from the index alone, 10000 rows need no stored list.
    p.add(ui::newSimpleTableview(
              {.count = 10000,
               .viewSize = {288, 484},
               .cellSize = {280, 59},
               .gap = 3,
               .selected = 2,
               .off = "#common/tab_3_1.png",
               .on = "#common/tab_3_2.png",
               .scrollBar = true},
              [] { return ui::newLabel("", {.size = 22}); },
              [](Label& label, int i) { label.setString("第 " + std::to_string(i) + " 名 玩家"); }),
          {10, 10})
        ->scrollToIndex(1);
    // The cell used by three of the tables here. The constructor builds the two sprites once and
    // updateCell only changes their pictures, so one cell can be given another index. The
    // background lies at depth -1, beneath the icon.
    struct Item : TableCell {
        Item() : TableCell() {
            setContentSize({80, 80});
            back = addChild(std::make_unique<Sprite>(), {40, 40}, -1);
            icon = addChild(std::make_unique<Sprite>(), {40, 40});
        }
        void updateCell(int i) override {
            static constexpr const char* kGoods[] = {"2474002",  "20000609", "21700101", "20503010", "lihe2",
                                                     "20512154", "21200001", "23500102", "1440015",  "1450003"};
            // The remainders keep both picks in range for any count of cells. Index 12 gets
            // background 12 % 9 + 1 = 4 and the goods at 12 % 10 = 2; as 9 and 10 share no factor,
            // a pair comes back only after 90 cells.
            ui::changeSpr(back, "#common/itemBg" + std::to_string(i % 9 + 1) + ".png");
            ui::changeSpr(icon, std::string("icon/goods/") + kGoods[size_t(i) % std::size(kGoods)] + ".png");
        }
        Sprite *back, *icon;
    };
    // Three columns take 3 * 80 + 2 * 12 = 264 of the 276, and 300 cells make 100 rows. A change
    // of column count or gap has to stay within that width.
    p.add(ui::newTableview<Item>({.count = 300,
                                  .viewSize = {276, 484},
                                  .cellSize = {80, 80},
                                  .gap = 12,
                                  .columns = 3,
                                  .selected = 5,
                                  .light = "#common/goodsBjSelected.png"}),
          {322, 10});
    p.caption("翻页", {632, 476});
    // Shares its middle with the page table below: 622 + 266 / 2 = 755 and 240 + 200 / 2 = 340.
    // Move one and the other has to follow.
    p.add(ui::newLightBand({266, 150}), {755, 340});
    // The cell is as large as the view, so one cell fills a page.
    p.add(ui::newPageTableview<Item>({.count = 5, .viewSize = {266, 200}, .cellSize = {266, 200}, .horizontal = true}),
          {622, 240})
        ->jumpToPage(2);
    p.caption("横向滚动", {632, 204});
    // The width holds exactly three cells, 3 * 80 + 2 * 8 = 256; the other 27 are reached by
    // scrolling sideways.
    p.add(ui::newTableview<Item>(
              {.count = 30, .viewSize = {256, 90}, .cellSize = {80, 80}, .gap = 8, .horizontal = true, .selected = 0}),
          {627, 84});
}

SHOW_VIEW(GalleryInputs) {
    Page p("输入与进度");
    p.area({4, 4, 440, 496});
    p.area({450, 4, 444, 496});
    p.caption("单行输入", {20, 476});
    p.add(ui::newEditBox({.placeholder = "请输入角色名", .maxLength = 6}), {138, 440});
    p.add(ui::newEditBox({.text = "一二三四五六"}), {138, 386});
    p.caption("多行输入", {20, 338});
    // The size is given here because the text has to wrap within it; the single-line boxes above
    // go with the default.
    p.add(ui::newEditBox(
              {.size = {400, 105}, .text = "多行输入：公告内容写在这里，超过一行时自动换行显示。", .multiLine = true}),
          {218, 268});
    p.caption("数量", {20, 186});
    p.add(make<NumberSelect>(NumberSelect::Options{.max = 99, .start = 8}), {120, 148});
    p.caption("拖放", {20, 108});
    // Three slots, three states: empty with a caption, filled, and locked. Only the filled one can
    // be lifted, since a long press needs a model and an enabled slot.
    p.add(make<DragItem>(DragItem::Options{.text = "技能"}), {60, 54});
    DragItem* full =
        p.add(make<DragItem>(DragItem::Options{.iconOf = [](auto&) { return "#common/icon_jb.png"; }}), {150, 54});
    // Comes after iconOf is in place, because setModel asks it for the picture at once. The answer
    // here is the same for any model, so the 1, 1 only makes the slot count as filled. With no
    // onDropped, a release just puts the icon back.
    full->setModel(DragItem::Model{1, 1});
    p.add(make<DragItem>(DragItem::Options{}), {240, 54})->enable(false);

    p.caption("进度", {472, 476});
    p.add(make<ProgressBar>(ProgressBar::Options{.percent = 65}), {592, 438});
    // Given as a value and its maximum instead of a percentage: 1280 of 5000 is 25.6 %.
    p.add(make<ProgressBar>(), {592, 390})->setProgress(1280, 5000);
    // Close to empty, where a fill picture has the least room: 3 % of 400 is only 12. The bar
    // after it is the other end, at 100.
    p.add(make<ProgressBar>(ProgressBar::Options{.size = {400, 28},
                                                 .fill = "#common/loginProImg.png",
                                                 .groove = "#common/loginProBj.png",
                                                 .border = 6,
                                                 .percent = 3}),
          {672, 342});
    p.add(make<ProgressBar>(ProgressBar::Options{
              .size = {400, 28}, .fill = "#common/tiao.png", .groove = "#common/di.png", .border = 6, .percent = 100}),
          {672, 294});
    constexpr std::pair<Progress::Kind, const char*> kKinds[] = {{Progress::Kind::FromLeft, "从左"},
                                                                 {Progress::Kind::FromRight, "从右"},
                                                                 {Progress::Kind::FromTop, "从上"},
                                                                 {Progress::Kind::FromBottom, "从下"},
                                                                 {Progress::Kind::Radial, "环形"}};
    p.caption("冷却", {472, 236});
    float x = 510;
    for (const auto& [kind, name] : kKinds) {
        // Two coins at the same point: first the whole one at opacity 60, then the one filled to
        // 60 % at full opacity over it. Turned round, the faint coin would lie over the bright
        // part.
        for (const bool isWhole : {true, false}) {  // what is still to come is faint
            // The cast gives both branches the common type Node*, so scale and opacity can be set
            // in one place. Both coins need the same scale, or the filled part would not cover the
            // faint one.
            Node* coin = isWhole ? static_cast<Node*>(p.add(ui::newSpr("#common/icon_jb.png"), {x, 164}))
                                 : p.add(ui::newProgress(kind, "#common/icon_jb.png", 60), {x, 164});
            coin->setScale(1.4f);
            coin->setOpacity(isWhole ? 60 : 255);
        }
        p.add(ui::newLabel(name, {.size = 18}), {x, 104});
        // Moves on once per kind, after both coins and the name, giving columns at 510, 590, 670,
        // 750 and 830. A sixth would stand at 910, outside the area that ends at 894.
        x += 80;
    }
}
