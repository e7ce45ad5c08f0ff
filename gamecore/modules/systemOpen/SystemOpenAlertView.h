#pragma once
#include "gamecore/ui/BaseLayer.h"

struct levelNotice3Row;

/// A function has opened: its sign over the darkened game, until it is touched.
class SystemOpenAlertView : public BaseLayer {
public:
    explicit SystemOpenAlertView(const levelNotice3Row& row);

private:
    void addSign(const levelNotice3Row& row);
    void addEffect(const levelNotice3Row& row);
};
