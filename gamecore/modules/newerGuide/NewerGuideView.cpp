// 新手指引: the hand that points at the next button.
#include "gamecore/modules/newerGuide/NewerGuideView.h"

#include <algorithm>

#include "gameconfig/guideVO.h"
#include "gameconfig/guide_bianqiang.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/newerGuide/NewerGuideEvents.h"
#include "gamecore/modules/newerGuide/NewerGuideModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/guide.h"

namespace {

constexpr float kRow = 97.5f;  // whole ones fill either page
// Indexed by way id less one, so the order must follow the ids of the ways: id 1 is 转生, id 16 is
// 神化. A new way needs its name here at the matching place.
constexpr const char* kWays[] = {"转生", "强化", "升华", "学院", "坐骑", "翅膀",     "印绶", "魔环",
                                 "灵火", "灵魂", "星座", "魂珠", "宝石", "行会技能", "神器", "神化"};

NewerGuideModel& model() { return NewerGuideModel::getInstance(); }
// A fresh snapshot on each call, so whoever ranks or tests a lock sees the level and power of this
// moment. Don't keep one across events.
NewerGuideModel::Hero hero() {
    NewerGuideModel::Hero me{myRole().attr.level, myRole().attr.grade, GameUtil::getFewDaysAfterOpenSever(),
                             GameGlobal().isMerge.value_or(false), myRole().fight.combat_power};
    // The position in kAdvanced decides the way: entry i stands for way kMount + i. Order 125 sits
    // at index 2, so it makes way 7 known. The seven entries cover ways 5 to 11; swapping two of
    // them would unlock the wrong ways.
    constexpr int kMount = 5, kAdvanced[] = {124, 123, 125, 140, 169, 170, 171};  // their ways begin with the mount's
    for (size_t i = 0; i < std::size(kAdvanced); ++i)
        if (myRole().getOrder(kAdvanced[i]) > 0) me.known.insert(kMount + int(i));
    return me;
}
/// To somebody he is carried, as the button says, and the window makes room; under what a link opens it stays, and shows
/// what that has brought.
void go(const std::string& href) {
    // The mark may stand anywhere in the link. For "npc|1234" it is found at 0, four characters
    // are skipped, and atoi reads 1234, stopping at the first character that is no digit.
    constexpr std::string_view kPerson = "npc|";
    const size_t person = href.find(kPerson);
    if (person == href.npos) return void(Links::follow(href));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWER_GUIDE_VIEW, kClose);
    GameUtil::flyToNpcAndOpen(std::atoi(href.c_str() + person + kPerson.size()));
}

// A row that the list fills again and again: the constructor builds the empty nodes once, and
// updateCell puts one way into them. Whatever depends on the way must be set in updateCell, on
// both branches, or the row keeps what it showed before.
class WayCell : public TableCell {
public:
    explicit WayCell(float width) {
        setContentSize({width, kRow});
        addChild(ui::new9Spr("#common/smallBj.png", {width - 4, kRow - 4}), getBox().center(), -1);
        icon_ = addChild(std::make_unique<Sprite>(), Vec2{46, kRow / 2});
        const auto text = [&](Vec2 at, TextStyle style) {
            Label* label = addChild(ui::newLabel("", style), at);
            label->setAnchorPoint({0, 0.5f});
            return label;
        };
        name_ = text({92, 64}, {.size = 24, .color = ui::color::gold, .face = Face::Title});
        // The bar starts at 92 and is width - 246 long, so it ends at width - 154. The button, 104
        // wide around width - 74, begins at width - 126, which leaves 28 between them.
        bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {width - 246, 22}}), Vec2{92, 32});
        bar_->setAnchorPoint({0, 0.5f});
        state_ = text({220, 64}, {.size = 18});
        button_ = addChild(ui::newBlueButtonSmall("前 往", {104, 46}), Vec2{width - 74, kRow / 2});
        button_->setName("go");
        // Reads way_ and locked_ at the moment of the touch, so a row that has been filled anew
        // acts for the way it shows now. updateCell must have set way_ before this can run.
        button_->onClick([this] {
            if (!locked_.empty()) NotifyOnScreen::add(locked_);
            else go(std::string(way_->command_mobile));
        });
    }
    // Rows count from one here, while the ranking counts from zero, hence the - 1 below. The
    // ranking is worked out anew for each row rather than handed over by the page.
    void updateCell(int index) override {
        const auto ranking = NewerGuideModel::rank(hero(), model().strongerData);
        // Since the ranking is made afresh, it may be shorter than the count that the page last
        // gave the list; such a row is left as it was.
        if (size_t(index) > ranking.ways.size()) return;
        way_ = ranking.ways[size_t(index) - 1];
        ui::changeSpr(icon_, "#newerGuide/icon_" + std::to_string(way_->id) + ".png");
        // An id outside the names takes the nearest end instead of reading past the array: 20
        // would show the name of way 16.
        name_->setString(kWays[std::clamp<int>(way_->id, 1, int(std::size(kWays))) - 1]);
        // The text is both the answer and the message: empty means the way is open, otherwise it
        // is shown on the row and again on a touch.
        locked_ = NewerGuideModel::whyLocked(*way_, hero());
        const auto it = model().strongerData.find(way_->id);
        // A way without a report counts as 0 of 1. The floor of 1 also covers a reported advice of
        // zero, so the division below can't fail.
        const int64_t now = it == model().strongerData.end() ? 0 : it->second.curr_power,
                      advised = it == model().strongerData.end() ? 1 : std::max<int64_t>(1, it->second.advise_power);
        // Multiplied before dividing, as whole numbers would otherwise give 0 for anything below
        // the advice. 900 of 5000 gives 18; 7000 of 5000 gives 140 and is cut to 100.
        const int percent = int(std::clamp<int64_t>(now * 100 / advised, 0, 100));
        // of some ways nobody tells how far he is
        bar_->setVisible(locked_.empty() && it != model().strongerData.end());
        bar_->setPercentage(float(percent));
        bar_->setString(std::to_string(percent) + "%");
        state_->setString(locked_.empty() ? "推荐指数：" + std::to_string(way_->rank) : locked_);
        state_->setColor(locked_.empty() ? ui::color::green : ui::color::red);
        button_->setGrey(!locked_.empty());
    }

