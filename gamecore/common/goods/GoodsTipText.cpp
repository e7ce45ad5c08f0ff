/*
 * Stacks titles, lines and paragraphs from the top down and grows in height with them. Whatever is
 * added ends in add, which hangs it below the last node and moves the hook up to the new upper
 * edge.
 */
#include "gamecore/common/goods/GoodsTipText.h"

#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr float kLeft = 20, kFont = 18;

GoodsTipText::GoodsTipText(float width) : Node(Size{width, 0}), hook_(addChild(ui::newNode({}))) {}

void GoodsTipText::node(Owned<Node> node, float gap) { add(std::move(node), kLeft, gap); }
void GoodsTipText::add(Owned<Node> node, float x, float gap) {
    if (!node) return;
    node->setAnchorPoint({0, 1});
    const float width = node->getBoxInParent().width, room = getContentSize().width - x - 6;
    // A node that is too wide shrinks as a whole: in a text 360 wide, one that starts at 20 has
    // 334 to fill.
    if (width > room) node->setScale(node->getScaleX() * room / width);
    // Measured after the scaling, or shrunk nodes would leave gaps below them.
    const float height = node->getBoxInParent().height;
    hook_->addChild(std::move(node), {x, -used_});
    used_ += height + gap;
    setContentSize({getContentSize().width, used_ + 6});
    hook_->setPosition(0, used_ + 6);
}

void GoodsTipText::title(std::string_view picture, MultiLabel::Parts beside) {
    // used_ starts at 6, so the first title gets no extra space above it.
    if (used_ > 10) used_ += 8;
    beside.insert(beside.begin(), {.picture = std::string(picture)});
    // these pictures have some air around their words
    add(std::make_unique<MultiLabel>(beside,
                                     MultiLabel::Options{.fontSize = kFont, .color = GoodsTip::kGrowth, .gap = 8}),
        kLeft - 8, 4);
}
void GoodsTipText::line(const MultiLabel::Parts& parts) {
    node(std::make_unique<MultiLabel>(parts, MultiLabel::Options{.fontSize = kFont, .color = ui::color::def}));
}
void GoodsTipText::text(const std::string& text) {
    std::string markup;
    for (char c : text) c == '\n' ? markup += "<br/>" : markup += c;
    node(std::make_unique<HtmlLabel>(
        markup,
        HtmlLabel::Options{.width = getContentSize().width - 2 * kLeft, .fontSize = kFont, .color = ui::color::def}));
}
