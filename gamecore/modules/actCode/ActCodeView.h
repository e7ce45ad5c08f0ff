#pragma once
#include "gamecore/ui/BaseLayer.h"

class EditBox;

/// A gift for a code that was handed out elsewhere.
class ActCodeView : public BaseLayer {
public:
    explicit ActCodeView(Size room);

private:
    void redeem() const;
    EditBox* code_;
};
