#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

class CheckBoxButton;

/// The reminder itself, at the lower right. It waits wherever a card would.
class RemindView : public BaseLayer {
public:
    RemindView(int kind, int typeId, std::function<void()> open);
    int getKind() const { return kind_; }
    void onEnter() override;
    void onExit() override;

private:
    void close();
    int kind_;
    float seen_ = 0;  // seconds
    CheckBoxButton* quiet_ = nullptr;
};
