#pragma once
#include "gamecore/ui/BaseLayer.h"

/// How artifacts are shared, and who may do it more often.
class ShareHorcruxView : public BaseLayer {
public:
    explicit ShareHorcruxView(Size room);
};
