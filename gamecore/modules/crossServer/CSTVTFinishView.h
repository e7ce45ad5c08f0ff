#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/crossteam.h"

/// How three against three ended, and what it brings.
class CSTVTFinishView : public BasePanel {
public:
    explicit CSTVTFinishView(const m_cross_4v4_game_end_toc& result);
};
