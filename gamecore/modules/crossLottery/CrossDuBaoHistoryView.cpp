/*
 * Shows past lottery periods as cards under three tabs, and the buyers of one period in a table.
 * refresh() copies the rows from CrossLotteryModel::periods() into periods_ and then redraws the
 * list, whose cards are filled from that copy and the chosen tab_. A card's button either opens
 * the player's own numbers at once or asks the server for the period's buyers. In the second case
 * the id waits in model().asked, where showBuyers() finds it to put the right prize above the
 * answer.
 */
#include "gamecore/modules/crossLottery/CrossDuBaoHistoryView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Model = CrossLotteryModel;
static Model& model() { return Model::getInstance(); }
static constexpr Size kCard{690, 150};
// Both the columns of the numbers window and the count a card shows before it cuts the row. A card
// under the player's own tabs offers that window only above this count.
static constexpr size_t kInRow = 4;

namespace {

// Lists the player's numbers in rows of kInRow: six of them give a row of four and one of two. The
// period is copied into the fill callback, because the window can outlive the card and the list it
// came from.
void showNumbers(const p_lottery_period& period) {
    auto* window =
        PanelManager::push(make<BasePanel>(BasePanel::Options{.style = 2, .size = {440, 340}, .title = "我的号码"}));
    window->setName("CrossDuBaoNumbers");
    const Rect inner = window->getInner();
    window->addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    auto* list = window->addChild(ui::newSimpleTableview(
        {.count = int(period.my_no_list.size()),
         .viewSize = {inner.width - 20, inner.height - 20},
         .cellSize = {(inner.width - 20) / float(kInRow), 32},
         .columns = int(kInRow),
         .selected = 0,
         .scrollBar = true},
        [] { return ui::newLabel("", {.size = 20}); },
        [period](Label& label, int i) {
            const int number = period.my_no_list[size_t(i) - 1];
            label.setString(std::to_string(number));
            label.setColor(number == period.award_no ? ui::color::yellow : ui::color::greywhite2);
        }));
    list->setPosition(inner.x + 10, inner.y + 10);
}

// Keeps its frame for good, while everything about a period hangs on content_, so a card given
// another period sheds the old one in a single step.
class Card : public Node {
public:
    explicit Card(Layout& layout) : Node(kCard), layout_(layout) {
        addChild(ui::new9Spr("#common/smallBj.png", {kCard.width, kCard.height - 4}), getBox().center(), -1);
    }
    void show(const p_lottery_period& p, Model::Tab tab) {
        if (content_) content_->removeSelf();
        content_ = addChild(ui::newNode(kCard), {0, 4});
        const int64_t own = myRole().base.role_id;
        layout_.add(content_, ui::newLabel("第" + std::to_string(p.id) + "期", {.size = 22, .color = ui::color::gold}),
                    "period");
        layout_.add(content_,
                    make<GoodsItem>(p_goods{.typeid_ = p.award_item, .num = 1, .bind = Model::isBound(p.award_item)},
                                    GoodsItem::Options{.clickEnable = true}),
                    "prize");
        const auto line = [&](const char* place, const char* caption, const std::string& value, Color colour,
                              const std::string& more = "") {
            layout_.add(content_,
                        make<MultiLabel>(MultiLabel::Parts{{caption}, {value, colour}, {more, ui::color::gold}},
                                         MultiLabel::Options{.fontSize = 19}),
                        place);
        };
        const bool isOpen = model().isGoingOn(p);
        line("winner", "获奖者：", p.role_id ? p.server_name + "(" + p.role_name + ")" : "无", ui::color::blue,
             p.role_id ? " " + std::to_string(p.buy_amount) + "份" : "");
        // Three cases: a drawn 100012 is printed in gold; 0 in the period still going on reads
        // 正在进行中; 0 elsewhere means that the draw was called off.
        line("number", "幸运号码：",
             p.award_no ? std::to_string(p.award_no)
             : isOpen   ? "正在进行中"
                        : "售出分数未达标，取消开奖",
             p.award_no ? ui::color::gold : ui::color::plain);
        line("time", "揭晓时间：", isOpen ? "正在进行中" : Model::moment(p.time), ui::color::plain);
        // Under the first tab the winner's id is enough, as the numbers there are merged in from
        // another list and may be absent. Under the others the drawn number must also be among
        // his: role 7 with 100011 to 100015 and award_no 100012 gets the seal.
        const bool isWinner =
            p.role_id && p.role_id == own && (tab == Model::All || std::ranges::count(p.my_no_list, p.award_no));
        if (isWinner) layout_.add(content_, ui::newSpr("#crossLottery/zhong.png"), "won");
        tab == Model::All ? showSale(p) : showOwn(p);
        // Four numbers or fewer already stand on the card in full, so a button would add nothing.
        // Under the first tab it asks for the buyers and is there regardless.
        if (tab != Model::All && p.my_no_list.size() <= kInRow) return;
        auto* more = layout_.add(content_, ui::newBlueButtonSmall("查看详情", {112, 42}), "moreBtn");
        more->setCoolingTime(1);
        // Takes copies: p refers to an element of periods_, which refresh() may replace while the
        // button is still there.
        more->onClick([p, tab] {
            if (tab != Model::All) return showNumbers(p);
            // Noted before sending, because showBuyers() is handed only the buyers and learns from
            // this id which prize they played for.
            model().asked = p.id;
            ProtoManager::send(m_cross_lottery_history_ext_tos{.id = p.id});
        });
    }

private:
    void showSale(const p_lottery_period& p) {
        layout_.add(content_,
                    make<MultiLabel>(MultiLabel::Parts{{"(实际总售:" + std::to_string(p.total_sale_num) + "份)"},
                                                       {p.ssc_no.empty() ? "" : "  (对应时时彩:" + p.ssc_no + "期)"}},
                                     MultiLabel::Options{.fontSize = 17}),
                    "own");
    }
    // Cuts the row after kInRow numbers. With 100011 to 100015 the fourth reads "100014..", a sign
    // that more follow; with exactly four it ends in spaces.
    void showOwn(const p_lottery_period& p) {
        MultiLabel::Parts parts{{"我的号码："}};
        for (size_t i = 0; i < std::min(kInRow, p.my_no_list.size()); ++i)
            parts.push_back(
                {std::to_string(p.my_no_list[i]) + (i + 1 == kInRow && p.my_no_list.size() > kInRow ? ".." : "  "),
                 p.my_no_list[i] == p.award_no ? ui::color::blue : ui::color::white});
        if (p.my_no_list.empty()) parts.push_back({"未参与"});
        layout_.add(content_, make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 18}), "own");
    }
    // Borrowed from the closure that makes the cards, which must live at least as long as they do.
    Layout& layout_;
    Node* content_ = nullptr;
};

}  // namespace

