#pragma once
#include "gameconfig/npcExchange.h"
#include "gamecore/ui/BasePanel.h"

struct OpenGoodsExchange;

/// How many of it? One to ninety-nine; whether the player can pay is up to the server.
class GoodsExchangeView : public BasePanel {
public:
    explicit GoodsExchangeView(const OpenGoodsExchange& how);

private:
    void showCost(int64_t count);
    const npcExchangeRow row_;  // its list may change meanwhile
    class CostLine* cost_ = nullptr;
    class UIButton* button_ = nullptr;
    class NumberSelect* num_ = nullptr;
};
