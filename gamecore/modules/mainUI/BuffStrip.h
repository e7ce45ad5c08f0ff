#pragma once
#include <map>

#include "engine/node/Node.h"

class ScrollArea;
struct p_buff;

/// The role's buffs as a row of small icons, six in sight.
class BuffStrip : public Node {
public:
    BuffStrip();
    void onEnter() override;

private:
    void show(const std::map<int, p_buff>& now, const std::map<int, p_buff>& before);
    ScrollArea* window_;
    Node* content_;
};
