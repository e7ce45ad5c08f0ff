/*
 * Builds a popup grid of icon buttons beside the button it came from. The constructor assigns each
 * entry a cell, derives the panel's size from the last cell, then places panel, arrow and buttons
 * from those numbers. The layer itself stays centred on its button's x; only the panel inside it
 * shifts sideways, so the arrow needs no correction. onEnter adds the ways of closing that come
 * from outside and the unfolding.
 */
#include "gamecore/common/tell/FloatingWindow.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

FloatingWindow::FloatingWindow(Options o) {
    struct Cell {
        int column, row;
        bool isFirst;  // of its group
        int group;     // those before it
    };
    std::vector<Cell> cells;
    // Cells fill row by row, and a change of group starts a new row early. With 4 columns, five
    // entries of one group take columns 0 to 3 of row 0, then column 0 of row 1. Only neighbours
    // are compared, so a group name that returns later counts as a new group.
    for (size_t i = 0; i < o.entries.size(); ++i) {
        const Cell last = cells.empty() ? Cell{-1, 0, false, 0} : cells.back();
        const bool isFirst = !i || o.entries[i].group != o.entries[i - 1].group;
        const bool isNextRow = i && (isFirst || last.column + 1 >= o.columns);
        cells.push_back({isNextRow ? 0 : last.column + 1, last.row + isNextRow, isFirst, last.group + (i && isFirst)});
    }
    const int rows = cells.empty() ? 0 : cells.back().row + 1;
    constexpr float kApart = 10;  // groups, with a rule in between
    const Size item = o.itemSize;
    // The first entry alone decides whether there is a column for group names; if its group is
    // empty, later names are not drawn.
    const float heads = !o.entries.empty() && !o.entries.front().group.empty() ? 34 : 0;
    // Four columns of 74 with gaps of 5 make 4 * 79 + 5 = 321 points, without the names' column.
    const float width = heads + float(o.columns) * (item.width + o.gap.x) + o.gap.x,
                height = float(rows) * (item.height + o.gap.y) + o.gap.y +
                         (cells.empty() ? 0 : kApart * float(cells.back().group));
    setAnchorPoint({0.5f, 0.5f});
    setContentSize({width, height});
    constexpr size_t kMany = 12;  // among which one would look in vain before a bright land
    const Color shade{0, 0, 0, uint8_t(o.entries.size() > kMany ? 130 : 0)};
    addChild(std::make_unique<ScreenCover>(ScreenCover::Options{.color = shade, .onTouch = [this] { removeSelf(); }}),
             -2);

    // the panel moves aside at the edge of the screen, the arrow keeps pointing at the button
    constexpr float kRim = 15, kOff = 16;  // round corners and cases hide the last points of a screen
    // For a width of 321 and a button at x = 100, `least` is 91.5, which puts the panel's left
    // edge at 31, that is kRim + kOff.
    const float wanted = o.aside ? (width - item.width) / 2 - 4 * o.gap.x : 0,
                least = width / 2 + kRim + kOff - o.button.x,
                most =
                    Screen::size().width - VisibleRect::side() - std::max(kOff, o.free) - o.button.x - width / 2 - kRim;
    // The right limit is applied last, so it wins where the panel cannot keep both.
    const float shift = std::min(std::max(wanted, least), most);
    panel_ = addChild(ui::newNode({width, height}), {width / 2 + shift, height / 2});
    panel_->setAnchorPoint({0.5f, 0.5f});
    panel_->addChild(ui::new9Spr("#common/smallalertbg.png", {width + 30, height + 20}), {width / 2, height / 2}, -1);
    arrow_ = addChild(ui::newSpr("#common/alertbottomfigure.png"), 1);
    // Without an arrow picture the panel moves up to where the tip would have been.
    const float tip = arrow_ ? arrow_->getContentSize().height + 7 : 0;
    if (arrow_) arrow_->setPosition(width / 2, o.below ? height + tip - 0.5f * (tip - 7) : -tip + 0.5f * (tip - 7));
    if (arrow_ && o.below) arrow_->setRotation(180);
    setPosition(o.button + Vec2{0, (o.below ? -1.f : 1.f) * (o.distance + tip + height / 2)});

    for (size_t i = 0; i < o.entries.size(); ++i) {
        const Entry& entry = o.entries[i];
        // Rows count downwards from the top, each group before this one adding kApart.
        const Vec2 at{heads + o.gap.x + item.width / 2 + float(cells[i].column) * (item.width + o.gap.x),
                      height - o.gap.y - item.height / 2 - float(cells[i].row) * (item.height + o.gap.y) -
                          kApart * float(cells[i].group)};
        if (heads > 0 && cells[i].isFirst) {
            panel_->addChild(ui::newLabel(entry.group, {.size = 19, .color = ui::color::gold, .stroke = 1}),
                             {heads / 2, at.y});
            // The rule lies halfway between two rows: with the defaults their centres are 89
            // points apart, so it sits 44.5 above this one.
            if (i)
                panel_
                    ->addChild(ui::new9Spr("#common/line.png", {width, 2}),
                               {width / 2, at.y + (item.height + o.gap.y + kApart) / 2})
                    ->setOpacity(140);
        }
        UIButton* button = panel_->addChild(ui::newCustomButton({entry.normal, entry.pressed, ""}), at);
        button->setName("entry" + std::to_string(i + 1));
        // The callback is copied, as the options are gone once the constructor returns.
        button->onClick([this, click = entry.click] {
            // The callback may itself remove the window, so it is looked at again through the Ref
            // before it is closed.
            const Ref<FloatingWindow> self(this);
            if (click) click();
            if (self) self->removeSelf();
        });
        if (entry.glows)
            if (Node* light = AnimationManager::showEffect(
                    button,
                    {.id = "activity_roll", .at = {button->getContentSize().width / 2, 5}, .z = -2, .blend = true}))
                light->setScale(0.8f);  // off the names of the row above
        ui::setRedPoint(*button, entry.red);
    }
}

void FloatingWindow::onEnter() {
    BaseLayer::onEnter();
    TalkLayer::givesWay(this);
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, [this] { removeSelf(); });
    for (Node* part : {panel_, arrow_}) {
        if (!part) continue;
        part->setScale(0.12f, 1);
        part->runAction(action::scaleTo(0.2f, 1, 1));
    }
}

FloatingWindow* ui::createFloatingWindow(FloatingWindow::Options options) {
    return LayerManager().topLayer->addChild(std::make_unique<FloatingWindow>(std::move(options)), 1000);
}