CrossDuBaoHistoryView::CrossDuBaoHistoryView() : BasePanel({.style = 2, .size = {740, 590}, .title = "竞夺记录"}) {
    const Rect inner = getInner();
    constexpr float kTabs = 56;
    addChild(ui::newPage({inner.width, inner.height - kTabs}),
             Vec2{inner.center().x, inner.y + (inner.height - kTabs) / 2}, -1);
    auto* tabs = addChild(
        make<UITabBar>(UITabBar::Options{.labels = {"往期记录", "中奖记录", "参与记录"}, .btnSize = {160, 46}}),
        Vec2{inner.x + 10, inner.y + inner.height - kTabs + 4});
    // Starts without a count, which refresh() supplies through flushView(). Rows are numbered from
    // 1, hence the - 1 when periods_ is read.
    list_ = addChild(ui::newSimpleTableview(
                         {.viewSize = {kCard.width, inner.height - kTabs - 16},
                          .cellSize = kCard,
                          .gap = 4,
                          .selected = 0,
                          .scrollBar = true},
                         [layout = Layout("CrossDuBaoHistoryCard")]() mutable { return make<Card>(layout); },
                         [this](Card& card, int i) { card.show(periods_[size_t(i) - 1], tab_); }),
                     Vec2{inner.x + 12, inner.y + 8});
    empty_ = addChild(ui::newNothing("当前未产生中奖记录"), inner.center());
    // The labels must keep the order of Model::Tab, which starts at 1, since the bar's index is
    // cast straight to it: 2 is Won. Scrolling comes after refresh(), when the table has its new
    // length.
    tabs->onButtonSelectChanged([this](int tab) {
        tab_ = Model::Tab(tab);
        refresh();
        list_->scrollToIndex(1);
    });
}

