/*
 * Shows a list that keeps itself up to date by polling. Once on screen, the page asks its options
 * for the rows every second, compares them with those it holds and redraws the table if they
 * differ. The table's cells read from rows_, and a press on a row's button hands that row's id to
 * the options' act.
 */
#include "gamecore/modules/social/TeamListPage.h"

#include "gamecore/common/NameSign.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kEdge = 12, kFoot = 76;
constexpr Size kRow{876, 68};

class Row : public Node {
public:
    // The handler reads id_ at the moment of the press, so a cell that is shown another row acts
    // for that new row without being wired again.
    Row(const char* button, std::function<void(int64_t)> act) : Node(kRow) {
        constexpr float kColumns[] = {70, 314, 502, 668};
        for (size_t i = 0; i < 4; ++i) {
            texts_[i] =
                addChild(ui::newLabel("", {.size = i ? 20.f : 22.f, .color = i ? ui::color::plain : ui::color::def}),
                         {kColumns[i], kRow.height / 2});
            texts_[i]->setAnchorPoint({0, 0.5f});
        }
        head_ = addChild(make<NameSign>(NameSign::Kind::Person), {38, kRow.height / 2});
        head_->setScale(54 / NameSign::kSize);
        auto* press = addChild(ui::newBlueButtonSmall(button, {112, 44}), {kRow.width - 72, kRow.height / 2});
        press_ = press;
        press->setAnchorPoint({0.5f, 0.5f});
        press->onClick([this, act = std::move(act)] { act(id_); });
        press->setCoolingTime(1);  // nobody is asked twice
    }
    void show(const TeamRow& row) {
        id_ = row.id;
        head_->show(row.name, row.category);
        for (size_t i = 0; i < 3; ++i) texts_[i]->setString(row.texts[i]);
        // Long names shrink to fit 228 wide: a label of 300 gets 228 / 300 = 0.76. Short ones keep
        // their size, and the inner max prevents a division by zero for an empty name.
        texts_[0]->setScale(std::min(1.f, 228 / std::max(1.f, texts_[0]->getContentSize().width)));
        press_->setGrey(row.isFull);
        // Being busy wins over being full: a busy full team keeps its own state text, while an
        // idle full one is marked as full.
        texts_[3]->setString(!row.isBusy && row.isFull ? "已满员" : row.state);
        texts_[3]->setColor(row.isBusy ? ui::color::red : ui::color::grey);
    }

private:
    std::array<Label*, 4> texts_{};
    NameSign* head_;
    UIButton* press_;
    int64_t id_ = 0;
};

}  // namespace

TeamListPage::TeamListPage(Size room, Options options) : options_(std::move(options)) {
    setContentSize(room);
    const Vec2 middle{room.width / 2, room.height / 2};
    addChild(ui::newPage(room), middle, -2);
    // Without buttons below, the list reaches down to the edge and gains 76 - 12 = 64 in height.
    const float foot = options_.more.empty() ? kEdge : kFoot;
    list_ = addChild(ui::newSimpleTableview(
                         {.viewSize = {kRow.width, room.height - foot - kEdge},
                          .cellSize = kRow,
                          .gap = 4,
                          .selected = 0,
                          .off = "#common/celBg1_1.png",
                          .scrollBar = true},
                         [this] { return make<Row>(options_.button, options_.act); },
                         [this](Row& row, int i) {
                             // The table counts rows from 1, hence the subtraction. The check
                             // passes over an index beyond the current rows.
                             if (size_t(i) <= rows_.size()) row.show(rows_[size_t(i) - 1]);
                         }),
                     {kEdge, foot});
    if (options_.choose)
        list_->setSelectItemHandler([this](int i, int, Vec2 at) {
            // The handler gets a copy of the row, which stays valid even if a refresh replaces
            // rows_ meanwhile.
            if (size_t(i) <= rows_.size()) options_.choose(TeamRow(rows_[size_t(i) - 1]), at);
        });
    none_ = addChild(ui::newNothing(options_.empty), middle);
    float x = room.width - kEdge - 75;
    // Placed from the right, last button first, so that they read in the given order. In a room
    // 900 wide the last one stands at 813 and the one before it at 647.
    for (size_t i = options_.more.size(); i-- > 0; x -= 166) {
        auto* button = addChild(ui::newBlueButton(options_.more[i].first), {x, kFoot / 2});
        button->setAnchorPoint({0.5f, 0.5f});
        button->onClick(options_.more[i].second);
    }
}

void TeamListPage::onEnter() {
    BaseLayer::onEnter();
    const auto ask = [this] {
        if (options_.everySecond) options_.everySecond();
        refresh();
    };
    TimerManager::every(scope, 1, [ask](float) { ask(); });
    // Asked once right away, or the page would stay without rows until the timer's first tick.
    ask();
}

void TeamListPage::refresh() {
    auto now = options_.rows();
    // Set before the comparison: rows_ starts empty, so a first empty result counts as unchanged
    // and would return before the notice was updated.
    none_->setVisible(now.empty());
    if (now == rows_) return;
    // The new rows must be in place before the flush, because the cells are filled from rows_.
    rows_ = std::move(now);
    list_->flushView(int(rows_.size()));
}
