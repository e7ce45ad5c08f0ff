#pragma once
#include "gamecore/ui/TableView.h"

/// A list that comes to rest on whole cells: pages as wide (or high) as the view, or rows that never stand cut.
///     auto* pages = layout.add(this, std::make_unique<PageTableview>(PageTableview::Options{…}, ui::cellsOf(…)),
///     "pages");
class PageTableview : public TableView {
public:
    PageTableview(Options options, Cells cells, int startPage = 1);
    /// Called for the first page, too, once the view around it is complete.
    void setPageChangedHandler(std::function<void(int page)> fn);
    int getCurPageIndex() const;
    void jumpToPage(int page);
    Node* cellAtIndex(int page) const { return getCellByIndex(page); }
    void onEnter() override;

private:
    Vec2 offsetOf(int page) const;
    void tellSoon();
    std::function<void(int)> changed_;
    Vec2 step_;
    int told_ = 0;
};

namespace ui {
template <class Cell, class... Args>
Owned<PageTableview> newPageTableview(TableView::Options options, Args... args) {
    return std::make_unique<PageTableview>(std::move(options), cellsOf([=] { return make<Cell>(args...); }));
}
}  // namespace ui
