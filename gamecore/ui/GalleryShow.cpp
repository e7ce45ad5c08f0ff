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
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

/// A window whose inner area is `page`.
struct Page {
    BasePanel* window;
    Node* page;
    explicit Page(const char* title) : window(PanelManager::push(make<BasePanel>(BasePanel::Options{.title = title}))) {
        const Rect inner = window->getInner();
        page = window->addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    }
    template <class T>
    T* add(Owned<T> node, Vec2 at) {
        return page->addChild(std::move(node), at);
    }
    void caption(const char* text, Vec2 at) {
        add(ui::newLabel(text, {.size = 18, .color = ui::color::def}), at)->setAnchorPoint({0, 0.5f});
    }
    void area(Rect box) { page->addChild(ui::newPage({box.width, box.height}), box.center(), -1); }
};

}  // namespace

SHOW_VIEW(GalleryButtons) {
    Page p("按 钮");
    p.area({4, 4, 890, 496});
    Owned<UIButton> (*const makers[])(std::string, Size) = {ui::newBlueButton, ui::newRedButton, ui::newYellowButton,
                                                            ui::newGreenButton, ui::newCommonButton};
    const char* const names[] = {"强 化", "购 买", "领 取", "前 往", "返 回"};
    const auto press = [](UIButton* button) { button->getTouch()->began({.at = button->toScreen()({20, 20})}); };
    p.caption("平时", {20, 462});
    p.caption("按下", {20, 398});
    p.caption("不可用", {20, 334});
    p.caption("灰色", {20, 270});
    for (size_t i = 0; i < std::size(makers); ++i) {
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
    p.add(ui::newBlueButton("超出按钮宽度的长文字", {}), {540, 206});
    p.add(make<UIButton>(UIButton::Options{.images = {"#common/redBtn31.png", "#common/redBtn32.png", ""},
                                           .btnName = "#common/sure.png"}),
          {730, 206});
    p.caption("红点", {20, 136});
    const RedMark marks[] = {true, 8, "N", "!", 128, 0};
    for (size_t i = 0; i < std::size(marks); ++i)
        ui::setRedPoint(*p.add(ui::newCommonButton("背 包", {110, 50}), {160 + 122 * float(i), 136}), marks[i]);
    p.page->addChild(ui::newJiangFlag(), {860, 136});
    p.caption("选择", {20, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取", .ticked = true}), {170, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取"}), {320, 66});
    p.add(make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动拾取", .ticked = true}), {470, 66})
        ->enable(false);
    const CheckBoxButton::Options radio{.off = "#common/radioBtn2.png", .on = "#common/radioBtn1.png", .radio = true};
    for (const bool on : {true, false}) {
        auto options = radio;
        options.caption = on ? "全部" : "可穿戴";
        options.ticked = on;
        p.add(make<CheckBoxButton>(options), {on ? 610.f : 720.f, 66});
    }
}

SHOW_VIEW(GalleryTabs) {
    const auto page = [](Size size) -> Owned<Node> {
        auto node = ui::newNode(size);
        node->addChild(ui::newPage(size), {size.width / 2, size.height / 2}, -1);
        UITabBar* side = node->addChild(std::make_unique<UITabBar>(UITabBar::Options{.labels = {"战士", "法师", "道士"},
                                                                                     .vertical = true,
                                                                                     .off = "#common/menuBtn1.png",
                                                                                     .on = "#common/menuBtn2.png",
                                                                                     .btnSize = {160, 61},
                                                                                     .defaultSelected = 2}),
                                        {14, size.height - 14});
        side->setAnchorPoint({0, 1});
        node->addChild(make<FoldingMenu>(FoldingMenu::Options{.viewSize = {311, 400},
                                                              .itemSize = {296, 45},
                                                              .tabList = {"武器", "衣服", "头盔"},
                                                              .getItemNum = [](int) { return 4; },
                                                              .createItem =
                                                                  [](int, int i) {
                                                                      return ui::newCustomButton(
                                                                          {"#common/menuItem1.png", "", ""},
                                                                          "屠龙刀" + std::to_string(i), 20, {280, 42});
                                                                  }}),
                       {200, 20})
            ->selectTab(1);
        node->addChild(std::make_unique<UITabBar>(UITabBar::Options{.labels = {"日", "月", "年"},
                                                                    .off = "#common/blank.png",
                                                                    .on = "#common/tab_light.png",
                                                                    .btnSize = {100, 41}}),
                       {530, size.height - 60});
        return node;
    };
    PanelManager::push(
        make<UITabBasePanel>(BasePanel::Options{.title = "页 签"},
                             std::vector<UITabBasePanel::Tab>{{"背包", page}, {"仓库", page}, {"商城", page}},
                             UITabBasePanel::TabOptions{.notice = [](int i) -> RedMark { return i == 2 ? 3 : 0; }}));
}

SHOW_VIEW(GalleryTexts) {
    PlayerFacts& player = PlayerFacts::getInstance();
    player.gold = 1288, player.gold_bind = 560, player.silver = 98765432, player.silver_bind = 3200;
    Page p("文 字");
    p.area({4, 4, 440, 496});
    p.area({450, 4, 444, 496});
    float y = 470;
    for (const float size : {30.f, 24.f, 20.f, 16.f}) {
        p.add(ui::newLabel("烈火剑法 " + std::to_string(int(size)) + "级", {.size = size, .color = ui::color::plain}),
              {20, y})
            ->setAnchorPoint({0, 0.5f});
        y -= size + 12;
    }
    p.add(ui::newCaption("沙城争霸", 40), {330, 455});
    p.add(ui::newLabel("描边与阴影", {.size = 24, .stroke = 2, .strokeColor = ui::color::brown, .shadow = {2, -2}}),
          {340, 400});
    for (int q = 1; q <= 9; ++q)
        p.add(ui::newLabelViaGoodsColor(std::string(ui::color_names[q - 1]) + "装备", 20, q),
              {70 + 105 * float((q - 1) % 4), 320 - 30 * float((q - 1) / 4)});
    p.add(make<MultiLabel>(
              MultiLabel::Parts{{"价格："}, {"588", ui::color::gold}, {.picture = "#common/gold.png"}, {"  限购1次"}}),
          {20, 220});
    p.add(make<LblBtnLineView>(LblBtnLineView::Options{.text = "查看排行"}), {300, 210});
    Label* left = p.add(ui::newLabel("", {.size = 20, .color = ui::color::green}), {20, 180});
    left->setAnchorPoint({0, 0.5f});
    ui::createCountDown(*left, 5025);
    p.add(ui::newLabelAtlas("1234567890", "number/xiuweinum.png", 17, 23), {290, 180});
    p.add(make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold, Money::BoundGold, Money::Silver}, .step = 130}),
          {10, 110});
    p.add(make<MoneyLabel>(Money::BoundSilver, "10万", MoneyLabel::Options{.background = "#common/normalBj.png"}),
          {10, 40});

    const char* const markup =
        "<font color='#23e342'>[主线]</font>前往<a href='event:npc|1001'><u><font "
        "color=\"#23f58b\">老村长</font></u></a>处领取奖励<br/>"
        "<font color=\"0xff7562\" size='28'>大号红字</font>与<b>粗体</b>、<u>下划线</u>混排，数字 123456789 与 English "
        "words 不会被拆开。</br>"
        "<font start_color='#ffec83' end_color='#ff9408' size='26'>渐变金色装备</font> <cs id=\"$01\"/><cs "
        "id=\"$07\"/> 表情<br>"
        "<font face='font18'>标点不会出现在行首，即使这一行文字非常长非常长非常长，也会自动换行。</font>";
    HtmlLabel* rich = p.add(std::make_unique<HtmlLabel>(markup, HtmlLabel::Options{.width = 410}), {467, 480});
    rich->setAnchorPoint({0, 1});
    rich->setLinkHandler([](const std::string&, Vec2) {});
    p.add(std::make_unique<HtmlLabel>("居中的一段说明文字，\n第二行较短。",
                                      HtmlLabel::Options{.width = 410, .centered = true}),
          {672, 150});
}

