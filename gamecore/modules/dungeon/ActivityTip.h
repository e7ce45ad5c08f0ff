#pragma once
#include "gamecore/ui/BaseLayer.h"

struct m_copy_sweep_toc;

/// What a sweep has brought, until it is closed.
class ActivityTip : public BaseLayer {
public:
    explicit ActivityTip(const m_copy_sweep_toc& result);
    static std::string textOf(const m_copy_sweep_toc& result);
};
