#pragma once
#include "gamecore/ui/BasePanel.h"

/// What he drew himself, beside the rare prizes of everybody.
class TreasureRecordView : public BasePanel {
public:
    TreasureRecordView();
};
