#pragma once
#include "gamecore/ui/BasePanel.h"

class TableView;

/// Who exchanged what lately; the answer comes while it is open.
class ExchangeRecordView : public BasePanel {
public:
    ExchangeRecordView();
    void onEnter() override;

private:
    void refresh() override;
    TableView* list_;
};
