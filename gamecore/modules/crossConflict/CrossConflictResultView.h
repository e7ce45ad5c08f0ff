#pragma once
#include "gamecore/ui/BasePanel.h"

struct m_cross_familylol_round_result_toc;

/// How a round of the guilds' war ended for the own guild.
class CrossConflictResultView : public BasePanel {
public:
    explicit CrossConflictResultView(const m_cross_familylol_round_result_toc& m);
};