SHOW_VIEW(GalleryLists) {
    Page p("列 表");
    p.area({4, 4, 300, 496});
    p.area({310, 4, 300, 496});
    p.area({616, 4, 278, 496});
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
    struct Item : TableCell {
        Item() : TableCell() {
            setContentSize({80, 80});
            back = addChild(std::make_unique<Sprite>(), {40, 40}, -1);
            icon = addChild(std::make_unique<Sprite>(), {40, 40});
        }
        void updateCell(int i) override {
            static constexpr const char* kGoods[] = {"2474002",  "20000609", "21700101", "20503010", "lihe2",
                                                     "20512154", "21200001", "23500102", "1440015",  "1450003"};
            ui::changeSpr(back, "#common/itemBg" + std::to_string(i % 9 + 1) + ".png");
            ui::changeSpr(icon, std::string("icon/goods/") + kGoods[size_t(i) % std::size(kGoods)] + ".png");
        }
        Sprite *back, *icon;
    };
    p.add(ui::newTableview<Item>({.count = 300,
                                  .viewSize = {276, 484},
                                  .cellSize = {80, 80},
                                  .gap = 12,
                                  .columns = 3,
                                  .selected = 5,
                                  .light = "#common/goodsBjSelected.png"}),
          {322, 10});
    p.add(ui::newPageTableview<Item>({.count = 5, .viewSize = {266, 200}, .cellSize = {266, 200}, .horizontal = true}),
          {622, 290})
        ->jumpToPage(2);
    p.add(ui::newTableview<Item>(
              {.count = 30, .viewSize = {266, 90}, .cellSize = {80, 80}, .gap = 8, .horizontal = true, .selected = 0}),
          {622, 190});
}