private:
    Sprite* icon_;
    Label *name_, *state_;
    ProgressBar* bar_;
    UIButton* button_;
    // Not owned. The ranking it is taken from dies at the end of updateCell; the row it points to
    // has to live on, because the button reads it later.
    const guide_bianqiangRow* way_ = nullptr;
    std::string locked_;
};

/// Own and recommended power with the rating, above the ways.
class StrongerPage : public Node {
public:
    explicit StrongerPage(Size room) : Node(room) {
        Layout layout("NewerGuideView");
        Node* head = layout.add(this, ui::newScene("#events/banner_rise.png", {room.width, 96}), "head", {0, 0}, -1);
        // Adds a caption and its number at two named places of the layout and returns the number's
        // label, which show() fills. The "0" is there only until then.
        const auto fact = [&](const char* caption, const char* at, const char* value) {
            layout.add(head, ui::newLabel(caption, {.size = 20, .color = ui::color::def}), at);
            return layout.add(
                head, ui::newLabel("0", {.size = 32, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                value);
        };
        own_ = fact("我的战力", "wdzl", "myPower");
        advised_ = fact("推荐战力", "tjzl", "recommendPower");
        rating_ = fact("评级", "pj", "scoreSpr");
        // 100 less than the room keeps the page clear of the head, which is 96 high; the list
        // takes another 12 off for the border.
        layout.add(this, ui::newPage({room.width, room.height - 100}), "back", {0, 0}, -1);
        list_ = layout.add(this,
                           ui::newTableview<WayCell>({.viewSize = {room.width - 16, room.height - 112},
                                                      .cellSize = {room.width - 16, kRow},
                                                      .selected = 0,
                                                      .scrollBar = true},
                                                     room.width - 12),
                           "list");
        // Filled at once from what the model already holds, since the listeners are only set when
        // the page enters.
        show();
    }
    void onEnter() override {
        // Both sources can change the picture: the report changes the advice and the order of the
        // ways, the hero's own power changes the rating. The listeners are bound to the page's
        // scope.
        model().registerModelChanged(scope, &NewerGuideModel::strongerData, [this] { show(); });
        Dispatcher::addEventListener(scope, EventType::ROLE_COMBAT_POWER_CHANGED, [this](auto&) { show(); });
    }

private:
    // The one place that writes the head and the list, so that they agree. It can be called at any
    // time, also before the first report has come.
    void show() {
        const auto ranking = NewerGuideModel::rank(hero(), model().strongerData);
        const int64_t power = hero().power;
        own_->setString(std::to_string(power));
        // Without a report there is no advice to show yet, so his own power stands in both places,
        // and the list below stays empty until the model changes.
        advised_->setString(std::to_string(model().strongerData.empty() ? power : ranking.recommended));
        // The rating is a single character; the string is made of one copy of it.
        rating_->setString(std::string(1, NewerGuideModel::rating(power, ranking.recommended)));
        list_->flushView(model().strongerData.empty() ? 0 : int(ranking.ways.size()));
    }
    Label *own_, *advised_, *rating_;
    TableView* list_;
};

/// Of a title like "经验任务(73级)": its name, and the level from which on one may go there.
std::pair<std::string, int> readTitle(std::string_view markup) {
    std::string text;
    bool inTag = false;
    // The order of the three tests matters: '<' closes the gate before the character is copied and
    // '>' opens it only afterwards, so neither bracket of a tag gets into the text.
    for (const char c : markup) {
        if (c == '<') inTag = true;
        if (!inTag) text += c;
        if (c == '>') inTag = false;
    }
    // "经验任务(73级)" gives the name before the bracket and 73, as atoi stops at 级. Without a bracket
    // the whole text is the name and the level is 0, which means open to everybody.
    const size_t at = text.find('(');
    return {text.substr(0, at), at == text.npos ? 0 : std::atoi(text.c_str() + at + 1)};
}

/// The colours of equipment, the plainest first.
Owned<Node> colourLegend() {
    MultiLabel::Parts parts;
    // Names and colours are matched by index, so color_names needs at least as many entries as
    // kGoodsColor, in the same order.
    for (size_t i = 0; i < std::size(ui::kGoodsColor); ++i) parts.push_back({ui::color_names[i], ui::kGoodsColor[i]});
    return make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 18, .gap = 18});
}

