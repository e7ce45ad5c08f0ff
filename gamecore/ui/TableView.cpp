#include "gamecore/ui/TableView.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/input/Held.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr float kTapSlack = 25;

TableView::TableView(Options o, Cells cells)
    : ScrollArea(o.viewSize, o.horizontal ? Direction::Horizontal : Direction::Vertical),
      options_(std::move(o)),
      cells_(std::move(cells)) {
    options_.columns = std::max(options_.columns, 1);
    selected_.index = std::max(options_.selected, 0);
    told_ = !selected_.index;  // only taps choose
    asked_ = options_.gap;
    const bool isBare = options_.off.empty() && options_.on.empty() && options_.columns == 1 && !options_.horizontal;
    Node* all = setContent(isBare ? Owned<Node>(make<ui::RowBands>(options_.cellSize)) : ui::newNode({}));
    // behind the cells: what a button in a cell takes is no choice of the cell
    all->setTouch({.began = [this, all](const Touch& t) { return pressed_ = lookAt(t.at), all->isHit(t.at); },
                   .ended =
                       [this](const Touch& t) {
                           const bool isTap = !isDragging() && t.moved().length() < kTapSlack;
                           if (isTap && lookAt(t.start) == pressed_) tapped(t);  // else another entry has come there
                       }});
    onScroll = [this] { showCells(); };
    resize();
    scrollToTop();
    showCells();
    if (options_.scrollBar) ui::addScrollBar(*this);
    else if (!options_.horizontal) ui::addMoreSign(*this);
}

void TableView::resize() {
    const int lines = (options_.count + options_.columns - 1) / options_.columns;
    const Size cell = options_.cellSize, view = getContentSize();
    const float piece = options_.horizontal ? cell.width : cell.height,
                room = options_.horizontal ? view.width : view.height;
    const bool isLonger = float(lines) * (piece + asked_) - asked_ > room;
    options_.gap = isLonger ? ui::gapOfWholeRows(room, piece, asked_) : asked_;
    const float step = piece + options_.gap;
    setPieces(piece, options_.gap);
    if (options_.gap != asked_) setPageStep(options_.horizontal ? Vec2{step, 0} : Vec2{0, step});
    const float length =
        std::max(0.f, float(lines) * ((options_.horizontal ? cell.width : cell.height) + options_.gap) - options_.gap);
    getContent()->setContentSize(options_.horizontal ? Size{length, view.height} : Size{view.width, length});
    setScrollEnabled(options_.scroll && length > (options_.horizontal ? view.width : view.height));
    contentChanged();
}

Rect TableView::boxOf(int index) const {
    const Size cell = options_.cellSize;
    const int line = (index - 1) / options_.columns, column = (index - 1) % options_.columns;
    const Size step = options_.horizontal ? Size{cell.width + options_.gap, cell.height + asked_}
                                          : Size{cell.width + asked_, cell.height + options_.gap};
    const Vec2 place = options_.horizontal ? Vec2{float(line), float(column)} : Vec2{float(column), float(line)};
    const float top = getContent()->getContentSize().height;
    return {place.x * step.width, top - cell.height - place.y * step.height, cell.width, cell.height};
}

void TableView::showCells() {
    if (busy_) return later(0);
    const Size view = getContentSize(), all = getContent()->getContentSize();
    const Vec2 offset = getContentOffset();
    const float step = (options_.horizontal ? options_.cellSize.width : options_.cellSize.height) + options_.gap;
    const float from = options_.horizontal ? -offset.x : offset.y + all.height - view.height;
    const float to = from + (options_.horizontal ? view.width : view.height);
    const int first = std::clamp(int(std::floor(from / step)) * options_.columns, 0, options_.count);
    const int end = std::clamp(int(std::ceil(to / step)) * options_.columns, first, options_.count);
    if (first == first_ && end == end_) return;
    first_ = first, end_ = end;
    for (Shown& s : shown_)
        if (s.index <= first || s.index > end) s.index = 0;
    for (int i = first + 1; i <= end; ++i) {
        auto cell = std::find_if(shown_.begin(), shown_.end(), [i](auto& s) { return s.index == i; });
        if (cell != shown_.end() && !cell->stale) continue;
        if (cell == shown_.end())
            cell = std::find_if(shown_.begin(), shown_.end(), [](auto& s) { return s.index == 0; });
        if (cell == shown_.end()) cell = shown_.insert(cell, Shown{});
        fill(*cell, i);
        if (later_) return;  // the entries that follow belong to a list that is no more
    }
    for (Shown& s : shown_)
        if (s.index == 0)
            for (Node* part : {s.cell, static_cast<Node*>(s.back), s.light})
                if (part) part->setVisible(false);
}

