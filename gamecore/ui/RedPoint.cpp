#include "gamecore/ui/RedPoint.h"

#include "gamecore/ui/ui.h"

RedMark::RedMark(std::string t) : text(std::move(t)), shown(!text.empty() && text != "0") {}

Owned<Node> ui::newRedPoint(const RedMark& mark) {
    Owned<Node> dot = newSpr("#common/reddot.png");
    dot->setName("redDot");
    dot->setVisible(mark.shown);
    const Size s = dot->getContentSize();
    const std::string text = mark.text.empty() ? "N" : mark.text;  // one mark for all: what counts nothing is new
    constexpr float kForMore = 1.25f;                              // three digits cannot be read on a small one
    if (text.size() > 2) dot->setScale(kForMore);
    dot->addChild(newLabel(text, {.size = text.size() > 2 ? 11.f : 14.f}), {s.width / 2, s.height / 2 + 1});
    return dot;
}

bool ui::setRedPoint(Node& node, const RedMark& mark, Vec2 fromCorner) {
    if (Node* former = node.getChildByName("redDot")) former->removeSelf();
    if (!mark.shown) return false;
    const Size s = node.getContentSize();
    node.addChild(newRedPoint(mark), Vec2{s.width, s.height} + fromCorner, 5);
    return true;
}
