/*
 * Entries are kept in the order of adding, with their heights summed in `used_`; adding extends
 * the box up to `maxHeight_`, drops from the front what is too much, then places everything anew
 * and tells a parent ScrollArea.
 */
#include "gamecore/common/rules/LabelContentUtil.h"

#include "engine/node/ScrollArea.h"

void LabelContentUtil::setSize(Size size) {
    setWidth(size.width);
    setHeight(size.height);
}
void LabelContentUtil::setWidth(float width) { setContentSize({width, getContentSize().height}); }
void LabelContentUtil::setHeight(float height) {
    // A height set by hand lifts the limit too, so the box does not exceed it.
    maxHeight_ = std::max(maxHeight_, height);
    setContentSize({getContentSize().width, height});
}
void LabelContentUtil::setMaxHeight(float height) {
    if (getContentSize().height <= height) maxHeight_ = height;
}

void LabelContentUtil::addNode(Owned<Node> node) {
    node->setAnchorPoint({0, 0});
    const float height = node->getContentSize().height + gap_;
    entries_.push_back({addChild(std::move(node)), height});
    used_ += height;
    if (used_ > getContentSize().height) setContentSize({getContentSize().width, std::min(used_, maxHeight_)});
    // the newest stays, however tall it is
    while (used_ > maxHeight_ && entries_.size() > 1) {
        // Three nodes 96 high with a gap of 4 need 300; at a limit of 200 the first one goes.
        used_ -= entries_.front().height;
        entries_.front().node->removeSelf();
        entries_.erase(entries_.begin());
    }
    stack();
    if (auto* area = dynamic_cast<ScrollArea*>(getParent())) area->contentChanged();
}

void LabelContentUtil::clear() {
    for (auto& e : entries_) e.node->removeSelf();
    entries_.clear();
    used_ = 0;
}

void LabelContentUtil::stack() {
    float y = getContentSize().height;
    for (auto& e : entries_) {
        y -= e.height;
        e.node->setPosition(0, y);
    }
}