void TableView::later(int index) {
    later_ = index ? index : later_.value_or(0);
    Clock::beforeDraw([self = Ref<TableView>(this)] {
        if (self && self->later_) self->flushView();
    });
}

void TableView::fill(Shown& s, int index) {
    const Busy busy(*this);
    const Rect box = boxOf(index);
    const Size size = options_.cellSize;
    if (!s.cell) {
        if (!options_.off.empty() || !options_.on.empty())
            s.back = getContent()->addChild(std::make_unique<Sprite9>(), -1);
        auto cell = cells_.create();
        cell->setAnchorPoint({0.5f, 0.5f});
        if (cell->getContentSize() == Size{}) cell->setContentSize(size);
        s.cell = getContent()->addChild(std::move(cell));
        if (!options_.light.empty()) s.light = getContent()->addChild(ui::new9Spr(options_.light, size), 1);
    }
    for (const int slot : std::exchange(s.lit, {}))
        if (cells_.highlight) cells_.highlight(*s.cell, false, slot);
    s.index = index;
    s.stale = false;
    for (Node* part : {s.cell, static_cast<Node*>(s.back), s.light}) {
        if (!part) continue;
        part->setPosition(box.center());
        part->setVisible(true);
    }
    s.cell->setName("cell" + std::to_string(index));
    const bool isHeld = Touches::isHeld(*s.cell);
    const size_t before = isHeld ? Touches::lookOf(*s.cell) : 0;
    cells_.update(*s.cell, index);
    if (isHeld && Touches::lookOf(*s.cell) != before) Touches::letGo(*s.cell);  // another entry under the finger
    lightUp(s);
}

void TableView::lightUp(Shown& s) {
    std::vector<int> lit;
    if (selected_.index == s.index) lit.push_back(selected_.slot);
    for (const Slot& a : always_)
        if (a.index == s.index && a != selected_) lit.push_back(a.slot);
    if (s.back) {
        s.back->setPicture(Pictures::find(lit.empty() || options_.on.empty() ? options_.off : options_.on));
        s.back->setContentSize(options_.cellSize);
    }
    if (s.light) s.light->setVisible(!lit.empty());
    if (cells_.highlight) {
        for (const int slot : s.lit)
            if (std::find(lit.begin(), lit.end(), slot) == lit.end()) cells_.highlight(*s.cell, false, slot);
        for (const int slot : lit)
            if (std::find(s.lit.begin(), s.lit.end(), slot) == s.lit.end()) cells_.highlight(*s.cell, true, slot);
    }
    s.lit = std::move(lit);
}
void TableView::relight() {
    const Busy busy(*this);
    for (Shown& s : shown_)
        if (s.index) lightUp(s);
}

// --- choosing ---

size_t TableView::lookAt(Vec2 place) const {
    const Node* cell = getCellByIndex(getIndexByPosition(place));
    return cell ? Touches::lookOf(*cell) : 0;
}
void TableView::tapped(const Touch& touch) {
    const int index = getIndexByPosition(touch.at);
    const Node* cell = getCellByIndex(index);
    if (!cell) return;
    const int slot = cells_.slotAt ? cells_.slotAt(*cell, cell->fromScreen(touch.at)) : 1;
    if (!slot) return;
    selected_ = {index, slot};
    relight();
    tell(selected_, touch.at);
}
void TableView::setItemSelected(int index, int slot) {
    selected_ = {std::clamp(index, 0, options_.count), slot};
    relight();
    if (selected_.index) tell(selected_, getContent()->toScreen()(boxOf(index).center()));
}
void TableView::setDefaultSelectCell(int index) {
    selected_ = {index, 1};
    relight();
}
void TableView::addAlwaysSelect(int index, int slot) {
    always_.push_back({index, slot});
    relight();
}
void TableView::removeAlwaysSelect(int index, int slot) {
    std::erase(always_, Slot{index, slot});
    relight();
}

void TableView::tell(Slot what, Vec2 at) {
    if (!chosen_ || !isOnScreen()) return;
    told_ = true;
    const auto fn = chosen_;
    fn(what.index, what.slot, at);
}
void TableView::onEnter() {
    ScrollArea::onEnter();
    tellFirst();
}
void TableView::tellFirst() {
    if (told_) return;
    Clock::beforeDraw([self = Ref<TableView>(this)] {
        // a list that is still empty tells when its first entries have come
        if (!self || self->told_ || !self->selected_.index || self->selected_.index > self->options_.count) return;
        self->tell(self->selected_, self->getContent()->toScreen()(self->boxOf(self->selected_.index).center()));
    });
}

// --- entries ---

