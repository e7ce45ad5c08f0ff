#pragma once
#include <cstdint>

#include "gamecore/ui/BaseLayer.h"

class EditBox;

/// Asks whom a tracking item should find. The answer leads to him.
class ToFindPlayerView : public BaseLayer {
public:
    explicit ToFindPlayerView(int64_t goodsId);
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override;
    static void open(int64_t goodsId);
    static void init();  // listens to the server

private:
    void ask();
    int64_t goodsId_;
    EditBox* name_ = nullptr;
};
