#pragma once
#include "gamecore/ui/BasePanel.h"

struct m_hunqi_copy_share_toc;

/// Somebody has shared an artifact with him.
class HorcruxShareTip : public BasePanel {
public:
    explicit HorcruxShareTip(const m_hunqi_copy_share_toc& shared);
};
