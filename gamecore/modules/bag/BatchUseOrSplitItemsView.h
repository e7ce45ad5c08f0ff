#pragma once
#include <cstdint>

#include "gamecore/ui/BasePanel.h"

/// Asks how many of a stack to use, or to lay beside it.
class BatchUseOrSplitItemsView : public BasePanel {
public:
    enum class Type { BatchUse, Split };
    BatchUseOrSplitItemsView(Type type, int64_t goodsId);

private:
    void confirm();
    void act();
    Type type_;
    int64_t id_;
    class NumberSelect* amount_ = nullptr;
};