void TableView::flushView(int count, int index) {
    options_.count = std::max(count, 0);
    if (busy_) return later(index);
    if (const auto chosen = std::exchange(later_, {}); index == 0) index = chosen.value_or(0);
    if (told_ && selected_.index > options_.count) selected_ = {};
    first_ = end_ = -1;
    for (Shown& s : shown_) s.stale = true;
    resize();
    showCells();
    if (index) setItemSelected(index);
    else if (isOnScreen()) tellFirst();
}
void TableView::flushCell(int index) {
    if (busy_) return later(0);
    for (Shown& s : shown_)
        if (s.index == index && index) fill(s, index);
}

Node* TableView::getCellByIndex(int index) const {
    for (const Shown& s : shown_)
        if (s.index == index && index > 0) return s.cell;
    return nullptr;
}
int TableView::getIndexByPosition(Vec2 screenPoint) const {
    if (!isHit(screenPoint)) return 0;
    const Vec2 at = getContent()->fromScreen(screenPoint);
    for (const Shown& s : shown_)
        if (s.index && boxOf(s.index).contains(at)) return s.index;
    return 0;
}
void TableView::scrollToIndex(int index) {
    if (index < 1 || index > options_.count) return;
    const Rect box = boxOf(index);
    setContentOffset(options_.horizontal ? Vec2{-box.x, 0} : Vec2{0, getContentSize().height - box.top()});
}
bool TableView::isNodeInVisibleSize(const Node& node) const { return isHit(node.toScreen()(node.getBox().center())); }

TableView::Cells ui::cellsOf(std::function<Owned<TableCell>()> create) {
    return {
        .create = std::move(create),
        .update = [](Node& cell, int index) { static_cast<TableCell&>(cell).updateCell(index); },
        .highlight = [](Node& cell, bool on, int slot) { static_cast<TableCell&>(cell).setCellHighlight(on, slot); },
        .slotAt = [](const Node& cell, Vec2 own) { return static_cast<const TableCell&>(cell).getIdxByLocation(own); }};
}

// --- scroll areas ---

float ui::gapOfWholeRows(float room, float cell, float gap) {
    constexpr float kLeast = 0.4f, kMost = 0.25f;  // of the gap, of a cell
    const float fitting = std::floor((room + gap) / (cell + gap));
    if (cell <= 0 || fitting < 2) return gap;
    // one more shares the gaps of the others, or they share what is left
    const float closer = (room - (fitting + 1) * cell) / fitting, apart = (room - fitting * cell) / (fitting - 1);
    return closer > 0 && closer >= kLeast * gap ? closer : apart - gap <= kMost * cell ? apart : gap;
}

void ui::addScrollBar(ScrollArea& area) {
    area.drawBar = [&area, x = 0.f, measured = 0.f](Painter& painter) mutable {
        const Size view = area.getContentSize(), all = area.getContent()->getContentSize();
        if (all.height <= view.height + 1) return;
        constexpr float kGap = 3, kWidth = 5, kFrame = 4;  // beside the rows, in the margin of the page
        if (measured != view.width)  // only now it lies on its page, which is not looked for in every frame
            measured = view.width, x = std::min(view.width + kGap, endOfPage(area) - kFrame - kWidth);
        const float length = std::max(30.f, view.height * view.height / all.height);
        const float way = std::clamp(-area.getContentOffset().y / (all.height - view.height), 0.f, 1.f);
        painter.fill({x, 0, kWidth, view.height}, {0, 0, 0, 110});
        painter.fill({x + 1, way * (view.height - length), kWidth - 2, length}, Color::hex(0xd8b46a));
    };
}

void ui::addMoreSign(ScrollArea& area) {
    area.drawBar = [&area, sign = Pictures::find("#common/moretab.png")](Painter& painter) {
        constexpr float kComes = 16;  // with the first points that hide
        const float hidden = std::min(-area.getContentOffset().y, kComes);
        if (!sign || hidden <= 1) return;
        constexpr float kInside = 7;  // in the middle of the edge, on no number of the last row
        const Size size = sign->size;
        painter.picture(
            *sign, {(area.getContentSize().width - size.width) / 2, kInside - size.height, size.width, size.height},
            {255, 255, 255, uint8_t(255 * hidden / kComes)});
    };
}

Owned<ScrollArea> ui::newScrollview(Owned<Node> content, Size viewSize, ScrollArea::Direction direction,
                                    bool scrollBar) {
    auto area = std::make_unique<ScrollArea>(viewSize, direction);
    area->setSoftEdge(32);  // a line of text is not cut through its middle, it fades as a whole
    area->setContent(std::move(content));
    if (scrollBar) addScrollBar(*area);
    else if (direction == ScrollArea::Direction::Vertical) addMoreSign(*area);
    return area;
}
