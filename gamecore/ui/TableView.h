#pragma once
#include <cmath>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/node/ScrollArea.h"

class Sprite9;

/// One cell of a list, built once and then shown for one entry after another. Entries count from 1.
class TableCell : public Node {
public:
    virtual void updateCell(int index) = 0;
    virtual void setCellHighlight(bool /*on*/, int /*slot*/) {}
    /// Which of the things in the cell lies at a point of it, from 1; 0: nothing there, the touch is no choice.
    virtual int getIdxByLocation(Vec2 /*own*/) const { return 1; }
};

/// A list or, with more than one column, a grid. Builds only the cells on screen, so ten thousand entries cost no more
/// than ten. Made by ui::newSimpleTableview and ui::newTableview.
class TableView : public ScrollArea {
public:
    struct Options {
        int count = 0;
        Size viewSize, cellSize;
        float gap = 0;    // between cells, about: where they scroll it leaves none half on show
        int columns = 1;  // a horizontal list has that many rows
        bool horizontal = false;
        int selected = 1;     // chosen and reported once, when the view around the list is complete; 0: none
        std::string off, on;  // pictures behind each cell: not chosen, chosen
        std::string light;    // a frame over the chosen cell
        bool scrollBar = false;
        bool scroll = true;  // it never does when everything fits
    };
    /// How cells are made and filled.
    struct Cells {
        std::function<Owned<Node>()> create;
        std::function<void(Node& cell, int index)> update;
        std::function<void(Node& cell, bool on, int slot)> highlight;
        std::function<int(const Node& cell, Vec2 own)> slotAt;
    };
    TableView(Options options, Cells cells);

    /// Called with (index), (index, slot) or (index, slot, screenPoint): on every tap, also on what is chosen already,
    /// and once for the first choice.
    template <class F>
    void setSelectItemHandler(F fn) {
        if constexpr (std::is_invocable_v<F, int, int, Vec2>) chosen_ = std::move(fn);
        else if constexpr (std::is_invocable_v<F, int, int>)
            chosen_ = [fn = std::move(fn)](int i, int slot, Vec2) { fn(i, slot); };
        else chosen_ = [fn = std::move(fn)](int i, int, Vec2) { fn(i); };
        if (isOnScreen()) tellFirst();
    }
    int getSelected() const { return selected_.index; }
    void setItemSelected(int index, int slot = 1);  // like a tap
    void setDefaultSelectCell(int index);           // chooses it and tells nobody; 0: none
    void addAlwaysSelect(int index, int slot = 1);  // further lasting highlights
    void removeAlwaysSelect(int index, int slot = 1);
    void removeCurHighlight() { setDefaultSelectCell(0); }

    /// Shows the entries anew where the list stands; with `index` that one is chosen and reported. A cell may ask for
    /// it while it is filled: it happens before the next picture.
    void flushView() { flushView(options_.count); }
    void flushView(int count, int index = 0);
    void flushCell(int index);  // one entry changed; nothing when it is not on screen
    int getCount() const { return options_.count; }

    Node* getCellByIndex(int index) const;           // nothing when it is not on screen
    int getIndexByPosition(Vec2 screenPoint) const;  // 0: none
    int getFirstVisible() const { return first_ + 1; }
    void scrollToIndex(int index);
    bool isNodeInVisibleSize(const Node& node) const;
    void onEnter() override;

private:
    struct Slot {
        int index = 0, slot = 1;
        bool operator==(const Slot&) const = default;
    };
    struct Shown {
        int index = 0;  // 0: waits to be used again
        Node* cell = nullptr;
        Sprite9* back = nullptr;
        Node* light = nullptr;
        std::vector<int> lit;  // slots
        bool stale = false;    // its entry may have changed
    };
    struct Busy {
        explicit Busy(TableView& list) : flag(list.busy_), before(std::exchange(flag, true)) {}
        ~Busy() { flag = before; }
        bool &flag, before;
    };
    void resize();
    void showCells();
    void later(int index);
    void fill(Shown& shown, int index);
    void lightUp(Shown& shown);
    void relight();
    void tell(Slot what, Vec2 at);
    void tellFirst();
    size_t lookAt(Vec2 place) const;
    void tapped(const Touch& touch);
    Rect boxOf(int index) const;

    Options options_;
    Cells cells_;
    std::vector<Shown> shown_;
    std::function<void(int, int, Vec2)> chosen_;
    Slot selected_;
    std::vector<Slot> always_;
    int first_ = 0, end_ = 0;  // entries on screen, from 0
    float asked_ = 0;          // the gap
    size_t pressed_ = 0;       // how the cell under the finger looked
    bool told_ = false;
    bool busy_ = false;         // with the cells: none may come or change its entry
    std::optional<int> later_;  // a flushView that was asked for meanwhile, with the entry to choose
};

namespace ui {

/// A list of simple cells:
///     ui::newSimpleTableview({.count = n, .viewSize = {300, 400}, .cellSize = {300, 50}}, [] { return
///     ui::newLabel(""); },
///                            [this](Label& label, int i) { label.setString(names[i - 1]); });
/// `highlight(cell, on)` may follow.
template <class Create, class Update>
Owned<TableView> newSimpleTableview(TableView::Options options, Create create, Update update) {
    using Cell = typename std::invoke_result_t<Create>::element_type;
    return std::make_unique<TableView>(
        std::move(options), TableView::Cells{.create = std::move(create), .update = [update](Node& cell, int index) {
                                                 update(static_cast<Cell&>(cell), index);
                                             }});
}
template <class Create, class Update, class Highlight>
Owned<TableView> newSimpleTableview(TableView::Options options, Create create, Update update, Highlight highlight) {
    using Cell = typename std::invoke_result_t<Create>::element_type;
    return std::make_unique<TableView>(
        std::move(options),
        TableView::Cells{
            .create = std::move(create),
            .update = [update](Node& cell, int index) { update(static_cast<Cell&>(cell), index); },
            .highlight = [highlight](Node& cell, bool on, int) { highlight(static_cast<Cell&>(cell), on); }});
}

TableView::Cells cellsOf(std::function<Owned<TableCell>()> create);
/// A list whose cells are a class of their own (a TableCell); what follows the options goes to each cell's constructor.
template <class Cell, class... Args>
Owned<TableView> newTableview(TableView::Options options, Args... args) {
    return std::make_unique<TableView>(std::move(options), cellsOf([=] { return make<Cell>(args...); }));
}

/// The gap, about the one asked for, with which whole cells fill a room and nothing of a further one peeps in. Lists that
/// scroll see to it by themselves.
float gapOfWholeRows(float room, float cell, float gap);

/// A slim bar that shows how much there is and where one stands; moves by itself.
void addScrollBar(ScrollArea& area);
/// An arrow at the lower edge while there is more below: for what has no room for a bar.
void addMoreSign(ScrollArea& area);

/// Clips and scrolls one node, often a LabelContentUtil. It starts at the node's top.
Owned<ScrollArea> newScrollview(Owned<Node> content, Size viewSize,
                                ScrollArea::Direction direction = ScrollArea::Direction::Vertical,
                                bool scrollBar = false);

}  // namespace ui
