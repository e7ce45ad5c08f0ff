#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/crossserver.h"

/// How a fight of the tournament ended; it closes by itself.
class CSFinishView : public BasePanel {
public:
    explicit CSFinishView(const m_cross_1v1_result_toc& result);
};
