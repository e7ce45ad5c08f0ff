#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

/// One of the seven days in a row: what it brings, and the button that takes it.
class DayGiftCellView : public BaseLayer {
public:
    explicit DayGiftCellView(int day, Size size = {662, 102});
    void setBtnCallBack(std::function<void()> fn) { taken_ = std::move(fn); }  // besides the claim
    void setBtnImg(int status);                                                // OpenServerGiftModel::Status

private:
    void take();
    const int day_;
    class UIButton* button_;
    Node *today_, *name_, *rewards_;
    Node* ahead_;
    std::function<void()> taken_;
};