void CrossDuBaoHistoryView::onEnter() {
    BasePanel::onEnter();
    // history and own supply the rows, and now decides which period is still going on, so a change
    // in any of the three can alter a card.
    const auto follow = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    follow(&Model::history), follow(&Model::own), follow(&Model::now);
    askAnew(scope, [] {
        ProtoManager::send(m_cross_lottery_history_tos{});
        ProtoManager::send(m_cross_lottery_my_history_tos{});
    });
}

void CrossDuBaoHistoryView::refresh() {
    // Must come before flushView(): the fill callback indexes periods_ by the count given there.
    periods_ = model().periods(tab_, myRole().base.role_id);
    list_->flushView(int(periods_.size()));
    empty_->setVisible(periods_.empty());
}

/// What the people below it wanted to win.
static Owned<Node> newPrize(Size room) {
    auto head = ui::newNode(room);
    const auto& all = model().history;
    // If the id is not in history the node is returned empty, so the buyers' table still appears
    // and only its head stays blank.
    const auto period = std::ranges::find(all, model().asked, &p_lottery_period::id);
    if (period == all.end()) return head;
    const float middle = room.height / 2;
    const p_goods prize{.typeid_ = period->award_item, .num = 1, .bind = Model::isBound(period->award_item)};
    const auto add = [&](Owned<Node> node, Vec2 at) { head->addChild(std::move(node), at)->setAnchorPoint({0, 0.5f}); };
    head->addChild(make<GoodsItem>(prize, GoodsItem::Options{.clickEnable = true}), Vec2{54, middle});
    add(ui::newLabel("第" + std::to_string(period->id) + "期", {.size = 24, .color = ui::color::gold}),
        {110, middle + 18});
    if (const auto* item = gameconfig::itemVO[period->award_item])
        add(ui::newLabelViaGoodsColor(std::string(item->name), 22, item->color), {110, middle - 18});
    add(ui::newLabel("实际总售：" + std::to_string(period->total_sale_num) + "份", {.color = ui::color::def}),
        {room.width - 190, middle});
    return head;
}

void CrossLottery::showBuyers(const std::vector<p_lottery_buyer>& buyers) {
    if (!PanelManager::getView<CrossDuBaoHistoryView>()) return;  // it was closed meanwhile
    using Table = RankTable<p_lottery_buyer>;
    auto sorted = buyers;
    std::ranges::stable_sort(sorted, std::ranges::greater(), &p_lottery_buyer::time);
    auto* window =
        PanelManager::push(make<BasePanel>(BasePanel::Options{.style = 2, .size = {760, 590}, .title = "参与记录"}));
    window->setName("CrossDuBaoInforOfListView");
    constexpr float kPrize = 96;
    const Rect inner = window->getInner();
    window->addChild(newPrize({inner.width, kPrize}), Vec2{inner.x, inner.top() - kPrize});
    // The table is 96 shorter than the inside of the window, so a centre 48 lower makes it end at
    // the bottom edge and begin right under the prize.
    window
        ->addChild(
            make<Table>(Table::Options{
                .size = {inner.width, inner.height - kPrize},
                .columns =
                    {{.title = "参与者",
                      .text = [](auto& b) { return b.role_name + "\n[" + b.server_name + "]"; },
                      .sign = Table::Sign::Person},
                     {.title = "购买份数", .width = 110, .text = [](auto& b) { return std::to_string(b.buy_amount); }},
                     {.title = "购买时间", .width = 280, .text = [](auto& b) { return Model::moment(b.time); }}},
                .rowHeight = Table::kTwoLines,
                .hasPlaces = false,
                .empty = "还没有人参与"}),
            inner.center() - Vec2{0, kPrize / 2})
        ->setRows(std::move(sorted));
}
