#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_stall_log.h"

class MoneyLabel;
class TableView;

/// Who bought what of the player, and the gold that waits for him.
class StallRecordOfMyView : public BaseLayer {
public:
    explicit StallRecordOfMyView(Size room);
    void onEnter() override;

private:
    Layout layout_;
    std::vector<p_stall_log> log_;
    MoneyLabel* income_;
    TableView* list_;
    Node* nothing_;
    class UIButton* fetch_;
};
