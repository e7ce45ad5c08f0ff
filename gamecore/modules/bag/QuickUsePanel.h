#pragma once
#include <cstdint>

#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/ui/Layout.h"

/// "You just got this: put it on, use it?" Below some level it does so by itself after a while.
class QuickUsePanel : public OfferCard {
public:
    static void show(int64_t goodsId, bool again = false);  // again: it only asks
    static bool isThere(int64_t goodsId);                   // on show, or it waits for its turn
    explicit QuickUsePanel(int64_t goodsId, bool again = false);
    void onEnter() override;

private:
    void refresh() override;
    bool goesByItself() const override;
    void use();
    int64_t id_;
    bool again_;
    int64_t chosen_ = 0;  // how many, if he has said so: he reads it again when another card has been there
    int left_ = 0;        // seconds of a countdown that goes on; 0: it begins
    bool isDue_ = false;  // it has ended while he writes how many
    Layout layout_;
    Node* content_ = nullptr;
    class NumberSelect* amount_ = nullptr;
};
