#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

class CheckBoxButton;

/// The reminder itself, at the lower right and above every window.
class RemindView : public BaseLayer {
public:
    RemindView(int kind, int typeId, std::function<void()> open);
    int getKind() const { return kind_; }
    void onEnter() override;
    void onExit() override;

private:
    void close();
    int kind_;
    CheckBoxButton* quiet_ = nullptr;
};