// Builds all the rows of one list at once. Order, red levels and grey buttons follow the hero's
// level at that moment; nothing here listens for a later change.
Owned<Node> placesPage(Size room, int list) {
    constexpr int kColours = 16;  // a legend of colours, not a place
    std::vector<const guideVORow*> rows;
    // Two ids are left out, and so is a row whose link leads nowhere. A row with no command at all
    // stays: it is shown as advice, without a button.
    for (const auto* row : gameconfig::guideVO[list])
        if (row->id != 15 && row->id != 17 &&
            (row->command.empty() || Links::leads(HtmlUtil::getLinkHref(row->command))))
            rows.push_back(row);
    // where he may go already stands above what he has to wait for
    const auto missing = [&](const guideVORow* row) {
        // Counts the levels he still lacks. At level 60 a place from 73 on gives 13, one from 50
        // on gives 0. The legend gets 999 so that it ends up last.
        return row->id == kColours ? 999 : std::max(0, readTitle(row->title).second - hero().level);
    };
    // Stable, because all open places share the key 0 and should keep the order of the table among
    // themselves.
    std::ranges::stable_sort(rows, {}, missing);
    const Size wanted{room.width - 24, kRow * float(rows.size())};
    auto all = ui::newNode(wanted);
    for (size_t i = 0; i < rows.size(); ++i) {
        const guideVORow& row = *rows[i];
        // Heights count from the bottom, so the first row gets the greatest: of three rows they
        // stand at 195, 97.5 and 0.
        Node* cell = all->addChild(ui::newNode({room.width - 24, kRow}), Vec2{0, kRow * float(rows.size() - 1 - i)});
        cell->addChild(ui::new9Spr("#common/smallBj.png", {room.width - 28, kRow - 4}), cell->getBox().center(), -1);
        // The text starts at 92 and may be room.width - 262 wide, ending at room.width - 170; the
        // button begins at room.width - 150.
        const auto text = [&](std::string_view markup, float y, float size) {
            Node* label = cell->addChild(
                make<HtmlLabel>(std::string(markup), HtmlLabel::Options{.width = room.width - 262, .fontSize = size}),
                Vec2{92, y});
            label->setAnchorPoint({0, 0.5f});
        };
        cell->addChild(ui::newSpr("#newerGuide/place_" + std::to_string(row.id) + ".png"), Vec2{46, kRow / 2 + 1});
        const bool isLegend = row.id == kColours;
        // The legend's own title is not read. Its level of 0 also keeps the level label away
        // below.
        const auto [name, level] = isLegend ? std::pair(std::string("装备颜色"), 0) : readTitle(row.title);
        Label* title = cell->addChild(ui::newLabel(name, {.size = 24, .color = ui::color::gold, .face = Face::Title}),
                                      Vec2{92, 64});
        title->setAnchorPoint({0, 0.5f});
        if (level) {
            const Color color = level > hero().level ? ui::color::red : ui::color::grey;
            // 104 is the title's left edge of 92 and a gap of 12, so the level follows the name
            // however long that is.
            cell->addChild(ui::newLabel(std::to_string(level) + "级", {.size = 18, .color = color}),
                           Vec2{104 + title->getContentSize().width, 63})
                ->setAnchorPoint({0, 0.5f});
        }
        if (isLegend) cell->addChild(colourLegend(), Vec2{92, 32})->setAnchorPoint({0, 0.5f});
        else text(row.desc, 32, 18);
        if (isLegend || row.command.empty()) continue;
        auto* button = cell->addChild(ui::newBlueButtonSmall(HtmlUtil::getLinkDesc(row.command), {104, 46}),
                                      Vec2{room.width - 24 - 74, kRow / 2});
        button->setGrey(level > hero().level);
        // The link is copied into the handler when the row is built, so a touch doesn't depend on
        // the local list of rows, which is gone by then.
        button->onClick([href = HtmlUtil::getLinkHref(row.command)] { go(href); });
    }
    auto page = ui::newNode(room);
    page->addChild(ui::newPage(room), page->getBox().center(), -1);
    page->addChild(
        ui::newScrollview(std::move(all), {room.width - 20, room.height - 12}, ScrollArea::Direction::Vertical, true),
        {10, 6});
    return page;
}
// Holds a recipe, not a page: placesPage runs when the panel calls it with the room it has. The
// list number is captured by value for that reason.
UITabBasePanel::Tab places(const char* name, int list) {
    return {name, [list](Size room) { return placesPage(room, list); }};
}

