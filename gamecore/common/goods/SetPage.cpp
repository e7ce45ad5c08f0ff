/*
 * Draws a page with the active set, the next one and the progress towards it. Background and title
 * are made once; show replaces everything else through a single content node, so it can be called
 * again with new values. The helpers inside show share a y that runs down from below the title, so
 * the order of their calls is the layout.
 */
#include "gamecore/common/goods/SetPage.h"

#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

SetPage::SetPage(float height, const std::string& title, float head, float line)
    : Node(Size{kWidth, height}), begin_(height - head), line_(line) {
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newPage({kWidth, height}), getBox().center(), -1);
    addChild(ui::newCaption(title, 28), {kPad, height - 30})->setAnchorPoint({0, 0.5f});
}

void SetPage::show(const Content& what) {
    if (content_) content_->removeSelf();
    content_ = addChild(ui::newNode(getContentSize()));
    const float inner = kWidth - 2 * kPad;
    float y = begin_;
    // Takes its height off y first and then centres the text in that strip, so y is always the
    // lower edge of what has been drawn.
    const auto line = [&](MultiLabel::Parts parts) {
        y -= line_;
        content_->addChild(make<MultiLabel>(std::move(parts)), {kPad, y + line_ / 2})->setAnchorPoint({0, 0.5f});
    };
    const auto rule = [&] {
        content_->addChild(ui::new9Spr("#common/line.png", {inner, 2}), {kWidth / 2, y - 6});
        y -= 14;
    };
    const auto gains = [&](const Set& set, Color color) {
        // The gains of a set share one line, at x 18, 122 and so on; y moves once for all of them.
        float x = kPad;
        y -= line_;
        for (const Gain& gain : set.gains) {
            content_
                ->addChild(make<MultiLabel>(MultiLabel::Parts{{gain.name, ui::color::def}, {gain.value, color}}),
                           {x, y + line_ / 2})
                ->setAnchorPoint({0, 0.5f});
            x += 104;
        }
    };
    rule();
    line({{"当前套装: ", ui::color::def},
          what.now.name.empty() ? MultiLabel::Part{"未激活", ui::color::red}
                                : MultiLabel::Part{what.now.name, ui::color::white}});
    gains(what.now, ui::color::white);
    rule();
    line({{"下一套装: ", ui::color::def},
          what.next.name.empty() ? MultiLabel::Part{"无", ui::color::red}
                                 : MultiLabel::Part{what.next.name, ui::color::green}});
    // Without a next set the page ends here: pieces, needed and condition are not read.
    if (what.next.name.empty()) return line({{what.complete, ui::color::white, 18}});
    gains(what.next, ui::color::green);
    y -= 18;
    auto* bar = content_->addChild(make<ProgressBar>(ProgressBar::Options{.size = {inner, 22}}), {kWidth / 2, y});
    // needed must not be 0, as it divides; 4 of 10 pieces give 40.
    bar->setPercentage(100 * float(what.pieces) / float(what.needed));
    bar->setString("(" + std::to_string(what.pieces) + "/" + std::to_string(what.needed) + ")");
    // Anchored at its top left corner, so a condition that wraps grows downwards, away from the
    // bar.
    content_
        ->addChild(make<HtmlLabel>("<font color='#ff7562'>" + what.condition + "</font>",
                                   HtmlLabel::Options{.width = inner, .fontSize = 17}),
                   {kPad, y - 18})
        ->setAnchorPoint({0, 1});
}
