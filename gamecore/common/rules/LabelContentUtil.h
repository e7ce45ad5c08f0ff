#pragma once
#include "engine/node/Node.h"

/// Stacks labels and other nodes downwards: the content of scrolling texts and logs. It grows up to its maximum
/// height, then drops the oldest entries.
class LabelContentUtil : public Node {
public:
    LabelContentUtil() : Node(Size{200, 200}) {}
    void setSize(Size size);
    void setWidth(float width);
    void setHeight(float height);
    void setMaxHeight(float height);  // ignored below the present height
    void setGap(float gap) { gap_ = gap; }
    void addNode(Owned<Node> node);
    void clear();
    float getRealContentHeight() const { return used_; }

private:
    struct Entry {
        Node* node;
        float height;  // with the gap above it
    };
    void stack();

    std::vector<Entry> entries_;
    float maxHeight_ = 200, gap_ = 4, used_ = 0;
};
