#pragma once
#include "engine/node/Node.h"

struct m_copy_sweep_toc;

/// What one sweep of a dungeon has brought: who fell, what was gained. Stays until it is closed.
class ActivityTip : public Node {
public:
    explicit ActivityTip(const m_copy_sweep_toc& result);
    static std::string textOf(const m_copy_sweep_toc& result);  // markup
};
