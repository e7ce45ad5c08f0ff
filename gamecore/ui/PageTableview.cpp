#include "gamecore/ui/PageTableview.h"

#include "engine/app/Clock.h"

static TableView::Options unchosen(TableView::Options o) {
    o.selected = 0;
    return o;
}

PageTableview::PageTableview(Options o, Cells cells, int startPage)
    : TableView(unchosen(o), std::move(cells)),
      step_(o.horizontal ? Vec2{o.cellSize.width + o.gap, 0} : Vec2{0, o.cellSize.height + o.gap}) {
    setPageStep(step_);
    setSoftEdge(0);     // pages are seen whole
    drawBar = nullptr;  // whoever shows them has arrows that turn them
    setContentOffset(offsetOf(startPage));
    onRest = [this] { tellSoon(); };
}

Vec2 PageTableview::offsetOf(int page) const {
    const float before = float(std::clamp(page, 1, std::max(getCount(), 1)) - 1);
    const float top = getContentSize().height - getContent()->getContentSize().height;
    return step_.x > 0 ? Vec2{-before * step_.x, 0} : Vec2{0, top + before * step_.y};
}
int PageTableview::getCurPageIndex() const {
    const Vec2 at = getContentOffset() - offsetOf(1);
    return int(std::lround(step_.x > 0 ? -at.x / step_.x : at.y / step_.y)) + 1;
}
void PageTableview::jumpToPage(int page) {
    if (isOnScreen()) scrollTo(offsetOf(page));
    else setContentOffset(offsetOf(page));
}

void PageTableview::setPageChangedHandler(std::function<void(int)> fn) {
    changed_ = std::move(fn);
    if (isOnScreen()) tellSoon();
}
void PageTableview::onEnter() {
    TableView::onEnter();
    tellSoon();
}
void PageTableview::tellSoon() {
    Clock::beforeDraw([self = Ref<PageTableview>(this)] {
        if (!self || !self->changed_ || !self->isOnScreen()) return;
        const int page = self->getCurPageIndex();
        if (std::exchange(self->told_, page) == page) return;
        const auto fn = self->changed_;
        fn(page);
    });
}