SHOW_VIEW(GalleryInputs) {
    Page p("输入与进度");
    p.area({4, 4, 440, 496});
    p.area({450, 4, 444, 496});
    p.add(ui::newEditBox({.placeholder = "请输入角色名", .maxLength = 6}), {138, 460});
    p.add(ui::newEditBox({.text = "一二三四五六"}), {138, 405});
    p.add(ui::newEditBox(
              {.size = {400, 105}, .text = "多行输入：公告内容写在这里，超过一行时自动换行显示。", .multiLine = true}),
          {218, 320});
    p.add(make<NumberSelect>(NumberSelect::Options{.max = 99, .start = 8}), {120, 230});
    p.add(make<DragItem>(DragItem::Options{.text = "技能"}), {60, 150});
    DragItem* full =
        p.add(make<DragItem>(DragItem::Options{.iconOf = [](auto&) { return "#common/icon_jb.png"; }}), {150, 150});
    full->setModel(DragItem::Model{1, 1});
    p.add(make<DragItem>(DragItem::Options{}), {240, 150})->enable(false);

    p.add(make<ProgressBar>(ProgressBar::Options{.percent = 65}), {592, 460});
    p.add(make<ProgressBar>(), {592, 425})->setProgress(1280, 5000);
    p.add(make<ProgressBar>(ProgressBar::Options{.size = {400, 28},
                                                 .fill = "#common/loginProImg.png",
                                                 .groove = "#common/loginProBj.png",
                                                 .border = 6,
                                                 .percent = 3}),
          {672, 380});
    p.add(make<ProgressBar>(ProgressBar::Options{
              .size = {400, 28}, .fill = "#common/tiao.png", .groove = "#common/di.png", .border = 6, .percent = 100}),
          {672, 340});
    constexpr std::pair<Progress::Kind, const char*> kKinds[] = {{Progress::Kind::FromLeft, "从左"},
                                                                 {Progress::Kind::FromRight, "从右"},
                                                                 {Progress::Kind::FromTop, "从上"},
                                                                 {Progress::Kind::FromBottom, "从下"},
                                                                 {Progress::Kind::Radial, "环形"}};
    float x = 510;
    for (const auto& [kind, name] : kKinds) {
        p.add(ui::newSpr("#common/icon_jb.png"), {x, 250})->setOpacity(60);  // what is still to come
        p.add(ui::newProgress(kind, "#common/icon_jb.png", 60), {x, 250});
        p.add(ui::newLabel(name, {.size = 18}), {x, 206});
        x += 80;
    }
}