/// Before the first way to strength is open, there is still gear to be had.
int firstPage() {
    // Numbers of tabs, counted from one in the order of the constructor below. They are not list
    // numbers: tab 3 shows list 2. Reordering the tabs means changing these too.
    constexpr int kStronger = 1, kGear = 3;
    // Only the way at the head of the ranking is asked. If there is none, or it is locked, the
    // window opens on equipment.
    const auto ways = NewerGuideModel::rank(hero(), model().strongerData).ways;
    return !ways.empty() && NewerGuideModel::whyLocked(*ways.front(), hero()).empty() ? kStronger : kGear;
}

// The answer doesn't come back here: the listener in the module below puts it into the model, and
// the open page hears of it from there.
void ask() { ProtoManager::send(m_guide_strong_info_tos{}); }

}  // namespace

// The second argument of places is the key into guideVO, not the tab's position; the last tab
// takes list 5. The first page is chosen once, while the window is being made.
NewerGuideView::NewerGuideView()
    : UITabBasePanel({.title = "我要变强"},
                     {{"我要变强", [](Size room) { return make<StrongerPage>(room); }},
                      places("我要升级", 1),
                      places("我要装备", 2),
                      places("我要赚钱", 3),
                      places("战斗激情", 5)},
                     {.first = firstPage(), .vertical = true}) {}

// Asks once on opening and again whenever a view is popped. Until an answer comes, the page shows
// what the model kept from before.
void NewerGuideView::onEnter() {
    UITabBasePanel::onEnter();
    // whatever a link opened may have made him stronger
    Dispatcher::addEventListener(scope, EventType::POP_VIEW, ask);
    ask();
}

// The listener belongs to the module and not to the window, so an answer that arrives after the
// window has closed is still kept for the next opening.
MODULE(newerGuideView) {
    PanelManager::opens<NewerGuideView>(EventType::OPEN_CLOSE_NEWER_GUIDE_VIEW);
    ProtoManager::addListenServer([](const m_guide_strong_info_toc& m) {
        std::map<int, p_strong> ways;
        // Keyed by id, so a repeated way keeps its last entry. The map replaces the old one as a
        // whole, and a way missing from the answer loses its bar.
        for (const p_strong& way : m.list) ways[way.id] = way;
        model().setModel(&NewerGuideModel::strongerData, std::move(ways), true);
    });
}

// Fills the shared role and model with sample values before opening, and leaves them changed
// afterwards. The tab counts from one, as in firstPage.
static void open(int tab, int level = 80) {
    myRole().attr.level = level;
    myRole().fight.combat_power = 62000;
    // Spreads the bars over the whole range: way 1 has 300 of 5000, which is 6%, and way 16 has
    // 4800, which is 96%.
    for (int way = 1; way <= 16; ++way) model().strongerData[way] = {way, way * 300, 5000};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWER_GUIDE_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(NewerGuideView) { open(1); }
SHOW_VIEW(NewerGuideViewLevels) { open(2, 60); }
SHOW_VIEW(NewerGuideViewGear) { open(3, 60); }
SHOW_VIEW(NewerGuideViewMoney) { open(4, 60); }
SHOW_VIEW(NewerGuideViewFights) { open(5, 70); }
