#pragma once
#include <map>

#include "engine/node/Node.h"

class ScrollArea;
struct p_buff;

/// The role's buffs as a row of small icons, six in sight. The upgrade drug stands before them once it was used.
class BuffStrip : public Node {
public:
    BuffStrip();
    void onEnter() override;

private:
    void show();
    Node* newIcon(const std::string& picture, std::function<void(Vec2 below)> fn);
    ScrollArea* window_;
    Node* content_;
    struct Icon {
        int buff;
        Node* view;
    };
    std::vector<Icon> icons_;  // from the left
    bool isDrugUsed_ = false;
};
